/** Visual states of buttons. Each state also exists for a selected button. */
export const ButtonState = {
  UP: 'up',
  OVER: 'over',
  DOWN: 'down',
  DISABLED: 'disabled',
  SELECTED: 'selected',
  SELECTED_UP: 'selectedUp',
  SELECTED_OVER: 'selectedOver',
  SELECTED_DOWN: 'selectedDown',
  SELECTED_DISABLED: 'selectedDisabled',
} as const;
