/** The levels of the poker client's own dialogs. Each has its own look. */
export const DialogStatePoker = {
  REGISTRATION: 'registration',
  BUY_CHIPS: 'buyChips',
  SETTINGS: 'settings',
  PLAYER_NOTE: 'playerNote',
  CREATE_PRIVATE_TABLE: 'createPrivateTable',
  SMS_CONFIRMATION: 'SMSConfirmation',
  DEAL_MAKING: 'dealMaking',
  MANAGE_TABLE: 'manageTable',
  CLAN_TRANSFER: 'clanTransfer',
} as const;

export type DialogStatePoker = (typeof DialogStatePoker)[keyof typeof DialogStatePoker];
