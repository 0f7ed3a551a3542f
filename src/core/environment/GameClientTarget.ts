/** Client target that is sent to the login and profile services. */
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
