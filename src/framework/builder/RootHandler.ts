/*
 * Builds the root object of a configuration, or fills the one that the caller passes in. The
 * object gets its build id first. It is then the context at the root level for as long as its
 * parameters and its set nodes are processed.
 */
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { BuilderContexts } from './BuilderContexts';
import { BuilderSyntax } from './BuilderSyntax';
import { builderError, builderText } from './builderText';
import { ObjectBuilderLog } from './ObjectBuilderLog';
import { ObjectHandler } from './ObjectHandler';

/** Applies a complete build configuration to an object. */
export class RootHandler extends ObjectHandler {
  override process(node: INode, given?: object): unknown {
    if (!node) throw builderError('RootHandler', 'Root module does not exist');
    ObjectBuilderLog.log(this, () => {
      const base = XPath.string(node, `@${BuilderSyntax.BASE}`);
      // The base is shown only if there is one: id 'main' with base 'Page' gives 'main[Page]',
      // without a base just 'main'.
      const title = XPath.string(node, `@${BuilderSyntax.ID}`) + (base && `[${base}]`);
      return `Process root id='${title}' in context of ${builderText(given)}`;
    });
    ObjectBuilderLog.left();
    const context = given ?? this.constructObject(node, given);
    this.factory.giveBuildId(context);
    const { contexts } = this.factory;
    contexts.pushAtLevel(BuilderContexts.LEVEL_ROOT, context);
    try {
      this.processParamsToContext(node, context);
      this.processSetNodes(node, context);
    } finally {
      // Runs even if a child fails, so the level does not keep this root.
      contexts.popAtLevel(BuilderContexts.LEVEL_ROOT);
    }
    ObjectBuilderLog.right();
    return context;
  }
}
