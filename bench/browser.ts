/*
 * Measures the benchmark modules that need a real browser. A Vite server hands out the sources,
 * and each matching module is imported in a fresh page, so that its globals cannot affect the next
 * one. The rows are measured inside the page, their lines come back through `printRow`, and the
 * slow rows are added up here.
 */
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { createServer } from 'vite';
import { launchBrowser } from '../tests/browser/launchBrowser';

const root = fileURLToPath(new URL('..', import.meta.url));

/** Runs the modules of `bench/browser` in Chromium, each in its own page. Returns the number of slow rows. */
export async function measureInBrowser(
  only: string | undefined,
  print: (line: string) => void,
): Promise<number> {
  const modules = readdirSync(join(root, 'bench/browser')).filter(name => !only || name.includes(only));
  if (!modules.length) return 0;
  const server = await createServer({
    configFile: false,
    root,
    logLevel: 'error',
    server: {
      port: 0,
      hmr: false,
      // Only isolated pages have a precise clock.
      headers: {
        'Cross-Origin-Opener-Policy': 'same-origin',
        'Cross-Origin-Embedder-Policy': 'require-corp',
      },
    },
  });
  // The port is chosen while the server starts to listen, so `resolvedUrls` can be read only after
  // this.
  await server.listen();
  const browser = await launchBrowser('--enable-precise-memory-info', '--js-flags=--expose-gc');
  let slow = 0;
  try {
    for (const name of modules) {
      const page = await browser.newPage();
      page.on('pageerror', error => print(`${name}: ${error.message}`));
      await page.exposeFunction('printRow', print);
      await page.goto(`${server.resolvedUrls!.local[0]}bench/page.html`);
      // The function runs in the page and cannot see `name` or other variables from here. Both
      // paths therefore go in as arguments.
      slow += await page.evaluate(
        async ([measure, module]) => {
          const { measureRows } = await import(/* @vite-ignore */ measure!);
          const rows = await import(/* @vite-ignore */ module!);
          return measureRows(rows, (window as unknown as { printRow: unknown }).printRow) as Promise<number>;
        },
        ['/bench/measure.ts', `/bench/browser/${name}`],
      );
      await page.close();
    }
  } finally {
    // Runs after a failed page too, because an open browser or server would keep the process
    // alive.
    await browser.close();
    await server.close();
  }
  return slow;
}
