/*
 * Builds the texts that present a player's result in a tournament. getTournamentPlayerRankedData
 * formats the general facts, picks the button and the logo, and adds the fields of describePrizes
 * if the places are known. Both functions use one money formatter, bound to a wallet and a pocket,
 * so amounts have the same format. The prize fields must be spread last, because they can replace
 * the plain text of the bounty jackpot with a styled one.
 */
import { BigMath } from '../../../core/math/BigMath';
import { CoreFormatIds } from '../../../format/CoreFormatIds';
import { FormatModifierCurrency } from '../../../format/money/FormatModifierCurrency';
import { FormatService } from '../../../format/FormatService';
import { ServerTime } from '../../connection/ServerTime';
import { CAIconType } from '../../vocabulary/appearance/CAIconType';
import { InteractionIds } from '../../vocabulary/views/InteractionIds';
import { PokerActions } from '../../vocabulary/views/PokerActions';
import type { RankedRecord } from '../table/GameStateDataParser.tournament';
import { LobbyServices } from '../LobbyServices';

const locale = (key: string, ...params: unknown[]) =>
  FormatService.format(CoreFormatIds.LOCALE, key, ...params);

/**
 * Each look is the last part of a style name under `tournamentResult`, so a misspelt one fails to
 * compile.
 */
type Look = 'prizeValue' | 'totalValue' | 'placeValue';
const styled = (text: string, look: Look) =>
  FormatService.format(CoreFormatIds.FORMAT, text, `tournamentResult.${look}`);

/** Returns the logo of the tournament if a tag selects one. */
function readLogo(tags: readonly string[]): { tagLogo?: string } {
  // If several tags select a logo, the last one wins. Without such a tag the result has no tagLogo
  // key.
  const tag = tags.findLast(text => text.includes('&tlogo_'));
  return tag ? { tagLogo: LobbyServices.appearance.value.getIconImageId(tag, CAIconType.TablesTags) } : {};
}

/** Returns the texts for a player's result in a tournament: the place and the prizes. */
export function getTournamentPlayerRankedData(
  ranked: RankedRecord,
  prefix: string,
  reentry: boolean,
  sameTournament: boolean,
  wallet: string,
  pocket: string,
  tournamentName: string,
  runtimeOffset: number,
) {
  const money = (amount: number) =>
    FormatService.format(
      CoreFormatIds.CURRENCY,
      amount,
      wallet,
      `${FormatModifierCurrency.POCKET}=${pocket}`,
    );
  const { placeFrom, placeTo, players, knockoutBounty, bountyJackpot } = ranked;
  const reentryBuiIn = money(ranked.reenter?.buyIn ?? 0);
  // The offer for the same SNG comes before the one for a windfall. Without an offer, the price is
  // formatted as 0.
  const playAgainBuiIn = money((ranked.playSameSng ?? ranked.playSameWindfall)?.buyIn ?? 0);
  // Re-entry has priority if both flags are set. If neither is set, the label and the action stay
  // empty.
  let button = { label: '', action: '' };
  if (reentry) {
    const label = locale('STR_TOURNAMENT_REENTER', reentryBuiIn);
    button = { label, action: InteractionIds.ACTION_REENTER };
  } else if (sameTournament) {
    const label = locale('STR_PLAY_NEXT', playAgainBuiIn);
    button = { label, action: PokerActions.FIND_TOURNAMENT_FOR_REMATCH };
  }
  const timePattern = FormatService.format(CoreFormatIds.DATE_FORMAT, 'timeScreenshot');
  // Places start at 1, so a 0 in either one leaves out all prize fields. A bounty or jackpot of 0
  // gives an empty text instead of a formatted zero.
  return {
    tournamentName,
    placeFrom,
    placeTo,
    tournamentType: ranked.tournamentType,
    nickname: ranked.nickname || ranked.anonym,
    timeStart: `{timeEvent|${ranked.tournamentStart}|start|0}`,
    playersCount: locale(`${prefix}_PLAYERS`, players),
    knockoutBounty: knockoutBounty > 0 ? styled(money(knockoutBounty), 'prizeValue') : '',
    bountyJackpot: bountyJackpot > 0 ? money(bountyJackpot) : '',
    reentry,
    sameTournament,
    reentryBuiIn,
    playAgainBuiIn,
    ...readLogo(ranked.tags),
    timeOpen: FormatService.format(CoreFormatIds.DATE, timePattern, ServerTime.getTime(runtimeOffset)),
    button,
    ...(placeFrom > 0 && placeTo > 0 && describePrizes(ranked, prefix, money)),
  };
}
export type TournamentResult = ReturnType<typeof getTournamentPlayerRankedData>;

/**
 * Counts the kinds of prizes first, since the title, the total and the style of the place depend
 * on that number.
 */
function describePrizes(ranked: RankedRecord, prefix: string, money: (amount: number) => string) {
  const { placeFrom, placeTo, players, cashPayout, knockoutBounty, bountyJackpot } = ranked;
  const ticket = ranked.ticketTournament && locale(`${prefix}_TICKET`, ranked.ticketTournament);
  // A ticket and 50 are joined with a plus sign, and a ticket with 0 shows the ticket alone.
  // Without a ticket the amount is shown even if it is 0.
  const withTicket = (amount: number) =>
    [ticket, amount > 0 || !ticket ? money(amount) : ''].filter(Boolean).join(' + ');
  const hasPrize = cashPayout > 0 || !!ticket;
  // Cash and a ticket together count as one prize. Cash of 50 and a knockout bounty of 10 make
  // two, so the title is the one for a total.
  const prizeCount = Number(hasPrize) + Number(knockoutBounty > 0) + Number(bountyJackpot > 0);
  const onlyJackpot = prizeCount === 1 && bountyJackpot > 0;

  // The order of the checks matters: several prizes share one title whatever they are. For a
  // jackpot alone the title is empty, and the `title &&` below then skips the lookup of a text.
  let title = '_NO_PRIZE';
  if (prizeCount > 1) title = '_TOTAL_PRIZE';
  else if (onlyJackpot) title = '';
  else if (knockoutBounty > 0) title = '_KNOCKOUT';
  else if (hasPrize) title = '_PRIZE';

  const places = placeFrom === placeTo ? String(placeFrom) : `${placeFrom}-${placeTo}`;
  // If the jackpot is the only prize, its styled text replaces the caller's plain one; otherwise
  // the key is absent and the plain text stays. A range such as 1-2 also gets the winner's text,
  // because only its start is checked.
  return {
    prizeCount,
    totalPrizeMessage: title && locale(prefix + title),
    totalPrizeValue: prizeCount ? withTicket(BigMath.sum(cashPayout, knockoutBounty, bountyJackpot)) : '',
    ...(hasPrize && { prize: styled(withTicket(cashPayout), 'prizeValue') }),
    ...(onlyJackpot && { bountyJackpot: styled(money(bountyJackpot), 'totalValue') }),
    placeMessage:
      placeFrom === 1
        ? styled(locale(`${prefix}_WINNER`), 'totalValue')
        : FormatService.format(
            CoreFormatIds.LOCALE_ASC,
            `${prefix}_PLACE`,
            styled(places, prizeCount ? 'totalValue' : 'placeValue'),
            players,
          ),
  };
}
