import { createSlice } from './store.ts';

export type PageId =
  'dashboard' | 'live' | 'layout' | 'widgets' | 'ai-studio' | 'payment' | 'settings';

/** The service's admin page in a drawer. What opens it there is the page's own language. */
export interface AdminDrawer {
  readonly title: string;
  readonly routeKey: string;
  readonly cardQuery: string;
  readonly widgetId: string;
  readonly pagePath: string;
  readonly fullWorkspace: boolean;
}

export interface QuickSwitchView {
  readonly tab: 'search' | 'shortcuts';
  readonly query: string;
}

/** A dialog that opens from anywhere. What only one room opens stays in that room. */
export type OpenDialog =
  | ({ readonly kind: 'quick-switch' } & QuickSwitchView)
  | ({ readonly kind: 'admin-page' } & AdminDrawer)
  /** The settings of a widget or another layer of the stage. */
  | { readonly kind: 'layer-settings'; readonly layerId: string }
  | { readonly kind: 'tiktok-ai' | 'contact' | 'catalog' | 'onboarding' };

/** What the window shows: a page, and what lies over it. */
export interface View {
  readonly activePage: PageId;
  /** The step on which the live page opens. */
  readonly liveStep: 1 | 2 | 3;
  /** The last one is on top. There is one of each kind at most. */
  readonly dialogs: readonly OpenDialog[];
  /** An action of the whole desk is running; whatever starts another one is disabled. */
  readonly busy: boolean;
  /** A test event was sent in this sign-in. */
  readonly testedEventOnce: boolean;
}

export const view = createSlice<View>(
  { activePage: 'layout', liveStep: 1, dialogs: [], busy: false, testedEventOnce: false },
  (state) => ({ ...state, dialogs: [], busy: false, testedEventOnce: false }),
);
