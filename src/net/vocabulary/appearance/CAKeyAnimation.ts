/** The animations that come from the server's appearance configuration. */
export const CAKeyAnimation = {
  BOMB_POT: 'bombPot',
  BUSTED_KO: 'bustedKo',
  BUSTED_NON_KO: 'bustedNonKo',
} as const;

export type CAKeyAnimation = (typeof CAKeyAnimation)[keyof typeof CAKeyAnimation];
