/**
 * Names the modes of a server and derives their union type.
 */
export const ServerModes = {
  REAL: 'REAL',
  TEST: 'TEST',
  DEVELOPING: 'DEVELOPING',
  SERVICE_MODE: 'SERVICE_MODE',
} as const;

export type ServerModes = (typeof ServerModes)[keyof typeof ServerModes];
