import { defineConfig } from 'vitest/config';
import { BaseSequencer, type TestSpecification } from 'vitest/node';

/** Starts the tests with browsers and servers first, because they take the longest. */
class LongestFirst extends BaseSequencer {
  override async sort(files: TestSpecification[]): Promise<TestSpecification[]> {
    const isLong = ({ moduleId }: TestSpecification) => moduleId.includes('/tests/');
    // oxlint-disable-next-line unicorn/no-array-sort
    const sorted = await super.sort(files);
    return [...sorted.filter(isLong), ...sorted.filter(file => !isLong(file))];
  }
}

/** Bundles packages with hundreds of files. Otherwise, each test file would read them all again. */
const inOneFile = {
  enabled: true,
  include: ['pixi.js', 'gsap', '@esotericsoftware/spine-pixi-v8', 'pixi-filters'],
};

export default defineConfig({
  oxc: { typescript: {} },
  test: {
    // The tour runs this many journeys at the same time, each in its own browser.
    maxConcurrency: Number(process.env['TOUR_WALKS'] ?? 5),
    sequence: { sequencer: LongestFirst },
    expect: { poll: { timeout: 20_000 } },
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
          // A test that takes a second alone can take ten on a busy computer.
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
        },
      },
      {
        extends: true,
        test: {
          name: 'journeys',
          // Use one process. Otherwise, each file would load everything again and open its own browser.
          isolate: false,
          include: ['tests/journeys/**/*.test.ts', 'tests/soak/{taps,texts}.test.ts'],
          globalSetup: ['tests/journeys/driver/setup.ts'],
          testTimeout: 300_000,
        },
      },
    ],
  },
});
