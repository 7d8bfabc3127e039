import { build, type InlineConfig, type Plugin } from 'vite';
import { entriesOf } from './scripts/entries.ts';
import { STUDIO_REQUEST_PLACEHOLDER } from './src/live-studio/runtime.ts';
import { STUDIO_URL_POLICY_PLACEHOLDER } from './src/live-studio/urlPolicy.ts';

/**
 * The script inside TikTok LIVE Studio is evaluated: it becomes one expression, whose value is what it exports. The
 * host's part of it stands in comments, which a build drops, so that they come last.
 */
const STUDIO_RUNTIME = 'studio-runtime';
const asExpression: Plugin = {
  name: 'as-expression',
  generateBundle(_, bundle) {
    const chunk = bundle[`${STUDIO_RUNTIME}.js`];
    if (chunk?.type !== 'chunk') return;
    chunk.code = chunk.code
      .replace(/^var \w+\s*=\s*/, '')
      .replace('QUORVELA_REQUEST', STUDIO_REQUEST_PLACEHOLDER)
      .replace('QUORVELA_URL_POLICY', STUDIO_URL_POLICY_PLACEHOLDER);
  },
};

/** The scripts for pages that are not the interface. Plain scripts can't share chunks: one build for each. */
export const PAGE_BUILDS: readonly InlineConfig[] = Object.entries(
  entriesOf('src/*/page/*.ts'),
).map(([name, file], index) => ({
  configFile: false,
  logLevel: 'warn',
  publicDir: false,
  plugins: [asExpression],
  build: {
    outDir: 'dist/page',
    emptyOutDir: index === 0,
    rollupOptions: {
      input: file,
      preserveEntrySignatures: 'exports-only',
      output: {
        format: 'iife',
        entryFileNames: `${name}.js`,
        ...(name === STUDIO_RUNTIME && { name: 'answer', exports: 'default' }),
      },
    },
  },
}));

if (import.meta.main) {
  for (const config of PAGE_BUILDS) await build(config);
}
