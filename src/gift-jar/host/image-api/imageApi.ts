import { readJsonFile } from '../../../lib/host/jsonFile.ts';
import { firstText } from '../../../lib/otherwise.ts';
import { fieldsOf, textOf } from '../../../lib/read.ts';
import { Refusal } from '../../../lib/refusal.ts';
import type { ProtectedStorage } from '../../../shell/shell.ts';

export interface ImageApi {
  readonly model: string;
  readonly quality: string;
  readonly baseUrl: string;
  readonly apiKey: string;
}

const DEFAULTS = { model: 'gpt-image-1.5', quality: 'high', baseUrl: 'https://api.openai.com/v1' };
const QUALITIES = ['low', 'medium', 'high', 'auto'];
const MODEL = /^[a-z0-9][\w.:/-]{0,127}$/i;

/** Addresses of this machine and of private networks. */
const PRIVATE =
  /^(0|10|127|169\.254|192\.168|172\.(1[6-9]|2\d|3[01])|100\.(6[4-9]|[7-9]\d|1[01]\d|12[0-7]))\./;

/** The address of an image API, which gets the key: a public one over HTTPS, or a refusal. */
export function imageBaseUrl(value: string): string {
  const url = URL.parse(value.trim());
  if (!url) throw new Refusal(400, 'Base URL tạo ảnh không hợp lệ.');
  const { protocol, username, password, search, hash, hostname, href } = url;
  // A dot at the end names the same host.
  const host = hostname.replace(/\.+$/, '');
  const isPublic =
    protocol === 'https:' &&
    !(username || password || search || hash) &&
    /^[^:]+\.[^:]+$/.test(host) &&
    !/\.(localhost|local|internal)$/.test(host) &&
    !PRIVATE.test(host);
  if (!isPublic) {
    throw new Refusal(
      400,
      'Base URL phải là địa chỉ HTTPS công khai, không chứa thông tin đăng nhập hoặc query.',
    );
  }
  return href.replace(/\/+$/, '');
}

/** What the file in the data folder says of the image API; the key stands there as only this user can read it. */
export function readImageApi(file: string, storage: ProtectedStorage | undefined): ImageApi {
  const api = fieldsOf(readJsonFile(file).api);
  const model = firstText(api.model, DEFAULTS.model).trim();
  const quality = firstText(api.quality, DEFAULTS.quality);
  if (!MODEL.test(model) || !QUALITIES.includes(quality)) {
    throw new Refusal(400, 'Cấu hình tạo ảnh không hợp lệ.');
  }
  const baseUrl = imageBaseUrl(firstText(api.baseUrl, DEFAULTS.baseUrl));
  return { model, quality, baseUrl, apiKey: readKey(textOf(api.apiKeyEnc), storage) };
}

function readKey(kept: string, storage: ProtectedStorage | undefined): string {
  try {
    return (kept && storage?.decrypt(Buffer.from(kept, 'base64')).trim()) || '';
  } catch {
    // It was kept for another user, or on another machine.
    return '';
  }
}
