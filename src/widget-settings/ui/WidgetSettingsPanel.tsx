import { type ComponentChildren, type ComponentProps, Fragment } from 'preact';
import { useEffect, useLayoutEffect, useRef, useState } from 'preact/hooks';
import {
  Button,
  Fold,
  moveWithArrows,
  SearchField,
  useSettled,
} from '../../interface/ui/kit/index.ts';
import { stage } from '../../interface/ui/stage.ts';
import { useStore } from '../../interface/ui/store.ts';
import { getNativeLayerSchema } from '../../widgets/schemas/layerSchemas.ts';
import { CopyLinkButton } from './CopyLinkButton.tsx';
import { GroupContent, GroupMark, OwnPlaceNotice } from './GroupContent.tsx';
import { partsOf } from './layerParts.ts';
import { countOf, fieldsBeside, foundGroups, type PanelGroup, panelGroups } from './panelGroups.ts';
import type { BoxSearch } from './parts.ts';
import { refusalOf } from './settings.ts';
import { useSection } from './useSection.ts';
import styles from './WidgetSettingsPanel.module.css';

interface PanelProps {
  readonly layerId: string;
  /** Beside the stage: the groups fold. In the dialog they stand one after the other, with a way to each. */
  readonly compact: boolean;
  /** Further things to do with the layer's link. */
  readonly tools?: ComponentChildren;
}

const CONTROLS = 'input:not([type="color"]), select, textarea, button';

function focusIn(place: Element | null | undefined): void {
  const control = place?.querySelector<HTMLElement>(CONTROLS);
  control?.focus();
  control?.scrollIntoView({ block: 'center' });
}

/** All that can be set on a layer, found by its name or by its group. */
export function WidgetSettingsPanel({ layerId, compact, tools }: PanelProps) {
  const [query, setQuery] = useState('');
  const [showAdvanced, setShowAdvanced] = useState(false);
  const panel = useRef<HTMLDivElement>(null);
  const { title = '', settingsFields = [] } = getNativeLayerSchema(layerId) ?? {};
  const groups = panelGroups(layerId);
  const found = foundGroups(groups, query);
  const hits = found.reduce((sum, { fields }) => sum + fields.length, 0);
  const refused = useStore(() => refusalOf(layerId));

  // Whatever was refused comes into sight, wherever the user has gone meanwhile.
  useEffect(() => {
    if (!refused?.at) return;
    setQuery('');
    setShowAdvanced(true);
  }, [refused]);
  useLayoutEffect(() => {
    if (refused?.at && !query) {
      focusIn(panel.current?.querySelector(`[data-setting="${CSS.escape(refused.at)}"]`));
    }
  }, [refused, query]);

  // Before the account's own settings are here, nothing could be edited.
  const isLoaded = useStore(() => stage.get().loaded);
  const Groups = compact ? FoldedGroups : ListedGroups;
  return (
    <div ref={panel} id="nativeLayerSettingsCard" data-layer-id={layerId} class={styles.panel}>
      <Groups
        {...{ layerId, groups, found, tools }}
        search={(box) => (
          <PanelSearch
            box={query ? undefined : box}
            autofocus={!compact}
            label="Tìm cài đặt"
            placeholder={`🔍 Tìm nhanh cài đặt trong ${title} (${settingsFields.length} thông số)...`}
            found={`${hits}/${settingsFields.length}`}
            value={query}
            onChange={setQuery}
            onGo={() => focusIn(panel.current?.querySelector('[data-hits], [data-setting]'))}
          />
        )}
        onOpen={({ fields }) => fields.some((field) => field.advanced) && setShowAdvanced(true)}
        content={(group) => (
          <fieldset disabled={!isLoaded}>
            <GroupContent
              {...{ layerId, group, compact, query: query.trim(), showAdvanced }}
              onAdvanced={setShowAdvanced}
            />
          </fieldset>
        )}
      >
        {hits === 0 && query.trim() && (
          <p class={styles.nothing}>
            Không có cài đặt nào tên "{query.trim()}".{' '}
            <Button look="quiet" onClick={() => setQuery('')}>
              Xóa tìm kiếm
            </Button>
          </p>
        )}
      </Groups>
    </div>
  );
}

type PanelSearchProps = ComponentProps<typeof SearchField> & {
  readonly box: BoxSearch | undefined;
};

