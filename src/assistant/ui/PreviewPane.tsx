/*
 * Shows beside the settings what viewers would see and hear. The simulated screen and the quick
 * samples are worked out from the drafts, so edits appear in them before they are saved. The
 * question form and the real overlay do not depend on that: the form asks the assistant, which
 * answers by the saved settings, and the overlay loads the channel's own page in a frame. The text
 * typed into the form lives in the tryOut store, which also feeds the simulated conversation and
 * the test tab.
 */
import { useState } from 'preact/hooks';
import { desk } from '../../interface/ui/desk.ts';
import { Badge, Button, Sent, TextField } from '../../interface/ui/kit/index.ts';
import { ServiceFrame } from '../../interface/ui/ServiceFrame.tsx';
import { useStore } from '../../interface/ui/store.ts';
import { widgetPreviewUrl } from '../../widgets/adminPage.ts';
import { getTikTokAiModelLabel } from '../chatModels.ts';
import {
  aiReplySampleText,
  commentSampleText,
  giftSampleText,
  type SampleId,
  TEST_COMMENT,
} from '../samples.ts';
import { describeAiVoice } from '../voiceSummary.ts';
import { aiVoice, knownVoices, persona, reading } from './assistant.ts';
import { SHOWN_EVENTS } from './PersonaTab.tsx';
import styles from './PreviewPane.module.css';
import { Listen } from './Setting.tsx';
import { currentDrafts, runAiReplyTest, tryOut } from './tryOut.ts';

/** The conversation, each in a bubble. */
function Board() {
  const drafts = useStore(currentDrafts);
  // The comment and the gift can be switched off, but the answer has no condition, so the list is
  // never empty. The gift is a fixed example; the other two follow the drafts and the test input.
  const { persona: who, test } = drafts;
  // An emptied name falls back to the sample one, so there is a first character for the round
  // picture. Spreading the name splits it by code points: "🎉An" gives "🎉", where name[0] would
  // give half of that emoji.
  const name = test.testName || TEST_COMMENT.testName;
  return (
    <ol class={styles.board}>
      {who.showComment && (
        <li>
          <i aria-hidden="true">{[...name][0]}</i>
          <p>
            <Sent>
              <b>{name}:</b> {test.testComment || 'Chào chủ phòng nhé!'}
            </Sent>
          </p>
        </li>
      )}
      {who.showGift && (
        <li data-by="gift">
          <i aria-hidden="true">🎁</i>
          <p>
            <strong>Đại Gia VIP</strong> vừa tặng <strong>5 Hoa hồng 🌹</strong>
          </p>
        </li>
      )}
      <li data-by="ai">
        <i aria-hidden="true">🤖</i>
        <p>
          <b>{who.aiName || 'Bé Heo'} trả lời:</b> <Sent>{aiReplySampleText(drafts)}</Sent>
        </p>
      </li>
    </ol>
  );
}

/** The same in one line. */
function Ticker() {
  const drafts = useStore(currentDrafts);
  // The answer comes from the same aiReplySampleText as on the board, so switching the display
  // changes the layout and not the words.
  const { persona: who, test } = drafts;
  return (
    <p class={styles.ticker}>
      💬 <b>{test.testName || TEST_COMMENT.testName}:</b> <Sent>{test.testComment}</Sent> • 🤖{' '}
      <b>{who.aiName || 'Bé Heo'}:</b> <Sent>{aiReplySampleText(drafts)}</Sent>
    </p>
  );
}

/** How viewers see the assistant as it is set up now. */
function Screen() {
  // The labels use the same key list as the ticks in PersonaTab.tsx, so a tick there shows here at
  // once: with gifts and likes switched off, the labels for comments and joins remain.
  const who = useStore(persona.shown);
  return (
    <div id="tiktokAiVisualSimBox" class={styles.screen}>
      <header>
        🤖 <b>{who.aiName || 'Bé Heo'}</b>
        <span>(Chủ phòng: {who.streamerName || 'Chủ phòng'})</span>
        <small>{getTikTokAiModelLabel(who.openaiModel)}</small>
      </header>
      <ul>
        {SHOWN_EVENTS.filter(([key]) => who[key]).map(([key, label]) => (
          <li key={key}>{label}</li>
        ))}
      </ul>
      {who.commentDisplayMode === 'ticker' ? <Ticker /> : <Board />}
    </div>
  );
}

interface HearProps {
  readonly title: string;
  readonly text: string;
  /**
   * Also decides which button shows as busy, since Listen compares it with the sample on its way.
   * Two rows with the same id would both wait, hence an id for each place a sample can be heard
   * from.
   */
  readonly sample: SampleId;
  readonly icon: string;
  readonly button: string;
}

