import { AppInfo } from '../../core/environment/AppInfo';
import type { IScroller } from '../contracts/scrollMarkers';
import { Scroller } from './Scroller';
import { ScrollerMobile } from './ScrollerMobile';

/** The scroller of this client type. */
export const createScroller = (): IScroller => (AppInfo.desktop ? new Scroller() : new ScrollerMobile());
