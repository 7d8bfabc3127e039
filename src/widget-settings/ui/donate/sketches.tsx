/** The donate effects in a few strokes: their overlays follow only after a save. */
import { stage } from '../../../interface/ui/stage.ts';
import { useStore } from '../../../interface/ui/store.ts';
import { own } from '../../../lib/read.ts';
import { layerSettings } from '../../../widgets/layerSettings.ts';
import type { LayerId } from '../../../widgets/schemas/layerSchemas.ts';
import { previewSpeechSentence } from '../../speechSentence.ts';
import styles from './Sketches.module.css';

/**
 * Reads the stage's edited layout, not its saved one, so a sketch shows changes that are still
 * unsaved.
 */
const useSettings = <Id extends LayerId>(layerId: Id) =>
  useStore(() => layerSettings(layerId, stage.get().layout));

/**
 * The lower bound is applied first and the upper one last. A NaN passes through as NaN.
 */
const between = (min: number, max: number, value: number) => Math.min(max, Math.max(min, value));

/**
 * The percentage is held within 0 to 100, and color-mix gives the rest to transparent: 40 leaves
 * 40% of the colour, 140 counts as 100.
 */
const thinned = (color: string, percent: number) =>
  `color-mix(in srgb, ${color} ${between(0, 100, percent)}%, transparent)`;

/**
 * With 'image' both colours are transparent, so nothing is painted behind the picture, whatever
 * the opacity settings say.
 */
const PALETTES = {
  pink: { ground: '#ffe3f0', border: '#ff8ec7' },
  purple: { ground: '#2a1550', border: '#a855f7' },
  white: { ground: '#ffffff', border: '#d5daea' },
  image: { ground: 'transparent', border: 'transparent' },
};

/**
 * Stands for both the popup and the voice layer, so it reads the settings of both whichever is
 * open. The spoken sentence is always shown below the popup; inside, it replaces the name, amount
 * and message only when useSpeechSentence is on.
 */
export function PopupSketch() {
  const popup = useSettings('popup');
  const { speechTemplate } = useSettings('voice-donate');
  // A palette name that isn't in the table falls back to pink, so the two colours are always there
  // to take apart.
  const { ground, border } = own(PALETTES, popup.palette) ?? PALETTES.pink;
  const sentence = previewSpeechSentence(speechTemplate);
  // The font scale is a percentage of 13px, held between 10 and 20px: 100 gives 13px, 200 would
  // give 26px and stops at 20px, and 50 would give 6.5px and stops at 10px.
  const style = {
    background: thinned(ground, popup.opacity),
    borderColor: thinned(border, popup.borderOpacity),
    borderRadius: `${popup.borderRadius}px`,
    color: popup.colorText,
    fontFamily: popup.fontFamily,
    fontSize: `${between(10, 20, (13 * popup.fontScale) / 100)}px`,
  };
  return (
    <>
      <div class={styles.popup} style={style} data-layout={popup.layout} data-streamers-colors>
        {popup.palette === 'image' && popup.imageUrl && (
          <img src={popup.imageUrl} alt="" data-mode={popup.imageBgMode} />
        )}
        {popup.useSpeechSentence ? (
          <p>{sentence}</p>
        ) : (
          <>
            <p>
              <b style={{ color: popup.colorName }}>Khán Giả VIP</b> vừa ủng hộ{' '}
              <b style={{ color: popup.colorAmount }}>50.000đ</b>
            </p>
            <p style={{ color: popup.colorMessage }}>"{previewSpeechSentence('{message}')}"</p>
          </>
        )}
      </div>
      <p class={styles.speech}>
        🔊 <b>Câu đọc TTS:</b> {sentence}
      </p>
    </>
  );
}

/**
 * These three rows are the upper limit of the sketch: a count of 2 cuts the last one, a count of
 * 10 still shows three.
 */
const TOP = [
  ['🥇', 'Đại Gia Sài Gòn', '500.000đ'],
  ['🥈', 'Idol Tâm Huyết', '250.000đ'],
  ['🥉', 'Fan Cứng Số 1', '100.000đ'],
] as const;

export function TopDonateSketch() {
  const board = useSettings('topDonate');
  // The font is drawn at 0.8 of its set size, between 10 and 18px: 20 becomes 16px, while 30 would
  // be 24px and stops at 18px. Without glow the shadow is undefined and so left out of the style.
  const style = {
    background: thinned(board.background, board.opacity),
    borderColor: board.borderColor,
    borderRadius: `${board.borderRadius}px`,
    boxShadow: board.glow ? `0 0 12px ${board.borderColor}` : undefined,
    color: board.textColor,
    fontFamily: board.fontFamily,
    fontSize: `${between(10, 18, board.fontSize * 0.8)}px`,
  };
  return (
    <div class={styles.board} style={style} data-layout={board.layout}>
      <b>{board.title}</b>
      <ol>
        {TOP.slice(0, board.count).map(([medal, name, amount]) => (
          <li key={name}>
            <span>
              {board.showIcon && medal} {name}
            </span>
            {board.showAmount && <b>{amount}</b>}
          </li>
        ))}
      </ol>
    </div>
  );
}

const LATEST = [
  ['Minh Anh', '100.000đ', 'Chúc live vui!'],
  ['Hoàng Nam', '50.000đ', 'Hát hay quá!'],
] as const;

export function HistorySketch() {
  const line = useSettings('history-donate');
  // Gap and font size are bounded to suit the sketch. A font size of 20 becomes 16px, while 12
  // would be 9.6px and is raised to 11px.
  const style = {
    gap: `${between(8, 40, line.itemGap)}px`,
    background: thinned(line.background, line.opacity),
    borderRadius: `${line.borderRadius}px`,
    color: line.color,
    fontFamily: line.fontFamily,
    fontSize: `${between(11, 18, line.fontSize * 0.8)}px`,
  };
  // Icon, name, amount and message are switched independently; with all four off, the spans stay
  // but are empty.
  return (
    <div class={styles.line} style={style}>
      {LATEST.map(([name, amount, message]) => (
        <span key={name}>
          {line.showIcon && '💸 '}
          {line.showName && <b style={{ color: line.nameColor }}>{name} </b>}
          {line.showAmount && <b>{amount} </b>}
          {line.showMessage && message}
        </span>
      ))}
    </div>
  );
}

export function SakuraSketch() {
  const petals = useSettings('sakura');
  // A petal size of 100 gives 18px, and 200 would give 36px but stops at 34px. Opacity turns from
  // percent into a fraction and stays at 0.2 or more, so a setting of 5 still leaves the petals
  // visible.
  const style = {
    color: petals.colorTint,
    fontSize: `${between(12, 34, (18 * petals.petalSize) / 100)}px`,
    opacity: between(0.2, 1, petals.opacity / 100),
  };
  // The row holds five petals whatever petalCount says; count, speed and wind appear only as text.
  return (
    <div class={styles.petals}>
      <span style={style} aria-hidden="true">
        🌸 🌸 🌸 🌸 🌸
      </span>
      <small>
        Mật độ: <b>{petals.petalCount} cánh</b> • Tốc độ: <b>{petals.speed}%</b> • Gió:{' '}
        <b>{petals.wind}</b>
      </small>
    </div>
  );
}
