/**
 * Document events that the client and the phone container send each other, and the id of their shared time
 * trace.
 */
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
  /** Tells the container to hide its splash screen. */
  APP_READY: 'appready',
  REMOVE_STATUS_BAR: 'removeStatusBar',
} as const;
