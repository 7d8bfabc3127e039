import { globSync } from 'node:fs';
import { basename } from 'node:path';
import { build } from 'vite';

/** The scripts for pages that are not the interface. Plain scripts can't share chunks: one build for each. */
for (const [index, file] of globSync('src/*/page/*.ts').entries()) {
  await build({
    configFile: false,
    logLevel: 'warn',
    publicDir: false,
    build: {
      outDir: 'dist/page',
      emptyOutDir: index === 0,
      rollupOptions: {
        input: file,
        output: { format: 'iife', entryFileNames: `${basename(file, '.ts')}.js` },
      },
    },
  });
}
