// Places and prizes are told once, and the line may be dead then: here they are kept until they have arrived.
import type { Account } from '../accounts/Account';
import type { Site } from '../Site';

/** Keeps what is told to a player at a table, or in the lobby when the player is not at that table. */
export function keepResult(
  { sockets }: Site,
  account: Account,
  tableId: string,
  text: string,
  told = Date.now(),
): void {
  const mine = [...sockets].filter(({ session }) => session?.account === account);
  const here = mine.filter(({ session }) => session!.place === 'table' && session!.id === tableId);
  const lines = here.length > 0 ? here : mine.filter(({ session }) => session!.place === 'lobby');
  account.results.push({ text, tableId, told, lines });
}

/** Those that have not arrived, of one table or of all: no line on which they were told has been heard since. */
export function takeResults({ results }: Account, tableId?: string): string[] {
  const taken = results.filter(result => !tableId || result.tableId === tableId);
  for (const result of taken) results.splice(results.indexOf(result), 1);
  return taken.filter(({ lines, told }) => !lines.some(({ heard }) => heard > told)).map(({ text }) => text);
}
