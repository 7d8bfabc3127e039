import preact from '@preact/preset-vite';
import { defineConfig } from 'vitest/config';

/** The interface, and every test. */
export default defineConfig({
  plugins: [preact()],
  publicDir: false,
  build: { outDir: 'dist/ui', emptyOutDir: true, assetsInlineLimit: 0, chunkSizeWarningLimit: 800 },
  test: {
    globalSetup: 'scripts/temporaryFolder.ts',
    // A busy machine is no fault of the desk.
    testTimeout: 20_000,
    projects: [
      {
        extends: true,
        test: { name: 'host', include: ['{src,scripts,standins}/**/*.test.ts'] },
      },
      {
        extends: true,
        test: { name: 'ui', include: ['src/**/*.test.tsx'], environment: 'happy-dom' },
      },
      {
        extends: true,
        test: {
          name: 'e2e',
          include: ['e2e/**/*.test.ts'],
          testTimeout: 60_000,
          hookTimeout: 60_000,
        },
      },
    ],
  },
});
