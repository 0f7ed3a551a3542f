/** Sources that can hide a display object. They are independent of each other. */
export const Visibility = {
  /** The object's own `visible` property. */
  CORE: 'core',
  DATA: 'data',
  LAYOUT: 'layout',
  STATE: 'state',
  VALUE: 'value',
  SETTING: 'setting',
  PLAYER: 'player',
  TABLE: 'table',
  GAME: 'game',
  ANIMATION: 'animation',
} as const;
