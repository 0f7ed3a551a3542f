/** Title bar of a dialog. It can be replaced by a plain label, which only shows the title. */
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
