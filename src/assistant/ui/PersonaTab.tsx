/*
 * Draws the first settings tab: who the assistant is, when it answers, with which voice and model,
 * and what appears on screen. Fields read the persona draft and write single changes back with
 * persona.set, so nothing here is stored until the panel saves. Two things go other ways: the
 * switch for reading comments aloud calls switchReading, and the voice has an accessor and setter
 * that the reading tab uses too. The lists of options at the top pair a stored value or field name
 * with its label, and one of them also serves the preview.
 */
import {
  Button,
  Checkbox,
  NumberField,
  Select,
  SettingRow,
  Slider,
  TextArea,
  TextField,
  Toggle,
} from '../../interface/ui/kit/index.ts';
import { useStore } from '../../interface/ui/store.ts';
import { getTikTokAiModelLabel, TIKTOK_AI_MODEL_GROUPS } from '../chatModels.ts';
import { AI_PERSONA_PRESETS } from '../defaults.ts';
import { aiVoice, isSaving, persona, reading, setAiVoice, switchReading } from './assistant.ts';
import styles from './PersonaTab.module.css';
import { Group, Setting } from './Setting.tsx';
import { VoiceSelect } from './VoiceSelect.tsx';

/**
 * Each pair is the stored value, then the label. The value ends up in the draft and from there in
 * what is saved, so it must not change as freely as the label.
 */
const REPLY_MODES = [
  ['all', '💬 Trả lời mọi bình luận phù hợp'],
  ['mention_either', '🏷️ Khi nhắc Tên AI hoặc Tên Streamer'],
  ['mention_ai', '🤖 Chỉ khi gọi đúng Tên AI'],
  ['mention_streamer', '🎙️ Chỉ khi gọi đúng Tên Streamer'],
  ['disabled', '⏸️ Tạm ngưng trả lời bình luận'],
] as const;

const MATCH_MODES = [
  ['contains', 'Có chứa tên ở bất kỳ đâu trong câu'],
  ['startsWith', 'Bắt đầu câu bằng tên gọi'],
  ['exact', 'Khớp chính xác từ khoá'],
] as const;

/**
 * The preview compares the chosen value with the text 'ticker' and shows the board for whatever
 * else it finds, so renaming that value here alone would leave the preview on the board.
 */
const DISPLAY_MODES = [
  ['board', '📋 Bảng hội thoại (Board)'],
  ['ticker', '🎞️ Thanh chữ chạy ngang (Ticker)'],
] as const;

/**
 * The first halves are names of fields in the persona draft: Ticks reads and writes the draft by
 * them. A new filter therefore needs a field of the same name there.
 */
const FILTERS = [
  ['ignoreEmoji', 'Bỏ qua chỉ Emoji'],
  ['ignoreSpam', 'Chặn bình luận Spam'],
  ['ignoreShortComment', 'Bỏ qua câu quá ngắn'],
  ['ignoreDuplicate', 'Bỏ qua câu trùng lặp'],
] as const;

/** What viewers see of the events. */
export const SHOWN_EVENTS = [
  ['showComment', '💬 Hiện Bình luận'],
  ['showGift', '🎁 Hiện Quà tặng'],
  ['showLike', '❤️ Hiện Thả tim'],
  ['showJoin', '🚪 Hiện Vào phòng'],
] as const;

/**
 * The two switches look alike but differ in effect. The first changes the persona draft and waits
 * for the save button; the second goes through switchReading, and its title tells the user that it
 * is saved at once.
 */
function Switches() {
  const { autoReplyEnabled } = useStore(persona.shown);
  const { enabled } = useStore(reading.shown);
  // Needed for the second switch only, which must not start a save while another runs. As
  // aria-disabled does not stop a click, the click handler cancels it: on a native checkbox that
  // takes the tick back and no change event follows, so switchReading is not reached.
  const busy = useStore(isSaving);
  return (
    <div class={styles.pairs}>
      <SettingRow label={<b>🤖 Bật TikTok AI tự trả lời bình luận</b>}>
        <Toggle
          id="chkTikTokAiAutoReply"
          checked={autoReplyEnabled}
          onChange={(on) => persona.set({ autoReplyEnabled: on })}
        />
      </SettingRow>
      <SettingRow label={<b title="Lưu ngay khi bật hoặc tắt">🔊 Đọc bình luận gốc thành tiếng</b>}>
        <Toggle
          id="chkTikTokReadCommentsInline"
          checked={enabled}
          aria-disabled={busy}
          onClick={(event) => busy && event.preventDefault()}
          onChange={switchReading}
        />
      </SettingRow>
    </div>
  );
}

function Character() {
  // A preset counts as pressed when its text equals the prompt exactly; nothing remembers which
  // one was clicked. Change one letter in the text area and the button is released, undo the
  // change and it is pressed again. A click replaces the whole prompt, including what was typed by
  // hand.
  const { prompt } = useStore(persona.shown);
  return (
    <div class={styles.character}>
      <h3>🎭 Tính cách & Kịch bản trả lời của AI (Prompt)</h3>
      <div class={styles.presets}>
        {AI_PERSONA_PRESETS.map((preset) => (
          <Button
            key={preset.label}
            aria-pressed={preset.prompt === prompt}
            onClick={() => persona.set({ prompt: preset.prompt })}
          >
            {preset.label}
          </Button>
        ))}
      </div>
      <TextArea
        id="txtTikTokAiPrompt"
        aria-label="Tính cách & Kịch bản trả lời của AI"
        placeholder="Mô tả phong cách nói chuyện, xưng hô và kiến thức của AI..."
        value={prompt}
        onChange={(text) => persona.set({ prompt: text })}
      />
    </div>
  );
}

