/** Animation that shows or hides a web page. */
export const WebViewSwitch = {
  INSTANTLY: 'instantly',
  FADE: 'fade',
  SLIDE: 'slide',
  FRONT: 'front',
  BACK: 'back',
  /** The page loads while it is hidden, and waits for `open`. */
  MANUAL: 'manual',
} as const;

export type WebViewSwitch = (typeof WebViewSwitch)[keyof typeof WebViewSwitch];

/** Type of the button over a web page. */
export const WebViewOverlay = { NONE: 'none', BACK: 'back', CLOSE: 'close', SKIP: 'skip' } as const;

export type WebViewOverlay = (typeof WebViewOverlay)[keyof typeof WebViewOverlay];

export interface WebViewRecord {
  url: string;
  overlay?: WebViewOverlay;
  animation?: WebViewSwitch;
  /** Default animation for closing the page. */
  close?: WebViewSwitch;
  /** Sent with the event at the end of the show time. */
  action?: string;
  showTime?: number;
}
