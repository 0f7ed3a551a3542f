/** The display times of toasts, in milliseconds. */
export const TIME_SHORT = 3000;
/** For events in a hand. */
export const TIME_HAND = 3500;
export const TIME_LONG = 6000;
export const TIME_MAJOR = 12_000;
/** Until the toast is hidden. */
export const STAYS = 0;
