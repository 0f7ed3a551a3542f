import { AppSettings } from '../../core/settings/AppSettings';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { Resolution } from '../../display/stage/Resolution';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';

/**
 * Creates an animation from its node in an animation table. `new` is the class. The other attributes set
 * properties of the same name, as texts. With `knownOnly`, unknown properties are ignored.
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

/** True if there should be no animation, because the page is hidden or the player has disabled it. */
export const isInstant = (setting: string): boolean => Resolution.hidden || !AppSettings.boolean(setting);
