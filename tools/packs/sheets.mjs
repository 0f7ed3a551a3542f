// `node tools/packs/sheets.mjs [pack …]`: draws all skins of the built packs onto contact sheets in
// build/sheets. It cuts and stretches them like the client.
import { existsSync, mkdirSync, readFileSync, readdirSync, rmSync } from 'node:fs';
import { createServer } from 'node:http';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { chromium } from 'playwright-core';
import { findChromium } from '../install.mjs';

const root = fileURLToPath(new URL('../..', import.meta.url));
const packs = join(root, 'build/packs/res');
const out = join(root, 'build/sheets');

/** Runs in the page. Draws a canvas for each picture of an atlas, or for a single image. */
async function drawSheet({ description, pages, ratio }) {
  // The browser gets this function as text, so it can use only its argument and the page's
  // globals, not the variables of this module.
  const load = async url => {
    const image = new Image();
    image.src = url;
    await image.decode();
    return image;
  };
  const images = await Promise.all(pages.map(load));
  const draw = (label, frame) => {
    const { f, l, ob = { t: 0, r: 0, b: 0, l: 0 }, i = 0 } = frame;
    // A picture can be stored without its empty borders. Then `s` is the full size and `t` the
    // place of the stored part in it. Otherwise, both follow from `f`.
    const s = frame.s ?? { w: f.w, h: f.h };
    const t = frame.t ?? { x: 0, y: 0 };
    const columns = [0, ...(l?.x ?? []), s.w];
    const rows = [0, ...(l?.y ?? []), s.h];
    // Stretches every second section and keeps the others. For a wanted length of 200, 0, 10, 20,
    // 30 becomes 0, 10, 190, 200. With six lines, two sections share the growth: 0, 10, 20, 30,
    // 40, 50 becomes 0, 10, 95, 105, 190, 200. Two lines mean that nothing stretches.
    const stretch = (lines, wanted) => {
      if (lines.length === 2) return lines;
      const more = Math.max(0, wanted - lines.at(-1));
      const share = lines.length === 6 ? more / 2 : more;
      return lines.map((line, index) => line + (index > 1 ? share : 0) + (index > 3 ? share : 0));
    };
    const toX = stretch(columns, 200 * ratio);
    const toY = stretch(rows, 104 * ratio);
    const canvas = document.createElement('canvas');
    canvas.width = toX.at(-1);
    canvas.height = toY.at(-1);
    const context = canvas.getContext('2d');
    for (let row = 0; row < rows.length - 1; row++) {
      for (let column = 0; column < columns.length - 1; column++) {
        // The part of this cell that the stored picture covers, in coordinates of the full size.
        const left = Math.max(columns[column], t.x);
        const top = Math.max(rows[row], t.y);
        const width = Math.min(columns[column + 1], t.x + f.w) - left;
        const height = Math.min(rows[row + 1], t.y + f.h) - top;
        // This also skips cells without a size, which would lead to a division by zero below.
        if (width <= 0 || height <= 0) continue;
        const scaleX = (toX[column + 1] - toX[column]) / (columns[column + 1] - columns[column]);
        const scaleY = (toY[row + 1] - toY[row]) / (rows[row + 1] - rows[row]);
        context.drawImage(
          images[i],
          f.x + left - t.x,
          f.y + top - t.y,
          width,
          height,
          toX[column] + (left - columns[column]) * scaleX,
          toY[row] + (top - rows[row]) * scaleY,
          width * scaleX,
          height * scaleY,
        );
      }
    }
    const cell = document.createElement('figure');
    // The size without the outer border, in pixels at ratio 1. A width of 220 at ratio 2 with
    // borders of 5 gives 100.
    const core = `${Math.round(s.w / ratio - ob.l - ob.r)} × ${Math.round(s.h / ratio - ob.t - ob.b)}`;
    cell.append(
      canvas,
      Object.assign(document.createElement('figcaption'), { textContent: `${label} ${core}` }),
    );
    // Shows pictures with twice the pixels at the same size as the normal ones.
    canvas.style.width = `${canvas.width / ratio}px`;
    document.body.append(cell);
  };
  if (!description) {
    const [{ naturalWidth: w, naturalHeight: h }] = images;
    return draw('', { f: { x: 0, y: 0, w, h } });
  }
  // A skin has either one frame or several by key, which then get a label each.
  const source = (label, entry) => {
    if (entry.frame) draw(label, entry.frame);
    else for (const [key, frame] of Object.entries(entry.frames)) draw(`${label} ${key}`, frame);
  };
  for (const [name, skin] of Object.entries(description.skinsInfo)) {
    if (!skin.group) source(name, skin);
    else if (skin.group === 'states') {
      // The label uses the first item of each state, or its index if the skin lists no states.
      skin.skins.forEach((state, index) => source(`${name}:${skin.states?.[index][0] ?? index}`, state));
    } else skin.skins.forEach((row, y) => row.forEach((cell, x) => source(`${name}:${y}x${x}`, cell)));
  }
}

