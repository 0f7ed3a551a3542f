/** Records that copy settings which the server stores in the profile. */
export const OnServerSettings = {
  SHOW_VIP_LEVELS: 'showVipLevelsPermission',
  SHOW_MY_VIP_LEVEL: 'showMyVIPLevel',
  TABLE_SHOW_HUD: 'tableShowHud',
  TABLE_MULTI_TIME_ASK: 'tableMultiTimeAsk',
  TABLE_STRADDLE_RESTRADDLE_ASK: 'tableStraddleRestraddleAsk',
} as const;
