/** How a page of the operator opens. */
export const PopupWindowType = {
  IFRAME: 'iframe',
  IN_APP: 'inApp',
  NATIVE_VIEW: 'nativeView',
} as const;

export type PopupWindowType = (typeof PopupWindowType)[keyof typeof PopupWindowType];
