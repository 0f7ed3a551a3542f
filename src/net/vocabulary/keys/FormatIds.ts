/** The format ids of the poker client, by the class that serves them. */
export const FormatIds = {
  // FormatUnitTimeEvent
  TIME_EVENT: 'timeEvent',

  // FormatUnitAvatars
  PLAYER_AVATAR: 'playerAvatar',

  // FormatModuleWindowTitle
  WINDOW_TITLE_LOBBY: 'windowTitleLobby',
  WINDOW_TITLE_TLOBBY: 'windowTitleTournament',
  WINDOW_TITLE_TABLE: 'windowTitleTable',

  // FormatModuleCells
  CELL_GAME_INFO: 'cellGameInfo',
  CELL_GAME_STAKES: 'cellGameStakes',
  CELL_TOURNEY_BUY_IN: 'cellTourneyBuyIn',
  CELL_TOURNEY_PRIZE: 'cellTourneyPrize',
  CELL_TOURNEY_PLAYERS: 'cellTourneyPlayers',
  CELL_TOURNEY_PLAYER: 'cellTourneyPlayer',
  CELL_TOURNEY_LEVEL_INFO: 'cellTourneyLevelInfo',
  CELL_WINDFALL_WIN: 'cellWindfallWin',
  CELL_WINDFALL_INFO: 'cellWindfallInfo',

  // FormatModuleTable
  TABLE_INFO: 'tableInfo',
  TABLE_MODE: 'tableMode',
  TABLE_STAKES_LABEL: 'tableStakesLabel',
  TABLE_STAKES_VALUE: 'tableStakesValue',
  TABLE_HAND: 'tableHand',
  TABLE_BOOST_HELP: 'tableBoostHelp',
  TABLE_STATE_STACKS: 'tableStateStacks',
  TABLE_GAME_BUTTON: 'tableGameButton',
  TABLE_SESSION_TIME: 'tableSessionTime',

  // FormatModuleTourney
  TOURNEY_BUY_IN: 'tourneyBuyIn',
  TOURNEY_TOTAL_PRIZE: 'tourneyTotalPrize',
  TOURNEY_LEVEL_TIME: 'tourneyLevelTime',
  TOURNEY_REG_ENDS: 'tourneyRegEnds',
  TOURNEY_LEVEL_ACTIVITY: 'tourneyLevelActivity',
  TOURNEY_BREAK_LABEL: 'tourneyBreakLabel',
  TOURNEY_BREAK_VALUE: 'tourneyBreakValue',
  TOURNEY_STAKES_LABEL: 'tourneyStakesLabel',
  TOURNEY_STAKES_VALUE: 'tourneyStakesValue',
  TOURNEY_STATUS_PLACE: 'tsPlace',
  TOURNEY_STATUS_LEVEL: 'tsLevel',
  TOURNEY_PRIZE: 'tourPrize',
  TOURNEY_PLACES: 'tourPlaces',
  TOURNEY_PLACE: 'tourPlace',
  TOURNEY_STATUS_LATE_REG: 'tsLateReg',
  TOURNEY_TICKET_PRICE: 'tsTicketPrice',
  TOURNEY_LEVEL_VALUE: 'tsLevelValue',
  TOURNEY_RANK: 'tourneyRank',
  TOURNEY_REBUY_DESCRIPTION: 'tourneyRebuyDescription',
  BUTTON_REGISTER_LABEL: 'buttonRegisterLabel',
  WINDFALL_INFO: 'windfallInfo',
  TOURNEY_BOMB_POT_INFO: 'tourneyBombPotInfo',

  // FormatModuleLobby
  LOTTERY_PAYOUT: 'lotteryPayout',
  MONEY_INFO: 'moneyInfo',
  TABLE_INFO_HEADER: 'tableInfoHeader',
  TOURNAMENT_PLAYER_RANKED: 'tournamentPlayerRanked',
  TICKET_TEXT: 'ticketText',
  MONEY_TEXT: 'moneyText',
  RANDOM_PRIZE_TEXT: 'randomPrizeText',
  OFFLINE_PRIZE_TEXT: 'offlinePrizeText',
  CP_LEVEL_TEXT: 'cpLevelText',
  SERVER_INFO: 'serverInfo',
  TOURNAMENT_TIME: 'tournamentTime',

  // FormatModuleCountries
  COUNTRY_NAME: 'countryName',
  COUNTRY_ID: 'countryID',
} as const;
