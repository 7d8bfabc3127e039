/** The scenes of the stand-in: sources can be dragged, and lose their size at the press of a button. */
import { follow, read, serveModules, tell } from './modules.js';

const byId = (id) => document.getElementById(id);
const SHOWN_WIDTH = 300;

for (const action of ['open', 'load', 'close'])
  byId(action).onclick = () => tell(action).then(draw);

function sourceBox(sceneId, source, scale) {
  const { transform, payload, visible } = source;
  const box = document.createElement('div');
  box.className = visible ? 'source' : 'source hidden';
  box.textContent = `${source.name} ${transform.size.cx}×${transform.size.cy} `;
  Object.assign(box.style, {
    width: `${transform.size.cx}px`,
    height: `${transform.size.cy}px`,
    transform: `translate(${transform.translateX}px, ${transform.translateY}px) scale(${transform.scaleX}, ${transform.scaleY})`,
  });
  if (payload.url !== undefined) {
    const forget = document.createElement('button');
    forget.textContent = 'Quên kích thước';
    forget.onclick = () => tell('forget', { id: source.id });
    box.append(forget);
  }
  box.onpointerdown = (down) => {
    if (down.target !== box) return;
    box.setPointerCapture(down.pointerId);
    box.onpointerup = (up) => {
      const moved = {
        ...transform,
        translateX: transform.translateX + (up.x - down.x) / scale,
        translateY: transform.translateY + (up.y - down.y) / scale,
      };
      tell('sources', { sceneId, sources: { [source.id]: { ...source, transform: moved } } });
    };
  };
  return box;
}

function draw({ isOpen, isLoaded, isBroken, openScene, state } = read()) {
  byId('status').textContent = isOpen ? 'LIVE Studio đang mở' : 'LIVE Studio đang tắt';
  byId('open').hidden = isOpen;
  byId('close').hidden = !isOpen;
  byId('load').hidden = !isOpen || isLoaded;
  byId('failure').hidden = !isBroken;
  byId('scenes').replaceChildren(
    ...(state?.scenes ?? []).map(({ id, name, orientation }) => {
      const [width, height] = orientation === 'horizontal' ? [1920, 1080] : [1080, 1920];
      const scale = SHOWN_WIDTH / width;
      const scene = document.createElement('section');
      scene.className = id === openScene ? 'open' : '';
      scene.innerHTML = '<h3></h3><div class="canvas"><div></div></div>';
      scene.querySelector('h3').textContent = name;
      const canvas = scene.querySelector('.canvas');
      Object.assign(canvas.style, { width: `${SHOWN_WIDTH}px`, height: `${height * scale}px` });
      const stage = canvas.firstElementChild;
      stage.style.cssText = `transform: scale(${scale}); transform-origin: 0 0`;
      const { data, order } = state.sceneSource[id];
      stage.append(...order.toReversed().map((entry) => sourceBox(id, data[entry], scale)));
      return scene;
    }),
  );
}

const store = (pick) => ({ getSnapshot: () => pick(read()) });

const binding = {
  service: {
    scenes: store(({ state }) => state.scenes),
    sceneSource: store(({ state }) => state.sceneSource),
    layerMap: store(({ state }) => state.layerMap),
    currentScene: store(({ openScene }) => openScene),
  },
  actions: {
    updateSources: (sceneId, sources) => tell('sources', { sceneId, sources }),
    addSource: (sceneId, source) => tell('add', { sceneId, source }),
    fullScreenSource: (id, fit) => tell('fit', { id, fit }),
  },
};

// The window can run programs of Windows.
const systemModules = {
  process: { env: {} },
  child_process: {
    execFile(program, args, _options, done) {
      fetch('/windows/run', { method: 'POST', body: JSON.stringify({ program, args }) }).then(
        async (answer) => done(answer.ok ? null : new Error(), await answer.text()),
      );
    },
  },
};

await follow(draw);
globalThis.require = (name) => systemModules[name];
serveModules({
  31(_module, exports) {
    exports.studio = binding;
    exports.fullScreenSource = binding.actions.fullScreenSource;
  },
});
