/** Settings that exist only in the settings file. The player can't change them. */
export const ClientSettings = {
  USE_WALLET_NAMES: 'useWalletNames',
  CHECK_BONUSES: 'checkBonuses',
  MODES_SORT: 'modesSort',
  GRID_CUSTOM_ICONS_COLUMN: 'customIconsColumn',
  GRID_CUSTOM_ICONS_GAME_TYPE: 'customIconsGameType',
  SPECIAL_TABLES_SKINS: 'specialTablesSkins',
  GAME_AND_LIMIT: 'localFilterGameAndLimit',
  WINDFALL_SHOW_GAME_LIMIT: 'windfallShowGameLimit',
  OBSERVE_GROUP_ON_DOUBLE_CLICK: 'observeGroupOnDoubleClick',
} as const;
