/*
 * Creates controllers on demand and destroys them when their last element leaves. Both static
 * methods split the text of an element with `readItems` and look up each entry in one shared map,
 * by class, style and build id. Subscribing creates a missing controller through `classRegistry`,
 * so the registry must be filled before that. Unsubscribing needs the same class, style and build
 * id as before, but the parameters may differ.
 */
import { QVLog } from '../../core/log/QVLog';
import { StringUtils } from '../../core/utils/StringUtils';
import { ControlsConfigurator } from '../style/ControlsConfigurator';
import { Themes } from '../style/Themes';
import { classRegistry } from './classRegistry';

/**
 * Coordinates several elements of one built screen. Elements list their controllers in a text:
 * "Class.style(param,param)|…". Elements of the same build with the same class and style share a controller.
 */
export class GroupController<T = unknown> {
  static readonly CONTROLLERS = new Map<string, GroupController>();
  /**
   * Matches the first pair of brackets with its content. It has no global flag, so `exec` keeps no
   * position between calls.
   */
  static readonly RXP_PARAMS_UNIT = /\([^(]*?\)/;

  protected readonly elements: T[] = [];
  protected configurator: ControlsConfigurator | undefined;

  static SUBSCRIBE(
    element: unknown,
    groupControllersConfig: string | null | undefined,
    buildId: string,
  ): void {
    if (!element || !groupControllersConfig) return;
    for (const { name, style, key, params } of readItems(groupControllersConfig, buildId)) {
      let controller = GroupController.CONTROLLERS.get(key);
      if (!controller) {
        // If the class is unknown and the registry throws, the entries before this one stay
        // subscribed and the rest are not read.
        const controllerClass = classRegistry.value.getClass(name);
        controller = new controllerClass(style, buildId) as GroupController;
        GroupController.CONTROLLERS.set(key, controller);
      }
      // Also called for an element that the controller already has, so a subclass may receive
      // further parameters for it.
      controller.setElement(element, params);
    }
  }

  static UNSUBSCRIBE(
    element: unknown,
    groupControllersConfig: string | null | undefined,
    buildId: string,
  ): void {
    if (!element || !groupControllersConfig) return;
    for (const { key } of readItems(groupControllersConfig, buildId)) {
      const controller = GroupController.CONTROLLERS.get(key);
      if (!controller) {
        QVLog.warn(`No ${key} controller`, GroupController);
        // A missing controller must not keep the element from leaving the others in its list.
        continue;
      }
      controller.removeElement(element);
      // An empty controller has to leave the map, or the next subscription with this key would get
      // the destroyed one.
      if (controller.isEmpty) {
        controller.destructor();
        GroupController.CONTROLLERS.delete(key);
      }
    }
  }

  constructor(
    protected readonly style?: string,
    _buildId?: string,
  ) {}

  toClassName(): string {
    return StringUtils.extractClassName(this);
  }

  destructor(): void {
    this.elements.length = 0;
    this.configurator = undefined;
  }

  /** Called by subclasses that have styles. */
  updateConfigurator(): void {
    this.configurator = ControlsConfigurator.link(this.toClassName(), this.style ?? '', Themes.COMMON);
  }

  /** Adds an element. The parameters tell subclasses the role of the element. */
  setElement(element: T, _params?: readonly string[]): void {
    // An element is stored once however often it is subscribed, so a single removal is enough.
    if (!this.elements.includes(element)) this.elements.push(element);
  }

  removeElement(element: T): void {
    const index = this.elements.indexOf(element);
    if (index >= 0) this.elements.splice(index, 1);
  }

  get isEmpty(): boolean {
    return !this.elements.length;
  }
}

/**
 * Splits the text into entries. For the build "B1", "GCTabs.main(tab, first )" gives the name
 * "GCTabs", the style "main", the key "GCTabs.main.B1" and the parameters "tab" and "first".
 * Without a style, the key is "GCTabs.B1". Parameters can't contain "|", because the text is split
 * there first.
 */
function readItems(config: string, buildId: string) {
  const unit = GroupController.RXP_PARAMS_UNIT;
  return config.split('|').map(text => {
    // Undefined without brackets, while empty brackets give one empty parameter.
    const params = unit.exec(text)?.[0].slice(1, -1).split(',');
    // `replaceAll` throws an error for an expression without the global flag, so a global copy is
    // made.
    const item = text.replaceAll(new RegExp(unit, 'g'), '');
    const [name = '', style] = item.split('.');
    return { name, style, key: `${item}.${buildId}`, params: params?.map(param => param.trim()) };
  });
}
