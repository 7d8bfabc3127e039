/*
 * Provides the buttons that try out the overlay and lead to other parts of the interface. Two of
 * them send a test gift or a jar command, one selects the donation notice on the stage, and the
 * remaining two open the source panel and the settings of the selected widget. Apart from the
 * overlay size in a label, nothing is watched here; the selection is read at the click.
 */
import { openFeatureDrawer } from '../../../interface/ui/dialogs.ts';
import { overlaySize } from '../../../interface/ui/OverlayLinkButton.tsx';
import { select, stage } from '../../../interface/ui/stage.ts';
import { useStore } from '../../../interface/ui/store.ts';
import { sendJarCommand, sendTestGift } from '../../../interface/ui/testGift.ts';
import { focusOf } from '../../selection.ts';
import { showStageHint } from '../hint.ts';
import { studioPanel } from '../studioPanel.ts';
import { ToolButton } from './ToolButton.tsx';

/**
 * Opens the settings of the widget that focusOf finds for the selection. If it finds none, the
 * drawer gets a general title and falls back to the id 'gift-jar', so that it has a widget to
 * show.
 */
function openAdminPage(): void {
  const { layout, selectedIds } = stage.get();
  const { widget } = focusOf(layout, selectedIds);
  openFeatureDrawer({
    title: `🎛️ Cài đặt: ${widget?.name ?? 'Quản trị'}`,
    widgetId: widget?.id ?? 'gift-jar',
  });
}

/** Tries the overlay out, and leads on from the stage. */
export function TestTools() {
  const size = useStore(overlaySize);
  return (
    <>
      <ToolButton
        id="simPopupBtn"
        icon="💸"
        label="Định vị thông báo"
        onClick={() => {
          // Selects by a fixed id, which must match the id of the donation widget in the layout.
          select('popup');
          showStageHint('💸 Đã chọn khung Thông báo ủng hộ');
        }}
      />
      <ToolButton
        id="simGiftBtn"
        icon="🎁"
        label="Thả quà thử"
        onClick={() => sendTestGift(5, '🎁 Đã gửi 5 Hoa hồng thử tới Overlay')}
      />
      <ToolButton
        id="simExplodeBtn"
        icon="💥"
        label="Nổ hũ"
        onClick={() => sendJarCommand({ action: 'explode' }, '💥 Đã gửi lệnh nổ hũ quà')}
      />
      <ToolButton
        id="openStudioSourceQuickBtn"
        icon="🎬"
        label={`Nguồn LIVE Studio ${size}`}
        onClick={() => studioPanel.set({ isOpen: true })}
      />
      <ToolButton
        id="openFullAdminStudioBtn"
        icon="⚙️"
        label="Cài đặt chi tiết mục chọn"
        onClick={openAdminPage}
      />
    </>
  );
}
