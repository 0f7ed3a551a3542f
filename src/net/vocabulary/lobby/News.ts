/** The types and layouts of news, as the news service names them. */
export const News = {
  type: {
    PLAYERS: 'PLAYERS',
    AFFILIATES: 'AFFILIATES',
    DESKTOP_LOGIN_SCREEN: 'DESKTOP_LOGIN_SCREEN',
    DESKTOP_LOGIN_SCREEN_LIGHT_THEME: 'DESKTOP_LOGIN_SCREEN_LIGHT_THEME',
    DESKTOP_WELCOME_POP_UP: 'DESKTOP_WELCOME_POP_UP',
    DESKTOP_LEAVE_POP_UP: 'DESKTOP_LEAVE_POP_UP',
    MOBILE_WELCOME_POP_UP: 'MOBILE_WELCOME_POP_UP',
    MOBILE_LOGIN_SCREEN: 'MOBILE_LOGIN_SCREEN',
  },
  format: {
    SHORT_FULL_TEXT: 'SHORT_FULL_TEXT',
    TEXT: 'TEXT',
    ICON_TEXT: 'ICON_TEXT',
    BANNER: 'BANNER',
    ORIENTED_BANNER: 'ORIENTED_BANNER',
  },
} as const;

/**
 * Built from the keys, not the values. This works because each key equals its value, so a new
 * entry must keep the two the same.
 */
export type NewsType = keyof typeof News.type;
/**
 * Also a union of keys, so the same rule holds for the entries of format.
 */
export type NewsFormat = keyof typeof News.format;
