/** Runs in ChatGPT's page for one thing at a time, and leaves nothing behind. Reads only what the page shows. */
import {
  CHAT_SIGN_IN_HOSTS,
  CHATGPT_SELECTORS,
  type ChatPageCall,
  type ChatPageStatus,
  type ChatPageWork,
} from '../chatPage.ts';

/** What the host puts around this script. */
declare const quorvelaCall: ChatPageCall;

const { promptTextarea, promptFallback, sendButton, sendFallback } = CHATGPT_SELECTORS;
/**
 * Both selectors are searched at once and hits come in page order, so a fallback that stands
 * earlier in the page is found first.
 */
const PROMPT = `${promptTextarea}, ${promptFallback}`;
const SEND = `${sendButton}, ${sendFallback}`;

const all = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)];

/** Whether the user could see it. */
function isShown(element: Element): boolean {
  const { width, height } = element.getBoundingClientRect();
  // closest looks at the element and all its ancestors, so something inside a hidden or inert part
  // does not count either.
  if (width <= 0 || height <= 0 || element.closest('[aria-hidden="true"], [inert]')) return false;
  return element.checkVisibility({ opacityProperty: true, visibilityProperty: true });
}

const hasChallenge = () => all(CHATGPT_SELECTORS.turnstileChallenge).some(isShown);

/**
 * A sign of being signed out outweighs a visible field or profile button. On a page that still
 * loads, with none of these to be seen, only pending is true, which keeps "not yet known" apart
 * from "signed out".
 */
function status(): ChatPageStatus {
  const challenge = hasChallenge();
  const field = all(PROMPT).find(isShown);
  const hasAccount = all(CHATGPT_SELECTORS.profileButton).some(isShown);
  const isSignedOut =
    CHAT_SIGN_IN_HOSTS.includes(location.hostname) ||
    /^\/auth(\/|$)/.test(location.pathname) ||
    all(CHATGPT_SELECTORS.loginButton).some(isShown);
  const loggedIn = !isSignedOut && (field !== undefined || hasAccount);
  const isEnabled = field && !field.matches(':disabled, [aria-disabled="true"]');
  const ready = loggedIn && !challenge && Boolean(isEnabled);
  const pending = !challenge && !isSignedOut && !ready;
  return {
    loggedIn,
    ready,
    challenge,
    pending,
    message: sentenceFor({ loggedIn, ready, challenge, pending }),
  };
}

function sentenceFor({
  loggedIn,
  ready,
  challenge,
  pending,
}: Omit<ChatPageStatus, 'message'>): string {
  // The order matters: loggedIn can be true along with a challenge or with ready, so the more
  // pressing sentence is tried first.
  if (challenge) return 'Cần tự xác minh trong cửa sổ ChatGPT.';
  if (ready) return 'Đã đăng nhập, sẵn sàng tạo hũ.';
  if (loggedIn) return 'Đã đăng nhập, đang chờ ô nhập ChatGPT sẵn sàng.';
  return pending ? 'Đang tải trạng thái ChatGPT…' : 'Chưa đăng nhập ChatGPT';
}

/** The first one that has a place on the page. */
const present = (selector: string) =>
  all(selector).find(
    (element) =>
      element.getClientRects().length > 0 && getComputedStyle(element).visibility !== 'hidden',
  );

/**
 * Tells whether the field really holds the text afterwards, not just that it was tried.
 */
function fill(text: string): boolean {
  const field = present(PROMPT);
  if (!field) return false;
  field.focus();
  if (field instanceof HTMLTextAreaElement) {
    // The page's framework hears only of what goes through the field's own setter.
    Object.getOwnPropertyDescriptor(HTMLTextAreaElement.prototype, 'value')?.set?.call(field, text);
  } else {
    // With the old content selected, the inserted text replaces a draft instead of joining it.
    getSelection()?.selectAllChildren(field);
    if (!document.execCommand('insertText', false, text)) field.textContent = text;
  }
  field.dispatchEvent(
    new InputEvent('input', { bubbles: true, inputType: 'insertText', data: text }),
  );
  if (field instanceof HTMLTextAreaElement) return field.value === text;
  // An editable field keeps lines as paragraphs, whose text has no line breaks.
  const plain = (value: string) => value.replace(/\s+/g, '');
  // Without any blanks, "a\nb" and the paragraphs "a" and "b" both compare as "ab".
  return plain(field.textContent) === plain(text);
}

/**
 * True means that the file was handed to the page, not that the page has finished taking it in.
 */
function attach({ base64, type }: ChatPageWork['attach']): boolean {
  const input = document.querySelector<HTMLInputElement>(CHATGPT_SELECTORS.fileInput);
  if (!input) return false;
  const bytes = Uint8Array.from(atob(base64), (sign) => sign.charCodeAt(0));
  // A FileList cannot be constructed directly; a DataTransfer provides one that the input accepts.
  const files = new DataTransfer();
  files.items.add(new File([bytes], 'reference.png', { type }));
  input.files = files.files;
  input.dispatchEvent(new Event('change', { bubbles: true }));
  return true;
}

/** The finished pictures of the answers; icons are smaller. */
const pictures = () =>
  all(CHATGPT_SELECTORS.assistantImages)
    .filter((image) => image instanceof HTMLImageElement)
    .filter((image) => image.complete && image.naturalWidth >= 64);

const addressOf = (image: HTMLImageElement) => image.currentSrc || image.src;

/**
 * Null means that nothing was clicked, so the caller may try again.
 */
function send(): readonly string[] | null {
  const button = present(SEND);
  if (!button || button.matches(':disabled, [aria-disabled="true"]')) return null;
  // Noted before the click: look is given these addresses and takes any other for a new picture.
  const known = pictures().map(addressOf);
  button.click();
  return known;
}

function look(known: readonly string[]) {
  if (hasChallenge()) return { challenge: true };
  const isAnswering = all(CHATGPT_SELECTORS.stopButton).length > 0;
  const picture = pictures()
    .map(addressOf)
    .findLast((address) => !known.includes(address));
  // While the stop button is there, a new picture is held back, as the answer may still change.
  // With "a" known and "a", "b", "c" on the page, the result is then "c".
  return { challenge: false, picture: isAnswering ? undefined : picture };
}

async function read(address: string): Promise<string | null> {
  const image = pictures().find((one) => addressOf(one) === address);
  if (!image) return null;
  try {
    // Drawing a picture of another site succeeds, but toDataURL then throws, which leads to the
    // catch below.
    return draw(image, image.naturalWidth, image.naturalHeight);
  } catch {
    // Pictures of another site can be shown, but only their file can be read.
    const answer = await fetch(address, { credentials: 'include' });
    if (!answer.ok) return null;
    // A bitmap made from fetched bytes does not taint the canvas, so this second drawing can be
    // read.
    const bitmap = await createImageBitmap(await answer.blob());
    return draw(bitmap, bitmap.width, bitmap.height);
  }
}

function draw(image: CanvasImageSource, width: number, height: number): string {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  canvas.getContext('2d')?.drawImage(image, 0, 0);
  return canvas.toDataURL('image/png');
}

function answer(): unknown {
  switch (quorvelaCall.work) {
    case 'status':
      return status();
    case 'fill':
      return fill(quorvelaCall.asked);
    case 'attach':
      return attach(quorvelaCall.asked);
    case 'send':
      return send();
    case 'look':
      return look(quorvelaCall.asked);
    case 'read':
      return read(quorvelaCall.asked);
  }
}

// For read this is a promise, for the other kinds of work a plain value; whoever takes the answer
// must wait for it.
quorvelaCall.answer = answer();
