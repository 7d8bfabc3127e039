import { ContactSupportDialog } from '../../account/ui/ContactSupportDialog.tsx';
import { closeNativeLayerModal } from '../../interface/ui/dialogs.ts';
import { Dialog } from '../../interface/ui/kit/index.ts';
import { useStore } from '../../interface/ui/store.ts';
import { view } from '../../interface/ui/view.ts';
import { OnboardingModal } from '../../settings/ui/OnboardingModal.tsx';
import { byId } from '../../widgets/catalogue.ts';
import { donateEffectItem } from '../../widgets/donateEffects.ts';
import { FeatureCatalogDialog } from '../../widgets/ui/FeatureCatalogDialog.tsx';
import { FeatureDrawer } from '../../widgets/ui/FeatureDrawer.tsx';
import { Coming } from './ComingPage.tsx';
import { QuickSwitch } from './QuickSwitch.tsx';

function TikTokAiSettings() {
  const close = () => view.set({ showTikTokAi: false });
  return (
    <Dialog title="🤖 Cài đặt Trợ lý TikTok AI" onClose={close}>
      <Coming
        icon="🤖"
        title="Trợ lý TikTok AI"
        what="Nhân vật AI chào người vào, cảm ơn quà và trả lời bình luận bằng giọng đọc của bạn"
        meanwhile={{ title: '🤖 Trợ lý TikTok AI', routeKey: 'tab:tiktokai' }}
      />
    </Dialog>
  );
}

function WidgetSettings({ layerId }: { readonly layerId: string }) {
  const widget = byId(layerId);
  const effect = donateEffectItem(layerId);
  const icon = widget?.icon ?? effect?.icon ?? '🎛️';
  const name = widget?.name ?? effect?.title ?? 'Cài đặt chi tiết';
  return (
    <Dialog title={`${icon} Cài đặt: ${name}`} onClose={closeNativeLayerModal}>
      <Coming
        icon={icon}
        title={name}
        what={widget?.description ?? effect?.desc ?? 'Cài đặt của mục đang chọn'}
        meanwhile={widget ? { widgetId: widget.id } : { routeKey: 'nav:overlay-bank' }}
      />
    </Dialog>
  );
}

/** Everything that lies over the pages. The one opened last is on top. */
export function Dialogs() {
  const { quickSwitch, showTikTokAi, settingsOf } = useStore(() => view.get());
  return (
    <>
      <OnboardingModal />
      <FeatureDrawer />
      <FeatureCatalogDialog />
      <ContactSupportDialog />
      {settingsOf && <WidgetSettings layerId={settingsOf} />}
      {showTikTokAi && <TikTokAiSettings />}
      {quickSwitch && <QuickSwitch {...quickSwitch} />}
    </>
  );
}
