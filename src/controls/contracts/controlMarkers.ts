import type { IEventCaller } from '../../core/events/Interfaces';
import type { BackTarget } from '../../display/input/BackList';

type Listened = Pick<IEventCaller, 'addEvent' | 'removeEvent'>;

/** Counts down; raises "complete" at the end. */
export interface ITimer extends Listened {
  setDelay(...bounds: number[]): void;
  stopDelay(): void;
}

/** What the markers promise that controls of several kinds carry. */
declare module '../../core/events/Interfaces' {
  interface Markers {
    /** Stays in this state, whatever the pointer does, until it is emptied. */
    IPermanentState: { permanentState: string };
    IButton: { enabled: boolean; action: string };
    /** A button with an icon that can be selected. */
    ITButton: Listened & { enabled: boolean; toggle: boolean; selected: boolean; icon: string };
    /** With `toggle` a click flips its selection. */
    IToggle: { toggle: boolean };
    IIconElement: { icon: string };
    ILabel: { label: string; enabled: boolean };
    ITimer: ITimer;
    /** Tells the pages that it opens from which screen, and from what on it, they were reached. */
    IUIReferrerHolder: { uiReferrer: string; uiReferrerContext: string };
    /** Is told by its layer whether it has the focus; raises "focus" and "unfocus" to ask. */
    IFocused: { focused: boolean };
    /** The back gesture closes it. */
    IBackTarget: BackTarget;
  }
}
