import { Refusal } from '../../lib/refusal.ts';
import type { MediaUploads } from '../../server/host/proxy.ts';
import type { Room } from '../../server/host/room.ts';

const LOCAL_MODES = ['green', 'black', 'alpha'];

/** This desk removes no backgrounds: an upload that asks for it is refused, any other goes to the service. */
export function createMedia(): MediaUploads & Room {
  return {
    routes: [],
    async accept({ fields }) {
      const field = (name: string) => fields.find((one) => one.name === name)?.value ?? '';
      const mode = field('processingMode').toLowerCase();
      const wanted = LOCAL_MODES.includes(mode) || field('chromaKey') === '1';
      if (!wanted || mode === 'jar_image_3d') return undefined;
      throw new Refusal(400, 'Phiên bản này chưa xóa phông được trên máy.');
    },
    status: () => ({ success: false, error: 'Không tìm thấy tác vụ của phiên này' }),
  };
}
