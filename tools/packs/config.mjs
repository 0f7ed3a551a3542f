// Reads configuration and texts. The file "config.xml" and its parts "config.<any name>.xml" become one
// resource "config", so that each subject can have its own file.
import { readFileSync, readdirSync } from 'node:fs';
import { basename, join } from 'node:path';
import { SaxesParser } from 'saxes';
import { parseConfig } from '../xml.mjs';

/** Elements that the client reads only once per theme. Their contents from all parts are merged. */
const SHARED = new Set(['constants', 'configs', 'formats', 'styles', 'tablelayout']);

/** Returns the root's tag and its children as text: `{ name, open, inner, close }`. */
function childrenOf(file) {
  const text = file.text ?? readFileSync(file, 'utf8');
  const parser = new SaxesParser({ fileName: file.id ?? file });
  const children = [];
  let root = { name: '', open: '' };
  let depth = 0;
  let tagStart = 0;
  parser.on('opentagstart', () => (tagStart = text.lastIndexOf('<', parser.position - 1)));
  parser.on('opentag', ({ name, isSelfClosing }) => {
    depth++;
    const open = text.slice(tagStart, parser.position);
    if (depth === 1) root = { name, open: isSelfClosing ? open.replace(/\/>$/, '>') : open };
    if (depth === 2) children.push({ name, open, inner: parser.position });
  });
  parser.on('closetag', ({ isSelfClosing }) => {
    if (depth-- !== 2) return;
    const child = children.at(-1);
    if (isSelfClosing) Object.assign(child, { open: child.open.replace(/\/>$/, '>'), inner: '' });
    else child.inner = text.slice(child.inner, text.lastIndexOf('</', parser.position - 1));
  });
  parser.write(text).close();
  return { root, children };
}

/**
 * Expands the short forms. `id="up|over"` creates a text format for each id, and `<params class="One|Other">`
 * is added to every description of these classes.
 */
function writeOut(tree) {
  const each = list =>
    list.flatMap(node =>
      node.$.id.split('|').map(id => ({ ...structuredClone(node), $: { ...node.$, id } })),
    );
  for (const formats of tree.config?.formats ?? []) {
    formats.style = each(formats.style ?? []);
    for (const style of formats.style) style.format = each(style.format ?? []);
  }
  const { component: components = [], params: common = [] } = tree.components ?? {};
  if (common.length) tree.components = { component: components };
  for (const component of components) {
    const ofClass = common.filter(({ $ }) => $.class.split('|').includes(component.$.class));
    if (ofClass.length) component.params = [Object.assign({}, ...ofClass, component.params?.[0])];
    delete component.params?.[0].$;
    for (const formats of component.formats ?? []) {
      formats.format = each(formats.format ?? []);
      delete formats.$$;
    }
  }
  return tree;
}

export const readConfig = files => writeOut(readParts(files));

function readParts(files) {
  if (files.length === 1) return parseConfig(readFileSync(files[0], 'utf8'), files[0]);
  const parts = files.map(childrenOf);
  const { name, open } = parts[0].root;
  const children = [];
  for (const part of parts) {
    if (part.root.name !== name) throw new Error(`The root elements of ${files.join(', ')} differ`);
    for (const child of part.children) {
      const shared = SHARED.has(child.name) && children.find(other => other.name === child.name);
      if (shared) shared.inner += child.inner;
      else children.push({ ...child });
    }
  }
  const text = children.map(child => `${child.open}${child.inner}</${child.name}>`).join('');
  return parseConfig(`${open}${text}</${name}>`, files.join(', '));
}

/**
 * Returns the files of each resource, by resource id. The file without a part name comes first.
 * @type {(folder: string, extension: string) => Record<string, string[]>}
 */
export function filesById(folder, extension) {
  const ids = {};
  for (const name of readdirSync(folder).toSorted((a, b) => a.length - b.length || (a < b ? -1 : 1))) {
    if (!name.endsWith(extension)) continue;
    (ids[basename(name, extension).split('.')[0]] ??= []).push(join(folder, name));
  }
  return ids;
}

/** @type {(files: readonly string[]) => Record<string, string>} */
export function readLocale(files) {
  const table = {};
  for (const file of files) {
    for (const [key, value] of Object.entries(JSON.parse(readFileSync(file, 'utf8')))) {
      if (key in table && table[key] !== value) throw new Error(`${file}: ${key} has another text elsewhere`);
      table[key] = value;
    }
  }
  return table;
}
