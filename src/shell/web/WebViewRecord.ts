/** How a web page comes and goes. */
export const WebViewSwitch = {
  INSTANTLY: 'instantly',
  FADE: 'fade',
  SLIDE: 'slide',
  FRONT: 'front',
  BACK: 'back',
  /** It loads out of sight, and waits to be opened. */
  MANUAL: 'manual',
} as const;

export type WebViewSwitch = (typeof WebViewSwitch)[keyof typeof WebViewSwitch];

/** The button that lies over a web page. */
export const WebViewOverlay = { NONE: 'none', BACK: 'back', CLOSE: 'close', SKIP: 'skip' } as const;

export type WebViewOverlay = (typeof WebViewOverlay)[keyof typeof WebViewOverlay];

export interface WebViewRecord {
  url: string;
  overlay?: WebViewOverlay;
  animation?: WebViewSwitch;
  /** How it goes, unless told otherwise. */
  close?: WebViewSwitch;
  /** Handed back when the show time is over. */
  action?: string;
  showTime?: number;
}
