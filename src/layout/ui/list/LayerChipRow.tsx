/*
 * Renders a widget's row in the layer list, with its switch and tools, and the rows of its movable
 * parts below it. Each row gets only an id and looks up the rest in the stage, so a parent need
 * not pass data down. Clicks change the stage through shared functions, and the rows follow from
 * there. A row whose id is no longer in the layout renders nothing.
 */
import { ItemRow, Sent, Toggle } from '../../../interface/ui/kit/index.ts';
import { adoptLayout, stage } from '../../../interface/ui/stage.ts';
import { useStore } from '../../../interface/ui/store.ts';
import { listedChildren, raised } from '../../layerList.ts';
import type { StudioSubItem } from '../../layout.ts';
import { selectLayoutItem } from '../selectItem.ts';
import { switchWidget } from '../switchWidget.ts';
import { openSettingsOf } from './openSettingsOf.ts';
import { RowTool } from './RowTool.tsx';

/** Orders the window's own view: the account's layers have no order that could be saved. */
const raise = (id: string) => adoptLayout(({ widgets }) => ({ widgets: raised(widgets, id) }));

/**
 * Concerns the one layer whose button was pressed, whatever is selected; the lock command in the
 * inspector takes the whole selection. Pressing for a with a and b locked leaves b, and pressing
 * again gives b, a.
 */
function toggleLock(id: string): void {
  stage.set(({ lockedIds }) => ({
    lockedIds: lockedIds.includes(id) ? lockedIds.filter((one) => one !== id) : [...lockedIds, id],
  }));
}

function ChildRow({ id }: { readonly id: string }) {
  const row = useStore(() => {
    const { layout, selectedIds } = stage.get();
    const item = layout.subItems.find((one) => one.id === id);
    // A part that has been removed gives undefined here, which the check below turns into no row.
    return item && { ...shownOf(item), selected: selectedIds.includes(id) };
  });
  if (!row) return null;
  const { icon, iconUrl, name, size, selected } = row;
  return (
    <ItemRow
      child
      icon={iconUrl ? <img src={iconUrl} alt="" /> : icon}
      name={<Sent>{name}</Sent>}
      note={`${size}px`}
      title={name}
      selected={selected}
      row={{ 'data-subid': id, 'data-multi-selected': selected }}
      onSelect={(event) => selectLayoutItem(id, event)}
    />
  );
}

/** Without the place, which changes at every step of a drag. */
function shownOf(item: StudioSubItem) {
  const { icon, iconUrl, name } = item;
  // The icons of the clock keep their size in iconSize, other parts in width. Either is shown as
  // pixels in the row's note.
  return { icon, iconUrl, name, size: item.subType === 'tg-icon' ? item.iconSize : item.width };
}

/** One widget with what can be done with it, and below it what can be moved inside. */
export function LayerChipRow({ id }: { readonly id: string }) {
  const row = useStore(() => {
    const { layout, selectedIds, lockedIds, showSubItems } = stage.get();
    const widget = layout.widgets.find((one) => one.id === id);
    // The widget can vanish from the layout while its row is still mounted, so everything below
    // relies on this check.
    if (!widget) return;
    const { icon, name, enabled } = widget;
    // The last widget in the list is the top one, and its raise button is disabled. The count
    // covers all parts of the widget even while they are hidden, so a row can say "(3)" with
    // nothing below it; a count of 0 shows no note. Children are passed on as bare ids, and each
    // ChildRow reads its own details.
    return {
      ...{ icon, name, enabled },
      selected: selectedIds.includes(id),
      isLocked: lockedIds.includes(id),
      isTop: layout.widgets.at(-1)?.id === id,
      count: layout.subItems.filter(({ parentId }) => parentId === id).length,
      children: showSubItems ? listedChildren(layout, id, selectedIds).map((one) => one.id) : [],
    };
  });
  if (!row) return null;
  const { icon, name, enabled, selected, isLocked, isTop, count, children } = row;
  return (
    <>
      <ItemRow
        icon={icon}
        name={name}
        note={count > 0 && `(${count})`}
        title={`${name} (Giữ Ctrl + Click để chọn nhiều mục)`}
        off={!enabled}
        selected={selected}
        row={{ 'data-wid': id, 'data-multi-selected': selected }}
        onSelect={(event) => selectLayoutItem(id, event)}
        tools={
          <>
            <RowTool
              selected={selected}
              label={`Cài đặt riêng ${name}`}
              title="Cài đặt riêng mục này (Giao diện App đầy đủ)"
              data-native-setting-wid={id}
              onClick={() => openSettingsOf(id)}
            >
              🎛️
            </RowTool>
            <RowTool
              selected={selected}
              label={`Đưa ${name} lên trên`}
              title="Đưa lớp lên trên"
              disabled={isTop}
              onClick={() => raise(id)}
            >
              ▲
            </RowTool>
            <RowTool
              selected={selected}
              label={`Khóa vị trí ${name}`}
              title={isLocked ? 'Mở khóa vị trí' : 'Khóa vị trí'}
              aria-pressed={isLocked}
              data-lock-wid={id}
              onClick={() => toggleLock(id)}
            >
              {isLocked ? '🔒' : '🔓'}
            </RowTool>
          </>
        }
      >
        <Toggle
          title="Bật/Tắt hiển thị trên Overlay"
          aria-label={`${name}: hiển thị trên Overlay`}
          data-toggle-wid={id}
          checked={enabled}
          onChange={(on) => switchWidget(id, on)}
        />
      </ItemRow>
      {children.map((child) => (
        <ChildRow key={child} id={child} />
      ))}
    </>
  );
}
