import { defineConfig } from 'vitest/config';
import { BaseSequencer, type TestSpecification } from 'vitest/node';

/** What opens browsers and servers begins first, so that at the end nobody waits for it alone. */
class LongestFirst extends BaseSequencer {
  override async sort(files: TestSpecification[]): Promise<TestSpecification[]> {
    const isLong = ({ moduleId }: TestSpecification) => moduleId.includes('/tests/');
    // oxlint-disable-next-line unicorn/no-array-sort
    const sorted = await super.sort(files);
    return [...sorted.filter(isLong), ...sorted.filter(file => !isLong(file))];
  }
}

/** Packages of hundreds of files, which each test file would read anew. */
const inOneFile = {
  enabled: true,
  include: ['pixi.js', 'gsap', '@esotericsoftware/spine-pixi-v8', 'pixi-filters'],
};

export default defineConfig({
  oxc: { typescript: {} },
  test: {
    // Each walk of the tour has a browser of its own, and files are walked side by side.
    maxConcurrency: Number(process.env['TOUR_WALKS'] ?? 5),
    sequence: { sequencer: LongestFirst },
    projects: [
      {
        extends: true,
        test: {
          name: 'unit',
          include: [
            '{src,practice,tools,tests/headless}/**/*.test.ts',
            'tests/soak/{hands,tournaments,ways}.test.ts',
          ],
          environment: 'node',
          // What takes a second alone may take ten on a busy machine.
          testTimeout: 60_000,
          deps: { optimizer: { client: inOneFile } },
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
          // One process after the other would load everything, and open a browser, for each file anew.
          isolate: false,
          include: ['tests/journeys/**/*.test.ts', 'tests/soak/{taps,texts}.test.ts'],
          globalSetup: ['tests/journeys/driver/setup.ts'],
          testTimeout: 300_000,
          expect: { poll: { timeout: 20_000 } },
        },
      },
    ],
  },
});
