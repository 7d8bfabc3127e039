/*
 * Asks a running test desk for the diagnostics package, unpacks it and checks that known secrets
 * are masked. The unzip helper reads the ZIP format by itself instead of using the code under
 * test, so a wrong offset or length shows up here.
 */
import { crc32, inflateRawSync } from 'node:zlib';
import { expect, test } from 'vitest';
import { startTestDesk } from '../../../standins/desk/testDesk.ts';
import { createDiagnostics } from './diagnostics.ts';

/** Reads an archive as other programs do: from its end, by the directory. */
function unzip(archive: Buffer): Record<string, unknown> {
  const files: Record<string, unknown> = {};
  // The end record has 22 bytes when no archive comment follows, so it can be reached by counting
  // back. Its field at 16 holds the start of the directory.
  const end = archive.length - 22;
  let entry = archive.readUInt32LE(end + 16);
  for (let left = archive.readUInt16LE(end + 10); left > 0; left--) {
    const name = archive.toString(
      'utf8',
      entry + 46,
      entry + 46 + archive.readUInt16LE(entry + 28),
    );
    const file = archive.readUInt32LE(entry + 42);
    // The local header has 30 fixed bytes, then the name. An extra field isn't allowed for,
    // because the writer sets its length to zero.
    const start = file + 30 + archive.readUInt16LE(file + 26);
    const content = inflateRawSync(
      archive.subarray(start, start + archive.readUInt32LE(entry + 20)),
    );
    expect(archive.readUInt32LE(file)).toBe(0x04034b50);
    // The checksum belongs to the unpacked content, so this also proves that the data was inflated
    // correctly.
    expect(archive.readUInt32LE(entry + 16)).toBe(crc32(content));
    files[name] = JSON.parse(content.toString());
    // A directory entry has 46 fixed bytes and the name; for "summary.json" the next one starts 58
    // bytes further on.
    entry += 46 + archive.readUInt16LE(entry + 28);
  }
  // The directory must stop exactly where the end record begins, with no gap or overlap.
  expect(entry).toBe(end);
  return files;
}

test('the package opens by its directory and holds no secret', async () => {
  // Neither "x" nor "abc" is in the list of secrets below, so both must be masked by the words or
  // signs before them.
  const comment = 'mật khẩu password: "x" #k=abc"';
  const desk = await startTestDesk(
    () =>
      createDiagnostics({
        version: '2.5.7',
        readState: async () => ({
          loggedIn: true,
          links: { overlay: '/overlay/#overlay_token=k' },
        }),
        // A failed scan must not spoil the package; the summary then counts no sources.
        scanStudio: () => Promise.reject(new Error('no scene file')),
        logEntries: () => [{ ts: '', event: 'open_external', detail: '/?launch=launch-secret' }],
        recentLiveEvents: () => [{ comment }],
        secrets: () => ['launch-secret', ''],
      }).routes,
  );
  const response = await desk.ask('/local/diagnostics');
  const archive = Buffer.from(await response.arrayBuffer());
  await desk.stop();

  expect(response.headers.get('content-disposition')).toBe(
    'attachment; filename="quorvela-diagnostics-2.5.7.zip"',
  );
  const files = unzip(archive);
  expect(files['summary.json']).toMatchObject({
    app: 'Quorvela Desktop',
    version: '2.5.7',
    state: { links: { overlay: '/overlay/#overlay_token=[REDACTED]' } },
    studioSource: { sourcesCount: 0 },
  });
  expect(files['events-redacted.log']).toEqual({
    diagnosticLogs: [{ ts: '', event: 'open_external', detail: '/?launch=[REDACTED]' }],
    recentLiveEvents: [{ comment: 'mật khẩu password: "[REDACTED]" #k=[REDACTED]"' }],
  });
});
