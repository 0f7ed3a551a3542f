import { defineConfig } from 'vitest/config';

export default defineConfig({
  oxc: { typescript: {} },
  test: {
    projects: [
      {
        extends: true,
        test: {
          name: 'unit',
          include: [
            '{src,practice,tools,tests/headless}/**/*.test.ts',
            'tests/soak/{hands,tournaments}.test.ts',
          ],
          environment: 'node',
          // What takes a second alone may take ten on a busy machine.
          testTimeout: 60_000,
        },
      },
      {
        extends: true,
        test: {
          name: 'browser',
          include: ['tests/browser/**/*.test.ts'],
          globalSetup: ['tests/browser/serve.ts'],
          testTimeout: 120_000,
          hookTimeout: 120_000,
          expect: { poll: { timeout: 20_000 } },
        },
      },
      {
        extends: true,
        test: {
          name: 'journeys',
          include: ['tests/journeys/**/*.test.ts', 'tests/soak/{taps,texts}.test.ts'],
          globalSetup: ['tests/journeys/driver/setup.ts'],
          testTimeout: 300_000,
          expect: { poll: { timeout: 20_000 } },
        },
      },
    ],
  },
});
