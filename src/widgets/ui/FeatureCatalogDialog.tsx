/*
 * Shows a searchable catalog of the admin features in a dialog and opens the chosen one in a
 * drawer. The text typed goes into a small store slice, and each render filters
 * ADMIN_FEATURE_GROUPS by it, so the list follows the typing without a search button. The number
 * 74 in the title and placeholder is fixed text and is not counted from the groups.
 */
import { closeDialog, openFeatureDrawer } from '../../interface/ui/dialogs.ts';
import { Dialog, Empty, TextField } from '../../interface/ui/kit/index.ts';
import { createSlice, useStore } from '../../interface/ui/store.ts';
import { ADMIN_FEATURE_GROUPS, type AdminFeature, findFeatures } from '../adminFeatures.ts';
import styles from './FeatureCatalogDialog.module.css';

const close = () => closeDialog('catalog');

/** What was searched for stays for the next time. */
const search = createSlice({ query: '' });

/**
 * Closes the catalog before the drawer opens, so the two are not asked to be open together.
 */
function open(feature: AdminFeature) {
  close();
  // The feature is spread last, so its own routeKey and cardQuery win, and one that lacks them
  // falls back to 'nav:home' with no card search.
  openFeatureDrawer({ routeKey: 'nav:home', cardQuery: '', ...feature });
}

/** Every settings card of the service's admin page, by subject. */
export function FeatureCatalogDialog() {
  const { query } = useStore(search.get);
  // With no group left, the dialog shows the hint to try a shorter word. Buttons are keyed by
  // feature title, so titles must be unique within a group.
  const groups = findFeatures(ADMIN_FEATURE_GROUPS, query);
  return (
    <Dialog
      id="appNativeSidebar"
      title="📚 Danh Mục Toàn Bộ 74 Tính Năng Chuyên Sâu"
      place="top"
      width={760}
      onClose={close}
      closeId="closeNativeSidebarBtn"
    >
      <TextField
        id="nativeNavSearch"
        type="search"
        aria-label="Tìm tính năng"
        placeholder="🔍 Tìm nhanh trong 74 tính năng (VD: Ngân hàng, SePay, Hũ quà, Giọng đọc...)"
        autofocus
        value={query}
        onChange={(query) => search.set({ query })}
      />
      <div id="nativeNavTree">
        {groups.map(({ id, title, items }) => (
          <section key={id} class={styles.group}>
            <h3>
              {title} ({items.length})
            </h3>
            <div>
              {items.map((feature) => (
                <button
                  key={feature.title}
                  type="button"
                  title={feature.title}
                  onClick={() => open(feature)}
                >
                  <span>{feature.title}</span>
                  {feature.widgetId && <i title="Có vị trí trên Bố cục">📐</i>}
                </button>
              ))}
            </div>
          </section>
        ))}
        {groups.length === 0 && (
          <Empty title="Không có mục nào khớp" icon="🔍">
            Thử một từ ngắn hơn, có dấu.
          </Empty>
        )}
      </div>
    </Dialog>
  );
}
