/** The targets of internal links, which follow after "/go/". */
export const PokerInternalLinks = {
  DEPOSIT: 'deposit',
  PROMOCODE: 'promocode',
  REGISTER: 'register',
  CONTEST: 'contest',
  JACKPOT: 'jackpot',
  CASINOGAME: 'casino-game',
  TABLE: 'table',
  BOOST: 'boost',
  PVTTABLE: 'pvttable',
  TOURNAMENT: 'tournament',
  WINDFALL: 'windfall',
  OPTIONS: 'options',
  THEMES: 'themes',
  PROFILE: 'profile',
  MYLIMITS: 'mylimits',
} as const;

/** The links that wait until the player has logged in. */
export const INTERNAL_LINKS_AUTHORIZED: readonly string[] = Object.values(PokerInternalLinks).filter(
  id => id !== PokerInternalLinks.REGISTER,
);
