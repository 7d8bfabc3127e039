/*
 * Draws the tab that decides what is read aloud, by which voice, in which sentences and within
 * which limits. The controls write into the reading draft one field at a time and the panel saves
 * it as a whole; the voice for the assistant's answers is the exception, as it is shared with the
 * persona tab. Beside voices and sentences stand buttons that play a sample, each with an id of
 * its own so that only the one pressed shows as busy.
 */
import {
  Checkbox,
  NumberField,
  SettingRow,
  Slider,
  TextField,
  Toggle,
  useTyped,
} from '../../interface/ui/kit/index.ts';
import { useStore } from '../../interface/ui/store.ts';
import { parseWords } from '../records.ts';
import { aiVoice, reading, setAiVoice } from './assistant.ts';
import { Group, Listen, Setting } from './Setting.tsx';
import { VoiceSelect } from './VoiceSelect.tsx';

/**
 * Names of fields in the reading draft, with their labels. The `enabled` field is also on the
 * persona tab, but there it goes through switchReading; here it changes the draft and waits for
 * the save button.
 */
const SWITCHES = [
  ['enabled', '🗣️ Đọc bình luận khán giả thành tiếng'],
  ['aiRepliesEnabled', '🤖 Phát giọng đọc khi AI trả lời'],
  ['giftsEnabled', '🎁 Đọc cảm ơn khi nhận Quà TikTok'],
] as const;

function Voices() {
  // Two voices with two homes: the one for comments and gifts is a field of this draft, while the
  // one for answers comes through aiVoice. Writing the second with reading.set would leave the
  // persona tab out of step.
  const { voiceId } = useStore(reading.shown);
  const voice = useStore(aiVoice);
  const standard = 'Mặc định theo giọng Donate của kênh';
  return (
    <Group>
      <VoiceSelect
        id="selReadCommentVoice"
        label="🗣️ Giọng đọc Bình Luận, Quà Tặng & Lời Chào"
        title="Kèm Model"
        standard={standard}
        value={voiceId}
        onChange={(id) => reading.set({ voiceId: id })}
        sample="read-comment"
        sampleId="btnTestReadCommentVoice"
      />
      <VoiceSelect
        id="selReadAiReplyVoice"
        label="🤖 Giọng đọc câu trả lời của AI"
        title="Đồng bộ Tab 1 — Kèm Model"
        standard={standard}
        value={voice}
        onChange={setAiVoice}
        sample="read-ai"
        sampleId="btnTestReadAiVoice"
      />
    </Group>
  );
}

function Sentences() {
  // The words in braces are placeholders for the user to type. They stand inside quoted
  // attributes, where JSX takes them as plain text; moved between tags, {name} would become an
  // expression.
  const { template, giftsTemplate } = useStore(reading.shown);
  return (
    <Group>
      <Setting label="Mẫu câu đọc bình luận ({name}, {message})">
        <TextField
          placeholder="{name} nói {message}"
          value={template}
          onChange={(text) => reading.set({ template: text })}
        />
        <Listen id="btnTestReadCommentTemplate" sample="read-tpl" icon="🔊">
          Nghe mẫu
        </Listen>
      </Setting>
      <Setting label="Mẫu câu đọc cảm ơn quà ({name}, {gift})">
        <TextField
          placeholder="{name} đã tặng {gift}"
          value={giftsTemplate}
          onChange={(text) => reading.set({ giftsTemplate: text })}
        />
        <Listen id="btnTestReadGiftTemplate" sample="gift-tpl" icon="🔊">
          Nghe mẫu
        </Listen>
      </Setting>
    </Group>
  );
}

function Limits() {
  // An emptied waiting time is stored as 0 through `|| 0`, which lies within the field's range of
  // 0 to 120.
  const { cooldownSeconds, volume, bannedWords, hideBrackets } = useStore(reading.shown);
  // The draft holds a list, the field a text, and useTyped stands between them. Were the joined
  // list shown directly, the text could change under the cursor: someone typing "a,b" would see it
  // turn into "a, b", because the list is joined with a comma and a space.
  const words = useTyped(bannedWords.join(', '), (text) =>
    reading.set({ bannedWords: parseWords(text) }),
  );
  return (
    <Group>
      <SettingRow label="Thời gian chờ giữa 2 câu đọc (giây)">
        <NumberField
          min={0}
          max={120}
          value={cooldownSeconds}
          onChange={(seconds) => reading.set({ cooldownSeconds: seconds || 0 })}
        />
      </SettingRow>
      <Setting label="Âm lượng đọc bình luận">
        <Slider
          min={0}
          max={100}
          unit="%"
          value={volume}
          onChange={(percent) => reading.set({ volume: percent })}
        />
      </Setting>
      <Setting label="Danh sách từ cấm đọc (cách nhau bằng dấu phẩy)">
        <TextField {...words} placeholder="VD: quảng cáo, lừa đảo, link..." />
      </Setting>
      <Checkbox checked={hideBrackets} onChange={(on) => reading.set({ hideBrackets: on })}>
        Ẩn không đọc các ký tự biểu cảm nằm trong ngoặc vuông [...] của TikTok
      </Checkbox>
    </Group>
  );
}

/** What is read aloud, by whom, and in which words. */
export function ReadTab() {
  // One subscription serves the three switches, as each looks up its own field by key. The groups
  // below read the draft for themselves.
  const settings = useStore(reading.shown);
  return (
    <>
      {SWITCHES.map(([key, label]) => (
        <SettingRow key={key} label={label}>
          <Toggle checked={settings[key]} onChange={(on) => reading.set({ [key]: on })} />
        </SettingRow>
      ))}
      <Voices />
      <Sentences />
      <Limits />
    </>
  );
}
