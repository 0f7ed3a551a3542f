import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';

let instance: VarService | undefined;

/** Variables of layouts and styles. They are texts with dotted names. Raises "change" with the name. */
export class VarService extends EventCaller {
  /** The first part of the name for constants of themes. */
  static readonly KEY_CONFIG = 'config';

  private readonly storage = new Map<string, string>();

  static get instance(): VarService {
    return (instance ??= new VarService());
  }

  /**
   * Stores a constant of a theme. Its value has the name of its id. Each attribute has the name
   * "id.attribute".
   */
  static writeConfigConstant(root: string, node: INode): void {
    const vars = VarService.instance;
    const path = `${VarService.KEY_CONFIG}.${root}.${XPath.string(node, '@id')}`;
    for (const [name, value] of Object.entries(XPath.getAttributes(node, ['id']))) {
      if (name === 'value') vars.setVar(path, value);
      vars.setVar(`${path}.${name}`, value);
    }
  }

  hasVar(path: string): boolean {
    return this.storage.has(path);
  }

  getVar(path: string): string {
    return this.storage.get(path) ?? '';
  }

  /** Sets a variable. An empty value removes it. Returns true if the value has changed. */
  setVar(path: string, value = ''): boolean {
    if (this.getVar(path) === value) return false;
    if (value) this.storage.set(path, value);
    else this.storage.delete(path);
    this.callEvent(SimpleCall.CHANGE, path);
    return true;
  }

  override toString(): string {
    return '[VarsService]';
  }
}
