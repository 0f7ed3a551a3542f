import { QVLog } from '../../core/log/QVLog';
import { asNode, type INode } from '../../core/xml/INode';
import { orderedChildren } from '../../core/xml/nodeOrder';
import { Themes } from './Themes';
import { VarService } from './VarService';

/** Layouts have "#" names of their own, which they resolve when they are laid out. */
const LAYOUT = 'treeLayout';

/**
 * Replaces every text "#name" inside a style by the constant of that name, of the theme or else of the common theme.
 * What has no such constant is reported and removed, with the element that held nothing else.
 */
export function fillConstants(node: INode, theme: string): void {
  fill(node, theme, false);
}

/** Whether something is left of the node. */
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
  // The order was kept by copies with the old texts.
  if (node.$$) node.$$ = left;
  return !lostText || left.length > 0 || Boolean(node.$);
}

/** Whether all the texts had their constants. */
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
