import { AppInfo } from '../../core/environment/AppInfo';

export interface DialogButton {
  /** A label template or a finished text. */
  labelFormat: string;
  action: string;
  /** Enter presses the last positive one. */
  positive?: boolean;
  negative?: boolean;
}

/** What a dialog is opened with. What is left out stays as the dialog has it. */
export interface Dialog {
  id: string;
  /** A `DialogState` or a `DialogStatePoker`. */
  level?: string;
  /** How dark the shade under the dialog is, from 0 for none to 1. */
  modal?: number;
  /** The component that the dialog blocks instead of the whole page. */
  content?: unknown;
  title?: string;
  closeable?: boolean;
  message?: string;
  /** Comes back with the answer, so that the owner knows what was asked. */
  question?: string;
  buttons?: readonly DialogButton[];
  [field: string]: unknown;
}

/** The usual shade. */
export const SHADE = 0.7;

/** Phones show these dialogs without a shade. */
export const desktopShade = (): number => (AppInfo.mobile ? 0 : SHADE);

/** A dialog with those fields that have a value. */
export function dialog(id: string, fields: Readonly<Record<string, unknown>> = {}): Dialog {
  return { id, ...Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined)) };
}
