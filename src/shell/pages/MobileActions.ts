/** What pages ask of the client, beside another page. Who gives up on a lost line is asked first while he is in games. */
export const MobileActions = { EXIT: 'Exit', BACK: 'Back', LOGOUT: 'Logout', GIVE_UP: 'GiveUp' } as const;

export type MobileActions = (typeof MobileActions)[keyof typeof MobileActions];
