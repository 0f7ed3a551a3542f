import { AppInfo } from '../../core/environment/AppInfo';

export interface DialogButton {
  /** A label template or a plain text. */
  labelFormat: string;
  action: string;
  /** The Enter key presses the last positive button. */
  positive?: boolean;
  negative?: boolean;
}

/** The settings with which a dialog is opened. Missing ones keep the dialog's defaults. */
export interface Dialog {
  id: string;
  /** A `DialogState` or a `DialogStatePoker`. */
  level?: string;
  /** The darkness of the shade under the dialog, from 0 (none) to 1. */
  modal?: number;
  /** The component that the dialog blocks, instead of the whole page. */
  content?: unknown;
  title?: string;
  closeable?: boolean;
  message?: string;
  /** Returned with the answer, so that the owner knows the question. */
  question?: string;
  buttons?: readonly DialogButton[];
  [field: string]: unknown;
}

/** The default darkness. */
export const SHADE = 0.7;

/** Returns the shade for dialogs that have none on phones. */
export const desktopShade = (): number => (AppInfo.mobile ? 0 : SHADE);

/** Creates a dialog. Fields without a value are omitted. */
export function dialog(id: string, fields: Readonly<Record<string, unknown>> = {}): Dialog {
  return { id, ...Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined)) };
}
