import { CollapseScroller } from './CollapseScroller';
import { ScrollableContent } from './ScrollableContent';
import { Scroller } from './Scroller';
import { ScrollerMobile } from './ScrollerMobile';
import { StickyContent } from './StickyContent';
import { StickyScrollerMobile } from './StickyScrollerMobile';

/** What configurations make by name. */
export const scrollingClasses = {
  CollapseScroller,
  ScrollableContent,
  Scroller,
  ScrollerMobile,
  StickyContent,
  StickyScrollerMobile,
};
