import { BAD_PICTURE, SLOW_PICTURE } from '../prepareJar.ts';

const LIMIT_MS = 45_000;

/** Loads a picture, so that it shows at once wherever it stands next. */
export function loadPicture(path: string): Promise<void> {
  return new Promise((done, fail) => {
    const picture = new Image();
    const limit = setTimeout(() => {
      fail(new Error(SLOW_PICTURE));
      picture.src = '';
    }, LIMIT_MS);
    picture.onload = () => {
      clearTimeout(limit);
      done();
    };
    picture.onerror = () => {
      clearTimeout(limit);
      fail(new Error(BAD_PICTURE));
    };
    picture.src = path;
  });
}
