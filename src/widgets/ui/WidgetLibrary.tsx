/*
 * Lists the widgets of the stage's layout, filtered by group and search text, each with a switch
 * and its actions. The filter belongs to the parent: it comes in as `wanted`, and every change
 * goes out through `onFind` as a whole new value. `findWidgets` reduces the layout to ids, and
 * each card then reads its own widget from the stage by id. If the layout could not be read and
 * none was loaded before, a failure with a retry button takes the place of the list.
 */
import { useRef } from 'preact/hooks';
import { copyLink } from '../../interface/ui/clipboard.ts';
import { openFeatureDrawer, openNativeLayerModal } from '../../interface/ui/dialogs.ts';
import {
  Button,
  Card,
  Choices,
  Failure,
  MenuItem,
  SearchField,
  Select,
  SettingLabel,
} from '../../interface/ui/kit/index.ts';
import { showOnStage } from '../../interface/ui/navigation.ts';
import { overlaySize } from '../../interface/ui/OverlayLinkButton.tsx';
import { overlayLinkOf } from '../../interface/ui/overlayLink.ts';
import { stage } from '../../interface/ui/stage.ts';
import { pullRemoteLayout, setWidgetEnabled } from '../../interface/ui/stageSync.ts';
import { useStore } from '../../interface/ui/store.ts';
import { foldVietnamese } from '../../lib/foldVietnamese.ts';
import { byId, WIDGET_GROUPS } from '../catalogue.ts';
import type { StudioWidget } from '../widget.ts';
import { SwitchRow } from './SwitchRow.tsx';
import styles from './WidgetLibrary.module.css';

/**
 * `group` is limited to the ids that stand in `WIDGET_GROUPS`, so a new group there is accepted
 * here without a change.
 */
export interface Wanted {
  readonly group: (typeof WIDGET_GROUPS)[number]['id'];
  readonly query: string;
}

/**
 * The page's starting filter, and what the button in an empty result goes back to. The group `all`
 * lets each category through.
 */
export const EVERYTHING: Wanted = { group: 'all', query: '' };

/**
 * The link depends on the id alone. The name and the overlay size only go into the texts for the
 * user, the size because it has to be entered in the browser source.
 */
function copyWidgetLink({ id, name }: StudioWidget): void {
  const where = `dán vào Nguồn trình duyệt ${overlaySize()}`;
  const done = `📋 Đã sao chép đường dẫn riêng cho "${name}" (${where}).`;
  copyLink(overlayLinkOf(id), done, `📋 Đường dẫn riêng "${name}": `);
}

interface CardProps {
  readonly id: string;
  /** What was searched for. */
  readonly query: string;
  /** There is room for the name alone. */
  readonly compact: boolean;
}

function WidgetCatalogCard({ id, query, compact }: CardProps) {
  // Selects just this widget, found by its id, instead of taking it as a prop from the list.
  const widget = useStore(() => stage.get().layout.widgets.find((one) => one.id === id));
  // The id may have left the layout since the list was made; the card then draws nothing.
  if (!widget) return null;
  const { icon, name, enabled, width, height } = widget;
  const description = byId(id)?.description ?? '';
  // Sizes can be fractions and are rounded for display only: 320.4 by 180.6 reads 320×181px.
  const code = `Mã: ${id} • ${Math.round(width)}×${Math.round(height)}px`;
  // A compact card has room for the name only, so description and code move into the row's
  // tooltip. Otherwise they stand in the card and the row gets no tooltip.
  return (
    <SwitchRow
      {...{ layerId: id, icon, name, enabled }}
      hint="Bật / Tắt hiển thị trên màn hình LIVE"
      title={compact ? `${description}\n${code}` : undefined}
      onSwitch={(on) => {
        // `on` is the state being switched to, so the message tells the new state and not the one
        // in `widget`.
        setWidgetEnabled(id, on, `✅ Đã ${on ? 'bật' : 'tắt'} tiện ích trên màn hình LIVE.`);
      }}
      menu={
        <>
          <MenuItem
            icon="⚙️"
            label="Web"
            note="Mở trang cài đặt nâng cao"
            onClick={() => openFeatureDrawer({ widgetId: id })}
          />
          <MenuItem icon="📐" label="Vị trí" onClick={() => showOnStage(id)} />
          <MenuItem icon="📋" label="Link riêng" onClick={() => copyWidgetLink(widget)} />
        </>
      }
    >
      <div class={styles.text}>
        <b>
          <SettingLabel text={name} query={query} />
        </b>
        {!compact && (
          <>
            <small>{code}</small>
            <p>{description}</p>
          </>
        )}
      </div>
      <Button look="quiet" class={styles.settings} onClick={() => openNativeLayerModal(id)}>
        Cài đặt App
      </Button>
    </SwitchRow>
  );
}

