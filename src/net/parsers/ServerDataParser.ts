import { numbers, record } from './fields';

/** Reads what every server tells of itself. */
export const ServerDataParser = {
  parseServerTime: record(numbers('time', 'timeUTCOffset')),
};
