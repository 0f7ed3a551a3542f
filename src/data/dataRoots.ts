/** The characters that name a root at the start of a data path. */
export const RootIdentifiers = {
  PERMISSION: '#',
  /** No root: the top of the tree. Only passed in by code, never a marker inside a path. */
  LOCAL: '-',
  GLOBAL: '*',
  COMPONENT: '~',
  NETWORK: '$',
  NONE: '',
} as const;

/** The identifiers that are recognised as markers of a path. */
export const DataServiceRootIdentifiers = [
  RootIdentifiers.PERMISSION,
  RootIdentifiers.GLOBAL,
  RootIdentifiers.COMPONENT,
  RootIdentifiers.NETWORK,
] as const;

/** Closes an identifier. */
export const DataServiceVar = '$';
export const DataServiceSeparator = '.';
export const DataRootGlobal = 'global';
export const DataRootPermission = 'permission';

/** Prefixes for writing global paths and permission paths. */
export const DataRoot = { GLOBAL: '*$', PERMISSION: '#$' } as const;
