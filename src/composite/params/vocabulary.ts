// Names in component descriptions. See docs/components.md.

export const CompositeStructure = {
  FORMATS: 'formats',
  STYLES: 'styles',
  DATA: 'data',
  PARAMS: 'params',
  BUILD: 'build',
  LAYOUT: 'layout',
} as const;

/** Paths of attributes and child elements. */
export const CompositeKeys = {
  ID: '@id',
  NAME: '@name',
  TYPE: '@type',
  VALUE: '@value',
  DEFAULT: '@default',
  PROPERTY: '@property',
  OPTIONAL: '@optional',
  MODIFY: 'modify',
  METHOD: '@method',
  PERMISSIONS: '@permissions',
  CONTAINER: '@container',
  WRITE: '@write...',
  EMPTY: '@empty',
  REQUIRED: '@required',
  REDIRECT: '@redirect',
  SWITCHER: '@switcher',
} as const;

/** Any other element name is the id of a component. */
export const CompositeElement = {
  IMAGE: 'Image',
  SHAPE: 'Shape',
  TEXT: 'Text',
  EDITOR: 'Editor',
  COLLECTION: 'Collection',
  CLASS: 'Class',
  COMPONENT: 'Component',
} as const;

/** Prefixes of bound values, by the type of the data entry. */
export const CompositeDataPrefix = {
  source: '#s->',
  condition: '#c->',
  label: '#l->',
  method: '#m->',
  setting: '#st->',
} as const;
export type BindingKind = keyof typeof CompositeDataPrefix;

const BINDING_KINDS = Object.keys(CompositeDataPrefix) as BindingKind[];

export function readBinding(value: unknown): { kind: BindingKind; source: string } | undefined {
  if (typeof value !== 'string' || !value.startsWith('#')) return undefined;
  const kind = BINDING_KINDS.find(kind => value.startsWith(CompositeDataPrefix[kind]));
  return kind && { kind, source: value.slice(CompositeDataPrefix[kind].length) };
}

/** Prefix of a reference to a param. */
export const CompositeLocalVar = '$';
/** Prefix of a reference to a field in the item of a collection. */
export const CompositeSpecificVar = '#';

export const CompositeSimpleTypes: readonly string[] = ['number', 'string', 'boolean'];

/** Types by name. */
export type TypeTable = Readonly<Record<string, string>>;

/** Params that each component has without defining them. */
export const TYPES_BUILT_IN: TypeTable = {
  minWidth: 'number',
  minHeight: 'number',
  maxWidth: 'number',
  maxHeight: 'number',
  isAutoSize: 'boolean',
  blendMode: 'string',
  visible: 'boolean',
  alpha: 'number',
  x: 'number',
  y: 'number',
  width: 'number',
  height: 'number',
  rotation: 'number',
  angle: 'number',
  scaleX: 'number',
  scaleY: 'number',
  anchorX: 'number',
  anchorY: 'number',
  clickable: 'boolean',
  dataVisible: 'string',
};

export const PRIORITY_TYPES: TypeTable = {
  name: 'string',
  theme: 'string',
  dataLabel: 'string',
  state: 'string',
  ...TYPES_BUILT_IN,
};

/** Attributes that the component handles itself. */
export const EXCLUDED_OWNER_PARAMS: readonly string[] = ['theme', 'style', 'name', 'dataRoot', 'permissions'];

export const typeIn = (table: TypeTable | undefined, key: string): string | undefined =>
  table && Object.hasOwn(table, key) ? table[key] : undefined;

/**
 * Key for the names of values that may come from outside. These values are never treated as bindings,
 * references or templates.
 */
export const PLAIN = Symbol('plain values');

/** Data for creating a component or an element. */
export type ConstructionData = Record<string, unknown> & { [PLAIN]?: ReadonlySet<string> };

/** Returns a copy of the data in which no value is treated as a binding. */
export const asPlainData = (record: object | null | undefined): ConstructionData => ({
  ...record,
  [PLAIN]: new Set(Object.keys(record ?? {})),
});
