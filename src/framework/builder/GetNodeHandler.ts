import type { INode } from '../../core/xml/INode';
import { ObjectBuilderLog } from './ObjectBuilderLog';
import { ObjectHandler } from './ObjectHandler';

/**
 * Creates an object that is not added to a container. The object uses its own setters and methods to connect
 * itself.
 */
export class GetNodeHandler extends ObjectHandler {
  override process(node: INode, context: unknown): unknown {
    this.requireNode(node);
    ObjectBuilderLog.log(this, () => 'Process get node');
    ObjectBuilderLog.left();
    const object = super.process(node, context);
    ObjectBuilderLog.right();
    return object;
  }
}
