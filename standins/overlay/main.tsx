/** The service's overlay page, as far as the desk can tell: it draws the stage, and follows every edit of it. */
import { render, type VNode } from 'preact';
import type { StageItem, StudioLayout } from '../../src/layout/layout.ts';
import { rebuildStudioSubItems } from '../../src/layout/subItems.ts';
import { withDecorInPlace } from '../../src/layout/workingCopy.ts';
import { type Fields, fieldsOf, parseJson, textOf } from '../../src/lib/read.ts';
import type { StudioWidget } from '../../src/widgets/widget.ts';
import css from './overlay.css?inline';
import { shownAlone, storedStage, withMove, withPreview } from './stage.ts';
import { Widget } from './Widgets.tsx';

declare global {
  interface Window {
    /** The desk names the widget of a page that shows one alone. */
    readonly __OVERLAY_ONLY__?: string;
  }
}

const root = document.getElementById('stage') ?? document.body;
const query = new URLSearchParams(location.search);
const ownWidget = query.get('only') || window.__OVERLAY_ONLY__ || root.dataset.only || '';
const isPreview = query.get('studioPreview') === '1';
const ratioNow = () => (innerWidth > innerHeight ? '16:9' : '9:16');

const dataOf = (page: Document) =>
  fieldsOf(parseJson(page.getElementById('data')?.textContent ?? ''));

let layout: StudioLayout = storedStage(dataOf(document), ratioNow());
let only = ownWidget;
let gifts: readonly number[] = [];
let donations = 0;

const boxOf = ({ x, y, width, height }: StageItem) => ({
  left: `calc(${x}% - ${width / 20}rem)`,
  top: `calc(${y}% - ${height / 20}rem)`,
  width: `${width / 10}rem`,
  height: `${height / 10}rem`,
});

interface Drawn {
  readonly of: readonly unknown[];
  readonly content: VNode;
}

const drawn = new Map<string, Drawn>();

/** The widget's inside, the very same one as long as only its box moves. */
function contentOf(widget: StudioWidget): VNode {
  const { id } = widget;
  const of = [layout.appConfigs[id], id === 'gift-jar' && gifts];
  const before = drawn.get(id);
  if (before && of.every((part, index) => part === before.of[index])) return before.content;

  const content = <Widget {...{ widget, layout, gifts }} />;
  drawn.set(id, { of, content });
  return content;
}

function draw(): void {
  layout = withDecorInPlace(layout);
  const shown = shownAlone(layout, only);
  const isOn = new Map(shown.widgets.map(({ id, enabled }) => [id, enabled]));
  const { decorLayersEnabled = true } = layout.appConfigs['gift-jar'] ?? {};
  render(
    <>
      {shown.widgets.map((widget) =>
        widget.enabled ? (
          <div
            key={widget.id === 'popup' ? `popup ${donations}` : widget.id}
            class="box"
            data-widget={widget.id}
            style={boxOf(widget)}
          >
            {contentOf(widget)}
          </div>
        ) : null,
      )}
      {shown.subItems.map((item) => {
        if (!isOn.get(item.parentId) || !item.enabled) return null;
        if (item.subType === 'gj-decor') {
          if (!decorLayersEnabled) return null;
          return (
            <div key={item.id} class="decor" style={boxOf(item)}>
              {item.iconUrl ? <img src={item.iconUrl} alt="" /> : item.text}
            </div>
          );
        }
        return (
          <div key={item.id} class="icon" style={boxOf(item)}>
            <img src={item.iconUrl} alt="" style={{ width: `${(item.iconSize * 1.5) / 10}rem` }} />
            {item.labelText}
          </div>
        );
      })}
    </>,
    root,
  );
}

let isDue = false;

/** Whatever was told since the last frame shows with the next one. */
function drawSoon(): void {
  if (isDue) return;
  isDue = true;
  requestAnimationFrame(() => {
    isDue = false;
    draw();
  });
}

async function readAgain(): Promise<void> {
  const text = await (await fetch(location.href)).text();
  layout = storedStage(dataOf(new DOMParser().parseFromString(text, 'text/html')), ratioNow());
  drawSoon();
}

function dropGifts(count: number): void {
  gifts = Array.from({ length: Math.min(count, 30) }, (_, index) => performance.now() + index);
}

const MESSAGES_KEPT = 300;
let heard: readonly Fields[] = [];

/** For whoever wants to know what the page was told, the latest first. Written when there is nothing else to do. */
function note(message: Fields): void {
  if (heard.length === 0) requestIdleCallback(writeNotes, { timeout: 100 });
  heard = [message, ...heard];
}

function writeNotes(): void {
  const list = document.getElementById('messages');
  const lines = heard.map((message) => {
    const line = document.createElement('li');
    line.textContent = JSON.stringify(message);
    return line;
  });
  heard = [];
  list?.prepend(...lines);
  while ((list?.childElementCount ?? 0) > MESSAGES_KEPT) list?.lastElementChild?.remove();
}

addEventListener('message', ({ data }: MessageEvent<unknown>) => {
  const message = fieldsOf(data);
  const type = textOf(message.type);
  if (!type.startsWith('qv-')) return;

  note(message);
  if (type === 'qv-studio-preview-isolate') {
    only = message.mode === 'single' ? textOf(message.widgetId) : ownWidget;
  }
  if (type === 'qv-studio-preview-transform') layout = withPreview(layout, message);
  if (type === 'qv-studio-preview-event') dropGifts(Number(fieldsOf(message.event).repeatCount));
  if (type === 'qv-studio-preview-donate') donations += 1;
  if (type === 'qv-studio-refresh-config') readAgain();
  drawSoon();
});

/** The desk tells its own frames at once: what comes back through the service would be older. */
function follow({ path, body }: Fields): void {
  const told = fieldsOf(body);
  const call = textOf(path).split('/').at(-1);
  if (call === 'gift-jar-command') {
    if (told.action === 'test') dropGifts(Number(told.giftCount));
    if (told.action === 'explode') gifts = [];
  } else if (isPreview) return;
  else if (call === 'time-game-position-preview') layout = withMove(layout, told);
  else if (call === 'widget-settings-preview') layout = withPreview(layout, told);
  else readAgain();
  drawSoon();
}

addEventListener('resize', () => {
  layout = rebuildStudioSubItems({ ...layout, ratio: ratioNow() });
  drawSoon();
});

const sheet = document.createElement('style');
sheet.textContent = css;
document.head.append(sheet);
draw();

const events = new WebSocket(`/${location.pathname.split('/')[1]}/overlay-events`);
events.addEventListener('message', ({ data }) => follow(fieldsOf(parseJson(String(data)))));
