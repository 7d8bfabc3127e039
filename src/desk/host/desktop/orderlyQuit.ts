import type { Shell } from '../../../shell/shell.ts';

/** How long a desk whose state may be damaged has to hand over its live and stop. */
const FATAL_EXIT_MS = 5000;

export interface OrderlyQuit {
  isStopping(): boolean;
  /** For errors that nobody caught: the desk never runs on after one. */
  handleUnexpectedError(error: unknown): void;
}

/**
 * Holds back every quit, whoever asks for it, until `stopDesk` has settled. Without this the
 * process would end before the live is handed over.
 */
export function createOrderlyQuit(shell: Shell, stopDesk: () => Promise<void>): OrderlyQuit {
  let state: 'running' | 'stopping' | 'stopped' = 'running';
  let fatalMessage: Promise<void> | undefined;

  async function stop(): Promise<void> {
    await stopDesk().catch((error: unknown) =>
      console.error('[Quorvela Desktop] Chưa dừng trọn vẹn:', error),
    );
    await fatalMessage;
    state = 'stopped';
    if (fatalMessage) shell.exit(1);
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

  return {
    isStopping: () => state !== 'running',
    handleUnexpectedError(error) {
      console.error('[Quorvela Desktop] Lỗi không xử lý:', error);
      if (fatalMessage) return;

      setTimeout(() => shell.exit(1), FATAL_EXIT_MS).unref();
      fatalMessage = shell
        .showMessage(
          'Quorvela Desktop gặp lỗi',
          'Ứng dụng cần đóng lại. Bạn mở lại app để tiếp tục; nếu lỗi lặp lại, gửi gói chẩn đoán cho người quản trị.',
        )
        .catch(() => {});
      shell.quit();
    },
  };
}
