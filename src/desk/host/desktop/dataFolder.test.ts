import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { loadDeviceId } from '../../../account/host/deviceId.ts';
import { openDataFolder } from './dataFolder.ts';

vi.mock('../../../account/host/deviceId.ts');

test.each([
  ['ENOSPC', 'Ổ đĩa đã đầy'],
  ['EROFS', 'Không ghi được vào thư mục dữ liệu'],
])('a first start that ends in %s says what to do', (code, sentence) => {
  const folder = mkdtempSync(join(tmpdir(), 'data-'));
  vi.mocked(loadDeviceId).mockImplementation(() => {
    throw Object.assign(new Error(`${code}: write`), { code });
  });
  expect(() => openDataFolder(folder)).toThrow(sentence);
});
