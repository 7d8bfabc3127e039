import { useEffect, useRef, useState } from 'preact/hooks';
import { accountSignal } from '../../../interface/ui/store.ts';

export interface Steps {
  readonly busy: boolean;
  readonly failed: boolean;
  /** What happens right now, or how it has ended. */
  readonly status: string;
}

type Say = (status: string) => void;

const sentenceOf = (failure: unknown): string => {
  // The browser's own words for a broken connection.
  if (failure instanceof TypeError) return 'Mất kết nối. Hãy thử lại.';
  return failure instanceof Error ? failure.message : 'Có lỗi xảy ra. Hãy thử lại.';
};

/** Long work of a dialog, one at a time. It ends with the dialog and with the account. */
export function useSteps(first = '') {
  const [state, setState] = useState<Steps>({ busy: false, failed: false, status: first });
  const running = useRef<AbortController>(undefined);
  const dialog = useRef(new AbortController());
  useEffect(() => () => dialog.current.abort(), []);

  /** The work answers with its last sentence. */
  async function run(
    work: (signal: AbortSignal, say: Say) => Promise<string>,
    whenStopped: string,
  ): Promise<void> {
    if (running.current) return;
    const stop = new AbortController();
    const gone = AbortSignal.any([dialog.current.signal, accountSignal()]);
    const signal = AbortSignal.any([stop.signal, gone]);
    running.current = stop;
    const say = (status: string) =>
      signal.aborted || setState({ busy: true, failed: false, status });
    setState({ busy: true, failed: false, status: '' });
    try {
      const status = await work(signal, say);
      if (!gone.aborted) setState({ busy: false, failed: false, status });
    } catch (failure) {
      const isStopped = stop.signal.aborted;
      const status = isStopped ? whenStopped : sentenceOf(failure);
      if (!gone.aborted) setState({ busy: false, failed: !isStopped, status });
    }
    running.current = undefined;
  }

  return {
    ...state,
    run,
    stop: () => running.current?.abort(),
    say: (status: string) => setState({ busy: false, failed: false, status }),
  };
}
