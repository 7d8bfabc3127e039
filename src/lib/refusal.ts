export interface RefusalDetails {
  /** For programs: UPPER_SNAKE. */
  readonly code?: string;
  /** Further fields of the answer, beside `success` and `error`. */
  readonly fields?: Readonly<Record<string, unknown>>;
  /** The failure behind it, for whoever must tell one from another. */
  readonly cause?: unknown;
}

/** The one way to say no: an HTTP status and a sentence that the user reads as it stands. */
export class Refusal extends Error {
  readonly status: number;
  readonly code: string | undefined;
  readonly fields: Readonly<Record<string, unknown>>;

  constructor(status: number, sentence: string, details: RefusalDetails = {}) {
    super(sentence, details);
    this.name = 'Refusal';
    this.status = status;
    this.code = details.code;
    this.fields = details.fields ?? {};
  }
}
