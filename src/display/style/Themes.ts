/** The themes that resources are stored under. */
export const Themes = {
  /** The common theme; every lookup falls back to it. */
  COMMON: 'com',
  ALL: 'all',
  /** The card atlases: the only theme in which two atlases may declare the same skin. */
  CARDS: 'localCards',
} as const;
