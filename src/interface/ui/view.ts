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

/** What the window shows: a page, and what lies over it. */
export interface View {
  readonly activePage: PageId;
  /** The step on which the live page opens. */
  readonly liveStep: 1 | 2 | 3;
  /** An action of the whole desk is running; whatever starts another one is disabled. */
  readonly busy: boolean;
  /** A test event was sent in this sign-in. */
  readonly testedEventOnce: boolean;

  readonly drawer: AdminDrawer | null;
  readonly quickSwitch: QuickSwitchView | null;
  /** The layer whose settings are open. */
  readonly settingsOf: string;
  readonly showTikTokAi: boolean;
  readonly showContact: boolean;
  readonly showCatalog: boolean;
  readonly showOnboarding: boolean;
}

/** Only the page. */
export const NOTHING_ABOVE = {
  drawer: null,
  quickSwitch: null,
  settingsOf: '',
  showTikTokAi: false,
  showContact: false,
  showCatalog: false,
  showOnboarding: false,
};

export const view = createSlice<View>(
  {
    activePage: 'layout',
    liveStep: 1,
    busy: false,
    testedEventOnce: false,
    ...NOTHING_ABOVE,
  },
  (state) => ({ ...state, ...NOTHING_ABOVE, busy: false, testedEventOnce: false }),
);