/** Finds settings, or what is in the box that is being read: in one field, so that the focus stays. */
function PanelSearch({ box, ...settings }: PanelSearchProps) {
  const inBox = useStore(
    () =>
      box && {
        label: box.label,
        placeholder: box.placeholder,
        value: box.query(),
        found: box.found(),
        onChange: box.find,
      },
  );
  return (
    <div class={styles.search}>
      <SearchField {...settings} {...inBox} />
    </div>
  );
}

interface GroupsProps {
  readonly layerId: string;
  readonly groups: readonly PanelGroup[];
  /** The same groups with what the search has left of them. */
  readonly found: readonly PanelGroup[];
  readonly tools: ComponentChildren;
  /** The search, or that of the box which is being read. */
  search(box: BoxSearch | undefined): ComponentChildren;
  content(group: PanelGroup): ComponentChildren;
  /** The user wants to see what is in it. */
  onOpen(group: PanelGroup): void;
  readonly children: ComponentChildren;
}

const isShown = ({ fields, box }: PanelGroup) => fields.length > 0 || box !== undefined;

/** The groups one after the other, and beside them the way to each. */
function ListedGroups(props: GroupsProps) {
  const { layerId, groups, found, tools, search, content, onOpen, children } = props;
  const shown = found.filter(isShown);
  const settled = useSettled();
  const { list, current, go } = useSection(shown.map(({ title }) => title));
  const read = shown.find(({ title }) => title === current)?.box;
  return (
    <>
      {search(read?.search)}
      <div class={styles.listed} data-wide={groups.some(({ box }) => box?.Ways)}>
        <nav aria-label="Nhóm cài đặt">
          {groups.map((group, index) => {
            const { title } = group;
            const left = found[index] ?? group;
            const Ways = title === current ? group.box?.Ways : undefined;
            return (
              <Fragment key={title}>
                <button
                  type="button"
                  aria-current={title === current}
                  tabIndex={title === current ? 0 : -1}
                  disabled={!isShown(left)}
                  onClick={() => {
                    onOpen(group);
                    go(title);
                  }}
                  onKeyDown={moveWithArrows}
                >
                  {title} <GroupMark {...{ layerId, group }} />
                  {isShown(left) && <GroupCount group={left} />}
                </button>
                {Ways && isShown(left) && (
                  <div>
                    <Ways />
                  </div>
                )}
              </Fragment>
            );
          })}
          <footer>
            {tools}
            <CopyLinkButton layerId={layerId} />
          </footer>
        </nav>
        <div ref={list} class={styles.list}>
          <OwnPlaceNotice layerId={layerId} />
          {shown.map((group, index) => (
            <section key={group.title} data-group={group.title}>
              {fieldsBeside(group).length > 0 && <h3>{group.title}</h3>}
              {(settled || index < 2) && content(group)}
            </section>
          ))}
          {children}
        </div>
      </div>
    </>
  );
}

function GroupCount({ group }: { readonly group: PanelGroup }) {
  return <small>{useStore(() => countOf(group))}</small>;
}

/** The groups behind their headings. A search opens all in which it finds something. */
function FoldedGroups(props: GroupsProps) {
  const { layerId, groups, found, tools, search, content, onOpen, children } = props;
  const [opened, setOpened] = useState<Readonly<Record<string, boolean>>>({});
  const { TryOut } = partsOf(layerId);
  const isSearch = found !== groups;
  const shown = found.filter(isShown);
  const counts = useStore(() => shown.map(countOf));
  return (
    <>
      {search(undefined)}
      <div class={styles.list}>
        <OwnPlaceNotice layerId={layerId} />
        {shown.map((group, index) => {
          const { title } = group;
          const open = isSearch || (opened[title] ?? index < 2);
          return (
            <Fold
              key={title}
              title={
                <>
                  {title} <GroupMark {...{ layerId, group }} />
                </>
              }
              count={counts[index]}
              open={open}
              onToggle={(next) => {
                if (next) onOpen(group);
                setOpened({ ...opened, [title]: next });
              }}
            >
              {index === 0 && !isSearch && TryOut && (
                <div class={styles.tryOut}>
                  <TryOut />
                </div>
              )}
              {content(group)}
            </Fold>
          );
        })}
        {children}
      </div>
      <footer class={styles.tools}>
        <CopyLinkButton layerId={layerId} />
        {tools}
      </footer>
    </>
  );
}
