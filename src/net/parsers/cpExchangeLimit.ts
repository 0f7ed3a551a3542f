import { numbers, optional, record, texts } from './fields';

/** How many points a player may exchange in a period, as the lobby and the details of a table tell it. */
export const cpExchangeLimit = optional.child(
  'CpExchangeLimit',
  record({ ...numbers('limitAmount'), ...texts('period'), ...optional.numbers('playerExchangeAmount') }),
);
