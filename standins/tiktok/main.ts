/** The stand-in of TikTok and its signer as a program: node standins/tiktok/main.ts --port 0 */
import { parseArgs } from 'node:util';
import { startLivelyTikTok } from './scenes.ts';

const { values } = parseArgs({ options: { port: { type: 'string', default: '0' } } });
await startLivelyTikTok(Number(values.port));
