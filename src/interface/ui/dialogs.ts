/** What lies over the pages, opened from anywhere. */
import { byId } from '../../widgets/catalogue.ts';
import { pullRemoteLayout, syncWithAdminPage } from './stageSync.ts';
import { type AdminDrawer, type QuickSwitchView, view } from './view.ts';

/** Opens the service's admin page where a widget, a route or a page of its own is set up. */
export function openFeatureDrawer(options: Partial<AdminDrawer>): void {
  const widget = byId(options.widgetId ?? '');
  view.set({
    drawer: {
      title: widget ? `${widget.icon} Cài đặt: ${widget.name}` : '🎛️ Cài đặt tính năng',
      routeKey: widget?.settings.routeKey ?? 'nav:overlay-gift',
      cardQuery: widget?.settings.cardQuery ?? '',
      widgetId: '',
      pagePath: '',
      fullWorkspace: false,
      ...options,
    },
  });
}

/** What the admin page has saved shows on the stage at once. */
export function closeFeatureDrawer(): void {
  if (!view.get().drawer) return;
  view.set({ drawer: null });
  syncWithAdminPage();
}

/** Opens the settings of a widget or another layer of the stage. */
export function openNativeLayerModal(layerId: string): void {
  if (!layerId) return;
  view.set({ settingsOf: layerId });
  pullRemoteLayout();
}

export function closeNativeLayerModal(): void {
  view.set({ settingsOf: '' });
}

export function openTikTokAiModal(): void {
  view.set({ showTikTokAi: true });
}

export function openContactDialog(): void {
  view.set({ showContact: true });
}

export function openQuickSwitch(tab: QuickSwitchView['tab'] = 'search', query = ''): void {
  view.set({ quickSwitch: { tab, query } });
}

export function closeQuickSwitch(): void {
  view.set({ quickSwitch: null });
}
