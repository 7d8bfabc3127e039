/*
 * Edits what is drawn over a VIP effect: the caption text with its colour and size, and a stack of
 * picture frames around the avatar. The rule row from useRule is the only state. Each control
 * reads from it and hands its change to edit, and a change to one frame rebuilds the whole frame
 * list and writes it back with withFrames. The frames can be edited only while both the caption
 * and the frames are switched on.
 */
import {
  Button,
  ColorField,
  Hint,
  IconButton,
  SettingRow,
  Slider,
  Toggle,
} from '../../../interface/ui/kit/index.ts';
import { choiceOr } from '../../../lib/otherwise.ts';
import { IMAGES, VIDEO_ENDINGS, VIDEOS } from '../../../media/fileTypes.ts';
import {
  KEYING_MODES,
  MOST_FRAMES,
  type VipCaptionFrame,
  vgvCaptionFrameRows,
} from '../../../rules/vip/captionFrames.ts';
import { newFrame, withFrames } from '../../../rules/vip/frameEdits.ts';
import { MediaRow } from '../MediaSetting.tsx';
import { isChanged, RuleNumber, RuleSwitch, RuleText, useRule } from './ruleFields.tsx';
import styles from './Vip.module.css';
import type { VipSource } from './vipEditor.ts';

/**
 * The field of the frame, its label, and the lowest and highest value of its slider. The first
 * entry doubles as the key that patch writes, so it has to be a numeric field of VipCaptionFrame.
 */
const PLACES = [
  ['x', 'X%', 0, 100],
  ['y', 'Y%', 0, 100],
  ['size', 'Kích thước px', 16, 1600],
] as const;

interface FrameProps {
  readonly frame: VipCaptionFrame;
  /** From 1. */
  readonly position: number;
}

/** One picture around the viewer's avatar. */
function FrameCard({ frame, position }: FrameProps) {
  const { row, edit } = useRule();
  // Read from the row again on each render, so every card works on the same current list and holds
  // no copy that could fall behind.
  const frames = vgvCaptionFrameRows(row);
  const index = position - 1;
  const write = (next: readonly VipCaptionFrame[]) => edit(withFrames(row, next));
  // The frame is found by id and not by position, and the others are passed on as they are.
  const patch = (changes: Partial<VipCaptionFrame>) =>
    write(frames.map((one) => (one.id === frame.id ? { ...one, ...changes } : one)));

  // Trades places with a neighbour in the list, which is also the order of the layers. For A, B, C
  // with B at index 1, swapWith(2) first gives A, C, C and then A, C, B. Both steps return copies,
  // so the row's own list is not changed.
  function swapWith(other: number) {
    const neighbour = frames[other];
    // An index past either end finds no frame, and nothing is written. The arrows are disabled
    // there as well.
    if (neighbour) write(frames.with(index, neighbour).with(other, frame));
  }

  const name = `Khung ${position}`;
  return (
    <li>
      <header>
        <Toggle
          title={`Bật ${name}`}
          checked={frame.enabled}
          onChange={(enabled) => patch({ enabled })}
        />
        <b>{name}</b>
        <IconButton
          label={`Hạ ${name} xuống một lớp`}
          disabled={index === 0}
          onClick={() => swapWith(index - 1)}
        >
          ↓
        </IconButton>
        <IconButton
          label={`Nâng ${name} lên một lớp`}
          disabled={index === frames.length - 1}
          onClick={() => swapWith(index + 1)}
        >
          ↑
        </IconButton>
        <IconButton
          label={`Xóa ${name}`}
          onClick={() => write(frames.filter(({ id }) => id !== frame.id))}
        >
          🗑️
        </IconButton>
      </header>
      <MediaRow
        label={`${name} · ảnh, GIF hoặc video`}
        kind="vip-gift-frame"
        accept={`${IMAGES},${VIDEOS},${VIDEO_ENDINGS}`}
        buttonLabel="📤 Tải khung"
        value={frame.url}
        onChange={(url) => patch({ url })}
        showProcessingMode
        disallowAlphaForImage
        processingMode={frame.mode}
        onProcessingModeChange={(mode) => patch({ mode: choiceOr(mode, KEYING_MODES, 'none') })}
      />
      {PLACES.map(([key, label, min, max]) => (
        <SettingRow key={key} label={label}>
          <Slider
            {...{ min, max }}
            value={frame[key]}
            onChange={(value) => patch({ [key]: value })}
          />
        </SettingRow>
      ))}
    </li>
  );
}

/**
 * A new frame goes to the end of the list and so on top of the others. Cards are keyed by the
 * frame's id, so a card stays with its frame when layers are swapped, while its number follows the
 * new position. The button is disabled once there are MOST_FRAMES.
 */
function CaptionFrames() {
  const { row, edit } = useRule();
  const frames = vgvCaptionFrameRows(row);
  return (
    <>
      <Hint>
        Các khung chồng từ dưới lên trên theo danh sách, tối đa {MOST_FRAMES} lớp. Avatar dưới
        khung, chữ trên cùng.
      </Hint>
      <ol class={styles.frames}>
        {frames.map((frame, index) => (
          <FrameCard key={frame.id} frame={frame} position={index + 1} />
        ))}
      </ol>
      <Button
        disabled={frames.length >= MOST_FRAMES}
        onClick={() => edit(withFrames(row, [...frames, newFrame(row)]))}
      >
        + Thêm khung
      </Button>
    </>
  );
}

/** What is written over the effect: the viewer's name, and the frames around the avatar. */
export function CaptionBox({ source }: { readonly source: VipSource }) {
  const { row, edit } = useRule();
  // Frames are shown together with the caption, so switching them on also switches captionEnabled
  // on in the same edit. Switching them off leaves the caption as it was. The colour field
  // likewise writes two fields in one edit, so the name and the rest of the text get the same
  // colour.
  const { captionEnabled, captionFrameEnabled } = row;
  return (
    <>
      <RuleSwitch field="captionEnabled" label="💬 Hiện chữ vinh danh & Avatar người xem" />
      <SettingRow
        label="🖼️ Gắn Khung Avatar / Banner riêng"
        unsaved={isChanged(row, 'captionFrameEnabled')}
      >
        <Toggle
          checked={captionFrameEnabled}
          onChange={(isOn) =>
            edit({ captionFrameEnabled: isOn, ...(isOn && { captionEnabled: true }) })
          }
        />
      </SettingRow>
      {captionEnabled && (
        <>
          <RuleText
            field="captionText"
            label="Mẫu chữ"
            placeholder="VD: {name} đã tặng {combo} {gift}"
          />
          <SettingRow label="Màu chữ tên" unsaved={isChanged(row, 'captionNameColor')}>
            <ColorField
              value={row.captionNameColor}
              onChange={(color) => edit({ captionNameColor: color, captionTextColor: color })}
            />
          </SettingRow>
          <RuleNumber
            field="captionFontSize"
            label="Cỡ chữ (px)"
            {...{ otherwise: 28, min: 12, max: 120 }}
          />
        </>
      )}
      {source === 'vip-level-up' && (
        <RuleText
          field="aiVoiceText"
          label="🔊 Câu đọc giọng AI khi lên cấp (tuỳ chọn)"
          placeholder="VD: Chúc mừng {name} lên cấp {level}"
        />
      )}
      {captionEnabled && captionFrameEnabled && <CaptionFrames />}
    </>
  );
}
