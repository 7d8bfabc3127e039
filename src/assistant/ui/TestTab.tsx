/*
 * Lets the user send a comment as a viewer would, and shows the answer and the recent log. Name,
 * comment, progress and result live in the tryOut store, so they outlast a change of tab and are
 * shared with the quick form in the preview. Submitting calls runAiReplyTest, and Answer then
 * follows the store with no result passed between them. The log has a store of its own with a
 * button to read it again.
 */
import {
  Button,
  Hint,
  ReadFailure,
  SaveLine,
  Section,
  Sent,
  TextField,
} from '../../interface/ui/kit/index.ts';
import { beginPreview } from '../../interface/ui/previewAudio.ts';
import { useStore } from '../../interface/ui/store.ts';
import type { AiLogEntry } from '../logs.ts';
import { isAnyUnsaved, logs } from './assistant.ts';
import { Listen } from './Setting.tsx';
import styles from './TestTab.module.css';
import { runAiReplyTest, tryOut } from './tryOut.ts';

/** The sound that came with the answer. What is tried out elsewhere silences it. */
function ReplySound({ url }: { readonly url: string }) {
  // beginPreview runs at each play and not once at mount, so the player joins the common order of
  // previews whenever the user starts it. When another one takes over, the abort event pauses this
  // player; its position is kept, and pressing play again makes it the current one once more.
  return (
    // biome-ignore lint/a11y/useMediaCaption: the answer stands above it.
    <audio
      controls
      src={url}
      onPlay={({ currentTarget }) =>
        beginPreview().addEventListener('abort', () => currentTarget.pause())
      }
    />
  );
}

function Answer() {
  // The text takes the first that exists: the failure, then the reply, then a plain note that the
  // event was sent. The last is for a test that went through without any words coming back.
  const { answered, reply, ttsUrl, failure } = useStore(tryOut.get);
  // Before the first test there is neither an answer nor a failure, so no empty box appears. The
  // player further down is keyed by its address, so a new answer gets a new player instead of
  // inheriting the state of the old one.
  if (!answered && !failure) return null;
  return (
    <div class={styles.answer} role="status" data-failed={Boolean(failure)}>
      <p>
        <b>🤖 AI phản hồi:</b> {failure || reply || 'Đã gửi sự kiện thử thành công'}
      </p>
      {reply && (
        <Listen sample="test-reply" icon="🔊">
          Nghe câu trả lời AI
        </Listen>
      )}
      {ttsUrl && <ReplySound key={ttsUrl} url={ttsUrl} />}
    </div>
  );
}

function LogRow({ entry }: { readonly entry: AiLogEntry }) {
  // An event without a response shows just what was done with it; the line for the answer is left
  // out.
  const { time, type, user, text, action, response } = entry;
  return (
    <li>
      <time>{time}</time>
      <span>{type}</span>
      <p>
        <Sent>
          <b>{user}</b> {text}
        </Sent>
        {response && <small>🤖 AI: {response}</small>}
      </p>
      <span>{action}</span>
    </li>
  );
}

/**
 * Limits the rows and not the count in the heading: with 40 entries the heading says 40 and the
 * first 25 are listed, in the order the store gives them.
 */
const SHOWN_LOGS = 25;

function Log() {
  const entries = useStore(logs.value);
  // Guards the hint for an empty log. Without it the list, still empty before the first read is
  // done, would be announced as having no entries. A failure does not hide entries that are
  // already there.
  const loaded = useStore(logs.isLoaded);
  const failure = useStore(logs.failure);
  return (
    <Section class={styles.log}>
      <header>
        <h3>📜 Nhật ký sự kiện & phản hồi AI gần đây ({entries.length})</h3>
        <Button look="quiet" onClick={logs.load}>
          🔄 Làm mới nhật ký
        </Button>
      </header>
      {failure && (
        <ReadFailure what="nhật ký" onRetry={logs.load}>
          {failure}
        </ReadFailure>
      )}
      {loaded && entries.length === 0 && (
        <Hint>Chưa có nhật ký phản hồi AI nào trong phiên này.</Hint>
      )}
      {entries.length > 0 && (
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it.
        <ol tabIndex={0}>
          {entries.slice(0, SHOWN_LOGS).map((entry, index) => (
            <LogRow key={index} entry={entry} />
          ))}
        </ol>
      )}
    </Section>
  );
}

/** Asks the assistant something, as a viewer would, and shows what it has done on air. */
export function TestTab() {
  const { testName, testComment, asking } = useStore(tryOut.get);
  // Looks at all drafts and not at a single tab, because the answer is given by the saved
  // settings. The note explains why a reply may not match what the preview shows.
  const unsaved = useStore(isAnyUnsaved);
  return (
    <div class={styles.test}>
      <header>
        <h3>🧪 Gửi bình luận thử nghiệm cho AI</h3>
        {unsaved && <SaveLine state="unsaved">Chưa lưu — AI trả lời theo cài đặt đã lưu</SaveLine>}
      </header>
      <form
        onSubmit={(event) => {
          // Enter in a field and the button both arrive here as a submit, and the browser's own
          // handling would reload the page.
          event.preventDefault();
          runAiReplyTest();
        }}
      >
        <TextField
          aria-label="Tên người bình luận"
          placeholder="Tên người bình luận"
          value={testName}
          onChange={(name) => tryOut.set({ testName: name })}
        />
        <TextField
          id="inpTikTokAiTestComment"
          aria-label="Bình luận thử"
          placeholder="Nhập câu hỏi hoặc bình luận thử cho AI..."
          value={testComment}
          onChange={(comment) => tryOut.set({ testComment: comment })}
        />
        <Button id="btnRunTikTokAiTest" look="primary" type="submit" aria-disabled={asking}>
          {asking ? '⏳ Đang hỏi AI...' : '🚀 Gửi Thử'}
        </Button>
      </form>
      <Answer />
      <Log />
    </div>
  );
}
