/** The modules of a window of LIVE Studio, with the loader that its pages share. */

/** Tells the stand-in's server, which holds what is in LIVE Studio's memory. */
export async function tell(path, body = {}) {
  const answer = await fetch(`/studio/${path}`, { method: 'POST', body: JSON.stringify(body) });
  if (!answer.ok) throw new Error(await answer.text());
  world = await answer.json();
  return world;
}

let world = {};
export const read = () => world;

/** Calls back with every change, and at once. */
export function follow(changed) {
  return new Promise((first) => {
    new EventSource('/studio/events').addEventListener('message', ({ data }) => {
      world = JSON.parse(data);
      changed(world);
      first();
    });
  });
}

export function serveModules(modules) {
  const loaded = {};
  const load = (id) => {
    if (!(id in loaded)) {
      const module = { exports: {} };
      loaded[id] = module;
      modules[id](module, module.exports, load);
    }
    return loaded[id].exports;
  };
  load.m = modules;
  const chunks = [];
  chunks.push = ([, , begin]) => begin?.(load);
  globalThis.webpackChunk_ttfe_tiktok_live_studio = chunks;
}
