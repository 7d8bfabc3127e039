/**
 * From the start of the process to the first answer that somebody is signed in, with a service that answers
 * and with one that hangs, beside a bare Node.js server that answers one request. What the desk waits for a
 * hanging service on purpose is taken off: it would hide everything else. The desk is bundled as in the
 * installed app, and has no window.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { build } from 'vite';
import { PATIENCE_MS } from '../src/desk/host/stateSnapshot.ts';
import { fieldsOf } from '../src/lib/read.ts';
import { startWholeDesk } from '../standins/desk/wholeDesk.ts';
import { startServiceStandin } from '../standins/service/service.ts';
import { compare } from './compare.ts';

const outDir = join(import.meta.dirname, '../dist/bench');
await build({
  configFile: join(import.meta.dirname, '../vite.host.ts'),
  logLevel: 'warn',
  build: { outDir, rollupOptions: { input: { desk: 'bench/deskProgram.ts' } } },
});

const service = await startServiceStandin();
const data = mkdtempSync(join(tmpdir(), 'bench-'));
const first = await startWholeDesk({ baseUrl: service.url, folders: { data } });
await first.signIn();
await first.stop();

/** Starts a server that prints its address, and waits for the first answer. */
async function firstAnswer(...program: readonly string[]): Promise<number> {
  const began = performance.now();
  const child = spawn(process.execPath, program, { stdio: ['ignore', 'pipe', 'inherit'] });
  const [address] = await once(child.stdout, 'data');
  const { origin, searchParams } = new URL(String(address).trim());
  const cookie = `qvl_desktop=${searchParams.get('launch')}`;
  const answer = await fetch(`${origin}/local/state`, { headers: { cookie } });
  const { loggedIn } = fieldsOf(await answer.json());
  const time = performance.now() - began;
  child.kill();
  if (!loggedIn) throw new Error('Nobody is signed in');
  return time;
}

async function desk() {
  const start = () => firstAnswer(join(outDir, 'desk.js'), data, service.url);
  const answers = await start();
  const hanging = service.trouble('/*', { kind: 'hold' });
  const hangs = await start();
  hanging.end();
  return { desk: { 'service answers': answers, 'service hangs': hangs - PATIENCE_MS } };
}

async function bare() {
  const time = await firstAnswer(
    '-e',
    `const server = require('node:http').createServer((_, response) => response.end('{"loggedIn":true}'));
    server.listen(0, '127.0.0.1', () => console.log('http://127.0.0.1:' + server.address().port));`,
  );
  return { least: { 'service answers': time, 'service hangs': time } };
}

await compare(9, desk, bare);
await service.stop();
rmSync(data, { recursive: true });
rmSync(outDir, { recursive: true });
