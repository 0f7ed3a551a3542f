/** Records of the debug dialog. */
export const DebugSettings = {
  ACTIVE: 'debug/isActive',
  USE_DEBUG_URL: 'debug/useDebugUrl',
  VALID_DEBUG_URL: 'debug/validDebugUrl',
  USE_LOGS_RECIPIENT: 'debug/useLogsRecipient',
  VALID_LOGS_RECIPIENT: 'debug/validLogsRecipient',
  SHOW_DEBUG_MENU: 'debug/showDebugMenu',
  SHOW_STATS: 'debug/showStats',
} as const;
