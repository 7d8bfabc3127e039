/** Pixels from the top left, row by row: red, green, blue and alpha, which the colours are not multiplied with. */
export interface Picture {
  readonly width: number;
  readonly height: number;
  readonly rgba: Uint8Array;
}
