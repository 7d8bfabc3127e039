/** What the desk relies on in ChatGPT's page, and how its host talks with the script that it runs there. */

export const CHATGPT_SELECTORS = {
  promptTextarea: '#prompt-textarea',
  promptFallback: 'textarea[data-id="root"]',
  sendButton: '[data-testid="send-button"]',
  sendFallback: '#composer-submit-button',
  /** There for as long as the answer grows. */
  stopButton: '[data-testid="stop-button"]',
  fileInput: 'input[type="file"]',
  loginButton: '[data-testid="login-button"]',
  profileButton:
    '[data-testid="accounts-profile-button"], [data-testid="profile-button"], [data-testid="user-menu-button"]',
  assistantImages: '[data-message-author-role="assistant"] img',
  turnstileChallenge:
    'iframe[src*="cloudflare"], #turnstile-wrapper, [data-testid="challenge-form"]',
} as const;

export const CHAT_SIGN_IN_HOSTS: readonly string[] = ['auth.openai.com', 'auth0.openai.com'];

/** What the script can do, and what it is told for that. */
export interface ChatPageWork {
  status: null;
  /** Answers whether the prompt stands in its field. */
  fill: string;
  /** Answers whether the page takes files. */
  attach: { readonly base64: string; readonly type: string };
  /** Answers with the pictures that are there already, or null while nothing can be sent. */
  send: null;
  /** Looks for a finished picture that is none of the known ones. */
  look: readonly string[];
  /** Answers with the picture as the data URL of a PNG. */
  read: string;
}

/** Whether ChatGPT's window can draw. */
export interface ChatPageStatus {
  readonly loggedIn: boolean;
  readonly ready: boolean;
  /** The page asks whether a person sits there. */
  readonly challenge: boolean;
  /** It may still change by itself. */
  readonly pending: boolean;
  readonly message: string;
}

export type ChatPageCall = {
  readonly [Work in keyof ChatPageWork]: {
    readonly work: Work;
    readonly asked: ChatPageWork[Work];
    answer?: unknown;
  };
}[keyof ChatPageWork];
