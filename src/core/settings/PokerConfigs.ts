/** Keys of `AppConfig`. */
export const PokerConfigs = {
  TABLE_LAYOUT: 'tableLayout',
  TABLE_IN_GAME_ELEMENTS: 'tableInGameElements',
  TABLE_IN_HISTORY_ELEMENTS: 'tableInHistoryElements',
  TABLE_TOTAL_POT_FORMAT: 'tableTotalPotFormat',
  TABLE_TOTAL_CAP_FORMAT: 'tableTotalCapFormat',
  UI_GAME_BUTTON_POSITIONS: 'uiGameButtonsPositions',
  UI_BUTTONS_VALUES_FORMAT: 'uiButtonsValuesFormat',
  UI_QUICK_BUTTONS_VALUES_FORMAT: 'uiQuickButtonsValuesFormat',
  UI_HAND_STRENGTH_FORMAT: 'uiHandStrengthFormat',
  CARD_LAYOUT: 'cardsLayout',
  /** Suffix after the id of a screen: "MainLobbyFiltersController". */
  CONFIG_FILTERS: 'FiltersController',
} as const;
