import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { DEFAULT_AI_REPLY_RULES, NEW_AI_REPLY_RULE } from '../src/assistant/replyRules.ts';
import { fieldsOf } from '../src/lib/read.ts';
import { assistantOf } from '../standins/service/routes/assistant.ts';
import { type DeskWindow, openDesk } from './deskWindow.ts';

let window: DeskWindow;

beforeEach(async () => {
  window = await openDesk();
  await window.signIn('lan');
  await window.page.waitForSelector('#panel');
  await window.page.keyboard.press('Escape');
});

afterEach(() => window.close());

/**
 * This is the live record and not a copy: the tests write into it, and the service answers from
 * it.
 */
const lan = () => assistantOf(window.service.account('lan-live'));
/**
 * A notice is the sign that a save has gone through or failed, so it is awaited before the record
 * is read.
 */
const told = (text: string) => window.page.waitForSelector(`[data-notices] >> text=${text}`);

test('edits outlive the dialog, are saved by keys, and change nothing else', async () => {
  const { page, service } = window;
  await page.setViewportSize({ width: 960, height: 600 });
  await page.keyboard.press('Alt+a');
  await page.waitForSelector('#tiktokAiNativePanel >> text=Thuộc Model: Edge TTS');
  expect(await page.evaluate(() => document.activeElement?.id)).toBe('tabTikTokAiPersona');
  await page.fill('#inpTikTokAiName', 'Na');
  // Escape closes the open list first.
  await page.focus('#selTikTokAiVoice');
  await page.keyboard.press('Enter');
  await page.keyboard.press('Escape');
  await page.selectOption('#selTikTokAiVoice', 'eleven-mai');
  // The list is closed by now, so this Escape closes the dialog itself, with both edits still
  // unsaved.
  await page.keyboard.press('Escape');

  // Meanwhile somebody is at the web page.
  Object.assign(fieldsOf(lan().persona), {
    gift_leaderboard_title: 'Web',
    streamer_name: 'Lan Lan',
  });
  Object.assign(fieldsOf(lan().settings), { template: '{message}', cooldownSeconds: 3 });
  await page.keyboard.press('Alt+a');
  expect(await page.inputValue('#inpTikTokAiName')).toBe('Na');
  await page.waitForSelector('#tabTikTokAiPersona [data-unsaved="true"]');
  await page.keyboard.press('Control+s');
  await told('Đã lưu cài đặt TikTok AI!');
  // The saved record joins both sides: name and voice come from the edits here, while the title
  // and the streamer's name, untouched here, keep what the web wrote. Writing the whole form back
  // would have undone the latter. The 3 that the web put into the settings as cooldownSeconds is
  // expected in the persona too.
  expect(lan().persona).toMatchObject({
    ai_name: 'Na',
    voice_id: 'eleven-mai',
    streamer_name: 'Lan Lan',
    gift_leaderboard_title: 'Web',
    voice_listen_max_words: 120,
    read_comments_cooldown_seconds: 3,
  });
  // The other way round, the voice chosen for the persona also reaches the settings, and the
  // template from the web stays.
  expect(lan().settings).toMatchObject({ aiVoiceId: 'eleven-mai', template: '{message}' });

  // The reload drops the draft held in memory, so the name seen afterwards has to come from what
  // was stored.
  await page.reload();
  await page.waitForSelector('#panel');
  await page.keyboard.press('Alt+a');
  await page.waitForSelector('#tiktokAiRightPreview >> text=Trợ Lý Na');

  // A rule of the web stays beside what was done to others here.
  await page.press('#tabTikTokAiPersona', 'ArrowLeft');
  await page.keyboard.press('ArrowLeft');
  await page.press('[aria-label="Xoá luật 4"]', 'Enter');
  // The web puts a rule in front after rule 4 was deleted here but before that is saved. Deleting
  // by place would now hit the wrong one: with the new rule first, place 4 holds the third of the
  // defaults. The right result is the new rule and the first three defaults.
  lan().rules = [NEW_AI_REPLY_RULE, ...lan().rules];
  await page.keyboard.press('Control+s');
  await told('Đã lưu bộ luật xử lý sự kiện AI!');
  expect(lan().rules).toEqual([NEW_AI_REPLY_RULE, ...DEFAULT_AI_REPLY_RULES.slice(0, 3)]);
  await page.click('#tabTikTokAiPersona');

  const error = 'Máy chủ bận';
  service.trouble('POST /:slug/api/tiktok/read-comments-settings', {
    kind: 'refuse',
    status: 500,
    error,
  });
  // This box is saved by the click itself, without Control+s. When the service refuses, its own
  // words are shown and the box goes back to unchecked.
  await page.click('#chkTikTokReadCommentsInline');
  await told(error);
  expect(await page.isChecked('#chkTikTokReadCommentsInline')).toBe(false);
});

