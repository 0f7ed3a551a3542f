import { CollapseScroller } from './CollapseScroller';
import { ScrollableContent } from './ScrollableContent';
import { Scroller } from './Scroller';
import { ScrollerMobile } from './ScrollerMobile';
import { StickyContent } from './StickyContent';
import { StickyScrollerMobile } from './StickyScrollerMobile';

/** Classes that configurations create by name. */
export const scrollingClasses = {
  CollapseScroller,
  ScrollableContent,
  Scroller,
  ScrollerMobile,
  StickyContent,
  StickyScrollerMobile,
};
