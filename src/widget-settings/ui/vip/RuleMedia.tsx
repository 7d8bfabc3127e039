/*
 * Lets the user choose the file that a VIP rule plays, with its background removal and, for
 * videos, its volume. The widget and the rule's action together pick a Media description, which
 * says what may be uploaded and whether the background can be removed. When none fits, nothing is
 * shown. Choices are written to the rule row through edit.
 */
import { IconButton, SettingLabel, SettingRow, Slider } from '../../../interface/ui/kit/index.ts';
import { choiceOr } from '../../../lib/otherwise.ts';
import { own } from '../../../lib/read.ts';
import { IMAGES, VIDEO_ENDINGS, VIDEOS } from '../../../media/fileTypes.ts';
import { KEYING_MODES } from '../../../rules/vip/captionFrames.ts';
import { vgvVolume } from '../../../rules/vip/values.ts';
import { MediaRow } from '../MediaSetting.tsx';
import { isChanged, useRule } from './ruleFields.tsx';
import type { VipSource } from './vipEditor.ts';

interface Media {
  readonly label: string;
  readonly accept: string;
  readonly buttonLabel: string;
  /** Its background can be taken away. */
  readonly isKeyed: boolean;
}

/**
 * Looked up by the actionType of a gift rule. An action that is not listed here plays no file, so
 * it gets no upload row.
 */
const OF_ACTION: Readonly<Record<string, Media>> = {
  play_video: {
    label: 'Video Quà VIP (hỗ trợ tách nền Alpha/VAP, Xanh, Đen tới 100 MB)',
    accept: `${VIDEOS},${VIDEO_ENDINGS}`,
    buttonLabel: '📤 Tải tệp',
    isKeyed: true,
  },
  play_gif: {
    label: 'Ảnh / GIF hiển thị',
    accept: IMAGES,
    buttonLabel: '📤 Tải tệp',
    isKeyed: false,
  },
  play_mp3: {
    label: 'Tệp âm thanh MP3/WAV',
    accept: 'audio/*,.mp3,.wav,.ogg',
    buttonLabel: '📤 Tải tệp',
    isKeyed: false,
  },
};

/**
 * Used for each level-up rule, whatever its actionType says. The file is optional there.
 */
const OF_LEVEL_UP: Media = {
  label: 'Ảnh / GIF / Video riêng cho luật Lên Cấp này (tuỳ chọn, để trống dùng Mẫu 01–10)',
  accept: `${VIDEOS},${IMAGES},${VIDEO_ENDINGS}`,
  buttonLabel: '📤 Tải video/ảnh',
  isKeyed: true,
};

function VideoVolume() {
  const { row, edit } = useRule();
  // The slider, the mute note and the mute button all go by this value and not by the raw field,
  // so they agree with each other. Muting just writes 0; the volume from before is not kept.
  const volume = vgvVolume(row.volume);
  return (
    <SettingRow
      label="🔊 Âm lượng video"
      {...(volume === 0 && { note: 'Tắt tiếng' })}
      unsaved={isChanged(row, 'volume')}
    >
      <Slider
        value={volume}
        min={0}
        max={100}
        unit="%"
        onChange={(entered) => edit({ volume: entered })}
      />
      <IconButton
        label="Tắt tiếng video"
        aria-pressed={volume === 0}
        onClick={() => edit({ volume: 0 })}
      >
        🔇
      </IconButton>
    </SettingRow>
  );
}

/** The file that the rule plays. Welcomes have none: their pictures are the frames. */
export function RuleMedia({ source }: { readonly source: VipSource }) {
  const { row, edit } = useRule();
  const ofGift = source === 'vip-gift-video' ? own(OF_ACTION, row.actionType) : undefined;
  // A welcome rule matches neither case, so media is undefined and the component renders nothing.
  const media = source === 'vip-level-up' ? OF_LEVEL_UP : ofGift;
  if (!media) return null;

  // These two are taken out because MediaRow gets the label wrapped in an element, and isKeyed
  // only decides which props are added. The rest, accept and buttonLabel, is passed on unchanged.
  const { label, isKeyed, ...rest } = media;
  return (
    <>
      <MediaRow
        {...rest}
        unsaved={isChanged(row, 'mediaUrl')}
        label={<SettingLabel text={label} />}
        kind="vip-gift-video"
        value={row.mediaUrl}
        onChange={(mediaUrl) => edit({ mediaUrl })}
        {...(isKeyed && {
          showProcessingMode: true,
          processingMode: choiceOr(row.backgroundMode, KEYING_MODES, 'alpha'),
          // Both fields are written in one edit so that they cannot disagree: 'alpha' sets
          // chromaKey to true and 'none' sets it to false. An unknown backgroundMode is only shown
          // as 'alpha', and the row keeps it until a mode is chosen.
          onProcessingModeChange: (mode) =>
            edit({ backgroundMode: mode, chromaKey: mode !== 'none' }),
        })}
      />
      {ofGift && row.actionType === 'play_video' && <VideoVolume />}
    </>
  );
}
