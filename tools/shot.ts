// `npm run shot -- <gallery entry>… [--shape phone,tall,wide,tablet] [--locale es] [--out folder]`: takes
// screenshots of gallery entries and prints the errors on their pages.
import { existsSync, mkdirSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { parseArgs } from 'node:util';
import { startPractice } from '../practice/startPractice';
import { faultsOf } from '../tests/browser/faults';
import { launchBrowser } from '../tests/browser/launchBrowser';
import { screenOf, toShape } from '../tests/browser/shapes';
import { buildSite } from './buildSite';
import { root } from './install.mjs';

/**
 * Builds the gallery with the named entries, serves it, and poses the entries one after another on
 * one page per shape. Problems go through `fail`, which lets the run continue but makes the exit
 * code 1. The separate builds after a failed one share the same browser, which is closed at the
 * end.
 */
const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    shape: { type: 'string', multiple: true, default: ['phone'] },
    locale: { type: 'string', default: '' },
    out: { type: 'string', default: join(root, 'build/shots') },
  },
});
/**
 * `--shape phone,tall`, `--shape 'phone|tall'` and two `--shape` options all give two shapes.
 */
const shapes = values.shape.flatMap(names => names.split(/[,|]/)).map(toShape);
/**
 * npm runs scripts in the package folder, so `INIT_CWD` makes a relative `--out` start where the
 * command was typed.
 */
const out = resolve(process.env['INIT_CWD'] ?? '.', values.out);

function fail(name: string, fault: unknown): void {
  console.log(`${name}: ${fault instanceof Error ? fault.message : String(fault)}`);
  process.exitCode = 1;
}

async function shoot(entries: string[]): Promise<void> {
  let clientFolder;
  try {
    clientFolder = await buildSite({ gallery: true, entries, lenient: true, minify: false });
  } catch (error) {
    if (entries.length === 1) return fail(entries[0]!, error);
    // One broken entry can fail the common build, so build each alone: only the broken ones go
    // without pictures.
    for (const entry of entries) await shoot([entry]);
    return;
  }
  const server = await startPractice({ clientFolder, tables: [] });
  for (const shape of shapes) {
    const page = await (await browser).newPage(screenOf(shape));
    const faults = faultsOf(page);
    await page.goto(`${server.url}?${values.locale && `locale=${values.locale}`}#-`);
    for (const name of entries) {
      // Without a locale, the empty part is dropped: `name.phone.png` instead of
      // `name.phone..png`.
      const path = join(out, `${[name, shape, values.locale].filter(Boolean).join('.')}.png`);
      await page.evaluate(name => window.gallery.pose(name), name).catch(error => fail(name, error));
      await page.screenshot({ path, timeout: 120_000 });
      console.log(path);
      const expected = await page.evaluate(() => window.gallery.expected);
      // Emptying the list keeps these faults from being reported again for the next entry.
      for (const fault of new Set(faults.splice(0))) {
        if (!expected.some(pattern => pattern.test(fault))) fail(name, fault);
      }
    }
    await page.close();
  }
  await server.close();
}

const known = positionals.filter(name => existsSync(join(root, 'gallery/entries', `${name}.ts`)));
for (const name of positionals) if (!known.includes(name)) fail(name, 'no such file in gallery/entries');
mkdirSync(out, { recursive: true });
/**
 * Not awaited here, so that the build need not wait for the browser.
 */
const browser = launchBrowser();
try {
  if (known.length > 0) await shoot(known);
} finally {
  await (await browser).close();
}
