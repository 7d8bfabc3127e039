/*
 * Draws a small sketch of a widget from the state in the app, without loading the overlay page. A
 * layer whose parts bring a `Sketch` shows that one; any other gets a card with its icon, title,
 * size, position and whether it is on.
 */
import { stage } from '../../interface/ui/stage.ts';
import { useStore } from '../../interface/ui/store.ts';
import { getNativeLayerSchema } from '../../widgets/schemas/layerSchemas.ts';
import { partsOf } from './layerParts.ts';
import styles from './WidgetMiniPreview.module.css';

/** Any widget: where it stands, and whether it is on. */
function PlaceCard({ layerId }: { readonly layerId: string }) {
  // A layer that is not in the layout gives undefined. The card then leaves out the size line and
  // reads as on, because only an explicit `enabled: false` counts as off.
  const widget = useStore(() => stage.get().layout.widgets.find(({ id }) => id === layerId));
  const schema = getNativeLayerSchema(layerId);
  // Rounded for display only: a width of 320.4 shows as 320.
  const [width, height, x, y] = widget
    ? [widget.width, widget.height, widget.x, widget.y].map(Math.round)
    : [];
  return (
    <div class={styles.card}>
      <span aria-hidden="true">{schema?.icon}</span>
      <div>
        <b>{schema?.title}</b>
        {widget && (
          <small>
            Khung: {width}×{height}px • Vị trí ({x}%, {y}%)
          </small>
        )}
      </div>
      <em data-on={widget?.enabled !== false}>
        {widget?.enabled === false ? 'Đang tắt' : 'Đang bật'}
      </em>
    </div>
  );
}

/** The widget in a few strokes. It follows every edit by itself, without the overlay page. */
export function WidgetMiniPreview({ layerId }: { readonly layerId: string }) {
  const { Sketch = PlaceCard } = partsOf(layerId);
  return (
    <section id="nativeLayerVisualSimBox" class={styles.sketch}>
      <h3>✨ Mô phỏng giao diện tức thì:</h3>
      <Sketch layerId={layerId} />
    </section>
  );
}
