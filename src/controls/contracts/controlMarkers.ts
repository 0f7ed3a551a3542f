import type { IEventCaller } from '../../core/events/Interfaces';
import type { BackTarget } from '../../display/input/BackList';

type Listened = Pick<IEventCaller, 'addEvent' | 'removeEvent'>;

/** Countdown. Raises "complete" at the end. */
export interface ITimer extends Listened {
  setDelay(...bounds: number[]): void;
  stopDelay(): void;
}

/** Markers that controls of several kinds have. */
declare module '../../core/events/Interfaces' {
  interface Markers {
    /** If not empty, the control stays in this state and ignores the pointer. */
    IPermanentState: { permanentState: string };
    IButton: { enabled: boolean; action: string };
    /** A button with an icon that can be selected. */
    ITButton: Listened & { enabled: boolean; toggle: boolean; selected: boolean; icon: string };
    /** If `toggle` is true, a click changes the selection. */
    IToggle: { toggle: boolean };
    IIconElement: { icon: string };
    ILabel: { label: string; enabled: boolean };
    ITimer: ITimer;
    /**
     * Has the screen and the part of it from which the player opens other pages. The control passes both on
     * to those pages.
     */
    IUIReferrerHolder: { uiReferrer: string; uiReferrerContext: string };
    /** The layer sets `focused`. The element raises "focus" and "unfocus" to request a change. */
    IFocused: { focused: boolean };
    /** The back gesture closes this element. */
    IBackTarget: BackTarget;
  }
}
