/*
 * Finds and keeps the handlers that carry out a build. The whole configuration goes to the root
 * handler first; each handler is given this factory, and with it the shared contexts, the library
 * and the other handlers. For a named node, the choice depends on what the context object has
 * under that name: a setter, a function or another value.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { ObjectUtils } from '../../core/utils/ObjectUtils';
import { StringUtils } from '../../core/utils/StringUtils';
import type { INode } from '../../core/xml/INode';
import { BuilderContexts } from './BuilderContexts';
import type { BuilderLibraryShell } from './BuilderLibraryShell';
import { BuildHandler } from './BuilderSyntax';
import { builderText } from './builderText';
import { ComponentDataHandler } from './ComponentDataHandler';
import { FunctionHandler } from './FunctionHandler';
import { GetNodeHandler } from './GetNodeHandler';
import { ObjectHandler } from './ObjectHandler';
import { PropertyHandler } from './PropertyHandler';
import { RootHandler } from './RootHandler';
import { SetNodeHandler } from './SetNodeHandler';
import { SetterHandler } from './SetterHandler';

const HANDLERS = {
  [BuildHandler.OBJECT]: ObjectHandler,
  [BuildHandler.ROOT]: RootHandler,
  [BuildHandler.FUNCTION]: FunctionHandler,
  [BuildHandler.SETTER]: SetterHandler,
  [BuildHandler.GET_NODE]: GetNodeHandler,
  [BuildHandler.SET_NODE]: SetNodeHandler,
  [BuildHandler.PROPERTY]: PropertyHandler,
  [BuildHandler.COMPONENT_DATA]: ComponentDataHandler,
};
/**
 * Derived from the table, so that handlerById returns the exact handler class for an id.
 */
type Handlers = { [K in keyof typeof HANDLERS]: InstanceType<(typeof HANDLERS)[K]> };

/** Chooses the handler for each element of a build configuration. */
export class BuilderFactory {
  static readonly HANDLERS = HANDLERS;

  readonly contexts = new BuilderContexts();
  /** Id of the current build. All its objects get it, so that their group controllers find each other. */
  buildId = '';

  private readonly _handlers: Partial<Handlers> = {};

  /** True if the nearest definition of the name is a property with a setter. */
  static isSetter(name: string, context: object): boolean {
    return !!ObjectUtils.getPropertyDescriptor(context, name)?.set;
  }

  /** True if the object has a member with this name. It may be null. */
  static isProperty(name: string, context: object): boolean {
    // This reads the value, so a getter runs, and a member that holds undefined counts as absent.
    return (context as Record<string, unknown>)[name] !== undefined;
  }

  constructor(readonly library: BuilderLibraryShell) {}

  generateBuildId(): string {
    return (this.buildId = StringUtils.generateStringId({ randomDigits: 6 }));
  }

  /**
   * Objects get the id that is current at this moment; a later generateBuildId doesn't change
   * them.
   */
  giveBuildId(object: unknown): void {
    if (Interfaces.check(object, 'IBuildIdDependent')) object.buildId = this.buildId;
  }

  process(config: INode, context?: object): unknown {
    return this.handlerById(BuildHandler.ROOT).process(config, context);
  }

  handlerByNode(name: string, context: object) {
    if (name === BuildHandler.SET_NODE || name === BuildHandler.GET_NODE) return this.handlerById(name);
    // Setters are checked before the value is read. A property with only a setter reads as
    // undefined and would otherwise end in the error below.
    if (BuilderFactory.isSetter(name, context)) return this.handlerById(BuildHandler.SETTER);
    if (BuilderFactory.isProperty(name, context)) {
      const callable = typeof (context as Record<string, unknown>)[name] === 'function';
      return this.handlerById(callable ? BuildHandler.FUNCTION : BuildHandler.PROPERTY);
    }
    const place = `in context of ${builderText(context)} for node:`;
    throw new Error(`[BuilderFactory] No handler exists  ${place}\n${name}`);
  }

  handlerById<K extends keyof Handlers>(id: K): Handlers[K] {
    // A handler is created at its first use and then reused, so state in it lasts as long as the
    // factory.
    return (this._handlers[id] ??= new HANDLERS[id](this) as Handlers[K]);
  }
}
