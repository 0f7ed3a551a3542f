/** The names in a player's statistics panel. */
export const HudStyles = {
  LUCK: 'Luck',
  GAME_STYLE: 'GameStyle',
  AGGRESSION: 'Aggression',
} as const;

export type HudStyle = (typeof HudStyles)[keyof typeof HudStyles];

/** The keys of a player's statistics. */
export const HudStats = {
  AFQ: 'AFQ',
  PFR: 'PFR',
  WON: 'WON',
  VPIP: 'VPIP',
  HANDS: 'HANDS',
  THREE_BET_PF: '3BETPF',
  RAKED_HANDS: 'RAKED_HANDS',
  BUYIN: 'BUYIN',
} as const;

export type HudStat = (typeof HudStats)[keyof typeof HudStats];

/** The styles of play. */
export const HudGameStyles = {
  NIT: 'GameStyleNit',
  ROCK: 'GameStyleRock',
  SHARK: 'GameStyleShark',
  AUTOCALLER: 'GameStyleAutocaller',
  MANIAC: 'GameStyleManiac',
} as const;

export type HudGameStyle = (typeof HudGameStyles)[keyof typeof HudGameStyles];

/** The levels of aggression. */
export const HudAggressions = {
  LOW: 'AggressionLow',
  NORMAL: 'AggressionNormal',
  HIGH: 'AggressionHigh',
} as const;

export type HudAggression = (typeof HudAggressions)[keyof typeof HudAggressions];

/** The levels of luck. */
export const HudLucks = {
  LUCKY: 'LuckLucky',
  NEUTRAL: 'LuckNeutral',
  UNLUCKY: 'LuckUnlucky',
} as const;

export type HudLuck = (typeof HudLucks)[keyof typeof HudLucks];

// The server identifies them by number. Its configuration lists them in the same order.
export const GameStyles: readonly HudGameStyle[] = [
  HudGameStyles.NIT,
  HudGameStyles.ROCK,
  HudGameStyles.SHARK,
  HudGameStyles.AUTOCALLER,
  HudGameStyles.MANIAC,
];
export const Aggressions: readonly HudAggression[] = [
  HudAggressions.LOW,
  HudAggressions.NORMAL,
  HudAggressions.HIGH,
];
export const Lucks: readonly HudLuck[] = [HudLucks.LUCKY, HudLucks.NEUTRAL, HudLucks.UNLUCKY];
