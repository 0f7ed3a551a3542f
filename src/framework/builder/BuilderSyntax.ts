/** Keywords of build configurations. */
export const BuilderSyntax = {
  ID: 'id',
  BASE: 'base',
  RESERVED_ROOT_ATTRIBUTES: ['id', 'base'],
  /** Child element with the constructor values. */
  CONSTRUCTOR: 'constructor',
  VAR: 'var',
  /** Class name, or primitive type of a value. */
  NEW: 'new',
  COMPONENT: 'component',
  PERMISSIONS: 'permissions',
  RESERVED_CHILD_ATTRIBUTES: ['var', 'new', 'permissions'],
  THIS: 'this',
  MODULE: 'module',
  ROOT: 'root',
} as const;

export const BuilderType = {
  COMPONENT: 'component',
  NUMBER: 'number',
  BOOLEAN: 'boolean',
  STRING: 'string',
  XML: 'XML',
  /** The type is guessed from the value. */
  EMPTY: '',
} as const;

export const BuilderPrimitiveTypes: readonly string[] = [
  BuilderType.NUMBER,
  BuilderType.BOOLEAN,
  BuilderType.STRING,
  BuilderType.EMPTY,
];

/** Ids of the handlers for build elements. */
export const BuildHandler = {
  CONSTRUCTOR: 'constructor',
  OBJECT: 'object',
  ROOT: 'build',
  FUNCTION: 'function',
  SETTER: 'setter',
  GET_NODE: 'get',
  SET_NODE: 'set',
  PROPERTY: 'property',
  COMPONENT_DATA: 'componentData',
} as const;
