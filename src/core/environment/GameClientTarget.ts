/** The client target that the login and profile services are told. */
export const GameClientTarget = {
  DESKTOP: 'html5desktop',
  MOBILE: 'html5mobile',
  IOS: 'html5ios',
  ANDROID: 'html5android',
  MAC: 'html5mac',
  WIN: 'html5win',
  CASINO: 'html5casino',
} as const;

export type GameClientTarget = (typeof GameClientTarget)[keyof typeof GameClientTarget];