function Names() {
  // The selects get the current value a second time as `unlisted`, for a stored mode that has no
  // entry in the list. Without it such a mode would reach the select with nothing to stand for it.
  const { replyMode, aiName, streamerName, matchMode } = useStore(persona.shown);
  return (
    <>
      <Setting label="Khi nào AI được phép trả lời?">
        <Select
          id="selTikTokAiReplyMode"
          options={REPLY_MODES}
          value={replyMode}
          unlisted={replyMode}
          onChange={(mode) => persona.set({ replyMode: mode })}
        />
      </Setting>
      <Setting label="Tên gọi của AI (để khán giả réo tên)">
        <TextField
          id="inpTikTokAiName"
          placeholder="VD: Bé Heo, Mèo Máy, Trợ lý Na"
          value={aiName}
          onChange={(name) => persona.set({ aiName: name })}
        />
      </Setting>
      <Setting label="Tên gọi của Streamer (Chủ phòng)">
        <TextField
          id="inpTikTokStreamerName"
          placeholder="VD: Chị Lan, Anh Minh"
          value={streamerName}
          onChange={(name) => persona.set({ streamerName: name })}
        />
      </Setting>
      <Setting label="Cách nhận diện tên gọi">
        <Select
          options={MATCH_MODES}
          value={matchMode}
          unlisted={matchMode}
          onChange={(mode) => persona.set({ matchMode: mode })}
        />
      </Setting>
    </>
  );
}

function Voice() {
  // Where a number field gives nothing usable, `|| 0` puts a number in the draft all the same: an
  // emptied delay becomes 0 seconds, which is also the least that field allows.
  const { openaiModel, volume, cooldownSeconds, delaySeconds } = useStore(persona.shown);
  // Not taken from the persona record like the values above. ReadTab.tsx uses the same aiVoice and
  // setAiVoice, so a voice chosen on either tab shows on both.
  const voice = useStore(aiVoice);
  // Goes into the tooltip only; the select finds its entry by the stored model value.
  const label = getTikTokAiModelLabel(openaiModel);
  return (
    <Group>
      <VoiceSelect
        id="selTikTokAiVoice"
        label="🎤 Giọng đọc TTS của AI"
        title="Hiển thị rõ từng Model"
        standard="Dùng giọng mặc định của kênh"
        value={voice}
        onChange={setAiVoice}
        sample="ai"
        sampleId="btnTestTikTokAiVoice"
      />
      <Setting label="Âm lượng giọng đọc AI">
        <Slider
          min={0}
          max={100}
          unit="%"
          value={volume}
          onChange={(percent) => persona.set({ volume: percent })}
        />
      </Setting>
      <Setting
        label="🧠 Mô hình trí tuệ nhân tạo"
        title={`Model AI — Đầy đủ như Web\n🤖 Đang chọn: ${label}`}
      >
        <Select
          id="selTikTokAiModel"
          options={[['', '— Mặc định (GPT-4o mini) —'], ...TIKTOK_AI_MODEL_GROUPS]}
          value={openaiModel}
          unlisted={openaiModel}
          onChange={(model) => persona.set({ openaiModel: model })}
        />
      </Setting>
      <div class={styles.pairs}>
        <SettingRow label="Nghỉ giữa 2 lần trả lời (giây)">
          <NumberField
            min={1}
            max={300}
            value={cooldownSeconds}
            onChange={(seconds) => persona.set({ cooldownSeconds: seconds || 0 })}
          />
        </SettingRow>
        <SettingRow label="Độ trễ trước khi trả lời (giây)">
          <NumberField
            min={0}
            max={60}
            value={delaySeconds}
            onChange={(seconds) => persona.set({ delaySeconds: seconds || 0 })}
          />
        </SettingRow>
      </div>
    </Group>
  );
}

interface TicksProps {
  readonly title: string;
  /**
   * Admits just these two lists, so that each key is known to the compiler as a switch of the
   * persona record. With plain strings `record[key]` would lose that check.
   */
  readonly ticks: typeof FILTERS | typeof SHOWN_EVENTS;
}

function Ticks({ title, ticks }: TicksProps) {
  // The computed key changes one field and leaves the others alone: unticking the spam filter
  // calls persona.set({ ignoreSpam: false }).
  const record = useStore(persona.shown);
  return (
    <fieldset>
      <legend>{title}</legend>
      {ticks.map(([key, label]) => (
        <Checkbox key={key} checked={record[key]} onChange={(on) => persona.set({ [key]: on })}>
          {label}
        </Checkbox>
      ))}
    </fieldset>
  );
}

/** Who the assistant is, when it answers, and how. */
export function PersonaTab() {
  // Read here for the display select alone; the sections below subscribe to the draft themselves,
  // so they need no props and can be moved about freely.
  const { commentDisplayMode } = useStore(persona.shown);
  return (
    <>
      <Switches />
      <Character />
      <Names />
      <Voice />
      <Group>
        <Setting label="Hiển thị trên màn hình TikTok AI">
          <Select
            options={DISPLAY_MODES}
            value={commentDisplayMode}
            unlisted={commentDisplayMode}
            onChange={(mode) => persona.set({ commentDisplayMode: mode })}
          />
        </Setting>
        <div class={styles.pairs}>
          <Ticks title="🛡️ Bộ lọc bình luận thông minh" ticks={FILTERS} />
          <Ticks title="📺 Sự kiện hiển thị trên màn hình TikTok AI" ticks={SHOWN_EVENTS} />
        </div>
      </Group>
    </>
  );
}
