/** The host's stage and the web service with two accounts. The service answers when the test lets it. */
import { sampleSession } from '../../src/account/sampleSession.ts';
import type { ServiceCall, ServiceClient, ServiceReply } from '../../src/account/service.ts';
import { readSaveRequest } from '../../src/layout/host/saveRequest.ts';
import { createStudio } from '../../src/layout/host/studio.ts';
import type { StudioLayoutReply } from '../../src/layout/layout.ts';
import { createQueue } from '../../src/lib/queue.ts';
import { type Fields, fieldsOf, parseJson } from '../../src/lib/read.ts';
import { openStore } from '../service/accounts.ts';
import { routes } from '../service/routes/layout.ts';
import { prepareSampleAccount } from './stageFields.ts';

export type Outcome = 'answer' | 'refuse' | 'stay silent' | 'lose the answer';

const asJson = (value: unknown) => fieldsOf(parseJson(JSON.stringify(value ?? {})));

export function createStageWorld() {
  const store = openStore();
  const [lan, minh] = store.accounts;
  if (!lan || !minh) throw new Error('Two accounts, please');
  for (const account of store.accounts) prepareSampleAccount(account);

  const waiting: ((outcome: Outcome) => void)[] = [];
  let isSaving = false;
  let isWriting = false;

  function answer(tenantSlug: string, { path, method = 'GET', body }: ServiceCall): ServiceReply {
    const account = store.accounts.find(({ slug }) => slug === tenantSlug);
    const route = routes.find((one) => one.route === `${method} /:slug${path}`);
    if (!account || !route || route.auth === 'none') throw new Error(path);

    isWriting = isSaving && method === 'GET';
    const call = {
      method,
      url: new URL('http://standin'),
      params: {},
      headers: new Headers(),
      bytes: Buffer.alloc(0),
      body: asJson(body),
      store,
    };
    return { status: 200, ok: true, body: asJson(route.handle(call, account)) };
  }

  const service: ServiceClient = {
    call: ({ tenantSlug }, call) =>
      new Promise((resolve, reject) => {
        waiting.push((outcome) => {
          if (outcome === 'stay silent') return reject(new Error('time-out'));
          if (outcome === 'refuse') return resolve({ status: 503, ok: false, body: {} });

          const reply = answer(tenantSlug, call);
          waiting.push(() =>
            outcome === 'answer' ? resolve(reply) : reject(new Error('time-out')),
          );
        });
      }),
  };

  let account = lan;
  let session = sampleSession({ tenantSlug: lan.slug });
  const openStudio = () => createStudio({ service, readSession: () => session }, session);
  let studio = openStudio();
  const inTurn = createQueue();

  async function save(posted: Fields): Promise<StudioLayoutReply> {
    const { layout, edit, save } = studio;
    const request = readSaveRequest(posted);
    if (request.syncMode !== 'save') {
      edit(request);
      return { success: true, layout: layout() };
    }
    isSaving = true;
    const remoteSync = await save(request);
    isSaving = false;
    isWriting = false;
    return { success: true, layout: layout(), remoteSync };
  }

  /** Lets the service answer until the task is done. */
  async function finish<Result>(task: Promise<Result>): Promise<Result> {
    let isDone = false;
    const done = () => {
      isDone = true;
    };
    task.then(done, done);
    while (!isDone) {
      waiting.shift()?.('answer');
      await new Promise(setImmediate);
    }
    return task;
  }

  return {
    waiting,
    finish,
    account: () => account,
    /** Between a save's read and its write nobody could keep an edit of the web. */
    isWriting: () => isWriting,
    /** The host's route for the stage: commands one at a time, readings beside them. */
    async ask(posted: unknown): Promise<StudioLayoutReply> {
      if (posted) return inTurn(() => save(fieldsOf(posted)));
      const { layout, pull } = studio;
      const remoteLoaded = await pull();
      return { success: true, layout: layout(), remoteLoaded };
    },
    switchAccount() {
      account = account === lan ? minh : lan;
      session = sampleSession({ tenantSlug: account.slug });
      studio.close();
      studio = openStudio();
    },
  };
}

export type StageWorld = ReturnType<typeof createStageWorld>;
