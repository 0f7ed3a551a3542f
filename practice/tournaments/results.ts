// Final places and prizes are sent only once. This module keeps them until the client confirms them, because
// the connection may be lost at that moment.
import type { Account, Result } from '../accounts/Account';
import { type Site, tellInLobby } from '../Site';

/** The time in which a client normally reconnects. The table then sends the result itself. */
const RETURN = 10_000;

/** Keeps a result until the player has received it, at the table or in the lobby. */
export function keepResult(site: Site, account: Account, tableId: string, text: string): void {
  const { results } = account;
  const result: Result = { text, tableId, lines: [] };
  results.push(result);
  follow(site, account, result);
  const look = () => {
    if (!results.includes(result)) return;
    // The player may have left the table before they received the result.
    if (isLost(result)) {
      tellInLobby(site, account, text);
      follow(site, account, result);
    }
    site.pace.after(RETURN, look);
  };
  site.pace.after(RETURN, look);
}

/**
 * Returns results that were lost with a connection, for one table or for all. The caller sends them again.
 */
export function lostResults(site: Site, account: Account, tableId?: string): string[] {
  const lost = account.results.filter(result => (!tableId || result.tableId === tableId) && isLost(result));
  for (const result of lost) follow(site, account, result);
  return lost.map(({ text }) => text);
}

const isLost = ({ lines }: Result) => !lines.some(({ isOpen }) => isOpen);

/** Removes a result as soon as a client confirms that it has arrived. */
function follow({ sockets }: Site, account: Account, result: Result): void {
  const { results } = account;
  const arrived = () => results.includes(result) && void results.splice(results.indexOf(result), 1);
  // Wait until the message has been sent and a new session is in the list.
  queueMicrotask(() => {
    const mine = [...sockets].filter(({ isOpen, session }) => isOpen && session?.account === account);
    const here = mine.filter(({ session }) => session!.place === 'table' && session!.id === result.tableId);
    result.lines = here.length > 0 ? here : mine.filter(({ session }) => session!.place === 'lobby');
    for (const line of result.lines) line.confirm(arrived);
  });
}
