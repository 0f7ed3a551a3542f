import { PokerSeatMobile } from './PokerSeatMobile';

/** What configurations make by name. */
export const seatClasses = { PokerSeatMobile };
