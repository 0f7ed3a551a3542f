import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { QVLog } from '../../core/log/QVLog';
import { ObjectUtils } from '../../core/utils/ObjectUtils';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { Themes } from '../../display/style/Themes';
import { BuilderFactory } from './BuilderFactory';
import { BuilderLibraryShell, type BuilderClass, type ComponentData } from './BuilderLibraryShell';
import { BuilderSyntax, BuildHandler } from './BuilderSyntax';
import { ObjectBuilderLog } from './ObjectBuilderLog';

let current: BuilderFactory | undefined;
/** Build configurations by theme and id. */
const builds = new Map<string, Map<string, INode>>();

function factory(): BuilderFactory {
  if (!current) throw new Error('[ObjectBuilder] Initialize object builder, before build content!');
  return current;
}

const findBuild = (theme: string, id: string): INode | undefined =>
  builds.get(theme)?.get(id) ?? builds.get(Themes.COMMON)?.get(id);

/** Creates objects by class name, and fills screens from the build configurations of their theme. */
export class ObjectBuilder {
  /** Sets the classes and component descriptions. Later calls do nothing. */
  static initComponents(classes: Readonly<Record<string, BuilderClass>>, components: INode | null): void {
    if (current) return;
    ObjectBuilderLog.enabled = AppInfo.debugLaunch;
    const descriptions = XPath.getChildren(components).map(
      node => [XPath.string(node, `@${BuilderSyntax.ID}`), node] as const,
    );
    const library = new BuilderLibraryShell(new Map(Object.entries(classes)), new Map(descriptions));
    current = new BuilderFactory(library);
  }

  /** Sets the build configurations of a theme and replaces earlier ones. */
  static initConfigs(theme: string, configs: readonly INode[]): void {
    const byId = new Map<string, INode>();
    builds.set(theme, byId);
    for (const config of configs) {
      const id = XPath.string(config, `@${BuilderSyntax.ID}`);
      if (byId.has(id)) {
        QVLog.error(`[builder] Duplicate build config definition '${id}'`, ObjectBuilder);
      }
      byId.set(id, config);
    }
  }

  static hasBuild(theme: string, id: string): boolean {
    return !!findBuild(theme, id);
  }

  static getBuild(theme: string, id: string): INode {
    const build = findBuild(theme, id);
    if (!build) throw new Error(`[ObjectBuilder] Fail to build by id='${id}', theme='${theme}'`);
    return build;
  }

  /** Configures and fills an object: first with the bases of the build, then with the build itself. */
  static build(context: object, theme: string, id: string): void {
    const builder = factory();
    const config = ObjectBuilder.getBuild(theme, id);
    const outerId = builder.buildId;
    const buildId = builder.generateBuildId();
    let title = id;
    try {
      if (XPath.exists(config, `@${BuilderSyntax.BASE}`)) {
        const bases = XPath.string(config, `@${BuilderSyntax.BASE}`);
        title += ` extends ${bases}`;
        for (const base of bases.split('.')) builder.process(ObjectBuilder.getBuild(theme, base), context);
      }
      builder.process(config, context);
    } finally {
      // Content that was added may have started its own build, so restore the id for the next objects.
      builder.buildId = outerId;
    }
    ObjectBuilderLog.release(`${title} '${buildId}'`);
  }

  /** Creates the object that an element describes, and sets only its attributes. */
  static buildItem(config: INode, theme: string): any {
    const item = factory().library.createClass(XPath.string(config, `@${BuilderSyntax.NEW}`));
    ObjectUtils.applyAttributesToTarget(config, item, BuilderSyntax.RESERVED_CHILD_ATTRIBUTES);
    if (Interfaces.check(item, 'IQVThemeComponent')) item.theme = theme;
    return item;
  }

  static hasClass(name: string): boolean {
    return factory().library.hasDefinition(name);
  }

  static getClass(name: string): BuilderClass {
    return factory().library.getDefinition(name);
  }

  static hasComponent(id: string): boolean {
    return factory().library.hasComponent(id);
  }

  static getComponent(id: string): INode {
    return factory().library.getComponent(id);
  }

  static createClass(name: string, ...values: unknown[]): any {
    return factory().library.createClass(name, values);
  }

  static createComponent(id: string, data?: ComponentData | null, owner?: unknown): any {
    return factory().library.createComponent(id, data, owner);
  }

  /** Returns the data of a component element, as the builder reads it. */
  static extractNodeData(node: INode, context?: unknown): ComponentData {
    return factory().handlerById(BuildHandler.COMPONENT_DATA).process(node, context);
  }

  static toString(): string {
    return '[- ObjectBuilder -]';
  }
}
