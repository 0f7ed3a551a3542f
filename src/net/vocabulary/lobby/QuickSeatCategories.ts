/** Where quick seats are shown; the server sends the blocks of one place. */
export const QuickSeatCategories = {
  MOBILE_HOME_SCREEN: 'Mobile: Home screen',
  DESKTOP_HOME_SCREEN: 'Desktop: Home screen',
} as const;

export type QuickSeatCategories = (typeof QuickSeatCategories)[keyof typeof QuickSeatCategories];
