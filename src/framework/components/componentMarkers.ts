import type { QVComponent } from './QVComponent';

declare module '../../core/events/Interfaces' {
  interface Markers {
    /** Configures itself once and draws its changes once per pass. */
    IQVComponent: QVComponent;
    /** Finds its settings among the control styles by this name. */
    IStyled: { style: string };
    /** Rebuilds its texts on demand, for example after a change of locale. */
    IComplexLabelContainer: { invalidateComplexLabel(): void };
    /**
     * One unit for those who walk through the display tree: with `lockChildren` they don't descend into it, with
     * `lockInteraction` a press inside it is a press on a control.
     */
    IComplexElement: { readonly lockChildren: boolean; readonly lockInteraction: boolean };
  }
}
