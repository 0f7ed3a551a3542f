// Checks the layers of the client: a folder may import only from its own layer and from lower ones, and
// files may not import each other in a circle. Type imports count, too.
import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

const root = join(dirname(fileURLToPath(import.meta.url)), '..');

/** The folders of `src`, lowest layer first. */
const LAYERS = [
  ['core'],
  ['data'],
  ['format'],
  ['net'],
  ['services'],
  ['sessions'],
  ['display'],
  ['assets', 'text'],
  ['framework', 'wording'],
  ['controls'],
  ['composite'],
  ['dialogs'],
  ['shell'],
  ['table'],
  ['ofc', 'lobby'],
  ['menu', 'clans'],
  ['app'],
];

/** Accepted circles, which only types close: one file of each, and the most files that it may have. */
const OLD_CIRCLES = {
  'src/display/stage/Resolution': 14,
  'src/framework/builder/BuilderFactory': 9,
  'src/framework/layout/LayoutNode': 20,
  'src/framework/components/QVComponent': 2,
  'src/text/field/HTMLTextField': 5,
  'src/assets/clips/SpineClip': 2,
};

const folderOf = path => /^src\/([^/]+)\//.exec(path)?.[1];
const layerOf = path => LAYERS.findIndex(names => names.includes(folderOf(path)));

const files = ['src', 'practice']
  .flatMap(top => readdirSync(join(root, top), { recursive: true }).map(name => join(top, name)))
  .filter(path => path.endsWith('.ts') && !path.endsWith('.test.ts'));

/** The imports of each file. Paths have no extension. */
const imports = new Map(
  files.map(path => [
    path.slice(0, -'.ts'.length),
    Array.from(
      readFileSync(join(root, path), 'utf8').matchAll(/(?:from|import)\s*\(?\s*['"](\.[^'"]*)['"]/g),
      ([, target]) => join(dirname(path), target).replace(/\.ts$/, ''),
    ),
  ]),
);

function mayImport(from, to) {
  if (from.startsWith('practice/')) return !to.startsWith('src/');
  if (folderOf(from) === 'container') return ['container', 'core'].includes(folderOf(to));
  return layerOf(to) >= 0 && layerOf(to) <= layerOf(from);
}

/** Returns the groups of files that import each other in a circle (Tarjan's strongly connected components). */
function circles() {
  const order = new Map();
  const stack = [];
  const found = [];
  const visit = file => {
    const own = order.size;
    const start = stack.push(file) - 1;
    order.set(file, own);
    let lowest = own;
    for (const next of imports.get(file) ?? []) lowest = Math.min(lowest, order.get(next) ?? visit(next));
    if (lowest < own) return lowest;
    const group = stack.splice(start);
    for (const member of group) order.set(member, Infinity);
    if (group.length > 1) found.push(group);
    return Infinity;
  };
  for (const file of imports.keys()) if (!order.has(file)) visit(file);
  return found;
}

const faults = [];
for (const [from, targets] of imports) {
  if (from.startsWith('src/') && layerOf(from) < 0 && folderOf(from) !== 'container') {
    faults.push(`${from}.ts: its folder has no layer`);
    continue;
  }
  for (const to of targets) if (!mayImport(from, to)) faults.push(`${from}.ts: may not import ${to}`);
}
for (const group of circles()) {
  if (group.some(file => group.length <= OLD_CIRCLES[file])) continue;
  faults.push(`these import each other in a circle: ${group.join(', ')}`);
}

for (const fault of faults) console.error(fault);
console.log(faults.length ? `layers: ${faults.length} faults` : 'layers: every import is allowed');
process.exitCode = faults.length ? 1 : 0;
