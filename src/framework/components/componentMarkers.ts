import type { QVComponent } from './QVComponent';

declare module '../../core/events/Interfaces' {
  interface Markers {
    /** Configures itself once and draws its changes once per pass. */
    IQVComponent: QVComponent;
    /** Gets its settings from the control style with this name. */
    IStyled: { style: string };
    /** Raises "action", with `ActionData`. */
    IActionElement: { action: string } & Pick<IEventCaller, 'addEvent' | 'removeEvent'>;
    ISkinned: { skin: string };
    /** Shows a text while the pointer is over it. */
    IHinted: { hint: string };
    IAlignHolder: { align: string };
    ILabelElement: { label: string };
    /** Has a text style, or one of its formats: "title.big". */
    IFormated: { format: string };
    /** Shows a label template with parameters. */
    IComplexLabel: {
      labelFormat: string;
      labelParams: readonly unknown[] | null | undefined;
      invalidateComplexLabel(): void;
    };
    /** Rebuilds its texts when asked, for instance after a change of locale. */
    IComplexLabelContainer: { invalidateComplexLabel(): void };
    /**
     * Control that counts as one unit. With `lockChildren`, code that walks through the display tree skips
     * its children. With `lockInteraction`, a press inside it counts as a press on a control.
     */
    IComplexElement: { readonly lockChildren: boolean; readonly lockInteraction: boolean };
  }
}
