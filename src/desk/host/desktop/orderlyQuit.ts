import type { Shell } from '../../../shell/shell.ts';

/** How long a desk whose state may be damaged has to hand over its live and stop. */
const FATAL_EXIT_MS = 5000;

export interface OrderlyQuit {
  isStopping(): boolean;
  /** Stops the desk while the user reads what went wrong. The process ends as one that failed. */
  fail(title: string, text: string): void;
  /** For errors that nobody caught: the desk never runs on after one. */
  handleUnexpectedError(error: unknown): void;
}

/**
 * Holds back every quit, whoever asks for it, until `stopDesk` has settled. Without this the
 * process would end before the live is handed over.
 */
export function createOrderlyQuit(shell: Shell, stopDesk: () => Promise<void>): OrderlyQuit {
  let state: 'running' | 'stopping' | 'stopped' = 'running';
  let failure: Promise<void> | undefined;

  async function stop(): Promise<void> {
    await stopDesk().catch((error: unknown) =>
      console.error('[Quorvela Desktop] Chưa dừng trọn vẹn:', error),
    );
    await failure;
    state = 'stopped';
    if (failure) shell.exit(1);
    else shell.quit();
  }

  shell.onQuit(() => {
    if (state === 'stopped') return 'go';
    if (state === 'running') {
      state = 'stopping';
      void stop();
    }
    return 'hold';
  });

  function fail(title: string, text: string): void {
    failure ??= shell.showMessage(title, text).catch(() => {});
    shell.quit();
  }

  return {
    isStopping: () => state !== 'running',
    fail,
    handleUnexpectedError(error) {
      console.error('[Quorvela Desktop] Lỗi không xử lý:', error);
      if (failure) return;

      setTimeout(() => shell.exit(1), FATAL_EXIT_MS).unref();
      fail(
        'Quorvela Desktop gặp lỗi',
        'Ứng dụng cần đóng lại. Bạn mở lại app để tiếp tục; nếu lỗi lặp lại, gửi gói chẩn đoán cho người quản trị.',
      );
    },
  };
}
