/*
 * Turns a configuration element into a value and then configures this value from the same element.
 * The type decides whether the value is a converted text, a component or an instance of a library
 * class. While params are applied, the value stays on the context stack that the handlers share
 * through the factory. Adding the set children is a separate step, which process() does not run,
 * so a caller can finish the params first.
 */
import { Interfaces } from '../../core/events/Interfaces';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { ClientPermissions } from '../../data/ClientPermissions';
import { BuilderContexts } from './BuilderContexts';
import { BuilderPrimitiveTypes, BuilderSyntax, BuilderType, BuildHandler } from './BuilderSyntax';
import { builderError, builderText } from './builderText';
import { FunctionHandler } from './FunctionHandler';
import { ObjectBuilderLog } from './ObjectBuilderLog';

const { BASE, COMPONENT, CONSTRUCTOR, ID, NEW, PERMISSIONS, RESERVED_CHILD_ATTRIBUTES } = BuilderSyntax;
/**
 * In a root element, id and base identify the configuration and its bases, so they must not be
 * applied to the object as members.
 */
const RESERVED_ROOT: readonly string[] = [...RESERVED_CHILD_ATTRIBUTES, ID, BASE];
/**
 * The set children wait for processSetNodes, and the constructor values are used up when the
 * object is created.
 */
const APPLIED_APART: readonly string[] = [BuildHandler.SET_NODE, CONSTRUCTOR];

/** True for component elements. They get their attributes and children as data when they are created. */
const isComponentElement = (node: INode) =>
  !XPath.exists(node, `@${NEW}`) && XPath.exists(node, `@${COMPONENT}`);

/**
 * True for objects that the builder can configure and add. Texts have no members, and nodes belong to the
 * configuration.
 */
export const isMade = (value: unknown): value is object =>
  typeof value === 'object' && value !== null && !Interfaces.check(value, '$INode');

/** Creates the value that an element describes, and applies the rest of the element to it. */
export class ObjectHandler extends FunctionHandler {
  override process(node: INode, context?: any): unknown {
    this.requireNode(node);
    const { contexts } = this.factory;
    const { level } = contexts;
    // The old level is remembered and reset before construction, because handlers that run during
    // construction use the same contexts. Push and pop below must both use the remembered level.
    contexts.level = BuilderContexts.LEVEL_THIS;
    const value = this.constructObject(node, context);
    this.factory.giveBuildId(value);
    contexts.pushAtLevel(level, value);
    try {
      this.processParamsToContext(node, value);
    } finally {
      // Removes the value even if a param fails, so that the stack stays balanced for later
      // elements.
      contexts.popAtLevel(level);
    }
    return value;
  }

  constructObject(node: INode, context: unknown): unknown {
    const type = this.getObjectType(node, context);
    // The empty type counts as primitive, so an element with neither class nor component is
    // converted by its content.
    if (BuilderPrimitiveTypes.includes(type)) return this.processPrimitiveType(type, node);
    if (type === BuilderType.COMPONENT) return this.processComponent(node, context);
    return this.processCustomClass(type, node, context);
  }

  /** Applies attributes first, then children. Each changes the member with the same name. */
  processParamsToContext(node: INode, value: unknown): void {
    // A component has already received its attributes and children as data, so applying them here
    // would process them twice.
    if (!isMade(value) || isComponentElement(node)) return;
    ObjectBuilderLog.log(this, () => `Process params from node to context ${builderText(value)}`);
    ObjectBuilderLog.left();
    const reserved = XPath.nodeName(node) === BuildHandler.ROOT ? RESERVED_ROOT : RESERVED_CHILD_ATTRIBUTES;
    for (const [name, text] of Object.entries(XPath.getAttributes(node, reserved))) {
      // Packs the attribute into an element, so that one handler interface serves attributes and
      // children alike.
      this.factory.handlerByNode(name, value).process(XPath.packSimple(name, text), value);
    }
    for (const child of XPath.getChildren(node)) {
      const name = XPath.nodeName(child);
      if (!APPLIED_APART.includes(name)) this.factory.handlerByNode(name, value).process(child, value);
    }
    ObjectBuilderLog.right();
  }

  /**
   * Handles the set children in document order. Like params, those of a component element are part
   * of its data and are skipped here.
   */
  processSetNodes(node: INode, value: unknown): void {
    if (isComponentElement(node)) return;
    ObjectBuilderLog.log(this, () => `Process set nodes in ${builderText(value)}`);
    ObjectBuilderLog.left();
    for (const child of XPath.list(node, BuildHandler.SET_NODE)) {
      const permissions = XPath.string(child, `@${PERMISSIONS}`);
      // Skips the child before it is constructed, so its nested content is not created either.
      // Empty permissions need no check.
      if (permissions && !ClientPermissions.checkPermission(permissions)) continue;
      this.factory.handlerById(BuildHandler.SET_NODE).process(child, value);
    }
    ObjectBuilderLog.right();
  }

  getObjectType(node: INode, _context: unknown): string {
    // If an element has both attributes, the class name wins over the component.
    return isComponentElement(node) ? BuilderType.COMPONENT : XPath.string(node, `@${NEW}`);
  }

  processCustomClass(name: string, node: INode, _context: unknown): unknown {
    const { library } = this.factory;
    if (!library.hasDefinition(name)) {
      throw builderError('ObjectHandler', `Class definition missed '${name}'`);
    }
    ObjectBuilderLog.log(this, () => `Create custom class '${name}'`);
    ObjectBuilderLog.left();
    const values = XPath.node(node, CONSTRUCTOR);
    // Passes the values by position and drops their names: a="5" b="true" becomes ('5', true). A
    // child that repeats an attribute name replaces the value but keeps its position.
    const object = library.createClass(name, values ? Object.values(this.receiveArguments(values)) : []);
    ObjectBuilderLog.right();
    return object;
  }

  processComponent(node: INode, context: unknown): unknown {
    const { library } = this.factory;
    const id = XPath.string(node, `@${COMPONENT}`);
    if (!library.hasComponent(id)) {
      throw builderError('ObjectHandler', `Component config missed '${id}'`);
    }
    ObjectBuilderLog.log(this, () => `Create component '${id}'`);
    ObjectBuilderLog.left();
    // The context is the container, not the new component, so theme and data root come from the
    // object around it. createComponent then removes the mixins entry from this same data.
    const data = this.factory.handlerById(BuildHandler.COMPONENT_DATA).process(node, context);
    const component = library.createComponent(id, data);
    ObjectBuilderLog.right();
    return component;
  }
}
