import type { IEventCaller } from '../core/events/Interfaces';
import type { ISystemScreen } from '../shell/pages/IApplication';

/** The side menu as its sub-screens know it. They raise "switch" on it to ask for another page. */
export interface IMenu
  extends Pick<ISystemScreen, 'show' | 'hide' | 'theme'>, Pick<IEventCaller, 'callEvent'> {
  /** Lays the shown sub-screen out again; for after its lists have changed. */
  fixInteractivity(): void;
}