/** The widgets of the group in whose name, code or description the words stand, with marks or without. */
function findWidgets({ group, query }: Wanted): readonly string[] {
  // Query and texts go through the same folding; if only one side did, a name with marks would not
  // match a query without them.
  const words = foldVietnamese(query);
  return stage
    .get()
    .layout.widgets.filter(({ category }) => group === 'all' || category === group)
    .filter(({ id, name }) => {
      // A widget that the catalogue doesn't know is still found by name or id. The query is looked
      // for as one piece within a single text: two words must stand there side by side in the same
      // order, and may not be split between name and description.
      const texts = [name, id, byId(id)?.description ?? ''];
      return texts.some((text) => foldVietnamese(text).includes(words));
    })
    .map(({ id }) => id);
}

function readAgain(): void {
  // Cleared before the pull, so `hasFailed` turns false and the list, marked busy, replaces the
  // failure while the answer is awaited.
  stage.set({ unreadable: false });
  pullRemoteLayout();
}

interface LibraryProps {
  readonly wanted: Wanted;
  onFind(wanted: Wanted): void;
  /** There is room for the names alone. */
  readonly compact: boolean;
}

/** Every widget of the stage, to be found and switched. */
export function WidgetLibrary({ wanted, onFind, compact }: LibraryProps) {
  const { group, query } = wanted;
  // Changes the group and keeps the search text; the search field below does the reverse.
  const setGroup = (group: Wanted['group']) => onFind({ ...wanted, group });
  // Lets the search field's `onGo` move the focus to the first input in the list. With no such
  // input nothing happens.
  const list = useRef<HTMLUListElement>(null);
  const found = useStore(() => findWidgets(wanted));
  // `hasFailed` needs both flags: after one successful load, an unreadable answer leaves the list
  // standing. `total` and `enabled` count the whole layout, not the filtered part.
  const { loaded, hasFailed, total, enabled } = useStore(() => {
    const { loaded, unreadable, layout } = stage.get();
    return {
      loaded,
      hasFailed: unreadable && !loaded,
      total: layout.widgets.length,
      enabled: layout.widgets.filter((widget) => widget.enabled).length,
    };
  });

  // The title sets the number found against the total, say 3/24 during a search. The groups are
  // offered once, as a select beside the search when compact, otherwise as a row of choices, and
  // both call `setGroup`.
  return (
    <Card
      class={styles.library}
      title={`🧩 Danh sách 24 Tiện ích hiển thị (${found.length}/${total})`}
      note={loaded && `${enabled} đang bật`}
      badge={
        <div class={styles.filter}>
          {compact && (
            <Select
              title="Nhóm tiện ích"
              options={WIDGET_GROUPS.map(({ id, label }) => [id, label] as const)}
              value={group}
              onChange={setGroup}
            />
          )}
          <SearchField
            id="widgetsPageSearch"
            label="Tìm tiện ích"
            placeholder="🔍 Tìm tên hoặc mã tiện ích..."
            value={query}
            onChange={(query) => onFind({ ...wanted, query })}
            onGo={() => list.current?.querySelector('input')?.focus()}
          />
        </div>
      }
    >
      {!compact && (
        <div class={styles.groups}>
          <Choices
            label="Nhóm tiện ích"
            choices={WIDGET_GROUPS}
            selected={group}
            onSelect={setGroup}
          />
        </div>
      )}
      {hasFailed ? (
        <Failure title="Không tải được tiện ích của tài khoản" onRetry={readAgain}>
          Máy chủ Quorvela chưa trả lời. Ứng dụng vẫn tự thử lại sau mỗi vài giây.
        </Failure>
      ) : (
        <ul ref={list} id="widgetsCatalogGrid" class={styles.list} aria-busy={!loaded}>
          {found.map((id) => (
            <WidgetCatalogCard key={id} {...{ id, query, compact }} />
          ))}
          {found.length === 0 && (
            <li class={styles.nothing}>
              Không có tiện ích nào khớp.
              <Button onClick={() => onFind(EVERYTHING)}>Xem tất cả tiện ích</Button>
            </li>
          )}
        </ul>
      )}
    </Card>
  );
}
