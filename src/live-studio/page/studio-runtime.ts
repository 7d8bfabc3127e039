/**
 * The desk's script inside LIVE Studio's windows. It is built into one expression, whose value is the answer to the
 * request that the host writes into it.
 */
import { messageOf } from '../../lib/failure.ts';
import { Refusal } from '../../lib/refusal.ts';
import type { StudioRuntimeRequest } from '../runtime.ts';
import { type LinkPolicy, runOperation } from './runtime/operations.ts';
import { runWindowTask } from './runtime/windowTasks.ts';

declare const QUORVELA_REQUEST: StudioRuntimeRequest;
declare const QUORVELA_URL_POLICY: LinkPolicy;

async function answer(request: StudioRuntimeRequest, policy: LinkPolicy): Promise<unknown> {
  switch (request.op) {
    case 'tag':
    case 'run':
    case 'check':
    case 'visuals':
      return runWindowTask(request);
    default:
      return runOperation(request, policy).catch((failure: unknown) => ({
        ok: false,
        message: failure instanceof Refusal ? messageOf(failure) : '',
      }));
  }
}

export default answer(QUORVELA_REQUEST, QUORVELA_URL_POLICY);
