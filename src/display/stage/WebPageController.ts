/** Controller for web pages between the layers of the stage. */
export interface WebPageController {
  /** The page that is open or loading. */
  readonly active: unknown;
  /** True if a page is completely open. */
  readonly opened: boolean;
  /** True during the animation that opens or closes a page. */
  readonly switching: boolean;
  resize(): void;
}
