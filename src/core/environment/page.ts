/** Globals of a page that may be missing in Node, in workers or on older devices. */
export interface PageGlobals {
  readonly location?: Location;
  readonly navigator?: Partial<Navigator> & { readonly standalone?: boolean };
  readonly screen?: Partial<Screen>;
  readonly document?: Document;
  readonly opener?: Window | null;
  readonly orientation?: number;
  readonly devicePixelRatio?: number;
  readonly innerHeight?: number;
  readonly innerWidth?: number;
  readonly matchMedia?: (query: string) => MediaQueryList;
  readonly localStorage?: Storage;
  readonly Container3D?: unknown;
  readonly Desktop3D?: unknown;
  /** Parameters that the debug page sets instead of those in the page address. */
  readonly debugParams?: Record<string, unknown>;
}

export const page = globalThis as PageGlobals;
