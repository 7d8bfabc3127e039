import type { ComponentChildren, ComponentProps } from 'preact';
import { useEffect, useRef, useState } from 'preact/hooks';
import { Button, SearchField } from '../../interface/ui/kit/index.ts';
import { stage } from '../../interface/ui/stage.ts';
import { useStore } from '../../interface/ui/store.ts';
import { getNativeLayerSchema } from '../../widgets/schemas/layerSchemas.ts';
import { focusIn } from './focusIn.ts';
import { GroupContent } from './GroupContent.tsx';
import { FoldedGroups, ListedGroups, type Opened } from './GroupLists.tsx';
import { foundGroups, panelGroups, settingsIn } from './panelGroups.ts';
import type { BoxSearch } from './parts.ts';
import { refusalOf } from './settings.ts';
import styles from './WidgetSettingsPanel.module.css';

interface PanelProps {
  readonly layerId: string;
  /** Beside the stage: the groups fold. In the dialog they stand one after the other, with a way to each. */
  readonly compact: boolean;
  /** Further things to do with the layer's link. */
  readonly tools?: ComponentChildren;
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
  const [opened, setOpened] = useState<Opened>({});
  const refused = useStore(() => refusalOf(layerId));

  // Whatever was refused comes into sight, wherever the user has gone meanwhile.
  useEffect(() => {
    if (!refused?.at) return;
    const [key = ''] = refused.at.split('.');
    const group = groups.find((one) => settingsIn(one).includes(key));
    setQuery('');
    setShowAdvanced(true);
    if (group) setOpened((now) => ({ ...now, [group.title]: true }));
    const frame = requestAnimationFrame(() =>
      focusIn(panel.current?.querySelector(`[data-setting="${CSS.escape(refused.at)}"]`)),
    );
    return () => cancelAnimationFrame(frame);
  }, [refused]);

  // Before the account's own settings are here, nothing could be edited.
  const isLoaded = useStore(() => stage.get().loaded);
  const Groups = compact ? FoldedGroups : ListedGroups;
  return (
    <div ref={panel} id="nativeLayerSettingsCard" data-layer-id={layerId} class={styles.panel}>
      <Groups
        {...{ layerId, groups, found, tools, opened }}
        onToggle={(group, open) => setOpened({ ...opened, [group]: open })}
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
