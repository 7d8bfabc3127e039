import { fontCatalogue } from '../fontCatalogue.ts';
import type { SelectOption } from './settingsSchema.ts';

/** The fonts that the desk's own settings offer. */
export const FONT_OPTIONS: readonly SelectOption[] = [
  ['sans-serif', 'Mặc định (Sans-serif)'],
  ['system-ui', 'System UI'],
  ['Arial,sans-serif', 'Arial'],
  ['Georgia,serif', 'Georgia'],
  ["'Segoe UI',sans-serif", 'Segoe UI'],
  ...[
    'QVL Duong Pho',
    'QVL Chuan Man Hinh',
    'QVL Sach Gon Dam',
    'QVL Bong Bong',
    'QVL Kem Dau',
    'QVL Ban Tinh Ca',
    'QVL Muot Ma 2 Ban Dam',
    'QVL Dau Moc Dam',
    'QVL Lang Man',
    'QVL Hanh Tinh',
    'QVL Xung Kich',
    'QVL Cot Cao 2',
    'QVL Thu Phap Nhe',
    'QVL Rock Dem',
    'QVL Co Dien Dam',
    'QVL Tinh Nghich',
  ]
    .flatMap((family) => fontCatalogue.find(family) ?? [])
    .map(({ value, label }) => [value, label] as const),
  ['monospace', 'Monospace (Đồng hồ số)'],
];

/** The fonts that the service offers for the texts of the time game. */
export const TIME_GAME_FONT_OPTIONS: readonly SelectOption[] = [
  ['sans-serif', 'Mặc định (Sans-serif)'],
  ["'Courier New',monospace", 'Monospace'],
  ['Georgia,serif', 'Serif (Georgia)'],
  ["'Comic Sans MS',cursive", 'Bo tròn (Comic Sans)'],
  ['Impact,sans-serif', 'Đậm (Impact)'],
  ...[
    'Be Vietnam Pro',
    'Nunito',
    'Quicksand',
    'Baloo 2',
    'Montserrat',
    'Mulish',
    'Lobster',
    'Bungee',
  ].map((label, index) => [`'Quorvela Custom ${index + 1}',sans-serif`, label] as const),
  ...fontCatalogue.fonts.map(({ value, label }) => [value, label] as const),
];
