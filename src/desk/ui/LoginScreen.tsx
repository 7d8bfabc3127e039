/*
 * Shows the sign-in form and hands what was typed to signIn. The two fields are local state, while
 * the busy flag, the error and the version come from shared stores, so the form redraws when other
 * code changes those. Nothing here leads on to the desk: AppRoot swaps this screen away once
 * loggedIn turns true in the desk store. Signing up and contacting support are commands shared
 * with the rest of the interface.
 */
import { useLayoutEffect, useRef, useState } from 'preact/hooks';
import { useCommand } from '../../interface/ui/command.ts';
import { desk } from '../../interface/ui/desk.ts';
import { deskCommands } from '../../interface/ui/deskCommands.ts';
import { REGISTER_PAGE } from '../../interface/ui/external.ts';
import { Button, Notice, Row, TextField } from '../../interface/ui/kit/index.ts';
import { notices } from '../../interface/ui/notices.ts';
import { useStore } from '../../interface/ui/store.ts';
import { view } from '../../interface/ui/view.ts';
import { LiveGoesOn } from '../../live/ui/LiveGoesOn.tsx';
import { shortVersion } from '../version.ts';
import { Brand, Gate } from './Gate.tsx';
import styles from './LoginScreen.module.css';
import { signIn } from './signIn.ts';
import { Tally } from './Tally.tsx';
import { ThemeButton } from './ThemeButton.tsx';

/**
 * Each text is also its own key in the list below, so no two may be equal.
 */
const PROMISES = [
  '🔐 Mã hóa DPAPI',
  '📐 1 Trình biên tập hợp nhất',
  '🎬 Chuẩn 1080×1920',
  '⚡ Bắt sự kiện trực tiếp',
];

export function LoginScreen() {
  const [username, setUsername] = useState('');
  const [password, setPassword] = useState('');
  const first = useRef<HTMLInputElement>(null);
  // A layout effect runs before the browser paints, so the cursor is in the first field from the
  // start and no early keystroke is lost.
  useLayoutEffect(() => first.current?.focus(), []);
  // Not set in this component. While it is true the submit button is disabled and shows the
  // waiting text, which keeps a second click from sending the form again.
  const busy = useStore(() => view.get().busy);
  // The same error that NoticeLayer shows, but that one does so only when signed in. So it appears
  // once, and the id "err" is not used twice.
  const error = useStore(() => notices.get().error);
  const version = useStore(() => shortVersion(desk.get().version));

  async function submit(event: Event) {
    // Without this the browser would submit the form itself and reload the page, losing the state
    // of the interface.
    event.preventDefault();
    await signIn(username, password);
    // Runs when signIn has resolved, whatever the outcome. After a refused sign-in the user name
    // stays and only the password has to be typed again.
    setPassword('');
  }

  return (
    <Gate>
      <Tally />
      <header class={styles.brand}>
        <Brand size={44} />
        <div>
          <h1>Quorvela Desktop {version}</h1>
          <p>Bàn điều khiển phát LIVE & Thiết kế bố cục hợp nhất</p>
        </div>
        <ThemeButton id="loginThemeToggleBtn" />
      </header>
      <LiveGoesOn />
      <form id="login" class={styles.form} onSubmit={submit}>
        {error && (
          <Notice id="err" tone="danger">
            {error}
          </Notice>
        )}
        <TextField
          ref={first}
          id="user"
          name="username"
          label="Tài khoản hoặc tên kênh (Slug)"
          placeholder="Ví dụ: lan-live"
          autocomplete="username"
          required
          value={username}
          onChange={setUsername}
        />
        <TextField
          id="pass"
          name="password"
          type="password"
          label="Mật khẩu quản trị"
          placeholder="Nhập mật khẩu của bạn"
          autocomplete="current-password"
          required
          value={password}
          onChange={setPassword}
        />
        <Button type="submit" look="primary" disabled={busy}>
          {busy ? '⏳ Đang xác thực bảo mật...' : `🚀 Đăng nhập vào Quorvela ${version}`}
        </Button>
        <Row>
          <Button
            id="loginRegisterBtn"
            look="quiet"
            {...useCommand(
              deskCommands.signUp,
              `Mở trang đăng ký tài khoản mới trên Web (${REGISTER_PAGE})`,
            )}
          >
            ✨ Đăng ký mới
          </Button>
          <Button
            id="loginContactBtn"
            look="quiet"
            {...useCommand(
              deskCommands.contactSupport,
              'Liên hệ Admin / Hỗ trợ kỹ thuật qua Zalo, TikTok...',
            )}
          >
            💬 Liên hệ hỗ trợ
          </Button>
        </Row>
      </form>
      <Row class={styles.promises}>
        {PROMISES.map((text) => (
          <span key={text}>{text}</span>
        ))}
      </Row>
    </Gate>
  );
}
