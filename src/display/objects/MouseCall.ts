/** The pointer events of the system. */
export const MouseCall = {
  DOWN: 'mouseDown',
  UP: 'mouseUp',
  OVER: 'mouseOver',
  OUT: 'mouseOut',
  /** Press and release on the same object. */
  CLICK: 'mouseClick',
  /** The second and the third tap of a quick series, after their own "mouseClick". */
  DOUBLE_CLICK: 'mouseClickDouble',
  /** A long press. */
  CLAMP_CLICK: 'mouseClickClamp',
  WHEEL: 'mouseWheel',
  MOVE: 'mouseMove',
  /** The pointer leaves the drawing surface; only the stage raises it. */
  LEAVE: 'mouseLeave',
  /** Reserved. */
  PINCH: 'mousePinch',
} as const;
