/** What the service's admin page does, as far as the desk can tell. */
const byId = (id) => document.getElementById(id);

addEventListener('message', ({ data }) => {
  if (typeof data?.type !== 'string' || !data.type.startsWith('qv-')) return;

  const line = document.createElement('li');
  line.textContent = JSON.stringify(data).slice(0, 300);
  byId('messages').prepend(line);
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

if (byId('stats')) startAdmin();
