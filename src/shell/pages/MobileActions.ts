/** What pages ask of the client, beside another page. */
export const MobileActions = { EXIT: 'Exit', BACK: 'Back', LOGOUT: 'Logout' } as const;

export type MobileActions = (typeof MobileActions)[keyof typeof MobileActions];
