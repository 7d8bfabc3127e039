import { mkdirSync, mkdtempSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { printListeners, printTaskList } from '../../../../standins/live-studio/windowsTools.ts';
import { type Machine, ownMachine } from './machine.ts';
import { createStudioProcess } from './studioProcess.ts';

/** A Windows whose tools print this. */
function windows(outputs: Readonly<Record<string, string>>) {
  const folder = mkdtempSync(join(tmpdir(), 'windows-'));
  const run = vi.fn<Machine['run']>(async (program) => {
    const output = outputs[program];
    if (output === undefined) throw new Error(`${program} failed`);
    return output;
  });
  const start = vi.fn<Machine['start']>(async () => undefined);
  const environment = { ProgramFiles: folder, __COMPAT_LAYER: 'RunAsInvoker', Path: 'C:\\Tools' };
  const machine: Machine = { ...ownMachine(), platform: 'win32', environment, run, start };
  return { folder, run, start, studio: createStudioProcess(machine) };
}

test('whether LIVE Studio runs is asked once for everybody, and may stay open', async () => {
  const { studio, run } = windows({ 'tasklist.exe': printTaskList(4321, false) });
  expect(await Promise.all([studio.isRunning(), studio.isRunning()])).toEqual([true, true]);
  expect(run).toHaveBeenCalledOnce();
  const none = windows({ 'tasklist.exe': printTaskList(undefined, false) });
  expect(await none.studio.isRunning()).toBe(false);
  expect(await windows({}).studio.isRunning()).toBeUndefined();
});

test('its ports are those where its own processes listen for this machine alone', async () => {
  const netstat = [
    printListeners(4321, 9333),
    '  TCP    127.0.0.1:9333         0.0.0.0:0              LISTENING       4321',
    '  TCP    127.0.0.1:80           0.0.0.0:0              LISTENING       4321',
    '  TCP    0.0.0.0:9444           0.0.0.0:0              LISTENING       4321',
    '  TCP    127.0.0.1:9555         0.0.0.0:0              LISTENING       4325',
  ].join('\r\n');
  const { studio } = windows({
    'tasklist.exe': printTaskList(4321, true),
    'netstat.exe': netstat,
  });
  expect(await studio.listeningPorts()).toEqual([9333, 9555]);
});

test('the newest installed version is the one that opens', async () => {
  const { studio, folder } = windows({});
  expect(await studio.findExecutable()).toBe('');
  for (const version of ['', '1.9.9', '1.10.0', '1.10.1-beta', '7']) {
    const file = join(folder, 'TikTok LIVE Studio', version, 'TikTok LIVE Studio.exe');
    mkdirSync(dirname(file), { recursive: true });
    writeFileSync(file, '');
  }
  expect(await studio.findExecutable()).toContain('1.10.0');
});

test('it starts through PowerShell, and by itself where that is forbidden', async () => {
  const allowed = windows({ 'powershell.exe': '' });
  await allowed.studio.start("C:\\Lan’s 'apps'\\Studio.exe", 9333);
  const [, args, options] = allowed.run.mock.calls[0] ?? [];
  expect(args?.at(-1)).toContain("-FilePath 'C:\\Lan’’s ''apps''\\Studio.exe'");
  expect(args?.at(-1)).toContain("'--remote-debugging-port=9333'");
  expect(options?.environment).not.toHaveProperty('__COMPAT_LAYER');
  expect(allowed.start).not.toHaveBeenCalled();

  const forbidden = windows({});
  await forbidden.studio.start('C:\\Studio.exe', 9333);
  expect(forbidden.start).toHaveBeenCalledOnce();
  forbidden.start.mockRejectedValue(Object.assign(new Error(), { code: 'ENOENT' }));
  await expect(forbidden.studio.start('C:\\Studio.exe', 9333)).rejects.toThrow('(ENOENT)');
});
