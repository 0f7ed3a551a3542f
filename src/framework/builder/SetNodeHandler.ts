/*
 * Turns one node of a build into a child of the context. The object is made by the parent class,
 * takes over the theme, gets its own content and is added to the container last, so nested objects
 * are complete before their parent is added.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { StringUtils } from '../../core/utils/StringUtils';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { builderError, builderText } from './builderText';
import { ObjectBuilderLog } from './ObjectBuilderLog';
import { isMade, ObjectHandler } from './ObjectHandler';

/** Creates an object with its content, then adds it to its container. */
export class SetNodeHandler extends ObjectHandler {
  override process(node: INode, context: any): unknown {
    this.requireNode(node);
    ObjectBuilderLog.log(this, () => `Process SetNode name='${XPath.string(node, '@name')}'`);
    ObjectBuilderLog.left();
    const object = super.process(node, context);
    // The theme is set before the content is built, so a themed container can hand it to its
    // children as they are added.
    if (Interfaces.check(context, 'IQVThemeComponent') && Interfaces.check(object, 'IQVThemeComponent')) {
      object.theme = context.theme;
    }
    this.processSetNodes(node, object);
    ObjectBuilderLog.log(this, () => `Add to display container ${builderText(object)}`);
    try {
      // Thrown inside the try, so this error also gets the XML of the node.
      if (!isMade(object)) throw new Error('It names nothing to be made');
      context.addElement(object);
    } catch (error) {
      const reason = `${XPath.toXMLString(node)}\n\n${StringUtils.extractError(error)}`;
      const place = `Can not add display child ${builderText(object)}`;
      throw builderError('SetNodeHandler', `${place}\n\n${reason}`, error);
    }
    ObjectBuilderLog.right();
    return object;
  }
}
