/** Themes of the resources. */
export const Themes = {
  /** The common theme. It is used if a resource is missing in another theme. */
  COMMON: 'com',
  ALL: 'all',
  /** The theme of the card atlases. Only here, two atlases may contain the same skin. */
  CARDS: 'localCards',
} as const;
