import { SessionOptions as Option } from '../../sessions/table/SessionOptions';

function parse(text: string): { sitOut?: boolean; tournament?: boolean; stop?: boolean } | null {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}

const tablesOf = (records: readonly string[]) => records.map(parse).filter(table => table !== null);

/** True if the player has stopped all cash games. */
export const isCashStopped = (records: readonly string[]): boolean =>
  tablesOf(records).every(table => table.tournament || table.stop);

/** Returns how many tables each session option would change, by the option's code. Tables store the records. */
export function sessionCounts(records: readonly string[]): Readonly<Record<number, number>> {
  const tables = tablesOf(records);
  const out = tables.filter(table => table.sitOut);
  const outOfTournaments = out.filter(table => table.tournament).length;
  const outOfCash = out.length - outOfTournaments;
  return {
    [Option.SIT_IN_CASH]: outOfCash,
    [Option.SIT_IN_TOURNAMENT]: outOfTournaments,
    [Option.SIT_IN_ALL]: outOfCash && outOfTournaments && out.length,
    [Option.SIT_OUT_ALL]: tables.length - out.length,
    [Option.STOP_CASH]: tables.filter(table => !table.tournament).length,
  };
}
