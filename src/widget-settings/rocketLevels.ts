/** The rocket's stages, as they are when the user restores them. */
export const DEFAULT_ROCKET_LEVELS = [
  {
    name: 'Cấp 1 — Tên Lửa Mini',
    targetDiamonds: 500,
    flameColor: '#38bdf8',
    effectKey: 'confetti',
  },
  {
    name: 'Cấp 2 — Tàu Siêu Thanh',
    targetDiamonds: 2000,
    flameColor: '#f59e0b',
    effectKey: 'fireworks',
  },
  {
    name: 'Cấp 3 — Trạm Vũ Trụ',
    targetDiamonds: 5000,
    flameColor: '#ec4899',
    effectKey: 'giftExplosion',
  },
] as const;
