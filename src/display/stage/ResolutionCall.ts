/** Events of the stage. */
export const ResolutionCall = {
  ALIGN: 'rAlign',
  ACTIVITY: 'rActivity',
  CLOSE_OVERLAY: 'closeOverlay',
  RESIZING: 'rResizing',
  ORIENTATION: 'orientation',
  REAL_ORIENTATION: 'realOrientation',
  RESIZE_STOP: 'rResizeStop',
  SCALE: 'rScale',
  FIX_WINDOW_SIZE: 'fixWindowSize',
  RESIZE_START: 'rResizeStart',
  STAGE_RESIZE: 'rStageResize',
  DPI_CHANGED: 'dpiChanged',
  FULL_SCREEN: 'fullScreen',
  ENTER_FRAME: 'enterFrame',
  ADDED_TO_STAGE: 'addedToStage',
  REMOVED_FROM_STAGE: 'removedFromStage',
  REMOVED: 'removed',
  ADDED: 'added',
  VISIBILITY_CHANGE: 'visibilityChange',
  RENDER: 'render',
  AWAIT: 'await',
  FRAME: 'frame',
  ACTIVATE_SOUND: 'activateSound',
} as const;

/**
 * Union of the string values above, so a parameter of this type accepts ResolutionCall.ALIGN or
 * the literal 'rAlign' but no other text. It follows the object by itself, which works only while
 * `as const` keeps the values literal.
 */
export type ResolutionCall = (typeof ResolutionCall)[keyof typeof ResolutionCall];
