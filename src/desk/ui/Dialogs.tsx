/*
 * Turns the list of open dialogs in the view store into components. Dialogs renders one Shown per
 * entry, in list order, and Shown picks the component by kind. An entry carries its own props, so
 * opening, closing or changing a dialog is done by changing the list, not here.
 */
import { useEffect } from 'preact/hooks';
import { ContactSupportDialog } from '../../account/ui/ContactSupportDialog.tsx';
import { AssistantDialog } from '../../assistant/ui/AssistantDialog.tsx';
import { pullRemoteLayout } from '../../interface/ui/stageSync.ts';
import { useStore } from '../../interface/ui/store.ts';
import { type OpenDialog, view } from '../../interface/ui/view.ts';
import { OnboardingModal } from '../../settings/ui/OnboardingModal.tsx';
import { WidgetSettingsDrawer } from '../../widget-settings/ui/WidgetSettingsDrawer.tsx';
import { FeatureCatalogDialog } from '../../widgets/ui/FeatureCatalogDialog.tsx';
import { FeatureDrawer } from '../../widgets/ui/FeatureDrawer.tsx';
import { QuickSwitch } from './QuickSwitch.tsx';

function LayerSettings({ layerId }: { readonly layerId: string }) {
  // Fetches the layout once each time the settings open. The empty list means that a change of
  // layerId in an open dialog does not fetch again.
  useEffect(() => {
    pullRemoteLayout();
  }, []);
  return <WidgetSettingsDrawer layerId={layerId} isModal />;
}

/**
 * A kind without a case here would render nothing. Kinds that need data get the whole entry as
 * props.
 */
function Shown(dialog: OpenDialog) {
  switch (dialog.kind) {
    case 'quick-switch':
      return <QuickSwitch {...dialog} />;
    case 'admin-page':
      return <FeatureDrawer {...dialog} />;
    case 'layer-settings':
      return <LayerSettings {...dialog} />;
    case 'tiktok-ai':
      return <AssistantDialog />;
    case 'contact':
      return <ContactSupportDialog />;
    case 'catalog':
      return <FeatureCatalogDialog />;
    case 'onboarding':
      return <OnboardingModal />;
  }
}

/** Every dialog that opens from anywhere, the last one on top. */
export function Dialogs() {
  const dialogs = useStore(() => view.get().dialogs);
  // Keyed by kind, so a kind may be in the list only once. An entry whose fields change keeps its
  // component and state.
  return dialogs.map((dialog) => <Shown key={dialog.kind} {...dialog} />);
}
