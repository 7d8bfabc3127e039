import { globSync } from 'node:fs';
import { basename } from 'node:path';
import { build, type InlineConfig } from 'vite';

/** The scripts for pages that are not the interface. Plain scripts can't share chunks: one build for each. */
export const PAGE_BUILDS: readonly InlineConfig[] = globSync('src/*/page/*.ts').map(
  (file, index) => ({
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
  }),
);

if (import.meta.main) {
  for (const config of PAGE_BUILDS) await build(config);
}
