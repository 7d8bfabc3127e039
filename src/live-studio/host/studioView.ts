/*
 * Builds the StudioState that is shown for LIVE Studio in three situations: connected live, known
 * only by its scene file, or without a readable file. The live and the file state send their
 * scenes and rows through the same listing, so sources and counts come about alike. Each state
 * spreads the common fields first, so whatever it sets itself afterwards wins. Nothing is kept
 * between calls.
 */
import { scanStudioScenes, scanStudioSources } from '../sceneModel.ts';
import type { StudioSceneRow, StudioState } from '../state.ts';
import { isEditableStudioUrl } from '../urlPolicy.ts';
import type { FoundStudio } from './connection.ts';
import type { SceneFile } from './scene-file/sceneFile.ts';
import { rowToSource, type StudioSourceRow, toSourceRow } from './sourceRows.ts';
import type { StudioSourceSettings } from './sourceSettings.ts';

/** The browser sources of a scene file. */
export function rowsOfFile(file: SceneFile, allowExternal: boolean): readonly StudioSourceRow[] {
  // A locked file makes every source uneditable, whatever its link; the link is judged only when
  // the file is not locked.
  const isEditable = (link: string) => !file.locked && isEditableStudioUrl(link, allowExternal);
  return scanStudioSources(file.state, isEditable).map(toSourceRow);
}

/** What stands in every state, however LIVE Studio was found. */
export type CommonState = Pick<
  StudioState,
  'watch' | 'watcherRunning' | 'allowExternal' | 'backupCount' | 'toolExeAvailable' | 'controlPort'
>;

/**
 * Only a live connection knows the open scene. The file state leaves openScene out, and
 * rowToSource then gets undefined.
 */
function listing(
  scenes: readonly StudioSceneRow[],
  rows: readonly StudioSourceRow[],
  openScene?: string,
) {
  // Unsupported rows stay in the list and are only left out of supportedCount: three rows with two
  // supported read as 2/3 in the messages.
  return {
    found: true,
    sceneCount: scenes.length,
    scenes,
    sources: rows.map((row) => rowToSource(row, openScene)),
    supportedCount: rows.filter(({ Supported }) => Supported).length,
  };
}

type Live = NonNullable<FoundStudio['live']>;

/** `news` is what the watcher has to tell. */
export function liveState(
  live: Live,
  common: CommonState,
  { TargetWidth, TargetHeight }: StudioSourceSettings,
  news: string,
): StudioState {
  const { openScene, rows, scenes, isBroken, port } = live;
  // Only an explicit false means that the scene still waits; a missing value counts as loaded.
  const sceneLoaded = live.sceneLoaded !== false;
  const listed = listing(scenes, rows, openScene);
  const connected = `Đang kết nối TRỰC TIẾP với TikTok LIVE Studio (${listed.supportedCount}/${rows.length} nguồn Quorvela trong ${scenes.length} Scene — chỉnh ngay không cần tắt Studio).`;
  // The order matters: a broken session asks for a restart even if its scene is not loaded either,
  // and the watcher's news shows only once neither holds. Empty news falls through to the plain
  // connection text.
  const message = isBroken
    ? "Phiên LIVE Studio hiện tại đang bị lỗi tải cảnh ('Tải không thành công'). Hãy bấm nút '🚀 Mở / Kết nối LIVE Studio' để ứng dụng tự động khởi động lại Studio đúng quyền."
    : !sceneLoaded
      ? `⏳ Đã kết nối TikTok LIVE Studio (cổng ${port}). Hãy bấm 'Mở tiếp' trong LIVE Studio — ứng dụng sẽ tự động áp dụng cài đặt ${TargetWidth}×${TargetHeight} đã lưu ngay khi cảnh mở ổn định!`
      : news || connected;
  return {
    ...common,
    ...listed,
    ok: true,
    mode: 'live-cdp',
    studioRunning: true,
    sceneLoaded,
    crashState: isBroken,
    controlPort: port,
    currentScene: openScene,
    message,
  };
}

/** `reason` is why a LIVE Studio that runs can't be changed itself. */
export function fileState(
  file: SceneFile,
  common: CommonState,
  studioRunning: boolean,
  reason: string,
): StudioState {
  const rows = rowsOfFile(file, common.allowExternal);
  const scenes = scanStudioScenes(file.state);
  const listed = listing(scenes, rows);
  const closed = `Chế độ FILE cấu hình (${listed.supportedCount}/${rows.length} nguồn Quorvela trong ${scenes.length} Scene). Có thể áp dụng ngay khi Studio đang tắt.`;
  const running =
    "LIVE Studio đang mở nhưng chưa qua kênh điều khiển trực tiếp. Để chỉnh trực tiếp khi mở, thoát Studio lúc chưa LIVE rồi bấm 'Mở / Kết nối LIVE Studio'.";
  // The message takes the first that applies: the given reason, the hint for a running Studio, the
  // file's lock text, then the plain text. A file doesn't tell which scene is open, so the first
  // one stands in, or an empty id without scenes.
  return {
    ...common,
    ...listed,
    ok: true,
    mode: 'file',
    studioRunning,
    currentScene: scenes[0]?.Id ?? '',
    message: reason || (studioRunning ? running : file.locked || closed),
  };
}

/** `reason` is why the scene file that is there can't be read; empty when there is none. */
export function emptyState(
  common: CommonState,
  studioRunning: boolean,
  reason: string,
): StudioState {
  // A reason means a file that failed to be read: ok is false and the mode stays 'file'. Without
  // one, ok is true and the mode is 'unconfigured'.
  return {
    ...common,
    ok: !reason,
    found: false,
    mode: reason ? 'file' : 'unconfigured',
    studioRunning,
    currentScene: '',
    sceneCount: 0,
    scenes: [],
    sources: [],
    supportedCount: 0,
    message:
      reason ||
      "Chưa tìm thấy file cấu hình TikTok LIVE Studio trên máy này. Hãy mở TikTok LIVE Studio tạo scene trước hoặc bấm 'Mở / Kết nối LIVE Studio'.",
  };
}
