import { Interfaces } from '../../core/events/Interfaces';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import type { CompositeParams } from '../params/CompositeParams';
import { mustacheNode } from '../params/templates';
import {
  CompositeKeys,
  CompositeLocalVar,
  CompositeSpecificVar,
  PLAIN,
  readBinding,
  type ConstructionData,
} from '../params/vocabulary';

/** Attributes that tell the owner how to build an element. They aren't passed on to the element. */
export const BASE_PARAMS: readonly string[] = ['container', 'permissions', 'write...'];
export const CLASS_PARAMS: readonly string[] = [...BASE_PARAMS, 'new'];

/** Data of a node in the build section. */
export interface ElementData {
  /** The original values of the description. */
  readonly written: ConstructionData;
  /** The values after their templates are expanded. */
  readonly expanded: ConstructionData;
}

export function readElement(config: INode, owner: object, params: CompositeParams): ElementData {
  const node = mustacheNode(config, params.templateValues);
  const written: ConstructionData = ObjectBuilder.extractNodeData(config, owner);
  const expanded = node === config ? { ...written } : ObjectBuilder.extractNodeData(node, owner);
  const source = extractWriteParams(node, params);
  if (source) {
    const described = Interfaces.check(source, '$INode');
    const record = described ? XPath.getAttributes(source) : source;
    Object.assign(written, record);
    Object.assign(expanded, record);
    if (!described) written[PLAIN] = new Set(Object.keys(record));
  }
  return { written, expanded };
}

function extractWriteParams(node: INode, params: CompositeParams): object | undefined {
  if (!XPath.exists(node, CompositeKeys.WRITE)) return undefined;
  const reference = XPath.string(node, CompositeKeys.WRITE);
  if (!reference.startsWith(CompositeLocalVar)) {
    throw new Error(`[composite] Write additional params "${CompositeKeys.WRITE}" should start with '$'..`);
  }
  const value = params.extractLocalData(reference.slice(1));
  return typeof value === 'object' && value ? value : undefined;
}

/**
 * Returns the data for creating a nested component, with references replaced by their values. Only values
 * from the description itself can be references or bindings. For example, a nickname that looks like one
 * stays a text.
 */
export function nestedData({ written, expanded }: ElementData, params: CompositeParams, itemKey?: string) {
  const plain = new Set<string>();
  const data: ConstructionData = { [PLAIN]: plain };
  for (const [key, value] of Object.entries(expanded)) {
    if (BASE_PARAMS.includes(key)) continue;
    const source = written[PLAIN]?.has(key) ? undefined : written[key];
    const refers =
      typeof source === 'string' && (source[0] === CompositeLocalVar || source[0] === CompositeSpecificVar);
    const path = refers && typeof value === 'string' ? params.extractLocalKey(value, itemKey) : undefined;
    const resolved = path ? params.extractLocalData(path) : value;
    if (resolved != null) data[key] = resolved;
    if (!readBinding(source)) plain.add(key);
  }
  return data;
}
