/*
 * Lays out the side panel of layers: a head with search and filter, the widget rows, the donation
 * effects and the event source. Head writes the search text and the filter into listView, and Rows
 * reads them from there, so the two never talk to each other directly. Which folds are open is
 * kept in the same slice. The layers themselves come from the stage, and the state of the event
 * source from the desk.
 */
import { desk } from '../../../interface/ui/desk.ts';
import { Button, Chips, Fold, Hint, Lamp, SearchField } from '../../../interface/ui/kit/index.ts';
import { stage } from '../../../interface/ui/stage.ts';
import { useStore } from '../../../interface/ui/store.ts';
import { readOnAir } from '../../../live/onAir.ts';
import { EventSourceCard } from '../../../live/ui/EventSourceCard.tsx';
import { DONATE_EFFECT_ITEMS } from '../../../widgets/donateEffects.ts';
import { listedWidgets } from '../../layerList.ts';
import { endGroup } from '../tools/GroupTools.tsx';
import { DonateEffectChipRow } from './DonateEffectChipRow.tsx';
import { LayerChipRow } from './LayerChipRow.tsx';
import styles from './LayerList.module.css';
import { listView } from './listView.ts';

/** How many rows stand grey until the stage is here. */
const WAITING_ROWS = Array.from({ length: 12 }, (_, at) => at);

/** How many layers there are and are selected, and what narrows them down. */
function Head() {
  // Both numbers ignore search and filter: the count is of all widgets in the layout, and selected
  // layers still count while the filter hides them. The button that ends a group appears from two
  // selected layers on.
  const { count, chosen, isWide } = useStore(() => {
    const { layout, selectedIds } = stage.get();
    // Handed to the stylesheet as data-wide, so the head can look different beside a wide stage.
    const isWide = layout.ratio === '16:9';
    return { count: layout.widgets.length, chosen: selectedIds.length, isWide };
  });
  const { searchQuery, filter } = useStore(listView.get);
  return (
    <header class={styles.head} data-wide={isWide}>
      <h2>📚 Lớp Hiển Thị ({count}) ✨</h2>
      {chosen > 1 && (
        <Button id="btnClearMultiSelectLeft" look="quiet" onClick={endGroup}>
          Bỏ nhóm ({chosen})
        </Button>
      )}
      <Hint>
        💡 Giữ <b>Ctrl + Click</b> để chọn & kéo nhiều mục
      </Hint>
      <SearchField
        label="Tìm lớp widget"
        placeholder="🔍 Tìm nhanh lớp widget..."
        value={searchQuery}
        onChange={(query) => listView.set({ searchQuery: query })}
      />
      <Chips
        label="Nhóm lớp"
        choices={[
          { id: 'all', label: `Tất cả (${count})` },
          {
            id: 'enabled',
            label: (
              <>
                <Lamp state="on" />
                Đang bật
              </>
            ),
          },
          { id: 'tiktok', label: '🎁 Quà & VIP' },
          { id: 'interactive', label: '🎮 Tương tác' },
          { id: 'engage', label: '🔥 Gắn kết' },
        ]}
        selected={filter}
        onSelect={(id) => listView.set({ filter: id })}
      />
    </header>
  );
}

function Rows() {
  // Joins two sources, the layers from the stage and the narrowing from listView, so a change in
  // either gives a new list. Only the ids go on; LayerChipRow reads the rest.
  const { ids, loaded } = useStore(() => {
    const { layout, loaded } = stage.get();
    const { searchQuery, filter } = listView.get();
    return { ids: listedWidgets(layout.widgets, filter, searchQuery).map(({ id }) => id), loaded };
  });
  // This has to come before the test for an empty list. Otherwise a stage still loading with no
  // widgets would claim that no layer matches the search.
  if (!loaded) return WAITING_ROWS.map((at) => <i key={at} class={styles.waiting} />);
  if (ids.length === 0) return <Hint>Không có lớp nào khớp.</Hint>;
  // Keyed by id, so a row stays with its layer when layers are raised or filtered.
  return ids.map((id) => <LayerChipRow key={id} id={id} />);
}

/**
 * These rows come from a fixed list and not from the layout, so search and filter above do not
 * touch them, and the number in the title stays the same.
 */
function DonateEffects() {
  const open = useStore(() => listView.get().showsEffects);
  return (
    <div id="donateEffectsLayerCard" class={styles.panel}>
      <Fold
        title="✨ Mục Hiển Thị Hiệu Ứng Donate"
        count={`${DONATE_EFFECT_ITEMS.length} mục`}
        open={open}
        onToggle={(showsEffects) => listView.set({ showsEffects })}
      >
        {DONATE_EFFECT_ITEMS.map((effect) => (
          <DonateEffectChipRow key={effect.id} effect={effect} />
        ))}
      </Fold>
    </div>
  );
}

function EventSource() {
  const open = useStore(() => listView.get().showsSource);
  // One reading gives both the lamp's state and its words. The words are the label of the badge,
  // since the lamp alone says nothing to a screen reader.
  const { state, text } = useStore(() => readOnAir(desk.get()));
  return (
    <div class={styles.panel}>
      <Fold
        title="📡 Nguồn Sự Kiện TikTok LIVE"
        badge={
          <span role="img" aria-label={text}>
            <Lamp state={state} />
          </span>
        }
        open={open}
        onToggle={(showsSource) => listView.set({ showsSource })}
      >
        <EventSourceCard />
      </Fold>
    </div>
  );
}

/** Everything that the stage can show, and below it where the events come from that it answers. */
export function LayerList() {
  // Tells assistive technology that the rows are still placeholders; Rows reads the same flag to
  // draw them.
  const loaded = useStore(() => stage.get().loaded);
  return (
    <>
      <section class={styles.layers}>
        <Head />
        <div id="widgetListContainer" class={styles.rows} aria-busy={!loaded}>
          <Rows />
        </div>
      </section>
      <DonateEffects />
      <EventSource />
    </>
  );
}
