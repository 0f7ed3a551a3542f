/** Keys of the data tree that don't belong to a session. */
export const DataKeyCore = {
  LOCALE: 'locale',
  SITE_INFO: 'siteInfo',
  ORIENTATION: 'orientation',
  CASH: 'cash',
  CONNECTION: 'connection',
  SERVER_TIME: 'time',
  STATE: 'state',
} as const;
