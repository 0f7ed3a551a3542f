declare module '../../core/events/Interfaces' {
  interface Markers {
    /** A control with a text editor. */
    ITextInput: { readonly name: string };
    /** An element that can get the focus. */
    IStageFocus: { focus(): void };
    /** A press on this element doesn't close the keyboard of the inputs with these names. */
    IInputFocusHolder: { readonly inputs: string | readonly string[] | undefined };
  }
}

/** Data of an editor's "complete" event: the keys that were held with Enter. */
export interface CompleteKeys {
  readonly altKey: boolean;
  readonly shiftKey: boolean;
  readonly ctrlKey: boolean;
  readonly commandKey: boolean;
  readonly buttonDown?: boolean;
}
