/*
 * Checks which updater states get a progress title of their own and which stay silent, and when a
 * download size is shown. Each case lays a few fields over one idle snapshot.
 */
import { expect, test } from 'vitest';
import { createQuietUpdater } from '../../standins/desk/quietUpdater.ts';
import { downloadedSize, updateProgress } from './updateTexts.ts';

/**
 * A complete snapshot as the base, so that a case names just the fields that decide its outcome.
 */
const idle = createQuietUpdater({ isLiveActive: () => false, onStateChange: () => {} }).snapshot();
const version = { availableVersion: '2.6.0' };
/**
 * The success flag stays set in the last case below, where a newer download has to win over it.
 */
const done = { installationSucceeded: true, installedVersion: '2.6.0' };

test.each([
  ['nothing new', {}, null],
  ['a check that failed', { status: 'error', error: 'Mất mạng' }, null],
  ['a version to come', { status: 'available', ...version }, 'Đang tải bản mới · v2.6.0'],
  ['an install due at start', { status: 'idle', installOnStartup: true, ...version }, 'Đang cài'],
  ['an install that failed', { status: 'error', error: 'Hỏng', ...version }, 'Chưa hoàn tất'],
  ['the first start after it', { status: 'installed', ...done }, 'thành công · v2.6.0'],
  ['the next version already', { status: 'downloaded', ...done, ...version }, 'Đã tải xong'],
] as const)('%s', (_, state, title) => {
  const progress = updateProgress({ ...idle, ...state });
  if (title) expect(progress?.title).toContain(title);
  else expect(progress).toBeNull();
});

test('only a download has a size, once it is known', () => {
  const loading = { ...idle, status: 'downloading', transferred: 1_048_576, total: 0 } as const;
  expect(downloadedSize(loading)).toBe('');
  // 2,621,440 / 1,048,576 is 2.5.
  expect(downloadedSize({ ...loading, total: 2_621_440 })).toBe('1.0 / 2.5 MB');
});
