import { playwright } from '@vitest/browser-playwright';
import { defineConfig, type TestProjectInlineConfiguration } from 'vitest/config';
import { testBrowser } from './tools/testBrowser.ts';
import { textCatalogues } from './vite.config.ts';

/** Reads the sources alone, and needn't wait until the system is built. */
const texts = 'tests/texts.test.ts';

/** The whole system beside what only Windows has. */
const onWindows = {
  extends: true,
  test: {
    name: 'windows',
    include: ['tools/windows/*.test.ts'],
    testTimeout: 120_000,
    sequence: { groupOrder: 3 },
  },
} satisfies TestProjectInlineConfiguration;

export default defineConfig({
  // Runs that may happen side by side bring a folder of their own.
  cacheDir: process.env.QOR_TEST_CACHE,
  plugins: [textCatalogues()],
  test: {
    isolate: false,
    // Generous: a busy machine is slow, and a hanging test still ends.
    testTimeout: 30_000,
    expect: { poll: { timeout: 10_000 } },
    // Kills and cut connections hit a new moment each time, and a busy build server is late: a real fault fails again.
    retry: process.env.CI ? 2 : 0,
    restoreMocks: true,
    unstubGlobals: true,
    projects: [
      {
        extends: true,
        test: { name: 'node', include: ['src/**/*.test.ts', texts], setupFiles: ['tests/setup/node.ts'] },
      },
      {
        extends: true,
        publicDir: 'assets',
        // Loaded by a click only; found in the middle of a run it would load the tests' page again.
        optimizeDeps: { include: ['html-to-image', 'qrcode'] },
        test: {
          name: 'browser',
          // A page for each file: graphics remember the race that they saw last.
          isolate: true,
          include: ['src/pages/**/*.test.tsx'],
          setupFiles: ['tests/setup/browser.ts'],
          maxWorkers: 3,
          sequence: { groupOrder: 1 },
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            provider: playwright({ launchOptions: { executablePath: testBrowser() } }),
            instances: [{ browser: 'chromium' }],
          },
        },
      },
      {
        extends: true,
        test: {
          name: 'system',
          include: ['tests/**/*.test.ts'],
          exclude: [texts],
          globalSetup: ['tests/setup/built.ts'],
          testTimeout: 120_000,
          hookTimeout: 120_000,
          maxWorkers: 2,
          sequence: { groupOrder: 2 },
        },
      },
      ...(process.platform === 'win32' ? [onWindows] : []),
    ],
  },
});
