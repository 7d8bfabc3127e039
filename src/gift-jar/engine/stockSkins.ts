/*
 * Draws the ready-made jars as numbers: each shape becomes rows of grid cells, layOut derives the
 * mouth, the text boxes and the inner polygon from them, and the finished jars are filed by id.
 * This happens once, when the module loads.
 */
import type { JarPoint } from '../geometry.ts';
import type { JarFit } from '../skin.ts';
import { CELLS } from './alphaGrid.ts';
import { layOut } from './jarLayout.ts';
import { BASE, halfWidthAt, type JarShape, RIM, WALL } from './jarShapes.ts';

/** A jar that comes with the desk, which draws it from its name and subtitle. */
export interface StockJar extends JarFit {
  readonly id: string;
  readonly name: string;
  readonly subtitle: string;
  readonly interiorPolygon: readonly JarPoint[];
}

function stockJar(id: string, shape: JarShape, name: string, subtitle: string): StockJar {
  const rows = [];
  // Starts at the first whole row at or below the rim and stops before the base; y / CELLS turns a
  // row back into a fraction for halfWidthAt.
  for (let y = Math.ceil(RIM * CELLS); y < BASE * CELLS; y++) {
    const half = Math.round(WALL * halfWidthAt(shape, y / CELLS) * CELLS);
    rows.push({ y, left: CELLS / 2 - half, right: CELLS / 2 + half });
  }
  const { mouth, titleBounds, donorBounds, interiorPolygon } = layOut({ rows, axis: CELLS / 2 });
  return {
    id,
    name,
    subtitle,
    titleMode: 'editable',
    mouth,
    titleBounds,
    donorBounds,
    interiorPolygon,
  };
}

/** It takes the place of any jar that is missing. */
export const DEFAULT_JAR = stockJar(
  'cute',
  'crystal_jar',
  'Hũ Kẹo Cute',
  'Thủy tinh hồng ngọt ngào',
);

/**
 * A second jar with the same id would silently replace the first.
 */
export const STOCK_JAR_SKINS: Readonly<Record<string, StockJar>> = Object.fromEntries(
  [
    DEFAULT_JAR,
    stockJar('crystal', 'crystal_jar', 'Hũ Pha Lê Băng', 'Trong vắt như tuyết đầu mùa'),
    stockJar('lotus', 'lotus_bowl', 'Bát Sen Vàng', 'Cánh sen mở đón tài lộc'),
    stockJar('incense', 'incense_burner', 'Lư Hương Đồng Cổ', 'Chạm rồng hai quai'),
    stockJar('cauldron', 'cauldron', 'Vạc Phù Thủy', 'Ma thuật đêm Halloween'),
  ].map((jar) => [jar.id, jar]),
);
