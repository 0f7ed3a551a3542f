import { numbers, optional, record, texts } from './fields';

/** The limit of points that a player may exchange in a period. The lobby and the details of a table include it. */
export const cpExchangeLimit = optional.child(
  'CpExchangeLimit',
  record({ ...numbers('limitAmount'), ...texts('period'), ...optional.numbers('playerExchangeAmount') }),
);
