/** What the stage asks of the controller that shows web pages between its layers. */
export interface WebPageController {
  /** The page being shown or loaded. */
  readonly active: unknown;
  /** A page is fully open. */
  readonly opened: boolean;
  /** An open or close animation runs. */
  readonly switching: boolean;
  resize(): void;
}
