import type { INode } from '../../core/xml/INode';
import { ObjectBuilderLog } from './ObjectBuilderLog';
import { ObjectHandler } from './ObjectHandler';

/** Makes an object that nobody adds anywhere: it hands itself on through its own setters and methods. */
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
