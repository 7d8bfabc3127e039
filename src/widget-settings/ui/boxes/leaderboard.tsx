/*
 * Offers shortcuts that set several leaderboard settings at once and resize its widget to match.
 * The present state is read from the stage through small getters, a new kind and size are worked
 * out from it, and arrange writes both. The copy buttons stand apart: they build a link for a
 * single board and change no setting.
 */
import { copyToClipboard } from '../../../interface/ui/clipboard.ts';
import { Button, SettingRow, Toggle } from '../../../interface/ui/kit/index.ts';
import { showNotice } from '../../../interface/ui/notices.ts';
import { overlayLinkOf } from '../../../interface/ui/overlayLink.ts';
import { editLayout, stage } from '../../../interface/ui/stage.ts';
import { useStore } from '../../../interface/ui/store.ts';
import type { Fields } from '../../../lib/read.ts';
import { layerSettings } from '../../../widgets/layerSettings.ts';
import type { LeaderboardMetric } from '../../leaderboardFrames.ts';
import {
  type BoardSize,
  fittingSize,
  kindOfBoards,
  liveBoardsOf,
  sizeOfBoards,
} from '../../liveBoards.ts';
import type { LayerParts } from '../parts.ts';
import { applyConfigPatch } from '../settings.ts';
import styles from './Boxes.module.css';

const ID = 'leaderboard';

/**
 * These getters read the stage anew on each call, so a handler works with the present layout and
 * not with what was last rendered.
 */
const settings = () => layerSettings(ID, stage.get().layout);
const boards = () => liveBoardsOf(settings().kind);
const widget = () => stage.get().layout.widgets.find(({ id }) => id === ID);

/** Changes the settings, and the size of the widget with them. */
function arrange(patch: Fields, size: BoardSize | undefined): void {
  // Spreading an undefined size changes nothing, so the widget keeps its dimensions. Other widgets
  // are passed through as they are.
  editLayout(({ widgets }) => ({
    widgets: widgets.map((one) => (one.id === ID ? { ...one, ...size } : one)),
  }));
  applyConfigPatch(ID, patch);
}

/**
 * Overrides one board and leaves the other as it is, then derives the kind from the pair. The size
 * is fitted to the new kind under the layout already set; if the leaderboard has no widget, just
 * the kind is written.
 */
function toggleLeaderboardBoard(metric: LeaderboardMetric, isOn: boolean): void {
  const kind = kindOfBoards({ ...boards(), [metric]: isOn });
  const now = widget();
  arrange({ kind }, now && fittingSize(now, kind, settings().layout));
}

/** The live kind as it is; both boards when neither is on. */
function shownKind(): string {
  const { likes, coins } = boards();
  // Equal flags mean both on or both off. With neither on, a template has nothing to keep, so it
  // brings up the two boards.
  return likes === coins ? 'tiktok_dual' : kindOfBoards({ likes, coins });
}

const PILL_CARD = { width: 460, height: 320 };

function applyPillCardTemplate(): void {
  const kind = shownKind();
  // Two cards side by side take 880, a single one 460, and the height stays 320. The width must
  // come after the spread below, or the 460 of the single card would win.
  const width = kind === 'tiktok_dual' ? 880 : PILL_CARD.width;
  arrange(
    { kind, likesPreset: 'pill', coinsPreset: 'pill', topCount: 3, layout: 'horizontal' },
    { ...PILL_CARD, width },
  );
  showNotice('✨ Đã bật Mẫu Thẻ Ngang Bóng Trong Suốt (Top 3 như ảnh)!', 'success');
}

function setBoards(count: 1 | 2, layout: 'horizontal' | 'vertical'): void {
  // A single board stays on likes only if likes alone were shown. Coming from two boards, or from
  // none, it becomes the coins board.
  const one = shownKind() === 'tiktok_like' ? 'tiktok_like' : 'tiktok_coins';
  const kind = count === 2 ? 'tiktok_dual' : one;
  // The same size is applied and named in the notice, so the two can't differ.
  const size = sizeOfBoards(kind, layout);
  arrange({ kind, layout }, size);
  showNotice(`Đã đặt cỡ Bảng Xếp Hạng ${size.width}×${size.height}px!`);
}

async function copyBoardLink(metric: LeaderboardMetric, done: string): Promise<void> {
  // The page's origin serves as the base, which makes a relative overlay link absolute, so that it
  // works when pasted elsewhere.
  const link = new URL(overlayLinkOf(ID), location.origin);
  // Replaces a board parameter that is already there and keeps the other parameters.
  link.searchParams.set('board', metric);
  // If copying fails, the link itself is shown, so the user can still take it by hand.
  if (await copyToClipboard(link.href)) showNotice(done, 'success');
  else showNotice(link.href, 'warning');
}

function LeaderboardQuickBox() {
  const { likes, coins } = useStore(boards);
  return (
    <div id="nativeLeaderboardSpecialBox">
      <h3>🏆 Bật Nhanh BXH Tim / Xu & Cỡ Khung Chuẩn</h3>
      <SettingRow label="❤️ Bật BXH Thả Tim">
        <Toggle checked={likes} onChange={(isOn) => toggleLeaderboardBoard('likes', isOn)} />
      </SettingRow>
      <SettingRow label="🪙 Bật BXH Nhận Xu">
        <Toggle checked={coins} onChange={(isOn) => toggleLeaderboardBoard('coins', isOn)} />
      </SettingRow>
      <div class={styles.two}>
        <Button onClick={applyPillCardTemplate}>✨ Mẫu Thẻ Ngang Top 3 (Như ảnh)</Button>
        <Button
          onClick={() => {
            // The empty patch leaves kind, presets and layout alone; just the widget's size
            // changes.
            arrange({}, PILL_CARD);
            showNotice('Đã đặt cỡ Thẻ Ngang 460×320px!');
          }}
        >
          📐 Cỡ Thẻ Ngang (460×320)
        </Button>
      </div>
      <div class={styles.three}>
        <Button onClick={() => setBoards(1, 'horizontal')}>1 Bảng (320×540)</Button>
        <Button onClick={() => setBoards(2, 'horizontal')}>2 Bảng Ngang (650×540)</Button>
        <Button onClick={() => setBoards(2, 'vertical')}>2 Bảng Dọc (320×1090)</Button>
      </div>
      <div class={styles.two}>
        <Button
          look="quiet"
          onClick={() => copyBoardLink('likes', '❤️ Đã copy link riêng BXH Thả Tim!')}
        >
          ❤️ Copy Link BXH Tim
        </Button>
        <Button
          look="quiet"
          onClick={() => copyBoardLink('coins', '🪙 Đã copy link riêng BXH Nhận Xu!')}
        >
          🪙 Copy Link BXH Xu
        </Button>
      </div>
    </div>
  );
}

export const leaderboard: LayerParts = {
  boxes: [{ title: 'Bảng Tim / Xu', Content: LeaderboardQuickBox }],
};
