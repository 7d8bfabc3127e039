import { expect, test } from 'vitest';
import {
  displayStudioUrl,
  extractStudioMarker,
  normalizeStudioUrl,
  withStudioMarker,
} from './studioLink.ts';
import {
  buildStudioUrlPolicySource,
  hasStudioMarker,
  isAddableStudioUrl,
  isEditableStudioUrl,
  isQuorvelaStudioUrl,
} from './urlPolicy.ts';

const HOST = 'app.quorvela.example';
const MARKER = '0123456789abcdef';
const long = (length: number) => `https://a.example/${'x'.repeat(length - 18)}`;

/** What LIVE Studio's page makes of the policy. */
const inStudio: Readonly<Record<string, (link: string) => boolean>> = new Function(
  `return ${buildStudioUrlPolicySource()}`,
)();

test.each<[link: string, addable: boolean, own: boolean, marked: boolean]>([
  [` https://${HOST}/lan-live/overlay/#k=1 `, true, true, false],
  [`https://${HOST}:443/`, true, true, false],
  [`https://${HOST}:8443/`, true, false, false],
  [`http://${HOST}/`, true, false, false],
  [`https://www.${HOST}/`, true, false, false],
  [`https://lan@${HOST}/`, false, false, false],
  [`http://a.example/?qvl_studio_source=${MARKER}`, true, false, true],
  [`http://a.example/?qvl_studio_source=${MARKER.toUpperCase()}`, true, false, false],
  [`http://a.example/?qvl_studio_source=x&qvl_studio_source=${MARKER}`, true, false, false],
  [long(8192), true, false, false],
  [long(8193), false, false, false],
  ['https://a.example/\tb', false, false, false],
  ['ftp://a.example/', false, false, false],
  ['https://', false, false, false],
  ['', false, false, false],
])('the desk and its script in LIVE Studio judge %j alike', (link, addable, own, marked) => {
  const judged = [isAddableStudioUrl(link), isQuorvelaStudioUrl(link), hasStudioMarker(link)];
  expect(judged).toEqual([addable, own, marked]);
  expect(['isAddable', 'isQuorvela', 'hasMarker'].map((name) => inStudio[name]?.(link))).toEqual(
    judged,
  );
  expect(isEditableStudioUrl(link)).toBe(addable && (own || marked));
  expect(isEditableStudioUrl(link, true)).toBe(addable);
});

test.each([
  [`${HOST}/lan-live/overlay/`, `https://${HOST}/lan-live/overlay/`],
  [`//${HOST.toUpperCase()}:443?a`, `https://${HOST.toUpperCase()}:443?a`],
  [`${HOST}.evil.example/`, `${HOST}.evil.example/`],
  [
    'http://127.0.0.1:4000/lan-live/overlay-goal?a=1#k=2',
    `https://${HOST}/lan-live/overlay-goal?a=1#k=2`,
  ],
  ['http://localhost/overlay-chua/', `https://${HOST}/overlay-chua/`],
  ['http://localhost/shared/overlay-quality/', `https://${HOST}/shared/overlay-quality/`],
  ['http://127.0.0.1:4000/lan-live/admin/', 'http://127.0.0.1:4000/lan-live/admin/'],
  ['http://127.0.0.1:4000', 'http://127.0.0.1:4000'],
])('%s is stored as %s', (link, stored) => {
  expect(normalizeStudioUrl(link)).toBe(stored);
});

test('a marker takes the place of older ones, and the rest of the link stays as it is', () => {
  const link = `https://${HOST}/a?x=%20+&qvl%5Fstudio_source=old&&y=%zz#overlay_token=a?b&c`;
  const marked = withStudioMarker(link, MARKER);
  expect(marked).toBe(
    `https://${HOST}/a?x=%20+&y=%zz&qvl_studio_source=${MARKER}#overlay_token=a?b&c`,
  );
  expect(extractStudioMarker(marked)).toBe(MARKER);
  expect(withStudioMarker('https://a.example/?', '')).toBe('https://a.example/');
});

test.each([
  [
    `https://${HOST}/lan-live/overlay/?only=goal&key=1#k=2`,
    `https://${HOST}/lan-live/overlay/ · goal`,
  ],
  ['https://a.example/p?only=%22', 'https://a.example/p'],
  [' ', '(Chưa nhập link trong Studio)'],
  ['javascript:alert(1)', '(Link chưa hợp lệ; sửa trong Studio)'],
])('%j is shown as %s', (link, shown) => {
  expect(displayStudioUrl(link)).toBe(shown);
});
