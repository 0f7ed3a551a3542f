/**
 * Gives the page ids as values and as a union type.
 */
export const MobilePages = { LOBBY: 'Lobby', LOGIN: 'Login', TABLES: 'Tables' } as const;

export type MobilePages = (typeof MobilePages)[keyof typeof MobilePages];
