/**
 * Requests of pages that don't lead to another page. After `GIVE_UP` on a lost connection, a player who is
 * still in games must confirm.
 */
export const MobileActions = { EXIT: 'Exit', BACK: 'Back', LOGOUT: 'Logout', GIVE_UP: 'GiveUp' } as const;

export type MobileActions = (typeof MobileActions)[keyof typeof MobileActions];
