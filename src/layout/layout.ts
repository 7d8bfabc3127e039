import type { Fields } from '../lib/read.ts';
import type { EventRule } from '../rules/rule.ts';
import type { DonateEffects } from '../widgets/donateEffects.ts';
import type { CanvasRatio, StudioWidget } from '../widgets/widget.ts';

interface SubItemPlace {
  readonly id: string;
  readonly icon: string;
  readonly name: string;
  readonly iconUrl: string;
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
  readonly enabled: boolean;
}

/** A gift icon of the time game. */
export interface GiftIconItem extends SubItemPlace {
  readonly subType: 'tg-icon';
  readonly parentId: 'time-game';
  readonly ruleId: string;
  readonly giftName: string;
  readonly giftId: string;
  readonly labelText: string;
  readonly iconSize: number;
}

/** A decor layer inside the gift jar. */
export interface JarDecorItem extends SubItemPlace {
  readonly subType: 'gj-decor';
  readonly parentId: 'gift-jar';
  readonly layerId: string;
  readonly layerType: 'text' | 'video' | 'image';
  readonly text: string;
  readonly assetUrl: string;
  /** Relative to the jar box: 0.5 is its centre. */
  readonly relX: number;
  readonly relY: number;
  readonly scale: number;
  readonly rotate: number;
  readonly opacity: number;
  readonly zIndex: number;
  readonly locked: boolean;
}

/** A child that is dragged on the stage by itself. Derived from the rules and the jar's settings. */
export type StudioSubItem = GiftIconItem | JarDecorItem;

/** Whatever has a place on the stage. */
export type StageItem = StudioWidget | StudioSubItem;

export type AppConfigs = Readonly<Record<string, Fields>>;

/** The signed-in account's stage. The local server owns it, the interface mirrors it. */
export interface StudioLayout {
  readonly ratio: CanvasRatio;
  readonly widgets: readonly StudioWidget[];
  readonly subItems: readonly StudioSubItem[];
  readonly appConfigs: AppConfigs;
  /** The account's whole rule list, whatever the name says. */
  readonly timeGameRules: readonly EventRule[];
  readonly donateEffects: DonateEffects;
  /** Missing until the service's settings were read. */
  readonly syncRevision?: number;
}

/** One field that the desk and the web both changed; `key` begins "geometry." for a place or size. */
export interface SyncConflict {
  readonly widgetId: string;
  readonly key: string;
}

export type WidgetPatch = Pick<StudioWidget, 'id'> &
  Partial<Pick<StudioWidget, 'x' | 'y' | 'width' | 'height' | 'enabled'>>;

export type SubItemPatch = Pick<StudioSubItem, 'id' | 'subType'> &
  Partial<
    Omit<GiftIconItem, 'subType' | 'parentId'> & Omit<JarDecorItem, 'subType' | 'parentId'>
  > & {
    readonly parentId?: StudioSubItem['parentId'];
    /** The relative place and scale stand as sent. */
    readonly _keepRel?: boolean;
  };

/** Some things of the stage, or what was edited of them. */
export interface StageItems {
  readonly widgets?: readonly WidgetPatch[];
  readonly appConfigs?: AppConfigs;
  readonly donateEffects?: Partial<DonateEffects>;
  readonly subItems?: readonly SubItemPatch[];
}

/** The body of POST /local/studio-layout. */
export interface StudioLayoutSaveRequest extends StageItems {
  readonly resetDefaults?: boolean;
  readonly ratio?: CanvasRatio;
  /** The decor entries of `subItems` are the complete list. */
  readonly subItemsHasGjDecor?: boolean;
  /** The decor layers in the jar's config stand; those of `subItems` don't count. */
  readonly decorLayersAuthoritative?: boolean;
  /** Fields that take the web's value again. */
  readonly discardKeys?: readonly SyncConflict[];
  /** After the edit, write what is dirty to the service. */
  readonly syncMode?: 'save';
  readonly dirtyIds?: readonly string[];
  /** "ask" writes nothing when there are conflicts; otherwise the desk's values win. */
  readonly conflictPolicy?: 'ask' | 'app';
  /**
   * The dirty items as they stood before the edits, each as a whole. A window that tells them keeps its edits itself
   * until they are saved. Another page leaves them here, and says with `baseRevision` what it has seen.
   */
  readonly before?: StageItems;
  /** What the window has sent since then in saves that failed: some of it may have arrived. */
  readonly tried?: readonly StageItems[];
  /**
   * The `syncRevision` of the page's copy, 0 before it has one. What the copy merely held since then is no edit,
   * even when the whole copy is posted. Without it, the host's latest counts.
   */
  readonly baseRevision?: number;
}

export interface RemoteSyncResult {
  readonly success: boolean;
  readonly unchanged?: true;
  readonly needsConfirm?: true;
  readonly conflicts?: readonly SyncConflict[];
  readonly error?: string;
  /** It has failed, and yet some of it may have arrived. */
  readonly unsure?: true;
}

export interface StudioLayoutReply {
  readonly success: boolean;
  readonly layout?: StudioLayout;
  readonly remoteLoaded?: boolean;
  readonly remoteSync?: RemoteSyncResult;
  readonly error?: string;
}
