import type { QVComponent } from './QVComponent';

declare module '../../core/events/Interfaces' {
  interface Markers {
    /** Configures itself once and draws its changes once per pass. */
    IQVComponent: QVComponent;
    /** Finds its settings among the control styles by this name. */
    IStyled: { style: string };
    /** Raises "action", with `ActionData`. */
    IActionElement: { action: string } & Pick<IEventCaller, 'addEvent' | 'removeEvent'>;
    ISkinned: { skin: string };
    /** Shows a text while the pointer rests on it. */
    IHinted: { hint: string };
    IAlignHolder: { align: string };
    ILabelElement: { label: string };
    /** Takes the name of a text style, or of one of its formats: "title.big". */
    IFormated: { format: string };
    /** Shows a label template with parameters. */
    IComplexLabel: {
      labelFormat: string;
      labelParams: readonly unknown[] | null | undefined;
      invalidateComplexLabel(): void;
    };
    /** Rebuilds its texts on demand, for example after a change of locale. */
    IComplexLabelContainer: { invalidateComplexLabel(): void };
    /**
     * One unit for those who walk through the display tree: with `lockChildren` they don't descend into it, with
     * `lockInteraction` a press inside it is a press on a control.
     */
    IComplexElement: { readonly lockChildren: boolean; readonly lockInteraction: boolean };
  }
}
