/** The title bar of a dialog. A plain label may stand in its place; that only shows the title. */
export interface IDialogHeader {
  label: string;
  state: string;
  focused: boolean;
  minimize: boolean;
  maximize: boolean;
  minimizable: boolean;
  maximizable: boolean;
  closeable: boolean;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    IDialogHeader: IDialogHeader;
  }
}
