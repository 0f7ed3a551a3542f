/** The actions to enter tables, waiting lists and windfalls. */
export const PokerAction = {
  AB_JOIN_WAITING_LIST: 'JWL',
  AB_LEAVE_WAITING_LIST: 'LWL',
  AB_SHOW_WAITING_LIST: 'SWL',
  AB_JOIN_GAME: 'JoinGame',
  AB_LEAVE_GROUP_WAITING_LIST: 'LGWL',
  AB_REGISTER: 'Register',
  AB_UNREGISTER: 'Unregister',
} as const;
