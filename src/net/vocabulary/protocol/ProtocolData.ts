/** The keys for protocol data in sessions, and some values of the protocol. */
export const ProtocolData = {
  // The lobby
  MONEY_EXCHANGE_INFO: 'moneyExchangeInfo',
  PLAYER_INFO: 'playerInfo',
  MY_CLANS: 'myClans',

  // A windfall
  REGISTRATION_ACTIVE: 'registrationActive',

  // A clan
  CLAN_DETAILS: 'clanDetails',
  CLAN_INFO: 'clanInfo',
  CLAN_MEMBER_INFO: 'clanMemberInfo',
  CLAN_CAN_MANAGE: 'clanCanManage',
  CLAN_MEMBERS: 'clanMembers',
  CLAN_REQUESTS: 'clanRequests',
  MY_CLAN_TRANSFERS_HISTORY: 'myTransfersHistory',
  CLAN_TRANSFERS_HISTORY: 'clanTransfersHistory',
  TABLES: 'tables',

  // A table's information
  CURR_HAND: 'currHand',
  LAST_HAND: 'lastHand',
  HAND_BB: 'handBB',
  RUNTIME_OFFSET: 'runtimeOffset',
  NEXT_LEVEL_VALUE: 'nextLevelValue',
  TABLE_IS_TOURNAMENT: 'isTournament',
  TABLE_IS_SINGLE: 'isSingle',
  TABLE_IS_CLOSED: 'tableIsClosed',

  // Attributes of tables
  TABLE_ATTRS_BOOST: 'BOOST',
  TABLE_ATTRS_PASSWORD: 'PASSWORD',
  TABLE_ATTRS_BUTTON_BLIND: 'BUTTON_BLIND',

  // Reasons why a player can't use the chat
  CHAT_DISABLED_REASON_FORBIDDEN: 'FORBIDDEN',
  CHAT_DISABLED_REASON_ALLIN: 'ALLIN',
  CHAT_DISABLED_REASON_PERSONAL: 'PERSONAL',
  CHAT_DISABLED_REASON_NOT_PLAYING: 'NOT_PLAYING',
  CHAT_DISABLED_REASON_NOT_SEATING: 'NOT_SEATING',
  CHAT_DISABLED_REASON_NOT_REGISTERED: 'NOT_REGISTERED',

  // Kinds of disconnection protection
  DISCONNECTION_PROTECTION_CHINESE: 'CHINESE_POKER',
  DISCONNECTION_PROTECTION_POKER: 'POKER',

  // Further keys
  BALANCE: 'balance',
  ERROR: 'error',
  TABLE_DETAILS: 'tableDetails',
  TOURNAMENTS: 'Tournaments',
  TOURNAMENT_ID: 'tournamentId',
  TOUR_STATUS_MOD: 'statusModified',
  TOUR_DETAILS: 'details',
  ADDITIONAL_DETAILS: 'additionalDetails',
  KNOCKOUT_INFO: 'knockoutInfo',
  KNOCKOUT_PRIZE: 'knockoutPrize',
  WINDFALL_DESCRIPTION: 'windfallDescription',
  WINDFALL_WINNERS: 'windfallWinners',
  DESCRIPTION: 'description',
  PLAYERS: 'players',
  TABLE_ID: 'tableId',
  WINDFALL_ID: 'windfallId',
  TABLE_PASS: 'tablePass',
  IS_WINDFALL: 'isWindfall',
  HAS_ENTRIES: 'hasEntries',
  BUY_IN: 'buyIn',
  REGISTERED: 'registered',
  TOURNAMENT: 'tournament',
  LIVE_TOURNAMENT: 'liveTournament',
  TL_TOURNAMENT_NS: 'timeLimitedTournamentNoSattelites',
  TL_TOURNAMENT_S: 'timeLimitedTournamentSattelites',
  NO_TL_TOURNAMENT: 'noTimeLimitedTournament',
} as const;
