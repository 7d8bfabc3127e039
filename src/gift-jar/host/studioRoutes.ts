/*
 * Answers GET and POST on one address with the jar studio of the account that asks. A GET sends
 * the studio's snapshot, or a single picture as a download. A POST has its body read into fields
 * under several names, its action put into today's words, and the matching handler run. The POST
 * calls share one queue across accounts, so an action that changes a studio ends before the next
 * begins. Both JSON answers leave through the same writer, which puts pictures where their names
 * stand.
 */
import type { ServerResponse } from 'node:http';
import { join } from 'node:path';
import { writeFileAtomic } from '../../lib/host/atomicFile.ts';
import { createQueue } from '../../lib/queue.ts';
import { type Fields, fieldsOf, isFields, own, parseJson, textOf } from '../../lib/read.ts';
import { Refusal } from '../../lib/refusal.ts';
import type { ActionsOf } from '../../server/call.ts';
import type { Exchange, Route } from '../../server/host/room.ts';
import type { ActionHandlers } from '../../server/host/serve.ts';
import { JAR_STUDIO } from '../calls.ts';
import type { ChatPageStatus } from '../chatPage.ts';
import { readImageSettings } from './imageSettings.ts';
import { PNG_SIGNATURE } from './pictures/pngWriter.ts';
import { readOrder } from './studio/jarOrder.ts';
import { sanitizeFileName } from './studio/libraryFiles.ts';
import type { Studios } from './studios.ts';

/** ChatGPT's window, as far as pages may use it. */
export interface ChatWindow {
  status(): Promise<ChatPageStatus>;
  /** Shows it, for the user to sign in. */
  openLogin(): Promise<void>;
}

/** The desk's own address, and the one below the account's channel that the service's pages use. */
const STUDIO = /^\/(?:local|(?:[a-z0-9-]+\/)?api\/tiktok)\/gift-jar-studio$/i;

/** What pages of older versions call them. */
const SYNONYMS: Readonly<Record<string, string>> = {
  '': 'list',
  snapshot: 'list',
  'ai-test-api': 'ai-settings-get',
  apply: 'select',
  config: 'save-config',
  metadata: 'update-metadata',
  archive: 'delete',
  undo: 'restore',
  clear: 'clear-ledger',
};
/** They wait for somebody else, and nobody waits for them. */
const OUTSIDE = ['ai-settings-get', 'chat-status', 'chat-open-login'];

/**
 * Blanks around an id or an action are dropped, so " select " still finds its handler.
 */
const idOf = (value: unknown) => textOf(value).trim();

export function createStudioRoutes(studios: Studios, chat: ChatWindow): readonly Route[] {
  // One queue serves all accounts and also covers reading the body, so a slow upload holds back
  // the requests behind it.
  const inTurn = createQueue();

  const handlers: ActionHandlers<ActionsOf<typeof JAR_STUDIO>> = {
    list: (_, { account }) => studios.open(account).studio.snapshot(),
    // Only the boolean true counts as a retry; the text "true" or a 1 does not.
    generate: (asked, { account }) =>
      studios.open(account).studio.generate(readOrder(asked), asked.retry === true),
    'job-status': ({ jobId }, { account }) => studios.open(account).studio.jobStatus(idOf(jobId)),
    'job-cancel': ({ jobId }, { account }) => studios.open(account).studio.cancelJob(idOf(jobId)),
    'upload-custom-skin': (asked, { account }) => studios.open(account).studio.upload(asked),
    // A page that sends no config has its whole body taken as one, because readAsked puts the body
    // under that name first.
    select: ({ skinId, config }, { account }) =>
      studios.open(account).studio.select(idOf(skinId), fieldsOf(config)),
    'save-config': ({ config }, { account }) =>
      studios.open(account).studio.configure(fieldsOf(config)),
    'update-metadata': ({ skinId, patch }, { account }) =>
      studios.open(account).studio.correct(idOf(skinId), fieldsOf(patch)),
    delete: ({ skinId }, { account }) => studios.open(account).studio.archive(idOf(skinId)),
    restore: ({ skinId, reselect }, { account }) =>
      studios.open(account).studio.restore(idOf(skinId), reselect === true),
    'record-gift': ({ event }, { account }) => studios.open(account).studio.recordGift(event),
    'clear-ledger': ({ scope }, { account }) =>
      studios.open(account).studio.clearLedger(textOf(scope) || 'all'),
    'restore-ledger': ({ snapshot }, { account }) =>
      studios.open(account).studio.restoreLedger(snapshot),
    // Without data nothing is written, and the answer only tells the name and address that such a
    // file has. The name may differ from the one asked for, since the sanitized one is used
    // throughout.
    async 'save-library-file'({ filename, data }, { account }) {
      const { folder, urlPrefix } = studios.open(account);
      const name = sanitizeFileName(textOf(filename));
      if (data !== undefined) {
        // Node skips bad signs in base64 instead of throwing, so text that is no picture gets as
        // far as the signature check and is refused there, before anything reaches the folder.
        const file = Buffer.from(textOf(data), 'base64');
        if (!file.subarray(0, 8).equals(PNG_SIGNATURE)) {
          throw new Refusal(400, 'Tệp tải lên không phải là ảnh PNG hợp lệ.');
        }
        await writeFileAtomic(join(folder, name), file);
      }
      return { filename: name, url: `${urlPrefix}/${name}` };
    },
    async 'chat-status'() {
      const status = await chat.status();
      return { status, ...status };
    },
    async 'chat-open-login'() {
      await chat.openLogin();
      return { opened: true };
    },
    'ai-settings-get': (_, { account }) => readImageSettings(account),
  };
  // The same table with plain text as its keys, so that an action can be looked up by the word
  // that came in.
  const known: Readonly<Record<string, (asked: Fields, exchange: Exchange) => object>> = handlers;

  async function act(exchange: Exchange): Promise<Fields> {
    // What is asked outside leaves the line at once; everything else happens in the order in which it came.
    const { answer } = await inTurn(async () => {
      const asked = await readAsked(exchange);
      const named = idOf(asked.action);
      const action = own(SYNONYMS, named) ?? named;
      // Refused before the lookup, so that the user learns where the key is entered instead of
      // hearing that the action is unknown.
      if (action === 'ai-settings-save') {
        throw new Refusal(
          403,
          'Nhập khóa API tại Superadmin → Desktop. Khóa không được lưu hoặc tải xuống máy khách.',
        );
      }
      const handle = own(known, action);
      if (!handle) throw new Refusal(400, 'Thao tác Hũ quà Studio không hợp lệ.');
      // The promise travels inside an object: returned bare, it would be awaited by the async
      // function, and outside work would hold the queue after all.
      const answer = Promise.resolve(handle(asked, exchange));
      if (!OUTSIDE.includes(action)) await answer;
      return { answer };
    });
    // A failure of outside work surfaces here; that of any other action has already been thrown
    // inside the queue.
    return fieldsOf(await answer);
  }

  return [
    {
      methods: ['GET'],
      path: STUDIO,
      open: true,
      ofAccount: true,
      async handle(exchange) {
        // Comes before open, which would otherwise make a studio for a request that is then
        // refused.
        requireOwnChannel(exchange);
        const { studio } = studios.open(exchange.account);
        const query = new URLSearchParams(exchange.search);
        if (query.get('action') !== 'download') {
          return sendAnswer(exchange.response, studio.snapshot(), studio.pictures());
        }

        // An empty skinId falls back on id too, which ?? would not allow.
        const { id, file } = await studio.picture(query.get('skinId') || query.get('id') || '');
        // Asked after the wait for the file and before the headers, since a refusal can no longer
        // change the status once they are written.
        exchange.requireSameAccount();
        exchange.response.writeHead(200, {
          'Content-Type': 'image/png',
          'Content-Disposition': `attachment; filename="hu-qua-${id}.png"`,
          'Cache-Control': 'no-store',
        });
        exchange.response.end(file);
        return 'sent';
      },
    },
    {
      methods: ['POST'],
      path: STUDIO,
      ofAccount: true,
      async handle(exchange) {
        requireOwnChannel(exchange);
        const answer = await act(exchange);
        exchange.requireSameAccount();
        const { studio } = studios.open(exchange.account);
        // The pictures are fetched after the action, to match its answer. An ok in the answer
        // itself would win over this one.
        return sendAnswer(exchange.response, { ok: true, ...answer }, studio.pictures());
      },
    },
  ];
}

