import type { VariantGeometry } from './aiVariant.ts';
import type { JarBounds, JarMouth, JarPoint, JarWalls } from './geometry.ts';

/** Whether the overlay writes the title on an empty plate, or the picture has it. */
export type TitleMode = 'editable' | 'baked';

/** What the streamer can correct of a jar. */
export interface JarFit {
  readonly mouth: JarMouth;
  readonly titleBounds: JarBounds;
  readonly donorBounds: JarBounds;
  readonly titleMode: TitleMode;
}

interface Skin extends JarFit {
  readonly id: string;
  readonly name: string;
  readonly badge: string;
  readonly status: 'ready';
  readonly interiorPolygon: readonly JarPoint[];
  readonly archived: boolean;
  /** In listings: whether it is the one in use. */
  readonly active?: boolean;
}

/** One of the jars that come with the desk. */
export interface StockSkin extends Skin {
  readonly kind: 'stock';
  readonly subtitle?: string;
}

/** The measures of a generated jar. */
export interface JarMeasures {
  /** The jar's axis, the width of its inside, and where that ends. */
  readonly giuaTop: number;
  readonly longTop: number;
  readonly longBottom: number;
  /** How large gifts are in it. Both are the same. */
  readonly coVien: number;
  readonly giftScale: number;
  readonly walls: JarWalls;
}

/** A jar of the account's own: drawn for it, or brought along. */
export interface CustomSkin
  extends Skin,
    Partial<JarMeasures>,
    Partial<Omit<VariantGeometry, 'mouth' | 'interiorPolygon'>> {
  readonly kind: 'custom';
  readonly source?: 'uploaded' | 'ai-variant';
  readonly titleText: string;
  readonly prompt: string;
  readonly masterPrompt?: string;
  readonly styleSuggestion: string;
  readonly hasReferenceImage: boolean;

  /** The whole picture, the layer behind the gifts and the one before them, as addresses or data URLs. */
  readonly image: string;
  readonly backImage: string;
  readonly frontImage: string;
  readonly imageUrl: string;
  readonly artworkUrl: string;
  readonly thumbnailUrl: string;
  /** Where the overlays find the layers. The fields above follow them. */
  readonly servedArtworkUrl?: string;
  readonly servedBackUrl?: string;
  readonly servedFrontUrl?: string;
  readonly width: number;
  readonly height: number;
  /** Parts of the picture, from 0 to 1. */
  readonly transparentRatio: number;
  readonly interiorAreaRatio: number;

  /** Drawn by the desk itself. */
  readonly demoMode: boolean;
  readonly provider: string;
  readonly createdAt: number;
  readonly archivedAt?: number;

  readonly variantName?: string;
  readonly variantBaseStyle?: string;
  readonly variantDescription?: string;
  readonly variantRequestId?: string;
}

export type JarSkin = StockSkin | CustomSkin;
