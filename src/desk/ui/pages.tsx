/*
 * Maps each PageId to the component that draws it. The Record type turns a forgotten section into
 * a type error. Panels of other rooms are handed to the live and settings pages here, as
 * properties.
 */
import type { ComponentType } from 'preact';
import { AssistantFold } from '../../assistant/ui/AssistantFold.tsx';
import { DashboardPage } from '../../dashboard/ui/DashboardPage.tsx';
import type { PageId } from '../../interface/ui/view.ts';
import { LayoutEditor } from '../../layout/ui/LayoutEditor.tsx';
import { LivePage } from '../../live/ui/LivePage.tsx';
import { StudioSourcePanel } from '../../live-studio/ui/StudioSourcePanel.tsx';
import { PaymentPage } from '../../payment/ui/PaymentPage.tsx';
import { SettingsPage } from '../../settings/ui/SettingsPage.tsx';
import { UpdaterCard } from '../../updates/ui/UpdaterCard.tsx';
import { WidgetsPage } from '../../widgets/ui/WidgetsPage.tsx';
import { comingPage } from './ComingPage.tsx';

/** What each section shows. */
export const PAGES: Readonly<Record<PageId, ComponentType>> = {
  dashboard: DashboardPage,
  // Created once with the module. A new function on each render would be a new component to
  // Preact, which would mount the page afresh and lose its state.
  live: () => <LivePage studio={<StudioSourcePanel />} assistant={<AssistantFold />} />,
  layout: LayoutEditor,
  widgets: WidgetsPage,
  'ai-studio': comingPage('ai-studio', {
    routeKey: 'nav:overlay-gift',
    cardQuery: 'ai effect studio',
  }),
  payment: PaymentPage,
  settings: () => <SettingsPage updates={<UpdaterCard />} />,
};