/** A success in which names stand for pictures: these are written as they are, since making one text of all takes long. */
function sendAnswer(
  response: ServerResponse,
  answer: object,
  pictures: ReadonlyMap<string, Uint8Array>,
): 'sent' {
  response.writeHead(200, {
    'Content-Type': 'application/json; charset=utf-8',
    'Cache-Control': 'no-store',
  });
  const text = JSON.stringify({ success: true, ...answer });
  const names = [...pictures.keys()];
  // The brackets keep the names among the parts: with the name p1, "a p1 b" becomes "a ", "p1" and
  // " b", and the middle part is swapped for its bytes. Names must hold no pattern signs, and the
  // bytes must fit into JSON unescaped. Without names, the empty pattern would split the text into
  // single signs.
  const parts = names.length > 0 ? text.split(new RegExp(`(${names.join('|')})`)) : [text];
  for (const part of parts) response.write(pictures.get(part) ?? part);
  response.end();
  return 'sent';
}

/**
 * "/lan/api/tiktok/gift-jar-studio" gives the channel "lan", which must be the account's own;
 * without an account it is refused. "/api/tiktok/gift-jar-studio" names no channel and passes.
 */
function requireOwnChannel({ path, account }: Exchange): void {
  const [, channel = ''] = /^\/([^/]+)\/api\//.exec(path) ?? [];
  if (channel && channel !== account?.session.tenantSlug) {
    throw new Refusal(409, 'Kho hũ thuộc tài khoản khác.');
  }
}

/** The body, under the names that the calls know. */
async function readAsked({ readBytes, requireSameAccount, search }: Exchange): Promise<Fields> {
  // A body over the limit comes as a 413 and leaves as a 400 with a code of its own; any other
  // failure to read counts as unreadable.
  const bytes = await readBytes(JAR_STUDIO.maxBytes).catch((failure: unknown) => {
    if (!(failure instanceof Refusal) || failure.status !== 413) throw unreadable();
    throw new Refusal(400, 'Ảnh nhân vật vượt quá giới hạn 6 MB. Vui lòng chọn ảnh nhỏ hơn.', {
      fields: { errorCode: 'FILE_TOO_LARGE' },
    });
  });
  const body = bytes.length > 0 ? parseJson(bytes.toString()) : {};
  if (!isFields(body)) throw unreadable();
  requireSameAccount();
  // What stands before the spread is only a default. A body of { id: "a" } gets "a" as skinId and
  // jobId, while one with its own skinId keeps that.
  const { id, metadata, fileName } = body;
  return {
    config: body,
    patch: metadata ?? body,
    event: body,
    skinId: id,
    jobId: id ?? new URLSearchParams(search).get('jobId'),
    filename: fileName,
    ...body,
  };
}

const unreadable = () => new Refusal(400, 'Dữ liệu yêu cầu không hợp lệ.');
