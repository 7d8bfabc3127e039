/** The stand-in of TikTok and its signer as a program: node standins/tiktok/main.ts --port 0 */
import { parseArgs } from 'node:util';
import { beginScene, SCENES, UNKNOWN_USER } from './scenes.ts';
import { startTikTokStandin } from './tiktok.ts';

const { values } = parseArgs({ options: { port: { type: 'string', default: '0' } } });
const standin = await startTikTokStandin({
  port: Number(values.port),
  onNewcomer: (username) => beginScene(standin, username),
});

console.log(`TikTok stand-in: ${standin.url}`);
console.log('  Every user is live, but');
for (const { username, plot } of SCENES) console.log(`  @${username} ${plot}`);
console.log(`  @${UNKNOWN_USER} doesn't exist`);

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.once(signal, async () => {
    await standin.stop();
    process.exit();
  });
}
