/** One file without anything to load, so that it works when nothing else does. */
export const CLASSIC_PAGE = `<!doctype html>
<html lang="vi">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>Quorvela Desktop</title>
<style>
  :root { color-scheme: dark light; font: 15px/1.5 'Be Vietnam Pro', 'Segoe UI', system-ui, sans-serif;
    --text: light-dark(#171b2e, #eceffb); --line: light-dark(#c9cee0, #363d5c); }
  body { margin: 0; min-height: 100vh; display: grid; place-items: center; color: var(--text);
    background: light-dark(#f4f6fb, #0b0e1d); }
  main { width: min(22rem, 100vw - 3rem); }
  h1 { font-size: 1.3rem; margin: 0 0 1rem; }
  form, label { display: grid; gap: .3rem; }
  form { gap: .9rem; margin: 0 0 1.2rem; }
  input, button { font: inherit; padding: .5rem .7rem; border: 1px solid var(--line); border-radius: 8px; }
  input { color: inherit; background: light-dark(#fff, #12162a); }
  button { color: #fff; background: #4f5fe8; border-color: transparent; font-weight: 600; cursor: pointer; }
  button:disabled { opacity: .6; cursor: wait; }
  a { color: light-dark(#3f4fd8, #a9b4ff); }
  [role=alert] { color: light-dark(#b3261e, #ffb4ab); }
  [role=alert]:empty, [hidden] { display: none; }
</style>
</head>
<body>
<main>
  <h1>Quorvela Desktop</h1>
  <p role="alert" id="message"></p>
  <form id="signIn" hidden>
    <label>Tài khoản hoặc tên kênh <input name="username" autocomplete="username" required></label>
    <label>Mật khẩu <input name="password" type="password" autocomplete="current-password" required></label>
    <button>Đăng nhập</button>
  </form>
  <form id="signOut" hidden>
    <span>Đang đăng nhập: <strong id="account"></strong></span>
    <button>Đăng xuất</button>
  </form>
  <a href="/">Mở bàn điều khiển</a>
</main>
<script>
  const part = (id) => document.getElementById(id);
  const say = (text) => { part('message').textContent = text || ''; };

  async function ask(path, body) {
    const options = body && { method: 'POST', body: JSON.stringify(body) };
    try {
      return await (await fetch(path, options)).json();
    } catch {
      return { success: false, error: 'Không kết nối được ứng dụng Quorvela.' };
    }
  }

  async function show() {
    const state = await ask('/local/state');
    part('signIn').hidden = state.loggedIn !== false;
    part('signOut').hidden = state.loggedIn !== true;
    part('account').textContent = state.username || state.tenantSlug || '';
    say(state.error);
  }

  async function send(form, path, body) {
    const button = form.querySelector('button');
    button.disabled = true;
    const answer = await ask(path, body);
    button.disabled = false;
    if (answer.success) {
      form.reset();
      await show();
      if (answer.warning) say(answer.warning);
    } else if (answer.requiresWebLoginConfirmation && confirm(answer.error)) {
      await send(form, path, { ...body, allowWebLogin: true });
    } else {
      say(answer.error);
    }
  }

  part('signIn').onsubmit = (event) => {
    event.preventDefault();
    send(event.target, '/local/login', Object.fromEntries(new FormData(event.target)));
  };
  part('signOut').onsubmit = (event) => {
    event.preventDefault();
    send(event.target, '/local/logout', {});
  };
  show();
</script>
</body>
</html>
`;
