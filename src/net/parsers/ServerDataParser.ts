import { numbers, record } from './fields';

/** Parses the answers that all servers send. */
export const ServerDataParser = {
  parseServerTime: record(numbers('time', 'timeUTCOffset')),
};
