/** Pointer events of display objects. */
export const MouseCall = {
  DOWN: 'mouseDown',
  UP: 'mouseUp',
  OVER: 'mouseOver',
  OUT: 'mouseOut',
  /** Press and release on the same object. */
  CLICK: 'mouseClick',
  /** The second and third click of a quick series. Raised after "mouseClick". */
  DOUBLE_CLICK: 'mouseClickDouble',
  /** A long press. */
  CLAMP_CLICK: 'mouseClickClamp',
  WHEEL: 'mouseWheel',
  MOVE: 'mouseMove',
  /** The pointer leaves the canvas. Only the stage raises this event. */
  LEAVE: 'mouseLeave',
  /** Not used yet. */
  PINCH: 'mousePinch',
} as const;
