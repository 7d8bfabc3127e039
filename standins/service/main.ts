/** The stand-in of the web service as a program: node standins/service/main.ts --port 0 --file .data/service.json */
import { parseArgs } from 'node:util';
import { STANDIN_ACCOUNTS } from './accounts.ts';
import { startServiceStandin } from './service.ts';

const { values } = parseArgs({
  options: { port: { type: 'string', default: '0' }, file: { type: 'string' } },
});
const standin = await startServiceStandin({
  port: Number(values.port),
  ...(values.file && { file: values.file }),
});

console.log(`Web service stand-in: ${standin.url}`);
for (const { username, slug, password } of STANDIN_ACCOUNTS) {
  console.log(`  Account "${username}", channel "${slug}", password "${password}"`);
}

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.once(signal, () => standin.stop());
}
