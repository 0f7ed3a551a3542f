/*
 * Builds the value of an element through ObjectHandler, with the current property as a hint for
 * its type, and assigns it to the context if it differs.
 */
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { BuilderPrimitiveTypes } from './BuilderSyntax';
import { builderText } from './builderText';
import { ObjectBuilderLog } from './ObjectBuilderLog';
import { ObjectHandler } from './ObjectHandler';

/**
 * Sets a plain property from the element with its name. Converts the value to the type of the current one.
 */
export class PropertyHandler extends ObjectHandler {
  override process(node: INode, context: any): unknown {
    this.requireNode(node);
    const name = XPath.nodeName(node);
    ObjectBuilderLog.log(this, () => `Process property '${name}'`);
    ObjectBuilderLog.left();
    const value = super.process(node, context);
    // Treats null and undefined as equal, so an empty element does not overwrite a null property.
    const changed = (context[name] ?? null) !== (value ?? null);
    ObjectBuilderLog.log(this, () => `${changed ? 'Set' : 'Get'} property '${name}': ${builderText(value)}`);
    if (changed) context[name] = value;
    ObjectBuilderLog.right();
    return value;
  }

  override getObjectType(node: INode, context: any): string {
    const type = super.getObjectType(node, context);
    if (type) return type;
    const kind = typeof context[XPath.nodeName(node)];
    // A count of 1 gives 'number', so "5" becomes 5. Objects and undefined give the empty type,
    // and the content decides.
    return BuilderPrimitiveTypes.includes(kind) ? kind : '';
  }
}