function Hear({ title, text, sample, icon, button }: HearProps) {
  return (
    <li>
      <p>
        <b>{title}:</b>
        <span title={text}>{text}</span>
      </p>
      <Listen {...{ sample, icon }} title={button}>
        {button}
      </Listen>
    </li>
  );
}

/** Each voice with what it would say, to be heard at once. */
function QuickListen() {
  const drafts = useStore(currentDrafts);
  // Both stores are read inside one selector, so the text follows a newly chosen voice as well as
  // a list of known voices that comes in later.
  const { voiceName, modelName } = useStore(() => describeAiVoice(aiVoice(), knownVoices()));
  const { enabled, giftsEnabled } = useStore(reading.shown);
  // Changes only the wording of the titles. A sample can be played even if reading it aloud is
  // switched off, so a voice can be judged before it is turned on.
  const isOn = (on: boolean) => (on ? 'Bật' : 'Tắt');
  return (
    <section class={styles.listen}>
      <h3>🔊 Nghe Thử Nhanh Giọng Đọc & Phản Hồi AI</h3>
      <ul>
        <Hear
          title="Giọng AI"
          text={`${voiceName} · ${modelName}`}
          sample="ai-right"
          icon="🤖"
          button="Thử Giọng AI"
        />
        <Hear
          title={`Đọc bình luận (${isOn(enabled)})`}
          text={commentSampleText(drafts)}
          sample="read-right"
          icon="🗣️"
          button="Thử Đọc Chat"
        />
        <Hear
          title={`Đọc quà (${isOn(giftsEnabled)})`}
          text={giftSampleText(drafts)}
          sample="gift-right"
          icon="🎁"
          button="Thử Đọc Quà"
        />
      </ul>
    </section>
  );
}

function QuickAsk() {
  // The same field as on the test tab: what is typed here appears there too, and in the comment of
  // the simulated screen.
  const { testComment, asking } = useStore(tryOut.get);
  return (
    <form
      class={styles.ask}
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and load the page anew, and
        // unsaved edits would be gone.
        event.preventDefault();
        runAiReplyTest();
      }}
    >
      <TextField
        aria-label="Câu hỏi thử cho AI"
        placeholder="Nhập câu hỏi thử cho AI..."
        value={testComment}
        onChange={(comment) => tryOut.set({ testComment: comment })}
      />
      <Button type="submit" title="AI trả lời theo cài đặt đã lưu" aria-disabled={asking}>
        {asking ? '⏳...' : '🚀 Hỏi & Nghe'}
      </Button>
    </form>
  );
}

/** The channel's real overlay, as it is on air. */
function Overlay() {
  // Only a counter for the key of the frame. Going from 0 to 1 changes the key while the address
  // stays the same, so Preact drops the old frame and mounts a new one, which loads the page
  // again.
  const [round, setRound] = useState(0);
  // Part of the key as well, so a change of tenant or overlay link replaces the frame without a
  // click.
  const src = useStore(() => {
    const { tenantSlug, links } = desk.get();
    return widgetPreviewUrl('comment-wall', tenantSlug, links.overlay);
  });
  return (
    <section class={styles.overlay}>
      <header>
        <h3>🌐 Nguồn Overlay Khung Bình Luận / AI Thực Tế:</h3>
        <Button look="quiet" onClick={() => setRound(round + 1)}>
          🔄 Làm mới
        </Button>
      </header>
      <div>
        <ServiceFrame
          key={`${src} ${round}`}
          id="tiktokAiOverlayPreviewIframe"
          title="Xem trước Overlay Khung Bình Luận AI"
          src={src}
          transparent
        />
      </div>
    </section>
  );
}

/** What viewers see and hear of the assistant, while it is set up. */
export function TikTokAiPreviewPane() {
  const { aiName, commentDisplayMode } = useStore(persona.shown);
  // Waits for both drafts, because the locked part mixes them: the screen needs the persona, the
  // spoken samples need the reading settings too. The question form and the overlay stand outside
  // it and can be used before.
  const loaded = useStore(() => persona.isLoaded() && reading.isLoaded());
  return (
    <aside id="tiktokAiRightPreview" class={styles.preview}>
      <header title="Hình dung trực tiếp Bảng hội thoại AI, luồng câu đọc TTS và thử giọng ngay tại đây.">
        <h3>📺 Khung Xem Trước Bên Phải: Trợ Lý {aiName || 'TikTok AI'}</h3>
        <Badge tone="neutral">
          {commentDisplayMode === 'ticker' ? '🎞️ Chữ chạy ngang' : '📋 Bảng hội thoại'}
        </Badge>
      </header>
      <div class={styles.drafts} inert={!loaded}>
        <Screen />
        <QuickListen />
      </div>
      <QuickAsk />
      <Overlay />
    </aside>
  );
}
