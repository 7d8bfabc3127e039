/** Everything that must hold before a change lands. Each step's output is shown when it ends. */
import { spawn } from 'node:child_process';

interface Step {
  readonly name: string;
  readonly passed: boolean;
  readonly seconds: number;
}

/**
 * Resolves for a failed step too, with passed false, so the other steps still run and get
 * reported.
 */
function run(name: string): Promise<Step> {
  const began = performance.now();
  return new Promise((done) => {
    const child = spawn('npm', ['run', '--silent', name], {
      stdio: ['ignore', 'pipe', 'pipe'],
      shell: process.platform === 'win32',
    });
    // Kept until the end, or the output of steps that run side by side would mix.
    const output: Buffer[] = [];
    child.stdout.on('data', (chunk: Buffer) => output.push(chunk));
    child.stderr.on('data', (chunk: Buffer) => output.push(chunk));
    child.on('close', (code) => {
      const seconds = Math.round((performance.now() - began) / 100) / 10;
      console.log(`\n── ${name}: ${code === 0 ? 'ok' : 'FAILED'} after ${seconds} s`);
      process.stdout.write(Buffer.concat(output));
      done({ name, passed: code === 0, seconds });
    });
  });
}

const first = await Promise.all(['types', 'lint', 'build'].map(run));
/**
 * Only a failed build skips e2e; after failed types or lint it still runs, and unit runs in any
 * case.
 */
const built = first.every((step) => step.name !== 'build' || step.passed);
const steps = [...first, await run('unit'), ...(built ? [await run('e2e')] : [])];

const failed = steps.filter((step) => !step.passed).map((step) => step.name);
if (failed.length > 0) {
  console.log(`\nFailed: ${failed.join(', ')}`);
  // Setting the code instead of exiting lets pending output drain.
  process.exitCode = 1;
}
