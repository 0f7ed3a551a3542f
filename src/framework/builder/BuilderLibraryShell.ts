import { QVLog } from '../../core/log/QVLog';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { MixModsClampClick } from '../../display/binding/MixModsClampClick';
import { builderError } from './builderText';

export type BuilderClass = new (...args: any[]) => any;
/** Data for creating a component: its params and other entries. */
export type ComponentData = Record<string, unknown>;

/** Changes the class and the description of a single component. */
export interface MixinModifier {
  /** Names of classes that the component must extend. */
  readonly requiries?: readonly string[];
  readonly modify: (type: any) => BuilderClass;
  /** XML texts of additional params. */
  readonly params?: readonly string[];
}

const MAX_ARGUMENTS = 8;
const fail = (reason: string): never => {
  throw builderError('BuilderLibraryShell', reason);
};

/** Classes and component descriptions that configurations name. */
export class BuilderLibraryShell {
  static readonly CompositeDynamicMixins: ReadonlyMap<string, MixinModifier> = new Map([
    ['ClampClick', MixModsClampClick],
  ]);

  constructor(
    private readonly _classes: ReadonlyMap<string, BuilderClass>,
    private readonly _components: ReadonlyMap<string, INode>,
  ) {}

  hasComponent(id: string): boolean {
    return this._components.has(id);
  }

  getComponent(id: string): INode {
    return this._components.get(id) ?? fail(`No configuration of the component '${id}'`);
  }

  hasDefinition(name: string): boolean {
    return this._classes.has(name);
  }

  getDefinition(name: string): BuilderClass {
    return this._classes.get(name) ?? fail(`No definition of the class '${name}'`);
  }

  createClass(name: string, values: readonly unknown[] = []): any {
    const type = this.getDefinition(name);
    const count = values.length;
    if (count > MAX_ARGUMENTS) fail(`Too many arguments to create the class ${name}: ${count}`);
    return new type(...values);
  }

  /**
   * Creates a component. The entry "mixins" of the data adds behaviours to this one component, and is then
   * removed from the data.
   */
  createComponent(id: string, data?: ComponentData | null, owner?: unknown): any {
    let description = this.getComponent(id);
    let type = this.getDefinition(XPath.string(description, '@class'));
    const mixins = data?.mixins;
    if (data && mixins && typeof mixins === 'string') {
      const params: string[] = [];
      for (const key of mixins.split(',')) {
        const modifier = BuilderLibraryShell.CompositeDynamicMixins.get(key);
        if (!modifier) {
          QVLog.error(`[composite] Undefined mixin='${key}' for component='${id}'`, this);
        } else if (!this.checkMixinRequiries(type, modifier.requiries)) {
          const names = modifier.requiries!.join(',');
          const place = `of mixin='${key}' for component='${id}'`;
          QVLog.error(`[composite] Failed requires='${names}' ${place}`, this);
        } else {
          type = modifier.modify(type);
          params.push(...(modifier.params ?? []));
        }
      }
      description = addParams(description, params);
      delete data.mixins;
    }
    const component = new type();
    component.construct(description, data, owner);
    return component;
  }

  /** True if the class extends all the named classes. */
  checkMixinRequiries(type: BuilderClass, requiries: readonly string[] = []): boolean {
    const missing = new Set(requiries);
    let ancestor = Object.getPrototypeOf(type) as BuilderClass | null;
    while (missing.size && ancestor?.name) {
      missing.delete(ancestor.name);
      ancestor = Object.getPrototypeOf(ancestor) as BuilderClass | null;
    }
    return !missing.size;
  }
}

/** Returns a copy of the description with additional params. A description without params stays unchanged. */
function addParams(description: INode, texts: readonly string[]): INode {
  const [params, ...others] = XPath.list(description, 'params');
  if (!params || !texts.length || !XPath.getChildren(params).length) return description;
  const extended = structuredClone(params);
  XPath.appendChild(
    extended,
    texts.map(text => XPath.XMLStringToJSON(text)),
  );
  return { ...description, params: [extended, ...others] };
}
