/** Client type that is sent to the game servers. */
export const GameClientType = {
  WIN: 'html5win',
  MAC: 'mac',
  ANDROID: 'android',
  IOS: 'ios',
  HTML5_DESKTOP: 'html5desktop',
  HTML5_MOBILE: 'html5mobile',
  HTML5_CASINO: 'html5casino',
} as const;

export type GameClientType = (typeof GameClientType)[keyof typeof GameClientType];
