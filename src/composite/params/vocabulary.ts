// The words of component descriptions; docs/components.md explains them.

export const CompositeStructure = {
  FORMATS: 'formats',
  STYLES: 'styles',
  DATA: 'data',
  PARAMS: 'params',
  BUILD: 'build',
  LAYOUT: 'layout',
} as const;

/** Paths to attributes and children. */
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

/** An element of any other name is the component of that id. */
export const CompositeElement = {
  IMAGE: 'Image',
  SHAPE: 'Shape',
  TEXT: 'Text',
  EDITOR: 'Editor',
  COLLECTION: 'Collection',
  CLASS: 'Class',
  COMPONENT: 'Component',
} as const;

/** What begins a value that a param is bound to, by the type of the data entry that yields it. */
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

/** Begins a reference to a param. */
export const CompositeLocalVar = '$';
/** Begins a reference into the item of a collection. */
export const CompositeSpecificVar = '#';

export const CompositeSimpleTypes: readonly string[] = ['number', 'string', 'boolean'];

/** Declared types by name. */
export type TypeTable = Readonly<Record<string, string>>;

/** What every component takes without declaring it. */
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

/** The component reads these itself. */
export const EXCLUDED_OWNER_PARAMS: readonly string[] = ['theme', 'style', 'name', 'dataRoot', 'permissions'];

export const typeIn = (table: TypeTable | undefined, key: string): string | undefined =>
  table && Object.hasOwn(table, key) ? table[key] : undefined;

/** Names the values of a record that may have come from outside: they are never bindings, references or templates. */
export const PLAIN = Symbol('plain values');

/** What a component or an element is made with. */
export type ConstructionData = Record<string, unknown> & { [PLAIN]?: ReadonlySet<string> };

/** A copy of the record in which no value is a binding. */
export const asPlainData = (record: object | null | undefined): ConstructionData => ({
  ...record,
  [PLAIN]: new Set(Object.keys(record ?? {})),
});
