/*
 * Draws a jar by taking the chat window through fixed steps: consent, page status, reference
 * picture, prompt, sending. All steps of one drawing form a single queued task, because another
 * drawing in between would write into the same page. Asking for the status and opening the login
 * skip the queue, so they work during a long drawing.
 */
import { createQueue } from '../../../lib/queue.ts';
import type { JarPainters } from '../studio/artwork.ts';
import type { ChatWindow } from '../studioRoutes.ts';
import type { ChatWindowDriver } from './chatWindowDriver.ts';

/** Has ChatGPT draw jars in the user's own account, one after the other: there is one window for all. */
export function createChatGptWebProvider(
  driver: ChatWindowDriver,
): ChatWindow & { readonly draw: JarPainters['chatgpt-web'] } {
  const inTurn = createQueue();

  async function requireReady(): Promise<void> {
    const { loggedIn, ready, challenge, pending } = await driver.status();
    // This comes before the other states because the user has to act in the window, which is
    // therefore shown before the error is thrown.
    if (challenge) {
      await driver.show();
      throw new Error(
        'CHAT_NEEDS_USER: Phát hiện thử thách bảo vệ Cloudflare/CAPTCHA. Vui lòng hoàn thành xác minh trên cửa sổ trình duyệt.',
      );
    }
    if (ready) return;
    if (loggedIn) {
      throw new Error(
        'ChatGPT đã đăng nhập nhưng ô nhập chưa sẵn sàng. Hãy chờ giao diện tải xong rồi thử lại.',
      );
    }
    throw new Error(
      pending
        ? 'ChatGPT đang tải phiên đăng nhập. Hãy chờ cửa sổ ChatGPT tải xong rồi thử lại.'
        : "Phiên đăng nhập ChatGPT chưa sẵn sàng hoặc đã hết hạn. Vui lòng bấm 'Mở cửa sổ đăng nhập' để đăng nhập tài khoản.",
    );
  }

  return {
    status: driver.status,
    openLogin: driver.show,
    draw: ({ prompt, referenceBuffer, referenceMime = 'image/png', confirmedRisk, signal }) =>
      inTurn(async () => {
        signal.throwIfAborted();
        if (!confirmedRisk) {
          throw new Error(
            'Bạn bắt buộc phải xác nhận hiểu rõ rủi ro tài khoản trước khi kích hoạt và sử dụng tính năng tạo ảnh qua ChatGPT Web.',
          );
        }
        await requireReady();
        // The signal is looked at again after each awaited step, so a job that was cancelled
        // meanwhile does not go on to send its prompt.
        signal.throwIfAborted();
        if (referenceBuffer) await driver.attach(referenceBuffer, referenceMime);
        signal.throwIfAborted();
        await driver.fill(prompt);
        signal.throwIfAborted();
        return driver.draw(signal);
      }),
  };
}
