import { Interfaces } from '../../core/events/Interfaces';
import type { INode } from '../../core/xml/INode';
import type { ComponentData } from './BuilderLibraryShell';
import { ObjectHandler } from './ObjectHandler';

/** Reads the data for creating a component. Adds the theme and the data root of the context. */
export class ComponentDataHandler extends ObjectHandler {
  override process(node: INode, context?: unknown): ComponentData {
    this.requireNode(node);
    const data = this.receiveArguments(node);
    if (Interfaces.check(context, 'IQVThemeComponent')) data.theme = context.theme;
    if (Interfaces.check(context, 'IDataRoot')) data.dataRoot = context.getDataRoot();
    return data;
  }
}
