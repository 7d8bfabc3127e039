/** What the host must know of a call before it runs it, and the interface before it asks. */
export interface CallRules {
  readonly method: 'GET' | 'POST';
  readonly path: string;
  /** The line in which it waits: calls of one line run one at a time. Without, it waits for nobody. */
  readonly queue?: string | undefined;
  /** Another line, whose calls from before may end first: for a few seconds at most. */
  readonly after?: string;
  /** It is about the signed-in account's own things: a window that still shows another account is refused. */
  readonly ofAccount?: boolean;
  /** Browser sources may read it, which have no launch cookie. */
  readonly open?: boolean;
  /** What its body may weigh; 4 KiB unless named. */
  readonly maxBytes?: number;
  /** Its answer comes from the web service, which may hang. */
  readonly asksService?: boolean;
}

/**
 * A call of the interface to the host: one value, in the root files of the room that answers it. The host serves it and
 * the interface asks with it, so a field that one side misspells compiles on neither.
 */
export interface Call<Asked extends object = object, Answer extends object = object>
  extends CallRules {
  readonly form: 'fields';
  /** Never there: it carries the types. */
  readonly talk?: readonly [asked: Asked, answer: Answer];
}

/** For each action: what it is asked with, and what it answers. */
export type ActionTypes = Readonly<Record<string, readonly [asked: object, answer: object]>>;

/** A call whose body names an `action`, each with fields and an answer of its own. */
export interface ActionCall<Actions extends ActionTypes = ActionTypes> extends CallRules {
  readonly form: 'action';
  /** Never there: it carries the types. */
  readonly actions?: Actions;
}

export type ActionsOf<OneCall> = OneCall extends ActionCall<infer Actions> ? Actions : never;

type Rules = Omit<CallRules, 'method' | 'path'>;

/** The line of every command that names no other: what changes the desk happens in the order in which it was asked. */
const DESK = 'desk';

/** Reads something. What it is asked with stands in the address. */
export function readCall<Answer extends object, Asked extends object = object>(
  path: string,
  rules: Rules = {},
): Call<Asked, Answer> {
  return { form: 'fields', method: 'GET', path, ...rules };
}

/** Does something. */
export function commandCall<Asked extends object, Answer extends object = object>(
  path: string,
  rules: Rules = {},
): Call<Asked, Answer> {
  return { form: 'fields', method: 'POST', path, queue: DESK, ...rules };
}

/** Does one of several things. */
export function actionCall<Actions extends ActionTypes>(
  path: string,
  rules: Rules = {},
): ActionCall<Actions> {
  return { form: 'action', method: 'POST', path, queue: DESK, ...rules };
}

/** Marks the refusal of a window that has no right to the desk, or asks from elsewhere. Only opening the app helps. */
export const WINDOW_REFUSED = 'WINDOW_REFUSED';
