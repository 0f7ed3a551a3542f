// Converts configuration XML into the node trees that the client reads (src/core/xml/INode.ts).
import { SaxesParser } from 'saxes';

/**
 * Returns `{rootName: node}`. The list "$$" has the children in their order, but only if grouping them by
 * name would change it. White space with a line break counts as indentation and is removed at both ends of a
 * text. If the text is malformed, throws an error with line and column.
 * @param {string} text
 * @param {string} [fileName] for error messages
 */
export function parseConfig(text, fileName) {
  const parser = new SaxesParser({ fileName });
  const document = { children: [], text: '' };
  const open = [document];
  const addText = piece => {
    open.at(-1).text += piece;
  };
  parser.on('text', addText);
  parser.on('cdata', addText);
  parser.on('opentag', ({ name, attributes }) => {
    if (name === '_') parser.fail('an element can not be named "_"');
    const element = { name, attributes: { ...attributes }, children: [], text: '' };
    open.at(-1).children.push(element);
    open.push(element);
  });
  parser.on('closetag', () => open.pop());
  parser.write(text).close();
  const [root] = document.children;
  return { [root.name]: nodeOf(root) };
}

function nodeOf({ attributes, children, text }) {
  const node = ownContent(attributes, text);
  for (const child of children) {
    const entry = nodeOf(child);
    const isBare = Object.keys(entry).every(key => key === '_');
    (Object.hasOwn(node, child.name) ? node[child.name] : (node[child.name] = [])).push(
      isBare ? (entry._ ?? '') : entry,
    );
  }
  const seen = new Set();
  const isMixed = children.some(({ name }, index) => {
    const returns = seen.has(name) && name !== children[index - 1].name;
    seen.add(name);
    return returns;
  });
  if (isMixed) {
    node.$$ = children.map(child => ({ '#name': child.name, ...ownContent(child.attributes, child.text) }));
  }
  return node;
}

function ownContent(attributes, text) {
  const node = {};
  if (Object.keys(attributes).length) node.$ = attributes;
  const content = text.replace(/^\s*\n\s*|\s*\n\s*$/g, '');
  if (content.trim()) node._ = content;
  return node;
}
