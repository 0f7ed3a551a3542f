// `npm run tour -- [journey file …] [--shape phone,tall,wide,tablet] [--locale es] [--out folder]`: runs the
// journeys on each screen size, and puts their screenshots next to each other. The result is one sheet per
// step and a page with all sheets. It also reports texts that are cut off or overlap.
import { spawnSync } from 'node:child_process';
import {
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  writeFileSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve, sep } from 'node:path';
import { parseArgs } from 'node:util';
import sharp from 'sharp';
import { SHAPES, toShape } from '../tests/browser/shapes';
import { root } from './install.mjs';

const GAP = 24;

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    shape: { type: 'string', default: Object.keys(SHAPES).join() },
    locale: { type: 'string', default: '' },
    out: { type: 'string', default: join(root, 'build/tour') },
  },
});
const shapes = values.shape.split(',').map(toShape);
const out = resolve(process.env['INIT_CWD'] ?? '.', values.out);
const taken = mkdtempSync(join(tmpdir(), 'tour-'));
/** Returns the pictures in a folder. Additional players have their own subfolders. */
const picturesIn = (folder: string) =>
  existsSync(folder)
    ? readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter(name => name.endsWith('.png'))
    : [];

/** Puts the portrait pictures in a row and the landscape pictures in a column next to them. */
async function sheet(files: string[], path: string): Promise<void> {
  const sizes = await Promise.all(files.map(async input => ({ input, ...(await sharp(input).metadata()) })));
  let [left, top] = [GAP, GAP];
  const placed = sizes
    .toSorted((a, b) => Number(a.width > a.height) - Number(b.width > b.height))
    .map(({ input, width, height }) => {
      const place = { input, left, top, right: left + width + GAP, bottom: top + height + GAP };
      if (width > height) top = place.bottom;
      else left = place.right;
      return place;
    });
  const [width, height] = [
    Math.max(...placed.map(one => one.right)),
    Math.max(...placed.map(one => one.bottom)),
  ];
  await sharp({ create: { width, height, channels: 3, background: '#555' } })
    .composite(placed)
    .toFile(path);
}

const walked = spawnSync(
  join(root, 'node_modules/.bin/vitest'),
  ['run', '--project=journeys', `--testNamePattern=\\((${shapes.join('|')})\\)$`, ...positionals],
  {
    cwd: root,
    stdio: 'inherit',
    env: {
      TOUR_WALKS: positionals.length === 1 ? '4' : '1',
      ...process.env,
      TOUR_FOLDER: taken,
      TOUR_SHAPES: shapes.join(),
      TOUR_LOCALE: values.locale,
    },
  },
);

mkdirSync(out, { recursive: true });
let page =
  '<!doctype html><meta charset="utf-8"><title>Tour</title><body style="background:#222;color:#eee">';
for (const journey of readdirSync(taken)) {
  for (const stop of [
    ...new Set(shapes.flatMap(shape => picturesIn(join(taken, journey, shape)))),
  ].toSorted()) {
    const name = `${journey}.${stop.replaceAll(sep, '.')}`;
    await sheet(shapes.map(shape => join(taken, journey, shape, stop)).filter(existsSync), join(out, name));
    page += `<h2>${name}</h2><img src="${name}" style="max-width:100%">`;
    console.log(join(out, name));
    for (const shape of shapes) {
      const flaws = join(taken, journey, shape, stop.replace(/png$/, 'txt'));
      if (!existsSync(flaws)) continue;
      const lines = readFileSync(flaws, 'utf8')
        .split('\n')
        .map(line => `  ${shape}: ${line}`);
      console.log(lines.join('\n'));
      page += `<pre>${lines.join('\n').replaceAll('<', '&lt;')}</pre>`;
    }
  }
}
writeFileSync(join(out, 'index.html'), page);
rmSync(taken, { recursive: true });
console.log(`All sheets: ${join(out, 'index.html')}`);
process.exitCode = walked.status ?? 1;
