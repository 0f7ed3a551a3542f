import { AppInfo } from '../../core/environment/AppInfo';
import type { IScroller } from '../contracts/scrollMarkers';
import { Scroller } from './Scroller';
import { ScrollerMobile } from './ScrollerMobile';

/** Creates the scroller for the current type of client. */
export const createScroller = (): IScroller => (AppInfo.desktop ? new Scroller() : new ScrollerMobile());
