/** The document events that the client and the phone container exchange, and the time trace that they share. */
export const ContainerCall = {
  TT_MOBILE: 'mobile',
  NATIVE_DEVICE_READY: 'deviceready',
  NATIVE_RESUME: 'resume',
  NATIVE_PAUSE: 'pause',
  NATIVE_BACK: 'backbutton',
  KEYBOARD_DID_SHOW: 'keyboardDidShow',
  KEYBOARD_DID_HIDE: 'keyboardDidHide',
  KEYBOARD_WILL_SHOW: 'keyboardWillShow',
  KEYBOARD_WILL_HIDE: 'keyboardWillHide',
  ORIENTATION_CHANGE: 'orientationchange',
  /** The container may take its splash screen away. */
  APP_READY: 'appready',
  REMOVE_STATUS_BAR: 'removeStatusBar',
} as const;
