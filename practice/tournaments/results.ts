// Places and prizes are told once, and the line may be dead then: here they are kept until they have arrived.
import type { Account, Result } from '../accounts/Account';
import type { Site } from '../Site';

/** Keeps what is being told to a player at a table, or in the lobby when the player is not at that table. */
export function keepResult(site: Site, account: Account, tableId: string, text: string): void {
  const result: Result = { text, tableId, lines: [] };
  account.results.push(result);
  follow(site, account, result);
}

/** What died with its line, of one table or of all, to be told again. */
export function lostResults(site: Site, account: Account, tableId?: string): string[] {
  const lost = account.results.filter(
    result => (!tableId || result.tableId === tableId) && !result.lines.some(({ isOpen }) => isOpen),
  );
  for (const result of lost) follow(site, account, result);
  return lost.map(({ text }) => text);
}

function follow({ sockets }: Site, account: Account, result: Result): void {
  const { results } = account;
  const arrived = () => results.includes(result) && void results.splice(results.indexOf(result), 1);
  // Then it has been said, and who is just coming in is there.
  queueMicrotask(() => {
    const mine = [...sockets].filter(({ isOpen, session }) => isOpen && session?.account === account);
    const here = mine.filter(({ session }) => session!.place === 'table' && session!.id === result.tableId);
    const lines = here.length > 0 ? here : mine.filter(({ session }) => session!.place === 'lobby');
    for (const line of lines) line.confirm(arrived);
    result.lines = lines;
  });
}
