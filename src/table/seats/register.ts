import { PokerSeatMobile } from './PokerSeatMobile';

/** Classes that configurations create by name. */
export const seatClasses = { PokerSeatMobile };
