/*
 * Declares the settings of four chat-driven widgets as plain data: each layer passes its title,
 * icon, groups and fields to widgetLayer when the module loads. A field carries its own key, label
 * and default, while groups refer to fields by key alone, so renaming a key means changing both
 * places. Fields wrapped in advanced() are named in no group. Values without a form field here go
 * into otherDefaults.
 */
import { advanced, checkbox, color, number, text, widgetLayer } from './settingsSchema.ts';

/**
 * Opacity is held in two places: the default bubbleColor already has an alpha of 0.55, and
 * bgOpacity adds a separate 60 on a 0–100 scale. Changing one leaves the other as it was.
 */
export const commentWallLayer = widgetLayer({
  title: '💬 Comment Wall',
  icon: '💬',
  groups: {
    'Bình luận': ['maxVisible', 'showAvatar'],
    'Giao diện': ['fontSize', 'nameColor', 'textColor', 'bubbleColor', 'bgOpacity', 'borderRadius'],
  },
  settingsFields: [
    number('maxVisible', 'Số comment tối đa hiện cùng lúc', 8),
    checkbox('showAvatar', 'Hiện ảnh đại diện', true),
    number('fontSize', 'Cỡ chữ (px)', 16, 11, 32),
    color('nameColor', 'Màu tên người xem', '#ff9ecb'),
    color('textColor', 'Màu chữ', '#ffffff'),
    color('bubbleColor', 'Màu nền mỗi dòng', 'rgba(0,0,0,0.55)'),
    number('bgOpacity', 'Độ đậm nền (0–100%)', 60, 0, 100),
    number('borderRadius', 'Bo góc (px)', 12, 0, 30),
    ...advanced(checkbox('showTimestamp', 'Hiện thời gian bình luận', false)),
  ],
});

/**
 * Times are in milliseconds, so 4500 shows a bubble for 4.5 seconds. According to its label,
 * maxQueue bounds the backlog by dropping the oldest waiting comments during a burst. The
 * background is a CSS gradient, kept in otherDefaults because no colour field here edits it.
 */
export const commentBubbleLayer = widgetLayer({
  title: '💭 Comment Bubble',
  icon: '💭',
  groups: {
    'Bình luận': ['displayMs', 'showAvatar'],
    'Giao diện': ['fontSize', 'nameColor', 'textColor', 'bgOpacity', 'borderRadius'],
  },
  settingsFields: [
    number('displayMs', 'Thời gian hiện mỗi bubble (ms)', 4500),
    checkbox('showAvatar', 'Hiện ảnh đại diện', true),
    number('fontSize', 'Cỡ chữ (px)', 17, 11, 34),
    color('nameColor', 'Màu tên người xem', '#ffb3d9'),
    color('textColor', 'Màu chữ', '#ffffff'),
    number('bgOpacity', 'Độ đậm nền (0–100%)', 88, 0, 100),
    number('borderRadius', 'Bo góc (px)', 18, 0, 40),
    ...advanced(
      number('maxQueue', 'Giới hạn hàng đợi (comment dồn dập sẽ bỏ bớt cái cũ nhất)', 15),
    ),
  ],
  otherDefaults: { bgColor: 'linear-gradient(135deg,rgba(30,10,40,.92),rgba(60,20,70,.92))' },
});

/**
 * A durationSec of 0 means no timer, so the poll then stays open until a close command. Commands
 * work only for the names in hostNames, and a blank list turns them off; with both settings at
 * those values neither route closes the poll. The options start as an empty list and have no field
 * here.
 */
export const pollLayer = widgetLayer({
  title: '🗳️ Bình chọn realtime (Poll)',
  icon: '🗳️',
  groups: {
    'Bình chọn': ['question', 'durationSec', 'oneVotePerUser', 'allowChangeVote'],
    'Lệnh chat': ['hostNames', 'cmdPrefix'],
    'Giao diện': ['showPercent', 'showCount', 'fontSize', 'textColor', 'background'],
  },
  settingsFields: [
    text('question', 'Câu hỏi', 'Bài tiếp theo hát gì?'),
    number('durationSec', 'Tự đóng sau (giây — 0 = mở tới khi ra lệnh đóng)', 0),
    checkbox('oneVotePerUser', 'Mỗi người một phiếu', true),
    checkbox('allowChangeVote', 'Cho đổi phiếu (gõ lại từ khoá khác)', false),
    text('hostNames', 'Ai được ra lệnh (VD @lan, @minh — để trống = tắt lệnh)', ''),
    text('cmdPrefix', 'Lệnh trong chat (VD "!bc mo", "!bc dong", "!bc xoa")', '!bc'),
    checkbox('showPercent', 'Hiện phần trăm', true),
    checkbox('showCount', 'Hiện số phiếu', true),
    number('fontSize', 'Cỡ chữ (px)', 18),
    color('textColor', 'Màu chữ', '#ffffff'),
    color('background', 'Màu nền', '#0f1119'),
    ...advanced(
      number('bgOpacity', 'Độ đậm nền (0–100%)', 70),
      number('borderRadius', 'Bo góc (px)', 14),
    ),
  ],
  otherDefaults: { options: [] },
});

/**
 * The autoDrawSec countdown runs from the first entrant, and 0 leaves drawing to the chat command,
 * which in turn needs a name in hostNames. minDiamond matters only once joinByGift lets gifts
 * enroll viewers.
 */
export const raffleLayer = widgetLayer({
  title: '🎟️ Bốc thăm trúng thưởng (Raffle)',
  icon: '🎟️',
  groups: {
    'Bốc thăm': ['title', 'prize', 'autoDrawSec', 'spinMs', 'excludeWinners'],
    'Ghi danh': ['joinKeyword', 'joinByGift', 'minDiamond'],
    'Lệnh chat': ['hostNames', 'cmdPrefix'],
    'Giao diện': ['fontSize', 'textColor', 'accentColor', 'background'],
  },
  settingsFields: [
    text('title', 'Tiêu đề', '🎟️ Bốc thăm'),
    text('prize', 'Phần thưởng (để trống = không hiện)', ''),
    text('joinKeyword', 'Từ khoá ghi danh (khán giả gõ trong chat)', 'join'),
    checkbox('joinByGift', 'Tặng quà cũng được ghi danh', false),
    number('minDiamond', 'Quà từ bao nhiêu xu thì được ghi danh', 1),
    number('autoDrawSec', 'Tự quay sau (giây kể từ người đầu tiên — 0 = chỉ quay bằng lệnh)', 0),
    text('hostNames', 'Ai được ra lệnh (VD @lan, @minh — để trống = tắt lệnh)', ''),
    text('cmdPrefix', 'Lệnh quay trong chat (thêm "xoa" để xoá danh sách)', '!quay'),
    checkbox('excludeWinners', 'Không quay trúng lại người đã trúng', true),
    number('spinMs', 'Thời gian quay (mili giây)', 4000),
    number('fontSize', 'Cỡ chữ (px)', 20),
    color('textColor', 'Màu chữ', '#ffffff'),
    color('accentColor', 'Màu tên người trúng', '#ffd54a'),
    color('background', 'Màu nền', '#12071c'),
    ...advanced(
      number('bgOpacity', 'Độ đậm nền (0–100%)', 75),
      number('borderRadius', 'Bo góc (px)', 14),
    ),
  ],
});
