/** Names of the renderer's pointer events. */
export const MouseNativeCall = {
  CLICK: 'click',
  POINTERTAP: 'pointertap',
  POINTERDOWN: 'pointerdown',
  POINTERUP: 'pointerup',
  POINTERUPOUTSIDE: 'pointerupoutside',
  POINTEROVER: 'pointerover',
  POINTEROUT: 'pointerout',
  POINTERMOVE: 'pointermove',
  POINTERLEAVE: 'pointerleave',
  MOUSEWHEEL: 'wheel',
} as const;
