/*
 * Shows an admin page in a side dialog and, if a widget id is given and the preview is switched
 * on, that widget's overlay next to it. The settings frame loads first; when it reports that it
 * has settled, a flag passed down as `mayLoad` lets the preview frame mount. Both frames are
 * reloaded by counters inside their keys, because a changed key makes Preact drop the old frame
 * and mount a new one. The choice to see the preview is kept in a slice at module level, so it
 * outlives a single drawer.
 */
import { useEffect, useState } from 'preact/hooks';
import { desk } from '../../interface/ui/desk.ts';
import { closeDialog } from '../../interface/ui/dialogs.ts';
import { openControlPage } from '../../interface/ui/external.ts';
import { Button, Dialog, Hint, IconButton } from '../../interface/ui/kit/index.ts';
import { showOnStage } from '../../interface/ui/navigation.ts';
import { ServiceFrame } from '../../interface/ui/ServiceFrame.tsx';
import { syncWithAdminPage } from '../../interface/ui/stageSync.ts';
import { createSlice, useStore } from '../../interface/ui/store.ts';
import type { AdminDrawer } from '../../interface/ui/view.ts';
import { adminPageUrl, widgetPreviewUrl } from '../adminPage.ts';
import { byId } from '../catalogue.ts';
import styles from './FeatureDrawer.module.css';

/** Leads the admin page to what the drawer was opened for. */
const messageOf = ({ routeKey, cardQuery, widgetId, fullWorkspace }: AdminDrawer) => ({
  type: 'qv-desktop-navigate',
  routeKey,
  cardQuery,
  widgetId,
  singlePanel: !fullWorkspace,
  closePreview: true,
});

interface PreviewProps {
  readonly widgetId: string;
  readonly src: string;
  /** The settings come first: both pages together would keep more of the few connections busy. */
  readonly mayLoad: boolean;
}

/**
 * The catalogue gives the name in the heading; an id it doesn't know is shown as it is. The
 * heading and the refresh button stand there even while `mayLoad` is false, only the frame waits.
 */
function WidgetPreview({ widgetId, src, mayLoad }: PreviewProps) {
  // Part of the frame's key: going from 0 to 1 mounts a new frame, though `src` has stayed the
  // same.
  const [round, setRound] = useState(0);
  return (
    <aside id="drawerRightPreviewPane" class={styles.preview}>
      <header>
        <div>
          <h3>📺 Khung Xem Trước Bên Phải: {byId(widgetId)?.name ?? widgetId}</h3>
          <Hint>Hiển thị trực tiếp nguồn Overlay riêng của mục đang chỉnh.</Hint>
        </div>
        <IconButton label="Làm mới khung xem trước" onClick={() => setRound(round + 1)}>
          🔄
        </IconButton>
      </header>
      {mayLoad && (
        <ServiceFrame
          key={`${src} ${round}`}
          id="drawerRightPreviewIframe"
          title="Xem trước tiện ích bên phải"
          src={src}
          transparent
        />
      )}
    </aside>
  );
}

/** Whether the user wants the preview beside the settings, also for the next widget. */
const preview = createSlice({ shown: true }, (state) => state);

/** The service's admin page beside the desk, at the settings that were asked for. */
export function FeatureDrawer(drawer: AdminDrawer) {
  const { title, widgetId, pagePath } = drawer;
  const [round, setRound] = useState(0);
  // Set by the first `onSettled` and not set back while the drawer is mounted, so a preview that
  // is switched on later loads at once.
  const [settled, setSettled] = useState(false);
  const slug = useStore(() => desk.get().tenantSlug);
  const overlay = useStore(() => desk.get().links.overlay);
  // Also part of the settings frame's key, so a new address, for instance after a change of
  // `slug`, mounts a new frame.
  const src = adminPageUrl(slug, drawer);
  const showsPreview = useStore(() => preview.get().shown);
  // A drawer without a widget has nothing to preview, whatever the user chose. This also decides
  // the dialog's width: 1340 with the preview, 960 without.
  const hasPreview = showsPreview && widgetId !== '';

  // What the page has saved shows on the stage at once.
  useEffect(
    () => () => {
      // The effect returns this as its cleanup and does nothing on mounting. With the empty
      // dependency list it runs once, when the drawer goes away, and not at each render.
      syncWithAdminPage();
    },
    [],
  );

  // A drawer with a `pagePath` gets no message, since its address alone leads to the page;
  // otherwise `messageOf` tells the page where to go. The toolbar's reload raises `round`, which
  // is also the key of `WidgetPreview`: that mounts the preview anew too and starts its own
  // counter at 0 again.
  return (
    <Dialog
      id="wsViewEmbed"
      place="side"
      flush
      width={hasPreview ? 1340 : 960}
      title={<span id="embedTitle">{title}</span>}
      onClose={() => closeDialog('admin-page')}
      closeId="embedBackStudioBtn"
      closeLabel="Đóng ngăn kéo (Esc)"
      tools={
        <>
          {widgetId && (
            <>
              <Button
                id="drawerToggleRightPreviewBtn"
                look="quiet"
                onClick={() => preview.set({ shown: !showsPreview })}
              >
                {showsPreview ? '📺 Ẩn khung xem trước phải' : '📺 Hiện khung xem trước phải'}
              </Button>
              <Button id="drawerJumpLayoutBtn" look="quiet" onClick={() => showOnStage(widgetId)}>
                📐 Chỉnh vị trí trên Bố cục
              </Button>
            </>
          )}
          <IconButton id="embedReloadBtn" label="Làm mới" onClick={() => setRound(round + 1)}>
            🔄
          </IconButton>
          <IconButton
            id="embedOpenExternalBtn"
            label="Mở cửa sổ rời"
            onClick={() => openControlPage('admin')}
          >
            ↗
          </IconButton>
        </>
      }
    >
      <div class={hasPreview ? styles.both : styles.alone}>
        <ServiceFrame
          key={`${src} ${round}`}
          id="embedIframe"
          title="Ngăn kéo cài đặt tính năng Quorvela"
          src={src}
          message={pagePath ? undefined : messageOf(drawer)}
          onSettled={() => setSettled(true)}
        />
        {hasPreview && (
          <WidgetPreview
            key={round}
            widgetId={widgetId}
            src={widgetPreviewUrl(widgetId, slug, overlay)}
            mayLoad={settled}
          />
        )}
      </div>
    </Dialog>
  );
}
