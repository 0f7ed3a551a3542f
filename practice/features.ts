/** What a site offers, by the lists that the client knows. */
export interface Features {
  webFeatures: string[];
  userPermissions: string[];
  smSettings: string[];
  orvaneFeatures: string[];
}

/** What can be done here; everything else stays hidden in the client. */
export const FEATURES: Features = {
  webFeatures: [
    'BUDDIES_ENABLED',
    'DISABLE_CREATE_PRIVATE_TABLES',
    'HIDE_CASHOUT_BUTTON_FORCIBLY',
    'HIDE_CONTESTS_BUTTON_FORCIBLY',
    'HIDE_DEPOSIT_BUTTON_FORCIBLY',
    'HIDE_LOCKED_BONUSES_BUTTON_FORCIBLY',
    'HIDE_P2P_TRANSFER_BUTTON_FORCIBLY',
    'HIDE_TRANSACTIONS_BUTTON_FORCIBLY',
    'POKER_RING_GAMES',
  ],
  userPermissions: [
    'CUSTOM_AVATAR',
    'DIRECT_ACCESS_TO_TABLES',
    'SEND_EMOJI',
    'VIEW_PROFILE',
    'WRITE_TO_GAME_CHAT',
  ],
  smSettings: [],
  orvaneFeatures: [
    'BAD_BEAT_JACKPOT',
    'CASH_WALLETS',
    'CLIENT_WAITING_LIST',
    'PLAYER_AVATAR',
    'PLAYER_CP_LEVEL',
    'QUICK_SEAT',
    'RING_GAMES_BASE',
    'TOURNAMENTS',
  ],
};
