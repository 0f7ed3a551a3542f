/** Shared names for everything that shows cards. */
export const CardConstants = {
  /** The value of a card whose face is unknown. */
  BACK: 'xx',

  THEME_MOVE: 'move',
  THEME_CLASSIC: 'classic',
  THEMES: ['move', 'classic'],

  SIZE_MICRO: 'Micro',
  SIZE_SMALL: 'Small',
  SIZE_MINI: 'Mini',
  SIZE_MEDIUM: 'Medium',
  SIZE_NORMAL: 'Normal',
  SIZE_BIG: 'Big',
  SIZE_ULTRA: 'Ultra',
  SIZE_PUPER: 'Puper',
  SIZE_SCALED_PUPER: 'ScaledPuper',
  SIZE_GIANT: 'Giant',
  SIZE_MEGA: 'Mega',
  SIZES: [
    'Micro',
    'Small',
    'Mini',
    'Medium',
    'Normal',
    'Big',
    'Ultra',
    'ScaledPuper',
    'Puper',
    'Giant',
    'Mega',
  ],

  STATE_WIN: 'win',
  STATE_OVER: 'over',
  STATE_SELECTED_SHADOW: 'selectedShadow',
  /** The player has picked up the card to place it. */
  STATE_SELECTED_3D: 'selected3D',
  /** The player may select the card. */
  STATE_ENABLE: 'enable',
  STATE_ENABLED: 'enabled',
  STATE_DISABLE: 'disable',
  STATE_LOCKED: 'locked',
  STATE_HIDEN: 'hiden',
  /** Face down, although the value is known. */
  STATE_BACK: 'back',
  STATE_FOLDED: 'folded',
  STATE_BURN: 'burn',

  /** Prefixes of card values, and the drawing mode for each. */
  PREFIX_MODES: { joker0: 'joker', joker1: 'joker', seka: '9c' },
  JOKER: 'joker',
  JOKER_VALUE: 'jokerValue',
  SEKA: 'seka',
  SEKA_VALUE: 'seka9c',
  CS_TEXTURE_TYPE_BASE: 'Base',
} as const;
