/** The stand-in of the web service as a program: node standins/service/main.ts --port 0 --file .data/service.json */
import { parseArgs } from 'node:util';
import { startTrialService } from './trial.ts';

const { values } = parseArgs({
  options: { port: { type: 'string', default: '0' }, file: { type: 'string' } },
});
const standin = await startTrialService({
  port: Number(values.port),
  ...(values.file && { file: values.file }),
});

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.once(signal, () => standin.stop());
}
