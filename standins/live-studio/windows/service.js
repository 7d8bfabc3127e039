import { follow, read, serveModules, tell } from './modules.js';

const source = {
  get sceneLoadPhase() {
    return read().isLoaded ? 'loaded' : 'waiting';
  },
  getCurrentScene: async () => ({ isLoaded: () => read().isLoaded }),
  async getVisualById(id) {
    const size = read().captures?.[id];
    const data = read().state?.sceneSource[read().openScene]?.data[id];
    if (!data) return null;
    const { translateX, translateY, scaleX, scaleY } = data.transform;
    return {
      winParams: { device_id: `window-${id}` },
      visualUniAttr: {
        size: { x: size?.width ?? 800, y: size?.height ?? 600 },
        transform: { translate: { x: translateX, y: translateY }, scale: { x: scaleX, y: scaleY } },
      },
      stopCapture: async () => {},
      // It captures what the hidden window shows, whatever it is asked for.
      async startCapture() {
        await tell('capture', { id, ...(read().windows[id] ?? { width: 800, height: 600 }) });
      },
    };
  },
};

serveModules({
  11(_module, exports, n) {
    const A = n(21);
    const B = n(22);
    exports.createIsolatedImageVisual = () => A.default.get(B.default.assets);
  },
  21(_module, exports) {
    exports.default = { get: (key) => ({ 'key-source': source, 'key-assets': {} })[key] };
  },
  22(_module, exports) {
    exports.default = { source: 'key-source', assets: 'key-assets' };
  },
});
await follow(() => {});
