/** How the widgets look, with a stream that goes well. */
import type { ComponentChildren } from 'preact';
import { decorOf } from '../../src/gift-jar/jarDecor.ts';
import { shownJar } from '../../src/gift-jar/shownJar.ts';
import type { StudioLayout } from '../../src/layout/layout.ts';
import { own } from '../../src/lib/read.ts';
import { layerSettings } from '../../src/widgets/layerSettings.ts';
import type { StudioWidget } from '../../src/widgets/widget.ts';

interface WidgetProps {
  readonly widget: StudioWidget;
  readonly layout: StudioLayout;
  /** Gifts that fall into the jar now, by the moment at which they came. */
  readonly gifts: readonly number[];
}

const DONORS = [
  ['Đại Gia Phố Núi', '2.500.000'],
  ['Hải Đăng', '850.000'],
  ['Kim Ngân', '420.000'],
] as const;

function Popup() {
  return (
    <div class="popup">
      <i>⭐</i>
      <p>
        Đại Gia Phố Núi vừa ủng hộ <b>200.000đ</b> Chúc chị live vui, hát hay nha!
      </p>
    </div>
  );
}

function Board({ title }: { readonly title: string }) {
  return (
    <div class="board">
      <b>{title}</b>
      {DONORS.map(([name, amount], index) => (
        <p key={name}>
          <span>{index + 1}</span> {name} <b>{amount}</b>
        </p>
      ))}
    </div>
  );
}

function Goal({ title }: { readonly title: string }) {
  return (
    <div class="goal">
      <p>
        {title} <b>3.770.000 / 5.000.000đ</b>
      </p>
      <i />
    </div>
  );
}

function Clock({ layout }: WidgetProps) {
  const { startTime, clockFontSize } = layerSettings('time-game', layout);
  return (
    <div class="clock" style={{ '--size': clockFontSize / 36 }}>
      {startTime}
    </div>
  );
}

const GIFTS = ['💖', '⭐', '🌹', '🎁', '🍭', '💖', '🍩', '⭐'];

/** Somewhere in the lower half of the jar; the same gift lies in the same place. */
const heapPlace = (index: number) => ({
  left: `${24 + ((index * 37) % 50)}%`,
  top: `${52 + ((index * 23) % 34)}%`,
});

function Jar({ layout, gifts }: WidgetProps) {
  const settings = layerSettings('gift-jar', layout);
  const { jarScale, giftSizeScale, decorLayersEnabled } = settings;
  const jar = shownJar(settings);
  return (
    <div
      class="jar"
      style={{ scale: `${jarScale / 100}`, fontSize: `${(giftSizeScale * 4.4) / 100}rem` }}
    >
      <img src={jar.backImage} alt="" />
      {Array.from({ length: 34 }, (_, index) => (
        <span key={index} style={heapPlace(index)}>
          {GIFTS[index % GIFTS.length]}
        </span>
      ))}
      {gifts.map((at, index) => (
        <span key={at} class="falling" style={heapPlace(index + Math.round(at))}>
          🌹
        </span>
      ))}
      <img src={jar.frontImage} alt="" />
      {decorLayersEnabled &&
        decorOf(settings).map(({ id, type, assetUrl, text, x, y, scale, rotate, visible }) => (
          <span
            key={id}
            hidden={!visible}
            class="decor"
            style={{
              left: `${x * 100}%`,
              top: `${y * 100}%`,
              width: `${scale * 100}%`,
              rotate: `${rotate}deg`,
            }}
          >
            {type === 'text' ? text : <img src={assetUrl} alt="" />}
          </span>
        ))}
    </div>
  );
}

function Comments() {
  return (
    <div class="board">
      <p>Minh Thư: Chị hát hay quá 😍</p>
      <p>Bảo Nam: Cho em nghe bài cũ với ạ</p>
      <p>Thảo Vy: Chào cả nhà 👋</p>
    </div>
  );
}

type Draw = (props: WidgetProps) => ComponentChildren;

const DRAWN: Readonly<Record<string, Draw>> = {
  popup: () => <Popup />,
  topDonate: () => <Board title="TOP DONATE" />,
  'viewer-rank': () => <Board title="TOP 1–10" />,
  leaderboard: () => <Board title="QUÀ & TIM" />,
  'donate-goal': () => <Goal title="Mục tiêu tối nay" />,
  goal: () => <Goal title="Thanh mục tiêu" />,
  'gift-jar': (props) => <Jar {...props} />,
  'time-game': (props) => <Clock {...props} />,
  'comment-wall': () => <Comments />,
};

export function Widget(props: WidgetProps) {
  const { id, icon, name } = props.widget;
  const draw = own(DRAWN, id);
  if (draw) return draw(props);
  return (
    <div class="other">
      <i>{icon}</i>
      <b>{name}</b>
    </div>
  );
}
