import { Scroller } from './Scroller';
import { ScrollerMobile } from './ScrollerMobile';

/** What configurations make by name. */
export const scrollingClasses = { Scroller, ScrollerMobile };
