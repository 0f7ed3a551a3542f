import { QVLog } from '../../core/log/QVLog';
import { asNode, type INode } from '../../core/xml/INode';
import { orderedChildren } from '../../core/xml/nodeOrder';
import { Themes } from './Themes';
import { VarService } from './VarService';

/** Layouts have their own "#" names, which are replaced during layout. */
const LAYOUT = 'treeLayout';

/**
 * Replaces each "#name" in a style with the constant of that name, from the theme or the common theme. Logs
 * and removes unknown names, and elements that only contained such a name.
 */
export function fillConstants(node: INode, theme: string): void {
  fill(node, theme, false);
}

/** Returns true if the node still has content. */
function fill(node: INode, theme: string, inLayout: boolean): boolean {
  inLayout ||= node['#name'] === LAYOUT;
  if (node.$) fillTexts(node.$, Object.keys(node.$), theme, inLayout);
  const lostText = !fillTexts(node, ['_'], theme, inLayout);

  const children = orderedChildren(node);
  for (const { name } of children) delete node[name];
  const left: INode[] = [];
  for (const { name, entry } of children) {
    const child = asNode(entry, name);
    if (!fill(child, theme, inLayout)) continue;
    ((node[name] ??= []) as INode[]).push(child);
    left.push(child);
  }
  // `$$` contains copies of the children with the old texts.
  if (node.$$) node.$$ = left;
  return !lostText || left.length > 0 || Boolean(node.$);
}

/** Returns true if all constants were found. */
function fillTexts(
  record: Record<string, unknown>,
  keys: readonly string[],
  theme: string,
  inLayout: boolean,
): boolean {
  let complete = true;
  for (const key of keys) {
    const text = record[key];
    if (typeof text !== 'string' || !text.startsWith('#')) continue;
    const name = text.slice(1);
    const constant = findConstant(theme, name);
    if (constant !== undefined) {
      record[key] = constant;
    } else if (!inLayout) {
      QVLog.warn(`Missing components style const '${theme}.${name}'`, '[ControlsConfigurator]');
      delete record[key];
      complete = false;
    }
  }
  return complete;
}

function findConstant(theme: string, name: string): string | undefined {
  const vars = VarService.instance;
  const path = [theme, Themes.COMMON]
    .map(root => `${VarService.KEY_CONFIG}.${root}.${name}`)
    .find(path => vars.hasVar(path));
  return path && vars.getVar(path);
}
