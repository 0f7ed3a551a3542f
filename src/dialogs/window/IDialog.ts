import type { Container } from 'pixi.js';
import type { DataSprite } from '../../display/binding/DataSprite';

/** What a dialog is opened with: the few fields that every dialog knows, and its own. */
export interface OpenRecord {
  id?: string;
  title?: string;
  level?: string;
  /** How dark the shade under the dialog is, from 0 for none to 1. */
  modal?: number;
  closeable?: boolean;
  /** The container that takes the dialog instead of the layer. */
  content?: unknown;
  [field: string]: unknown;
}

/** What a dialog raises with "message" to have its layer show a toast. */
export interface ToastRequest {
  id?: string;
  state: string;
  message: string;
  time?: number;
  action?: string;
}

/** What an animation moves. */
export type AnimatedWindow = Pick<
  Container,
  'name' | 'x' | 'y' | 'width' | 'height' | 'alpha' | 'visible'
> & {
  scaleX: number;
  scaleY: number;
};

/** Plays the coming and going of dialogs; one object serves many, and tells them apart by name. */
export interface IDialogAnimation {
  open(dialog: AnimatedWindow, complete?: () => void): void;
  close(dialog: AnimatedWindow, complete?: () => void): void;
  /** Ends a run where it is; nobody hears of it. */
  stop(name: string): void;
}

/**
 * What class dialogs and composite dialogs offer the layer. Both raise "open" and "focus" within `open`, then "opened",
 * "action", "message", "unfocus" and "close".
 */
export interface IDialog extends DataSprite {
  readonly id: string;
  readonly modal: number;
  /** From the start of an opening to the start of the closing. */
  readonly opened: boolean;
  readonly alwaysOnTop?: boolean;
  variation: string;
  theme: string;
  focused: boolean;
  animation: IDialogAnimation | undefined;
  open(record: OpenRecord, instantly?: boolean, offsetX?: number, offsetY?: number): unknown;
  close(instantly?: boolean): void;
  externalResize(): void;
  invalidateComplexLabel(): void;
  dialogAction(data: unknown): void;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    /** A dialog of either kind. */
    IDialog: IDialog;
    IDialogAnimation: IDialogAnimation;
  }
}
