/** What lies over the pages, opened from anywhere. */
import { byId } from '../../widgets/catalogue.ts';
import { type AdminDrawer, type OpenDialog, type QuickSwitchView, view } from './view.ts';

/** Opens a dialog on top. One that was open below comes forth, and what lay over it is gone. */
export function openDialog(dialog: OpenDialog): void {
  view.set(({ dialogs }) => {
    const at = dialogs.findIndex(({ kind }) => kind === dialog.kind);
    return { dialogs: [...(at < 0 ? dialogs : dialogs.slice(0, at)), dialog] };
  });
}

export function closeDialog(which: OpenDialog['kind']): void {
  view.set(({ dialogs }) => ({ dialogs: dialogs.filter(({ kind }) => kind !== which) }));
}

/** Opens the service's admin page where a widget, a route or a page of its own is set up. */
export function openFeatureDrawer(options: Partial<AdminDrawer>): void {
  const widget = byId(options.widgetId ?? '');
  openDialog({
    kind: 'admin-page',
    title: widget ? `${widget.icon} Cài đặt: ${widget.name}` : '🎛️ Cài đặt tính năng',
    routeKey: widget?.settings.routeKey ?? 'nav:overlay-gift',
    cardQuery: widget?.settings.cardQuery ?? '',
    widgetId: '',
    pagePath: '',
    fullWorkspace: false,
    ...options,
  });
}

/** Opens the settings of a widget or another layer of the stage. */
export function openNativeLayerModal(layerId: string): void {
  if (layerId) openDialog({ kind: 'layer-settings', layerId });
}

export function openQuickSwitch(tab: QuickSwitchView['tab'] = 'search', query = ''): void {
  openDialog({ kind: 'quick-switch', tab, query });
}
