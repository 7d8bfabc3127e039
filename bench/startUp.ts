/**
 * From the start of the process to the first answer that somebody is signed in, with a service that answers
 * and with one that hangs, beside a bare Node.js server that answers one request.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import ownTemporaryFolder from '../scripts/temporaryFolder.ts';
import { startDeskProcess } from '../standins/desk/deskProcess.ts';
import { startServiceStandin } from '../standins/service/service.ts';

process.once('exit', ownTemporaryFolder());
const ROUNDS = 5;

async function median(name: string, round: () => Promise<number>): Promise<void> {
  const times: number[] = [];
  for (let count = 0; count < ROUNDS; count++) times.push(await round());
  times.sort((a, b) => a - b);
  console.log(`${name}: ${Math.round(times[Math.floor(ROUNDS / 2)] ?? 0)} ms`);
}

const service = await startServiceStandin();
const environment = { QUORVELA_BASE_URL: service.url };
const data = mkdtempSync(join(tmpdir(), 'bench-'));

const first = await startDeskProcess(data, environment);
await first.ask('/local/login', { username: 'lan', password: 'lan-2025' });
first.child.kill();
await first.ended;

async function signedIn(): Promise<number> {
  const began = performance.now();
  const desk = await startDeskProcess(data, environment);
  const { loggedIn } = await desk.ask('/local/state');
  const time = performance.now() - began;
  desk.child.kill();
  await desk.ended;
  if (!loggedIn) throw new Error('Nobody is signed in');
  return time;
}

async function bare(): Promise<number> {
  const program = `const server = require('node:http').createServer((_, response) => response.end('{}'));
    server.listen(0, '127.0.0.1', () => console.log(server.address().port));`;
  const began = performance.now();
  const child = spawn(process.execPath, ['-e', program], { stdio: ['ignore', 'pipe', 'inherit'] });
  const [port] = await once(child.stdout, 'data');
  await (await fetch(`http://127.0.0.1:${String(port).trim()}`)).text();
  const time = performance.now() - began;
  child.kill();
  return time;
}

await median('desk, service answers', signedIn);
service.trouble('/*', { kind: 'hold' });
await median('desk, service hangs', signedIn);
await median('bare server', bare);
await service.stop();
