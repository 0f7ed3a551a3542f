// Checks that imports run toward the ground only: a folder may import folders of its own floor and of lower
// ones, never of higher ones. The longest matching folder decides the floor of a file.
import { readdirSync, readFileSync, statSync } from 'node:fs';
import { dirname, join, normalize, relative } from 'node:path';
import { fileURLToPath } from 'node:url';

const root = join(dirname(fileURLToPath(import.meta.url)), '..');

/**
 * The index of a row is its floor number, so moving a row changes what its folders may import. A
 * subfolder may stand apart from its parent: src/net/vocabulary is on floor 0 although src/net is
 * on floor 3, so src/core may import the vocabulary but nothing else from src/net.
 */
const FLOORS = [
  ['src/core', 'src/net/vocabulary'],
  ['src/framework/data', 'src/assets/locale'],
  ['src/format'],
  ['src/net', 'src/services'],
  ['src/display'],
  ['src/text/markup'],
  ['src/framework/binding', 'src/framework/popout'],
  ['src/assets', 'src/text'],
  ['src/framework', 'src/format/texts'],
  ['src/controls', 'src/composite', 'src/dialogs'],
  ['src/table', 'src/ofc', 'src/lobby', 'src/clans'],
  ['src/app'],
];

/**
 * Longer names come first, so that the first match in folderOf is the most specific one. Otherwise
 * a file in src/net/vocabulary could be taken for floor 3.
 */
const folders = FLOORS.flatMap((names, floor) => names.map(name => ({ name, floor }))).sort(
  (a, b) => b.name.length - a.name.length,
);

/**
 * The added slash makes whole folder names match, so src/net does not claim a folder such as
 * src/network.
 */
const folderOf = path => folders.find(({ name }) => path.startsWith(name + '/'));

function* files(dir) {
  for (const name of readdirSync(dir)) {
    const path = join(dir, name);
    if (statSync(path).isDirectory()) yield* files(path);
    else if (name.endsWith('.ts')) yield path;
  }
}

const faults = [];
for (const file of files(join(root, 'src'))) {
  const path = relative(root, file);
  if (path.endsWith('.test.ts')) continue;
  const from = folderOf(path);
  const container = path.startsWith('src/container/');
  if (!from && !container) {
    faults.push(`${path}: stands on no floor`);
    continue;
  }
  // Finds static, bare and dynamic imports, but just those whose path starts with a dot. Packages
  // have no floor.
  for (const [, target] of readFileSync(file, 'utf8').matchAll(
    /(?:from|import)\s*\(?\s*['"](\.[^'"]*)['"]/g,
  )) {
    const to = relative(root, normalize(join(dirname(file), target)));
    // The slash lets an import of a folder itself, such as src/core, match its own entry.
    const floor = folderOf(to + '/');
    if (container ? !/^src\/(container|core)\//.test(to + '/') : !floor || floor.floor > from.floor) {
      faults.push(`${path}: imports ${to}, which stands higher`);
    }
  }
}

for (const fault of faults) console.error(fault);
console.log(
  faults.length ? `${faults.length} imports run upward` : 'floors: every import runs toward the ground',
);
process.exitCode = faults.length ? 1 : 0;
