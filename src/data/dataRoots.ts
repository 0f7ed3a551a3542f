/** Characters at the start of a data path that name its root. */
export const RootIdentifiers = {
  PERMISSION: '#',
  /** Top of the tree, without a root. Only the code passes it. It is never a marker inside a path. */
  LOCAL: '-',
  GLOBAL: '*',
  COMPONENT: '~',
  NETWORK: '$',
  NONE: '',
} as const;

/** Identifiers that can be used as markers in a path. */
export const DataServiceRootIdentifiers = [
  RootIdentifiers.PERMISSION,
  RootIdentifiers.GLOBAL,
  RootIdentifiers.COMPONENT,
  RootIdentifiers.NETWORK,
] as const;

/** Ends an identifier. */
export const DataServiceVar = '$';
export const DataServiceSeparator = '.';
export const DataRootGlobal = 'global';
export const DataRootPermission = 'permission';

/** Prefixes for writing global paths and permission paths. */
export const DataRoot = { GLOBAL: '*$', PERMISSION: '#$' } as const;
