/** The visual states of buttons; each plain one has a selected form. */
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
