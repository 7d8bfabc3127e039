/** What the service's own pages do, as far as the desk can tell. Runs in the admin page and the overlay page. */
const byId = (id) => document.getElementById(id);

// One widget alone: named in the address, by the desk, or by the page of that widget.
const only =
  new URLSearchParams(location.search).get('only') ||
  window.__OVERLAY_ONLY__ ||
  byId('stage').dataset.only;

/** The overlay pages have names of their own for two boxes. */
const boxName = (id) => ({ 'donate-popup': 'popup', 'top-donate': 'topDonate' })[id] ?? id;

function showOnly(id) {
  for (const box of document.querySelectorAll('.box')) {
    box.hidden = Boolean(id) && box.dataset.widget !== boxName(id);
    box.style.display = box.hidden ? 'none' : '';
  }
}

async function drawAgain() {
  const text = await (await fetch(location.href)).text();
  const fresh = new DOMParser().parseFromString(text, 'text/html').getElementById('stage');
  if (fresh) byId('stage').replaceWith(fresh);
  showOnly(only);
}

function place({ widgetId, x, y, width, height }) {
  const box = document.querySelector(`[data-widget="${CSS.escape(boxName(widgetId))}"]`);
  if (!box || typeof width !== 'number') return;
  Object.assign(box.style, {
    left: `${x}%`,
    top: `${y}%`,
    width: `${width / 10.8}%`,
    height: `${height / 19.2}%`,
  });
}

addEventListener('message', ({ data }) => {
  if (typeof data?.type !== 'string' || !data.type.startsWith('qv-')) return;

  const line = document.createElement('li');
  line.textContent = JSON.stringify(data).slice(0, 300);
  byId('messages').prepend(line);

  if (data.type === 'qv-studio-preview-transform') place(data);
  if (data.type === 'qv-studio-preview-isolate') showOnly(data.mode === 'single' && data.widgetId);
  if (data.type === 'qv-studio-refresh-config') drawAgain();
});

// The admin page wants a token of its own, and sends it with every call.
function call(path, options = {}) {
  const token = sessionStorage.getItem('quorvela_tab_admin_token');
  if (!token) location.href = '/login';
  return fetch(path, { ...options, headers: { authorization: `Bearer ${token}` } });
}

async function startAdmin() {
  byId('signOut').addEventListener('click', async () => {
    await call('/api/auth/logout', { method: 'POST' });
    location.href = '/login';
  });
  byId('file').addEventListener('change', async ({ target }) => {
    const form = new FormData();
    form.append('file', target.files[0]);
    const answer = await (await call('/api/upload', { method: 'POST', body: form })).json();
    byId('upload').textContent = answer.url ?? answer.error;
  });
  const stats = await (await call('/api/stats')).json();
  byId('stats').textContent = stats.donations ?? stats.error;
}

showOnly(only);
if (byId('stats')) startAdmin();
