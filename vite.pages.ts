import { build, type InlineConfig } from 'vite';
import { entriesOf } from './scripts/entries.ts';

/** The scripts for pages that are not the interface. Plain scripts can't share chunks: one build for each. */
export const PAGE_BUILDS: readonly InlineConfig[] = Object.entries(
  entriesOf('src/*/page/*.ts'),
).map(([name, file], index) => ({
  configFile: false,
  logLevel: 'warn',
  publicDir: false,
  build: {
    outDir: 'dist/page',
    emptyOutDir: index === 0,
    rollupOptions: {
      input: file,
      output: { format: 'iife', entryFileNames: `${name}.js` },
    },
  },
}));

if (import.meta.main) {
  for (const config of PAGE_BUILDS) await build(config);
}
