/**
 * Fits the admin page for editing by the desk when its address has `v2SingleEditor=1`. The start
 * has to wait until the document is parsed, since it appends to head and body. From then on,
 * messages change the chosen widget and the added button sends that choice to the parent window.
 */
const query = new URLSearchParams(location.search);

const STYLE = `
  #qvStudioDock, #qvStudioFab { display: none !important; }
  body.qv-studio-docked, body.qv-studio-dock-open {
    padding-right: 0 !important;
    margin-right: 0 !important;
  }
  #tgMergedPreview { pointer-events: none !important; }
  #qvOpenV2LayoutEditorBtn {
    position: fixed; right: 18px; bottom: 18px; z-index: 2147483647;
    padding: 10px 16px; border: 0; border-radius: 8px; cursor: pointer;
    background: #5566f2; color: #fff; font: 600 14px/1.4 system-ui, sans-serif;
  }
`;

/** The admin page as the desk shows it: the desk's layout editor takes the place of the page's own. */
export const isSingleEditor = () => query.get('v2SingleEditor') === '1';

export function startSingleEditor(): void {
  // The address gives the first widget, `gift-jar` if it names none. Later messages replace it,
  // and a click sends whichever is current then; a message with an empty id changes nothing.
  let widgetId = query.get('widgetId') || 'gift-jar';
  window.addEventListener('message', ({ data }) => {
    if (data?.type === 'qv-desktop-navigate' && data.widgetId) widgetId = String(data.widgetId);
  });

  const style = document.createElement('style');
  style.textContent = STYLE;
  document.head.append(style);

  const button = document.createElement('button');
  button.type = 'button';
  button.id = 'qvOpenV2LayoutEditorBtn';
  button.textContent = '📐 Mở trình biên tập bố cục';
  button.addEventListener('click', () => {
    if (window.parent === window) return;
    window.parent.postMessage({ type: 'qv-open-layout-editor', widgetId }, '*');
  });
  document.body.append(button);
}
