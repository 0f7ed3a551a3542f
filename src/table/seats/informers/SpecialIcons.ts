/*
 * Links icons from an XML definition to values that arrive later, each under a key. `create` makes
 * a view with its paths for each permitted definition. `setSource` stores a value and redraws if a
 * path begins with its key. `draw` follows the paths through objects and XML nodes and derives
 * frame and visibility from the result.
 */
import { VariableIcon } from '../../../controls/states/VariableIcon';
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import { ClientPermissions } from '../../../data/ClientPermissions';
import { Visibility } from '../../../display/objects/Visibility';
import { Background } from '../../../framework/components/Background';

/** Frame of a note without a colour. */
export const NONE_STATE = '8';

interface SpecialIcon {
  readonly view: Background | VariableIcon;
  readonly data: string;
  /** Path of a second value. Without this value, the icon is hidden. */
  readonly info: string;
}

/**
 * Recognises parsed XML by its keys. A plain object with one of them would be read as a node too.
 */
const isNode = (value: object): value is INode => '$' in value || '#name' in value;

/** Icons that a seat's style defines, and the player's data for them. */
export class SpecialIcons {
  private readonly source: Record<string, unknown> = {};
  private readonly icons: SpecialIcon[] = [];

  get views(): (Background | VariableIcon)[] {
    return this.icons.map(icon => icon.view);
  }

  create(definitions: INode | undefined): void {
    for (const node of XPath.getChildren(definitions)) {
      const read = (name: string) => XPath.string(node, `@${name}`);
      if (read('permissions') && !ClientPermissions.checkPermission(read('permissions'))) continue;
      const view = XPath.boolean(node, '@staticIcon') ? new Background() : new VariableIcon();
      if (view instanceof VariableIcon && read('statesMap')) view.statesMap = read('statesMap');
      Object.assign(view, { skin: read('skin'), name: XPath.nodeName(node), clickable: false });
      this.icons.push({ view, data: read('data'), info: read('info') });
    }
  }

  setSource(key: string, value: unknown): void {
    this.source[key] = value;
    if (this.icons.some(({ data, info }) => [data, info].some(path => path.split('.')[0] === key)))
      this.draw();
  }

  /**
   * `info.playerInfo.@mobile` passes two objects and then reads the attribute of a node, with
   * "true" and "false" as booleans. A node ends the path, and a gap on the way gives undefined.
   */
  getValueByPath(path: string): unknown {
    let value: unknown = this.source;
    for (const step of path.split('.')) {
      if (typeof value !== 'object' || !value) return undefined;
      if (isNode(value)) {
        const text = XPath.string(value, step);
        return text === 'true' || text === 'false' ? text === 'true' : text;
      }
      value = Reflect.get(value, step);
    }
    return value;
  }

  draw(): void {
    for (const { view, data, info } of this.icons) {
      let value = this.getValueByPath(data);
      // With a second value, an empty first one still shows frame 8. Without it, the icon is
      // hidden whatever the first one is.
      if (info) value = this.getValueByPath(info) ? value || NONE_STATE : false;
      if (view instanceof VariableIcon && value != null) view.state = String(value);
      // The text "0" counts as a value and is shown, but the number 0 is not.
      view.visibility.process(Visibility.SETTING, Boolean(value) && value !== 'false');
    }
  }
}
