import type { IEventCaller } from '../core/events/Interfaces';
import type { ISystemScreen } from '../shell/pages/IApplication';

/** The side menu, as its sub-screens see it. To open another page, they raise "switch" on it. */
export interface IMenu
  extends Pick<ISystemScreen, 'show' | 'hide' | 'theme'>, Pick<IEventCaller, 'callEvent'> {
  /** Updates the layout of the shown sub-screen. Call this after its lists have changed. */
  fixInteractivity(): void;
}
