import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';

let instance: VarService | undefined;

/** The named variables of layouts and styles: texts under dotted paths. Raises "change" with the path. */
export class VarService extends EventCaller {
  /** The first segment of the constants of the themes. */
  static readonly KEY_CONFIG = 'config';

  private readonly storage = new Map<string, string>();

  static get instance(): VarService {
    return (instance ??= new VarService());
  }

  /** Stores a constant of a theme: its value under its id, and every attribute under the id and its name. */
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

  /** An empty value removes the variable. Answers whether anything changed. */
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