test('with the service down at the first look nothing can be saved over what is stored', async () => {
  const { page, service } = window;
  // A deep copy is needed: lan() gives the live record, which would otherwise be compared with
  // itself.
  const before = structuredClone(lan());
  const trouble = service.trouble('/lan-live/api/tiktok/*', { kind: 'drop' });
  await page.keyboard.press('Alt+a');
  await page.waitForSelector('#tiktokAiNativePanel >> text=Không đọc được cài đặt đang lưu');
  // Both ways of writing are tried while nothing could be read: the keys for saving and the button
  // of a preset.
  await page.keyboard.press('Control+s');
  await page.click('#btnTikTokAiOnlyPreset');
  await told('Không kết nối được máy chủ Quorvela');
  trouble.end();
  expect(lan()).toEqual(before);

  await page.click('#tiktokAiNativePanel >> text=Nạp lại');
  await page.waitForSelector('#tiktokAiRightPreview >> text=Chủ phòng: Chị Lan');

  // An answer that has lost the record doesn't make it a new channel.
  service.trouble('GET /:slug/api/tiktok/persona', { kind: 'answer', body: { success: true } });
  await page.fill('#inpTikTokAiName', 'Na');
  await page.keyboard.press('Control+s');
  await told('Đã lưu cài đặt TikTok AI!');
  expect(lan().persona).toMatchObject({ ai_name: 'Na', streamer_name: 'Chị Lan' });
});

test('an answer is shown and heard, and what comes next silences it', async () => {
  const { page, service } = window;
  await page.evaluate(() => {
    const heard: string[] = [];
    Object.assign(globalThis, { heard });
    // The real methods are taken out before they are replaced. Looked up later, they would be the
    // replacements, which would call themselves without end.
    const { start, stop } = AudioBufferSourceNode.prototype;
    Object.assign(AudioBufferSourceNode.prototype, {
      start(this: AudioBufferSourceNode) {
        heard.push('starts');
        start.call(this);
      },
      stop(this: AudioBufferSourceNode) {
        heard.push('stops');
        stop.call(this);
      },
    });
    // This browser has no voice of its own.
    Object.assign(speechSynthesis, {
      speak: (speech: SpeechSynthesisUtterance) => {
        heard.push(speech.text);
        // Nothing is spoken here, so the event that a real voice fires when it begins is sent by
        // hand.
        speech.dispatchEvent(new Event('start'));
      },
    });
  });
  // What comes back is a copy of the list at that moment, so every look at it, also inside a wait,
  // needs a new call.
  const heard = () => page.evaluate(() => Reflect.get(globalThis, 'heard'));
  await page.keyboard.press('Alt+a');
  await page.click('#tabTikTokAiTest');
  const ask = async (comment: string) => {
    await page.fill('#inpTikTokAiTestComment', comment);
    await page.keyboard.press('Enter');
    await page.waitForSelector(`#tiktokAiNativePanel li >> text=${comment}`);
  };
  await ask('Mấy giờ nghỉ?');
  await page.waitForSelector('#tiktokAiNativePanel >> text=AI phản hồi: Dạ Khán giả VIP ơi');
  await vi.waitFor(async () => expect(await heard()).toEqual(['starts']));
  await ask('Hát đi!');
  // The order matters: the first answer stops before the second starts. With "stops" at the end,
  // both would have been heard at once.
  await vi.waitFor(async () => expect(await heard()).toEqual(['starts', 'stops', 'starts']));

  // Refused by the service, the reading falls back to the browser's own voice, and the notice
  // gives the service's reason in brackets.
  service.trouble('POST /:slug/api/tts', { kind: 'refuse', status: 402, error: 'Hết lượt đọc' });
  await page.click('text=Thử Đọc Quà');
  await told('Đang phát thử bằng giọng hệ thống (Hết lượt đọc)');
  expect((await heard()).at(-1)).toBe('Đại Gia VIP đã tặng 5 Hoa hồng');

  // Whoever is overtaken leaves the newer one alone.
  service.trouble('POST /:slug/api/tts', { kind: 'hold' });
  await page.click('text=Thử Giọng AI');
  await page.click('text=Thử Đọc Chat');
  // The second request waits and shows the hourglass, while the button of the first one,
  // overtaken, has its label back.
  await page.waitForSelector('[aria-disabled="true"] >> text=⏳...');
  await page.waitForSelector('text=Thử Giọng AI');
});

