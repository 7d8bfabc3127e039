import { type Fields, fieldsOf, own, textOf } from '../../lib/read.ts';
import { Refusal } from '../../lib/refusal.ts';
import type { ActionCall, ActionTypes, Call, CallRules } from '../call.ts';
import { type Exchange, ok, type Route } from './room.ts';

type KeyOf<Asked> = Asked extends unknown ? keyof Asked : never;

/** The fields that the call knows, as they came: their values are read at the door, like everything from outside. */
export type Unread<Asked extends object> = { readonly [Key in KeyOf<Asked>]?: unknown };

type Handle<Asked extends object, Answer extends object> = (
  asked: Unread<Asked>,
  exchange: Exchange,
) => Promise<Answer> | Answer;

/** Answers a call. A refusal is thrown; whatever is returned is a success. */
export function serve<Asked extends object, Answer extends object>(
  call: Call<Asked, Answer>,
  handle: Handle<Asked, Answer>,
): Route {
  return routeOf(call, (asked, exchange) => handle(asked, exchange));
}

export type ActionHandlers<Actions extends ActionTypes> = {
  readonly [Action in keyof Actions]: Handle<Actions[Action][0], Actions[Action][1]>;
};

/** Answers a call that names an `action`; an unknown one is refused with 400 and this sentence. */
export function serveActions<Actions extends ActionTypes>(
  call: ActionCall<Actions>,
  handlers: ActionHandlers<Actions>,
  unknownAction: string,
  usual = '',
): Route {
  const known: Readonly<Record<string, Handle<object, object>>> = handlers;
  return routeOf(call, (asked, exchange) => {
    const handle = own(known, textOf(asked.action ?? usual).trim());
    if (!handle) throw new Refusal(400, unknownAction);
    return handle(asked, exchange);
  });
}

function routeOf(call: CallRules, answer: (asked: Fields, exchange: Exchange) => unknown): Route {
  const { method, path, queue, after, open, ofAccount, maxBytes } = call;
  return {
    methods: [method],
    path,
    queue,
    after,
    open,
    ofAccount,
    async handle(exchange) {
      const asked =
        method === 'GET'
          ? Object.fromEntries(new URLSearchParams(exchange.search))
          : fieldsOf(await exchange.readJson(maxBytes));
      const fields = fieldsOf(await answer(asked, exchange));
      // What was worked out for one account is never told to the next.
      if (ofAccount) exchange.requireSameAccount();
      return ok(fields);
    },
  };
}
