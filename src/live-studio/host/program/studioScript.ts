import { randomUUID } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import { Refusal } from '../../../lib/refusal.ts';
import {
  STUDIO_REQUEST_PLACEHOLDER,
  type StudioOperation,
  type StudioRuntimeRequest,
  type StudioWindowTask,
} from '../../runtime.ts';
import { buildStudioUrlPolicySource, STUDIO_URL_POLICY_PLACEHOLDER } from '../../urlPolicy.ts';
import { createEvaluator } from './devtools.ts';

/** The desk's script for LIVE Studio's windows. */
export interface StudioScript {
  /** Runs it in a window with a request, and gives its answer. */
  run(
    socket: string,
    request: StudioOperation | StudioWindowTask,
    limitMs: number,
  ): Promise<unknown>;
  stop(): void;
}

/** `file` is the built script. */
export function createStudioScript(file: string, allowsExternal: () => boolean): StudioScript {
  const { evaluate, stop } = createEvaluator();
  return {
    stop,
    async run(socket, request, limitMs) {
      const template = await readFile(file, 'utf8');
      const job = { jobId: randomUUID(), ...request, allowExternal: allowsExternal() };
      return evaluate(socket, buildExpression(template, job), limitMs);
    },
  };
}

/** Both texts go in as they are: a link may hold signs that mean something to a replacement. */
function buildExpression(template: string, request: StudioRuntimeRequest): string {
  // Without the policy, a script would judge links by a list of its own.
  if (!template.includes(STUDIO_URL_POLICY_PLACEHOLDER)) {
    throw new Refusal(
      503,
      'Bộ điều khiển LIVE Studio đi kèm đã cũ — hãy cập nhật Quorvela Desktop.',
    );
  }
  return template
    .replace(STUDIO_URL_POLICY_PLACEHOLDER, () => buildStudioUrlPolicySource())
    .replace(STUDIO_REQUEST_PLACEHOLDER, () => JSON.stringify(request));
}
