/*
 * Edits the rocket's list of levels, with name, target and flame colour in each row and the media
 * and launch settings in a form that unfolds below it. Stored rows pass through rocketLevelsOf
 * before they are shown, while edits go back by index as small sets of changed keys. The forms
 * keep no copy of a level: a change is written to the layer's settings and returns through the
 * hook. Local state holds only which row is unfolded.
 */
import { useState } from 'preact/hooks';
import {
  Button,
  ColorField,
  IconButton,
  NumberField,
  Select,
  SettingRow,
  Slider,
  TextField,
  Toggle,
} from '../../../interface/ui/kit/index.ts';
import { showNotice } from '../../../interface/ui/notices.ts';
import { choiceOr } from '../../../lib/otherwise.ts';
import type { Fields } from '../../../lib/read.ts';
import { VIDEOS } from '../../../media/fileTypes.ts';
import { KEYING_MODES } from '../../../rules/vip/captionFrames.ts';
import { SIDE_EFFECT_OPTIONS } from '../../../widgets/schemas/settingsSchema.ts';
import { DEFAULT_ROCKET_LEVELS, type RocketLevel, rocketLevelsOf } from '../../rocketLevels.ts';
import { ListBox, ListRow } from '../ListBox.tsx';
import { useListSetting } from '../listSetting.ts';
import { MediaRow } from '../MediaSetting.tsx';
import styles from './Rocket.module.css';

/**
 * The settings key of the list, exported so that other modules can name the same one.
 */
export const LEVELS = 'levels';

interface LevelProps {
  readonly level: RocketLevel;
  onEdit(changes: Fields): void;
}

/**
 * Each entry starts with the level's key that the row reads and writes. `as const` keeps these as
 * literal types, which lets level[key] be checked against RocketLevel; the tables below rely on
 * the same.
 */
const SOUNDS = [
  ['soundUrl', '🔊 Âm thanh phóng (MP3)', 'URL âm thanh lúc phóng...', '⬆️ Tải âm thanh'],
  ['musicUrl', '🎵 Nhạc nền cấp độ này (MP3)', 'URL nhạc nền...', '⬆️ Tải nhạc'],
] as const;

/**
 * Both values are edited on one scale, from 0 to 100 percent.
 */
const STRENGTHS = [
  ['smokeIntensity', '🌫️ Độ dày khói'],
  ['fireIntensity', '🔥 Độ mạnh lửa'],
] as const;

const SWITCHES = [
  ['cameraShakeEnabled', '📳 Rung màn hình khi phóng'],
  ['screenFlashEnabled', '⚡ Chớp sáng màn hình'],
] as const;

/** What is seen and heard while the level runs, and when it launches. */
function LevelForm({ level, onEdit }: LevelProps) {
  // Each control reports only the keys it changes, and edit merges them into the stored row. The
  // processing mode writes two keys at once, so that choosing 'none' also turns chromaKey off. A
  // duration that is cleared or 0 is stored as 5000 ms. The media rows share one kind and differ
  // in the files they accept.
  return (
    <div class={styles.form}>
      <MediaRow
        label="🛸 Ảnh thân Tên lửa (tuỳ chọn)"
        kind="rocket-level"
        accept="image/*"
        placeholder="URL ảnh thân tên lửa riêng..."
        buttonLabel="⬆️ Tải ảnh"
        value={level.rocketImageUrl}
        onChange={(rocketImageUrl) => onEdit({ rocketImageUrl })}
      />
      <MediaRow
        label="🎬 Video / GIF lúc phóng đạt mốc (hỗ trợ xoá phông)"
        kind="rocket-level"
        accept={`${VIDEOS},image/gif`}
        placeholder="URL video phát khi đạt mốc..."
        buttonLabel="⬆️ Tải video"
        showProcessingMode
        processingMode={level.backgroundMode}
        onProcessingModeChange={(mode) =>
          onEdit({
            backgroundMode: choiceOr(mode, KEYING_MODES, 'none'),
            chromaKey: mode !== 'none',
          })
        }
        value={level.videoUrl}
        onChange={(videoUrl) => onEdit({ videoUrl })}
      />
      {SOUNDS.map(([key, label, placeholder, buttonLabel]) => (
        <MediaRow
          key={key}
          {...{ label, placeholder, buttonLabel }}
          kind="rocket-level"
          accept="audio/*"
          showPreview={false}
          value={level[key]}
          onChange={(url) => onEdit({ [key]: url })}
        />
      ))}
      <SettingRow label="⏱️ Thời lượng phóng" note="ms">
        <NumberField
          min={1600}
          step={500}
          value={level.launchDurationMs}
          onChange={(entered) => onEdit({ launchDurationMs: entered || 5000 })}
        />
      </SettingRow>
      <SettingRow label="🎆 Hiệu ứng phụ khi phóng">
        <Select
          options={SIDE_EFFECT_OPTIONS}
          value={level.effectKey}
          onChange={(effectKey) => onEdit({ effectKey })}
        />
      </SettingRow>
      {STRENGTHS.map(([key, label]) => (
        <SettingRow key={key} label={label}>
          <Slider
            {...{ min: 0, max: 100, unit: '%' }}
            value={level[key]}
            onChange={(value) => onEdit({ [key]: value })}
          />
        </SettingRow>
      ))}
      {SWITCHES.map(([key, label]) => (
        <SettingRow key={key} label={label}>
          <Toggle checked={level[key]} onChange={(isOn) => onEdit({ [key]: isOn })} />
        </SettingRow>
      ))}
    </div>
  );
}

