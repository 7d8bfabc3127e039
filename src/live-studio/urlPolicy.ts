/**
 * Which links LIVE Studio gets from the desk, and whose sources the desk may change. The host judges with it, and so
 * does the desk's script inside LIVE Studio, which receives it as text.
 */
import { BUILD } from '../desk/buildSettings.ts';

export const STUDIO_SERVICE_HOST = new URL(BUILD.serviceBase).hostname;
const STUDIO_URL_MAX_LENGTH = 8192;
/** The query parameter that marks a source as the desk's own: 16 hex digits. */
export const STUDIO_MARKER_KEY = 'qvl_studio_source';

/**
 * These three travel as their own source text: they use nothing but their arguments, and nothing newer than the browser
 * inside LIVE Studio.
 */
const addable = (raw: string, maxLength: number): boolean => {
  const link = String(raw ?? '').trim();
  // biome-ignore lint/suspicious/noControlCharactersInRegex: a link with one in it is refused.
  if (!link || link.length > maxLength || /[\0-\x1f\x7f]/.test(link)) return false;
  try {
    const url = new URL(link);
    const isWeb = url.protocol === 'https:' || url.protocol === 'http:';
    return isWeb && !url.username && !url.password && url.hostname !== '';
  } catch {
    return false;
  }
};

const ofService = (raw: string, host: string): boolean => {
  try {
    const url = new URL(String(raw ?? '').trim());
    const isPlain = !url.username && !url.password && (url.port === '' || url.port === '443');
    return url.protocol === 'https:' && url.hostname === host && isPlain;
  } catch {
    return false;
  }
};

const marked = (raw: string, key: string): boolean => {
  try {
    const url = new URL(String(raw ?? '').trim());
    return /^[0-9a-f]{16}$/.test(url.searchParams.get(key) || '');
  } catch {
    return false;
  }
};

/** Any web page can be a source. */
export const isAddableStudioUrl = (raw: string) => addable(raw, STUDIO_URL_MAX_LENGTH);

/** The web service's own pages. */
export const isQuorvelaStudioUrl = (raw: string) => ofService(raw, STUDIO_SERVICE_HOST);

export const hasStudioMarker = (raw: string) => marked(raw, STUDIO_MARKER_KEY);

/** Whether the desk may change a source with this link. */
export function isEditableStudioUrl(raw: string, allowExternal = false): boolean {
  const isOurs = isQuorvelaStudioUrl(raw) || hasStudioMarker(raw);
  return isAddableStudioUrl(raw) && (isOurs || allowExternal === true);
}

/** Stands in the script for LIVE Studio until the policy takes its place. */
export const STUDIO_URL_POLICY_PLACEHOLDER = '/*QUORVELA_URL_POLICY*/null';

/** The policy as an expression for LIVE Studio's page. */
export function buildStudioUrlPolicySource(): string {
  const judge = (rule: (raw: string, known: never) => boolean, known: string | number) =>
    `(raw)=>(${rule})(raw,${JSON.stringify(known)})`;
  return `({isAddable:${judge(addable, STUDIO_URL_MAX_LENGTH)},isQuorvela:${judge(ofService, STUDIO_SERVICE_HOST)},hasMarker:${judge(marked, STUDIO_MARKER_KEY)}})`;
}
