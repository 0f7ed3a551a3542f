import { StringUtils } from '../../core/utils/StringUtils';
import { childLists, type INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import type { BuilderFactory } from './BuilderFactory';
import { BuilderSyntax, BuilderType } from './BuilderSyntax';
import { builderError, builderText } from './builderText';
import { ObjectBuilderLog } from './ObjectBuilderLog';

/**
 * Calls the method with the name of the element. The values of its attributes and children are the arguments.
 */
export class FunctionHandler {
  constructor(protected readonly factory: BuilderFactory) {}

  process(node: INode, context: any): unknown {
    this.requireNode(node);
    const name = XPath.nodeName(node);
    ObjectBuilderLog.log(this, () => `Call method '${name}'`);
    const values = Object.values(this.receiveArguments(node));
    try {
      return context[name](...values);
    } catch (error) {
      const place = `Can not execute method in context of ${builderText(context)} with description`;
      const reason = `${XPath.toXMLString(node)}\n\n${StringUtils.extractError(error)}`;
      throw builderError('FunctionHandler', `${place}\n\n${reason}`, error);
    }
  }

  /** Returns the values by name. A child replaces an attribute with the same name. */
  receiveArguments(node: INode): Record<string, unknown> {
    if (!node) throw builderError('FunctionHandler', 'There is no node to take arguments from');
    ObjectBuilderLog.log(this, () => 'Receive arguments');
    ObjectBuilderLog.left();
    const record: Record<string, unknown> = {};
    for (const [name, text] of Object.entries(XPath.getAttributes(node, [BuilderSyntax.COMPONENT]))) {
      ObjectBuilderLog.log(this, () => `Data from attribute '${name}'`);
      record[name] = this.processPrimitiveType(BuilderType.EMPTY, text);
    }
    for (const child of XPath.getChildren(node)) {
      const name = XPath.nodeName(child);
      ObjectBuilderLog.log(this, () => `Data from node '${name}'`);
      record[name] = this.processPrimitiveType(BuilderType.EMPTY, child);
    }
    ObjectBuilderLog.right();
    return record;
  }

  /**
   * Returns the value of an element. Without a type, only booleans are converted, and an element with
   * attributes or children is returned itself.
   */
  processPrimitiveType(type: string, node: INode | string): unknown {
    const guessed = type || guessType(node);
    const complex = guessed === BuilderType.XML;
    const text = typeof node === 'string' ? node : complex ? '{Node}' : XPath.string(node);
    ObjectBuilderLog.log(this, () => {
      return `Process primitive type '${guessed}'${type ? '' : ' [empty]'} / ${text}`;
    });
    if (complex) return node;
    if (guessed === BuilderType.BOOLEAN) return text === 'true';
    if (guessed === BuilderType.NUMBER) return Number(text);
    return guessed ? text : undefined;
  }

  protected requireNode(node: INode | null | undefined): void {
    if (!node) throw builderError(StringUtils.extractClassName(this), 'The node is missing');
  }
}

/** True if an element has more than a text. */
export const isComplex = (node: INode): boolean =>
  Object.keys(node.$ ?? {}).length > 0 || !childLists(node).next().done;

/** Returns an empty type for an empty element. */
function guessType(node: INode | string): string {
  if (typeof node !== 'string' && isComplex(node)) return BuilderType.XML;
  const text = typeof node === 'string' ? node : XPath.getValue(node);
  if (text === 'true' || text === 'false') return BuilderType.BOOLEAN;
  return text || typeof node === 'string' ? BuilderType.STRING : BuilderType.EMPTY;
}