/** What the next level is until somebody changes it. */
function newLevel(levels: readonly Fields[]): Fields {
  // Name and target both follow from the place at the end: after three levels comes "Cấp 4" with
  // 4000 diamonds. Only these four keys are stored; the form takes its other values from what
  // rocketLevelsOf makes of the row. Names may repeat after a removal, which does no harm to the
  // rows, since they are keyed by index.
  const position = levels.length + 1;
  return {
    name: `Cấp ${position}`,
    targetDiamonds: position * 1000,
    flameColor: '#38bdf8',
    effectKey: 'fireworks',
  };
}

/** The rocket's levels: gifts fill one after the other. */
export function RocketLevels() {
  // These are the rows as stored. The list below shows them through rocketLevelsOf but edits and
  // removes by the shown index, so that function has to keep their number and order, or a change
  // would land in another level.
  const { rows, write, add, edit, remove } = useListSetting('rocket', LEVELS);
  // The index of the unfolded row, or -1 for none. One number means that at most one form is open
  // at a time.
  const [opened, setOpened] = useState(-1);

  function restore() {
    // Replaces the whole list, so added levels and edits to existing ones go with it.
    write(DEFAULT_ROCKET_LEVELS);
    showNotice('Đã khôi phục 3 cấp độ Tên Lửa mặc định!');
  }
  return (
    <ListBox
      id="nativeRocketLevelsBox"
      title="🚀 Cấp Độ Tên Lửa"
      count={rows.length}
      tools={
        <>
          <Button look="quiet" onClick={restore}>
            ♻️ 3 cấp mặc định
          </Button>
          <Button id="btnAddRocketLevel" onClick={() => add(newLevel(rows))}>
            ➕ Thêm cấp
          </Button>
        </>
      }
      hint={
        <>
          💡 Bấm <b>⚙️ Media & Phóng</b> ở từng cấp để tải Ảnh tên lửa, Video phóng (xoá phông) và Âm
          thanh riêng.
        </>
      }
    >
      {rocketLevelsOf(rows).map((level, index) => {
        // With row 1 open, the button of row 2 sets 2, which also folds row 1; pressed again it
        // sets -1 and folds its own form.
        const isOpen = index === opened;
        return (
          <ListRow
            key={index}
            removeLabel={`Xoá ${level.name}`}
            onRemove={() => {
              remove(index);
              // The rows after a removed one move up by one. Were the index kept, removing row 0
              // while row 1 is open would leave the form open on the level that used to be row 2.
              setOpened(-1);
            }}
            below={isOpen && <LevelForm level={level} onEdit={(changes) => edit(index, changes)} />}
          >
            <TextField
              aria-label="Tên cấp"
              value={level.name}
              onChange={(name) => edit(index, { name })}
            />
            <NumberField
              title="Mốc Kim cương / Xu"
              unit="💎"
              step={100}
              value={level.targetDiamonds}
              onChange={(target) => edit(index, { targetDiamonds: target || 100 })}
            />
            <ColorField
              title="Màu lửa"
              value={level.flameColor}
              onChange={(flameColor) => edit(index, { flameColor })}
            />
            <IconButton
              label={`Media & Phóng: ${level.name}`}
              title="Media & Phóng"
              aria-expanded={isOpen}
              onClick={() => setOpened(isOpen ? -1 : index)}
            >
              ⚙️
            </IconButton>
          </ListRow>
        );
      })}
    </ListBox>
  );
}
