/** The way in. */
import { cleanEnvironment } from './desk/host/environment.ts';

cleanEnvironment(process.env);
// Some libraries read the environment when they are imported, so everything else loads only now.
const { runDesk } = await import('./desk/host/runDesk.ts');
await runDesk();