const style = `body{margin:0;padding:24px;background:#0f1729;color:#93a3c2;font:13px sans-serif;display:flex;
  flex-wrap:wrap;gap:20px;align-items:end}figure{margin:0}canvas{display:block}figcaption{margin-top:6px}`;

/**
 * Serves an empty page at the root and the files of the packs below it. Port 0 lets the system
 * choose a free port.
 */
const server = createServer((request, response) => {
  const path = join(packs, decodeURIComponent(new URL(request.url, 'http://x').pathname));
  if (request.url === '/') response.setHeader('Content-Type', 'text/html').end(`<style>${style}</style>`);
  else if (path.startsWith(packs) && existsSync(path)) response.end(readFileSync(path));
  else response.writeHead(404).end();
}).listen(0, '127.0.0.1');
// The port is known only once the server listens.
await new Promise(done => server.once('listening', done));

const browser = await chromium.launch({ executablePath: findChromium(), args: ['--no-sandbox'] });
const page = await browser.newPage({ viewport: { width: 1600, height: 900 } });
const wanted = process.argv.slice(2);
mkdirSync(out, { recursive: true });
// Without arguments, takes all packs. Names with a dot are skipped, because they are not pack
// folders.
for (const pack of wanted.length > 0 ? wanted : readdirSync(packs).filter(name => !name.includes('.'))) {
  // Besides `themes`, the file has one list of entries for each theme, under the theme's name.
  const { themes, ...lists } = JSON.parse(readFileSync(join(packs, pack, 'resources.json'), 'utf8'));
  for (const theme of themes) {
    for (const { name, type, id, atlasesCount } of lists[theme]) {
      if (type !== 'atlas' && type !== 'image') continue;
      const folder = `${pack}/resources/${theme}`;
      // An atlas with two pages has pictures ending in `_0` and `_1`. A single page has no number.
      const count = atlasesCount ? Array.from({ length: atlasesCount }, (_, index) => `_${index}`) : [''];
      const pages =
        type === 'image' ? [`/${folder}/${name}`] : count.map(end => `/${folder}/${name}${end}.png`);
      // This is false for an image, which `drawSheet` then draws whole.
      const description =
        type === 'atlas' && JSON.parse(readFileSync(join(packs, folder, `${name}.json`), 'utf8'));
      // Loading the page again removes the pictures of the previous sheet.
      await page.goto(
        `http://127.0.0.1:${/** @type {import('node:net').AddressInfo} */ (server.address()).port}/`,
      );
      await page.evaluate(drawSheet, { description, pages, ratio: id.endsWith('-x2') ? 2 : 1 });
      const file = join(out, `${pack}-${id}.png`);
      rmSync(file, { force: true });
      await page.screenshot({ path: file, fullPage: true });
    }
  }
}
// An open browser or server would keep the process running.
await browser.close();
server.close();
console.log(`Contact sheets in ${out}`);
