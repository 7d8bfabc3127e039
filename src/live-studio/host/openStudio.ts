import { pause } from '../../lib/pause.ts';
import { Refusal } from '../../lib/refusal.ts';
import type { StudioConnection } from './connection.ts';
import { isListening } from './program/devtools.ts';
import { allocateFreeLoopbackPort, type StudioProcess } from './program/studioProcess.ts';
import type { StudioSettings } from './studioSettings.ts';
import type { StudioWatcher } from './watcher.ts';

export interface OpenStudioOptions {
  readonly settings: StudioSettings;
  readonly program: StudioProcess;
  readonly connection: StudioConnection;
  readonly watcher: StudioWatcher;
  /** Whether the streamer's LIVE is being received: LIVE Studio must not be ended then. */
  readonly isOnAir: () => boolean;
  /** How long a LIVE Studio that starts is waited for. */
  readonly patienceMs?: number | undefined;
}

/** LIVE Studio shows a splash, and may ask Windows for its rights first. */
const STARTING_MS = 90_000;
const ENDING_MS = 5_000;

/** Gives the desk a LIVE Studio that it can drive. Answers with a sentence while that one is not ready yet. */
export function createOpenStudio(options: OpenStudioOptions): () => Promise<string> {
  const { settings, program, connection, watcher, isOnAir, patienceMs = 15_000 } = options;
  let startedAt = Number.NEGATIVE_INFINITY;
  const isStarting = () => performance.now() - startedAt < STARTING_MS;

  async function endBroken(): Promise<void> {
    if (isOnAir()) {
      throw new Refusal(
        409,
        'TikTok LIVE Studio đang lỗi tải cảnh, nhưng bạn đang phát LIVE nên ứng dụng không khởi động lại Studio. Hãy kết thúc LIVE rồi bấm lại.',
      );
    }
    await program.end();
    const end = performance.now() + ENDING_MS;
    while (await program.isRunning()) {
      if (performance.now() > end) {
        throw new Refusal(
          409,
          'Windows chưa cho đóng TikTok LIVE Studio đang lỗi. Hãy tự đóng Studio rồi bấm lại.',
        );
      }
      await pause(300);
    }
  }

  async function start(): Promise<void> {
    const executable = await program.findExecutable();
    if (!executable) {
      throw new Refusal(404, 'Không tìm thấy bộ cài TikTok LIVE Studio trên máy Windows này.');
    }
    const port = await allocateFreeLoopbackPort();
    await program.start(executable, port);
    startedAt = performance.now();
    settings.change((current) => ({ ...current, ControlPort: port }));
  }

  /** Empty once LIVE Studio is there, else why it can't be used yet, or that it doesn't answer. */
  async function waitForIt(known: string): Promise<string> {
    const port = settings.read().ControlPort;
    const end = performance.now() + patienceMs;
    let reason = known || 'LIVE Studio chưa phản hồi trên cổng điều khiển cục bộ.';
    while (performance.now() < end) {
      const answer = (await isListening(port)) ? await connection.ask(port) : '';
      if (typeof answer !== 'string') {
        if (answer.sceneLoaded !== false) await watcher.look({ atOnce: true });
        return '';
      }
      reason = answer || reason;
      await pause(450);
    }
    return reason;
  }

  return async () => {
    const found = await connection.find();
    if (found.live?.isBroken) {
      await endBroken();
      await start();
    } else if (!found.live && !found.isRunning) {
      await start();
    } else if (!found.live && !found.reason && !isStarting()) {
      throw new Refusal(
        409,
        "TikTok LIVE Studio đang mở từ lối tắt ngoài nên chưa có kênh điều khiển trực tiếp. Hãy đóng LIVE Studio (lúc chưa phát LIVE) rồi bấm nút 'Mở / Kết nối LIVE Studio' này để mở kèm kênh điều khiển (hoặc chỉnh ngay ở Chế độ File sau khi đóng Studio).",
      );
    }
    watcher.applyWhenReady();
    watcher.start();
    const trouble = await waitForIt(found.live ? '' : found.reason);
    if (trouble && isStarting()) {
      return `Đã khởi chạy TikTok LIVE Studio trên cổng điều khiển cục bộ ${settings.read().ControlPort}. Sau khi bạn bấm 'Mở tiếp' trong Studio, ứng dụng sẽ tự động áp dụng cài đặt đã lưu.`;
    }
    if (trouble) throw new Refusal(503, trouble);
    return '';
  };
}
