import { useState } from 'preact/hooks';
import { openFeatureDrawer } from '../../interface/ui/dialogs.ts';
import { Dialog, Empty, TextField } from '../../interface/ui/kit/index.ts';
import { useStore } from '../../interface/ui/store.ts';
import { view } from '../../interface/ui/view.ts';
import { ADMIN_FEATURE_GROUPS, type AdminFeature, findFeatures } from '../adminFeatures.ts';
import styles from './FeatureCatalogDialog.module.css';

const close = () => view.set({ showCatalog: false });

function open(feature: AdminFeature) {
  close();
  openFeatureDrawer({ routeKey: 'nav:home', cardQuery: '', ...feature });
}

/** Every settings card of the service's admin page, by subject. What was searched for stays for the next time. */
export function FeatureCatalogDialog() {
  const isOpen = useStore(() => view.get().showCatalog);
  const [query, setQuery] = useState('');
  if (!isOpen) return null;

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
        onChange={setQuery}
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
