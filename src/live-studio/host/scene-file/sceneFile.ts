import type { Fields } from '../../../lib/read.ts';
import { fieldsOf, isFields, parseJson } from '../../../lib/read.ts';
import { Refusal } from '../../../lib/refusal.ts';
import { editJson, setMember } from './jsonEdits.ts';
import { convertOlderScenes } from './olderScenes.ts';

/** LIVE Studio's scene file, as it was read. */
export interface SceneFile {
  /** As it lies on the disk. */
  readonly bytes: Buffer;
  /** What changes are made in. */
  readonly text: string;
  /** The scenes with their sources. */
  readonly state: Fields;
  /** Why nothing in it may be changed; empty when all may. */
  readonly locked: string;
}

const OLDER_FILE =
  'File cấu hình do TikTok LIVE Studio bản cũ lưu, chưa phân biệt được các nguồn nên chỉ xem được. Hãy mở LIVE Studio bản mới, lưu scene rồi thử lại.';

/** Refuses what is no scene file. */
export function parseStudioConfig(bytes: Buffer): SceneFile {
  const text = bytes.toString('utf8').replace(/^\uFEFF/, '');
  const root = parseJson(text);
  if (root === undefined) {
    throw new Refusal(400, 'Không đọc được file JSON cấu hình TikTok LIVE Studio.');
  }
  const { SourceService, scenesData } = fieldsOf(root);
  const { state } = fieldsOf(SourceService);
  if (isFields(state)) return { bytes, text, state, locked: '' };

  const { list } = fieldsOf(scenesData);
  if (!Array.isArray(list)) {
    throw new Refusal(
      400,
      'Không nhận ra cấu hình nguồn TikTok LIVE Studio (thiếu SourceService.state).',
    );
  }
  const older = convertOlderScenes(list);
  const edits = new Map();
  setMember(edits, ['SourceService'], { state: older.state });
  return {
    bytes,
    text: editJson(text, edits),
    state: older.state,
    locked: older.isUnambiguous ? '' : OLDER_FILE,
  };
}
