/** The screens with quick seats. The server sends the blocks for one of them. */
export const QuickSeatCategories = {
  MOBILE_HOME_SCREEN: 'Mobile: Home screen',
  DESKTOP_HOME_SCREEN: 'Desktop: Home screen',
} as const;

export type QuickSeatCategories = (typeof QuickSeatCategories)[keyof typeof QuickSeatCategories];
