/*
 * Lets the channel choose its default reading voice and the ElevenLabs model, and try the voice
 * out. Both choices go to their save function as soon as they are made, so there is no save bar.
 * Only the provider filter is local: it narrows the list of voices and changes nothing for the
 * channel.
 */
import { useState } from 'preact/hooks';
import { Badge, IconButton, Select, SettingRow } from '../../../interface/ui/kit/index.ts';
import { useStore } from '../../../interface/ui/store.ts';
import { own } from '../../../lib/read.ts';
import {
  ELEVENLABS_TTS_MODEL_LABELS,
  groupVoicesByProviderWithModel,
  resolveVoiceModelInfo,
} from '../../../speech/voiceModelCatalog.ts';
import { channelVoice, currentVoice, saveDefaultVoice, saveVoiceModel } from './channelVoice.ts';
import { isVoiceTested, testDonateVoice } from './donateTests.ts';

/**
 * Shares its range of values with the keys of the voice groups, so no group may have this key:
 * choosing it would show them all.
 */
const ALL = 'all';

/** The voice that reads donations aloud, for the whole channel. */
export function VoiceChoice() {
  const { voices, voiceId, elevenModel, models, failure } = useStore(channelVoice);
  // May be missing even with an id set. The badge then says that no voice is chosen, and the
  // select falls back to the bare id.
  const voice = useStore(currentVoice);
  const busy = useStore(isVoiceTested);
  const [provider, setProvider] = useState(ALL);
  const groups = groupVoicesByProviderWithModel(voices, elevenModel);
  // The filter can hide the group of the chosen voice. The select still names that voice through
  // its unlisted text, and the choice itself stays.
  const shown = groups.filter(({ key }) => provider === ALL || key === provider);
  return (
    <div id="nativeVoiceDonatePickerBox">
      <h3>🎤 Chọn Giọng Đọc TTS Mặc Định & Model (Toàn Kênh)</h3>
      <Badge id="badgeNativeDonateVoiceModel">
        {voice
          ? `🎙️ ${voice.name} • ${resolveVoiceModelInfo(voice, elevenModel).badgeText}`
          : '🎙️ Chưa chọn giọng cụ thể'}
      </Badge>
      <SettingRow label="1. Lọc theo nguồn giọng / công nghệ Model">
        <Select<string>
          id="selNativeVoiceProviderFilter"
          options={[
            [ALL, `🌐 Tất cả nguồn giọng (${voices.length} giọng)`],
            ...groups.map(({ key, label }) => [key, label] as const),
          ]}
          value={provider}
          onChange={setProvider}
        />
      </SettingRow>
      <SettingRow
        label="2. Chọn giọng đọc"
        error={failure && `Không tải được giọng đọc: ${failure}`}
      >
        <Select<string>
          id="selNativeDonateVoiceUnified"
          options={[['', '— Chọn giọng đọc mặc định cho kênh —'], ...shown]}
          value={voiceId}
          unlisted={voice?.name ?? voiceId}
          onChange={saveDefaultVoice}
        />
        <IconButton
          id="btnNativeDonateVoiceTest"
          label="Nghe thử"
          disabled={busy}
          onClick={testDonateVoice}
        >
          {busy ? '⏳' : '▶'}
        </IconButton>
      </SettingRow>
      {models.length > 0 && (
        <SettingRow label="3. Model ElevenLabs TTS" note="Áp dụng cho các giọng ElevenLabs">
          <Select<string>
            id="selNativeElevenLabsModel"
            options={models.map((id) => {
              // A model that the table has no label for is offered by its bare id, so the list can
              // hold more models than the table knows.
              const label = own(ELEVENLABS_TTS_MODEL_LABELS, id);
              return [id, label ? `${id} — ${label}` : id, id] as const;
            })}
            value={elevenModel}
            unlisted={elevenModel}
            onChange={saveVoiceModel}
          />
        </SettingRow>
      )}
    </div>
  );
}
