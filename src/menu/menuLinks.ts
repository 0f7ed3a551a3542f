// Links into the client that open a sub-screen of the menu.
import type { AddressParams } from '../core/addresses/UrlUtils';
import { QVLog } from '../core/log/QVLog';
import type { INode } from '../core/xml/INode';
import { XPath } from '../core/xml/XPath';
import { SystemSubScreens } from '../net/vocabulary/views/SystemSubScreens';
import { PokerInternalLinks } from '../net/vocabulary/web/PokerInternalLinks';
import { NetworkServices } from '../services/NetworkServices';
import { lobbyOpened } from '../sessions/lobby/internalLinks';

/**
 * Sub-screen for each link. A link listed here needs a branch in dataOfLink only if its sub-screen
 * takes data.
 */
export const MENU_LINKS: Readonly<Record<string, SystemSubScreens>> = {
  [PokerInternalLinks.PROMOCODE]: SystemSubScreens.PROMO_CODE,
  [PokerInternalLinks.CONTEST]: SystemSubScreens.CONTESTS,
  [PokerInternalLinks.PVTTABLE]: SystemSubScreens.CREATE_PRIVATE_TABLE,
  [PokerInternalLinks.OPTIONS]: SystemSubScreens.GAME_SETTINGS,
  [PokerInternalLinks.THEMES]: SystemSubScreens.THEME_SETTINGS,
};

/** Returns the data for the sub-screen. */
export async function dataOfLink(link: string, params: AddressParams, referrer?: string): Promise<unknown> {
  if (link === PokerInternalLinks.PROMOCODE) return { code: params['code'] };
  if (link === PokerInternalLinks.CONTEST) return { contestId: await contestOf(params, referrer) };
  return undefined;
}

/**
 * Finds the contest to select. A given `id` is returned as it is, while `stid` is sent to the
 * lobby, which answers with the selected contest. `again` allows a single retry, so a lost
 * connection can't cause endless calls.
 */
async function contestOf(
  params: AddressParams,
  referrer?: string,
  again = true,
): Promise<string | undefined> {
  // A uiReferrer among the parameters wins over the caller's `referrer`.
  const { id, stid, uiReferrer = referrer } = params as Partial<Record<string, string>>;
  const { lobby } = NetworkServices.networks;
  if (!lobby || !(id || stid)) return undefined;
  // Waits even when `id` is already known, so the caller gets its answer only after this wait.
  await lobbyOpened(lobby);
  if (id || !stid) return id;
  try {
    const answer = await lobby.openContestBySettings(stid, uiReferrer);
    return XPath.string(answer, '@selectedId', undefined);
  } catch (error) {
    // Retry, because a phone that has just woken up may not have noticed the lost connection.
    if (again && !lobby.opened) return contestOf(params, referrer, false);
    // The rejection may be an XML node instead of an Error, and then its code is logged. Either
    // way the result is undefined, so dataOfLink still resolves, with an undefined contestId.
    const isNode = typeof error === 'object' && !(error instanceof Error);
    const details = isNode ? `code:${XPath.string(error as INode, '@code')}` : String(error);
    QVLog.error(`openContestBySettings error ${details}`, 'SystemScreen');
    return undefined;
  }
}
