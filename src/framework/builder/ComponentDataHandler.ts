import { Interfaces } from '../../core/events/Interfaces';
import type { INode } from '../../core/xml/INode';
import type { ComponentData } from './BuilderLibraryShell';
import { ObjectHandler } from './ObjectHandler';

/** Reads the data that a component is made with; it lives in the theme and under the data root of its context. */
export class ComponentDataHandler extends ObjectHandler {
  override process(node: INode, context?: unknown): ComponentData {
    this.requireNode(node);
    const data = this.receiveArguments(node);
    if (Interfaces.check(context, 'IQVThemeComponent')) data.theme = context.theme;
    if (Interfaces.check(context, 'IDataRoot')) data.dataRoot = context.getDataRoot();
    return data;
  }
}
