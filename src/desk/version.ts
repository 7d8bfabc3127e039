import { BUILD } from './buildSettings.ts';

const VERSION = /^v?(\d+\.\d+\.\d+(?:[-+][A-Za-z0-9.-]+)?)$/i;

/** The version without its "v", or nothing when the text is none. */
export function normalizeVersion(text: string): string {
  return VERSION.exec(text.trim())?.[1] ?? '';
}

export function displayVersion(text: string): string {
  return normalizeVersion(text) || BUILD.version;
}

/** "2.5" of "2.5.7". */
export function shortVersion(text: string): string {
  return displayVersion(text).split('.', 2).join('.');
}

export function appWindowTitle(version: string): string {
  return `${BUILD.appName} ${shortVersion(version)} — Bàn Điều Khiển & Thiết Kế Trực Quan`;
}
