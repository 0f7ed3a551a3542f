import { QVLog } from '../../core/log/QVLog';
import type { INode } from '../../core/xml/INode';
import { VarService } from './VarService';

const COMMON = 'com';

/** Layouts have "#" names of their own, which they resolve when they are laid out. */
const LAYOUT = 'treeLayout';

/**
 * Replaces every text "#name" inside a style by the constant of that name, of the theme or else of the common theme.
 * What has no such constant is reported and removed.
 */
export function fillConstants(node: INode, theme: string): void {
  fill(node, theme, false, false);
}

function fill(record: object, theme: string, inLayout: boolean, silent: boolean): void {
  const entries = record as Record<string, unknown>;
  inLayout ||= entries['#name'] === LAYOUT;
  // From the end, so that removed items of a list don't move those still to come.
  for (const key of Object.keys(entries).reverse()) {
    const value = entries[key];
    if (typeof value === 'object' && value !== null) {
      if (key !== '$$') fill(value, theme, inLayout || key === LAYOUT, silent);
    } else if (typeof value === 'string' && value.startsWith('#')) {
      const name = value.slice(1);
      const constant = findConstant(theme, name);
      if (constant !== undefined) {
        entries[key] = constant;
      } else if (!inLayout) {
        if (!silent)
          QVLog.warn(`Missing components style const '${theme}.${name}'`, '[ControlsConfigurator]');
        if (Array.isArray(record)) record.splice(Number(key), 1);
        else delete entries[key];
      }
    }
  }
  // The copies that keep the order of the children repeat their texts.
  if (entries['$$']) fill(entries['$$'], theme, inLayout, true);
}

function findConstant(theme: string, name: string): string | undefined {
  const vars = VarService.instance;
  const path = [theme, COMMON]
    .map(root => `${VarService.KEY_CONFIG}.${root}.${name}`)
    .find(path => vars.hasVar(path));
  return path && vars.getVar(path);
}
