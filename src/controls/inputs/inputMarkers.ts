declare module '../../core/events/Interfaces' {
  interface Markers {
    /** A control around a text editor. */
    ITextInput: { readonly name: string };
    /** Takes the keyboard when asked. */
    IStageFocus: { focus(): void };
    /** A press on it leaves the keyboard with the inputs of these names. */
    IInputFocusHolder: { readonly inputs: string | readonly string[] | undefined };
  }
}

/** What "complete" of an editor tells of the Enter key. */
export interface CompleteKeys {
  readonly altKey: boolean;
  readonly shiftKey: boolean;
  readonly ctrlKey: boolean;
  readonly commandKey: boolean;
  readonly buttonDown?: boolean;
}
