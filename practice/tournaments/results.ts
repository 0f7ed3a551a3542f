// Places and prizes are told once, and the line may be dead then: here they are kept until they have arrived.
import type { Account, Result } from '../accounts/Account';
import { type Site, tellInLobby } from '../Site';

/** A line that broke is back by then, and the table tells it itself. */
const RETURN = 10_000;

/** Keeps what is being told to a player at a table, or in the lobby when the player is not at that table. */
export function keepResult(site: Site, account: Account, tableId: string, text: string): void {
  const { results } = account;
  const result: Result = { text, tableId, lines: [] };
  results.push(result);
  follow(site, account, result);
  const look = () => {
    if (!results.includes(result)) return;
    // The player may have left the table before it came.
    if (isLost(result)) {
      tellInLobby(site, account, text);
      follow(site, account, result);
    }
    site.pace.after(RETURN, look);
  };
  site.pace.after(RETURN, look);
}

/** What died with its line, of one table or of all, to be told again. */
export function lostResults(site: Site, account: Account, tableId?: string): string[] {
  const lost = account.results.filter(result => (!tableId || result.tableId === tableId) && isLost(result));
  for (const result of lost) follow(site, account, result);
  return lost.map(({ text }) => text);
}

const isLost = ({ lines }: Result) => !lines.some(({ isOpen }) => isOpen);

/** Waits for the word that it has arrived. */
function follow({ sockets }: Site, account: Account, result: Result): void {
  const { results } = account;
  const arrived = () => results.includes(result) && void results.splice(results.indexOf(result), 1);
  // Then it has been said, and who is just coming in is there.
  queueMicrotask(() => {
    const mine = [...sockets].filter(({ isOpen, session }) => isOpen && session?.account === account);
    const here = mine.filter(({ session }) => session!.place === 'table' && session!.id === result.tableId);
    result.lines = here.length > 0 ? here : mine.filter(({ session }) => session!.place === 'lobby');
    for (const line of result.lines) line.confirm(arrived);
  });
}