test('the panel is drawn once, and nothing of an old account remains in it', async () => {
  const { page, desk, service, signIn } = window;
  await page.keyboard.press('Alt+2');
  const asked = () => service.requests.filter(({ path }) => path.endsWith('/tiktok/persona'));
  // Opening the live page must not read the assistant's record: that waits until somebody opens
  // the panel.
  expect(asked()).toEqual([]);
  await page.click('#pageLive >> text=Cài Đặt Trợ Lý TikTok AI');
  await page.waitForSelector('#tiktokAiInlineSplit >> text=Chị Lan');
  await page.keyboard.press('Alt+a');
  await page.waitForSelector('#tiktokAiModalSplit');
  // The dialog takes the panel over from the live page. Drawn in both places, its ids would no
  // longer be unique.
  expect(await page.locator('#tiktokAiNativePanel').count()).toBe(1);
  await page.fill('#inpTikTokAiName', 'Của Lan');
  await page.fill('[placeholder="Nhập câu hỏi thử cho AI..."]', 'Lan ơi');

  // Lan's answers are held back from here until slow.end(), when minh is signed in and has the
  // dialog open. Arriving that late, they must not land in his panel.
  const slow = service.trouble('GET /lan-live/api/tiktok/*', { kind: 'hold' });
  await page.click('#btnTikTokAiReload');
  await page.click('button >> text=Bỏ thay đổi và nạp lại');
  await desk.command('/local/logout');
  await signIn('minh');
  await page.waitForSelector('#panel');
  await page.keyboard.press('Alt+a');
  slow.end();
  // His channel has none yet: what shows was never saved.
  await page.waitForSelector('#tabTikTokAiRules [data-unsaved="true"]');
  expect(await page.locator('#tiktokAiModalBackdrop').textContent()).not.toContain('Lan');
  // The text of the dialog doesn't include what stands in its fields, so the name is read
  // separately.
  expect(await page.inputValue('#inpTikTokAiName')).toBe('Bé Heo');
  await page.keyboard.press('Control+s');
  await told('Đã lưu cài đặt TikTok AI!');
  expect(assistantOf(service.account('minh-live')).persona).toMatchObject({ ai_name: 'Bé Heo' });

  // What nobody has saved doesn't go without a question.
  await page.fill('#inpTikTokAiName', 'Của Minh');
  // Below it lies the newcomer's guide.
  await page.keyboard.press('Escape');
  await page.keyboard.press('Escape');
  await page.click('#logout');
  await page.waitForSelector('text=Có thay đổi chưa lưu');
  // Escape turns the question down: the user stays signed in and the draft stays as it was.
  await page.keyboard.press('Escape');
  await page.keyboard.press('Alt+a');
  expect(await page.inputValue('#inpTikTokAiName')).toBe('Của Minh');
});
