import type { Container } from 'pixi.js';
import type { DataSprite } from '../../display/binding/DataSprite';

/** Data for opening a dialog: the fields that every dialog has, and its own. */
export interface OpenRecord {
  id?: string;
  title?: string;
  level?: string;
  /** Alpha of the shade under the dialog, from 0 (none) to 1. */
  modal?: number;
  closeable?: boolean;
  /** Container for the dialog, used instead of the layer. */
  content?: unknown;
  [field: string]: unknown;
}

/** Data of the "message" event, which asks the layer to show a toast. */
export interface ToastRequest {
  id?: string;
  state: string;
  message: string;
  time?: number;
  action?: string;
}

/** The properties of a dialog that an animation uses. */
export type AnimatedWindow = Pick<
  Container,
  'name' | 'x' | 'y' | 'width' | 'height' | 'alpha' | 'visible'
> & {
  scaleX: number;
  scaleY: number;
};

/** Animation for opening and closing dialogs. One object serves many dialogs, and identifies them by name. */
export interface IDialogAnimation {
  open(dialog: AnimatedWindow, complete?: () => void): void;
  close(dialog: AnimatedWindow, complete?: () => void): void;
  /** Stops an animation where it is, without calling `complete`. */
  stop(name: string): void;
}

/**
 * Common interface of both kinds of dialogs, for the layer. Both raise "open" and "focus" within `open`, then
 * "opened", "action", "message", "unfocus" and "close".
 */
export interface IDialog extends DataSprite {
  readonly id: string;
  readonly modal: number;
  /** True from the start of the opening to the start of the closing. */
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
    /** A `Dialog` or a `CompositeDialog`. */
    IDialog: IDialog;
    IDialogAnimation: IDialogAnimation;
  }
}
