import { Interfaces } from '../../core/events/Interfaces';
import { StringUtils } from '../../core/utils/StringUtils';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import type { BuilderFactory } from './BuilderFactory';
import { BuilderSyntax, BuildHandler } from './BuilderSyntax';
import { builderError, builderText } from './builderText';
import { isComplex } from './FunctionHandler';
import { ObjectBuilderLog } from './ObjectBuilderLog';

/** Passes the value of an element to the setter with its name. */
export class SetterHandler {
  constructor(private readonly factory: BuilderFactory) {}

  process(node: INode, context: any): void {
    if (!node) throw builderError('SetterHandler', 'The node is missing');
    const name = XPath.nodeName(node);
    let value = this.classifiedArgument(node);
    if (Interfaces.check(value, '$INode') && XPath.exists(value, `@${BuilderSyntax.NEW}`)) {
      value = this.factory.handlerById(BuildHandler.OBJECT).process(value, context);
    }
    ObjectBuilderLog.log(this, () => `Call method '${name}' = '${builderText(value)}'`);
    try {
      context[name] = value;
    } catch (error) {
      const place = `Can not execute method in context of ${builderText(context)} with description`;
      const reason = `${XPath.toXMLString(node)}\n\n${StringUtils.extractError(error)}`;
      throw builderError('SetterHandler', `${place}\n${reason}`, error);
    }
  }

  /**
   * Returns the text of an element, converted to a number or a boolean if it looks like one. If there is no
   * text but other content, returns the element itself.
   */
  classifiedArgument(node: INode): unknown {
    const text = XPath.string(node);
    if (!text) return isComplex(node) ? node : '';
    if (text === 'true' || text === 'false') return text === 'true';
    const number = /\s/.test(text) ? NaN : Number(text);
    return Number.isNaN(number) ? text : number;
  }
}
