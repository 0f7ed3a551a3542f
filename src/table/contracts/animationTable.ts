import { AppSettings } from '../../core/settings/AppSettings';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { Resolution } from '../../display/stage/Resolution';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';

/**
 * Makes the animation that a table of animations names for a key: `new` is its class, the other attributes set its
 * properties, as texts. With `knownOnly`, attributes that the animation has no property for are passed over.
 */
export function createAnimation<T extends object>(
  table: INode | null | undefined,
  key: string,
  knownOnly = false,
): T {
  const node = XPath.node(table ?? {}, key) ?? {};
  const animation: T = ObjectBuilder.createClass(XPath.string(node, '@new'));
  for (const [name, text] of Object.entries(XPath.getAttributes(node, ['new']))) {
    if (!knownOnly || name in animation) Reflect.set(animation, name, text);
  }
  return animation;
}

/** Whether things are put in their places without moving: nobody looks, or the player has turned that setting off. */
export const isInstant = (setting: string): boolean => Resolution.hidden || !AppSettings.boolean(setting);
