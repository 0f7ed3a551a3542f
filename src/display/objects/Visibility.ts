/** The sources that can hide a display object, each without knowing of the others. */
export const Visibility = {
  /** The object's own `visible`. */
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
