// Interfaces of the optional elements of a table, as the controller uses them.
import type { Container } from 'pixi.js';
import type { IEventCaller } from '../../core/events/Interfaces';
import type { VisibilityController } from '../../display/objects/VisibilityController';

/** An element that raises events and that several sources can hide. */
export interface Widget extends Pick<IEventCaller, 'addEvent' | 'removeEvent'> {
  enabled: boolean;
  readonly visibility: VisibilityController;
}

export interface Panel extends Widget {
  readonly opened: boolean;
  show(): void;
  hide(): void;
}

export interface SettingsPanel extends Panel {
  setSource(key: string, value: unknown): void;
}

export interface ChatPanel extends Panel {
  lockToBottom: boolean;
  inputError(message: string | undefined): void;
  updateSettings(): void;
}

/**
 * Does not extend Widget, so the controller can neither listen to this element nor use its
 * visibility through this type.
 */
export interface SessionOptionsPanel {
  refreshSessionOptions(): void;
}

export interface NotePanel {
  readonly uuid: string;
  readonly count: number;
  readonly icon: string;
  readonly note: string;
  update(): void;
}

/**
 * Besides being a widget this is a pixi Container, so it can be placed directly in the display
 * tree. It has open instead of show and no opened flag, and therefore does not satisfy Panel.
 */
export type HudPanel = Container &
  Widget & {
    /** -1 if hidden. */
    seatIndex: number;
    open(): void;
    hide(instantly?: boolean): void;
  };

export interface NotificationPanel extends Widget {
  readonly notificationsCount: number;
  maxNotificationsCount: number;
  position: unknown;
  showNotification(
    id: string,
    state: string,
    priority: number,
    message: string,
    time: number,
    applyAction: string,
    cancelAction: string,
    notificationData: unknown,
  ): void;
  hideNotification(id: string): void;
}

export interface TimeBankButton extends Widget {
  setTimeLabel(seconds: number): void;
  /**
   * The caller passes the current time along with the start time, so an implementation needs no
   * clock of its own to work out what has elapsed.
   */
  startTimeBank(time: number, startTime: number, currentTime: number): void;
  stop(): void;
}

export interface BonusesButton extends Widget {
  playAnimation?(animation: { globalState: string; type: string }): void;
}

/**
 * Merges INotePanel into the existing Markers interface. This affects types only and adds nothing
 * at run time.
 */
declare module '../../core/events/Interfaces' {
  interface Markers {
    INotePanel: NotePanel;
  }
}
