/** The ways to open a page of the operator. */
export const PopupWindowType = {
  IFRAME: 'iframe',
  IN_APP: 'inApp',
  NATIVE_VIEW: 'nativeView',
} as const;

export type PopupWindowType = (typeof PopupWindowType)[keyof typeof PopupWindowType];
