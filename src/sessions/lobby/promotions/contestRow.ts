// The row of a contest in the list of contests.
import { pick } from '../../../core/utils/pick';
import { ComplexFormat } from '../../../format/ComplexFormat';
import type { Contest } from '../../../net/parsers/lobby/PromotionsDataParser.contests';
import { ContestRegStatus } from '../../../net/vocabulary/lobby/ContestRegStatus';
import { ContestStatus } from '../../../net/vocabulary/lobby/ContestStatus';
import { ContestType } from '../../../net/vocabulary/lobby/ContestType';
import { endText } from './contestTexts';

/**
 * An absent wallet becomes an empty part instead of the word "undefined": `money(5, undefined,
 * 'f')` gives `{format|{currency|5|}|f}`.
 */
const money = (amount: number, wallet: string | undefined, format: string) =>
  `{format|{currency|${amount}|${wallet ?? ''}}|${format}}`;

const value = (amount: number) => `{format|{number|${amount}}|yourDataValue}`;

/**
 * Sort keys are meant for ascending order: an active contest gets `sortActive` 0, others 1, and a
 * completed one gets `sortOtherStatus` 1. A place of 0 or none leaves out `place` and sets
 * `placeSort` to `Number.MAX_VALUE`, so unranked rows sort after ranked ones. `jackpot` is also
 * left out unless its amount is above 0, since spreading `false` or `undefined` adds no key.
 */
export function contestRow(contest: Contest, runtimeOffset: number) {
  const { endDate, status, type } = contest;
  const completed = status === ContestStatus.COMPLETED;
  const place = contest.achievement?.place;
  const jackpot = contest.PrizePool?.money;
  const isLottery = type === ContestType.LOTTERY;
  const isCashdrop = type === ContestType.CASH_DROP;
  return {
    ...pick(contest, 'id', 'name', 'type', 'status', 'endDate', 'drawDate', 'inPrizes'),
    ...pick(contest, 'nextDrop', 'nextDropWallet', 'prizePool', 'prizeWallet'),
    runtimeOffset,
    registrationAvailable: contest.registrationStatus === ContestRegStatus.REGISTRATION_AVAILABLE,
    isLottery,
    isCashdrop,
    isCashdropV2: type === ContestType.CASH_DROP_V2,
    sortActive: status === ContestStatus.ACTIVE ? 0 : 1,
    sortOtherStatus: completed ? 1 : 0,
    finishDate: completed ? endDate : 0,
    textFormat: contest.achievement ? 'me' : '',
    ...(place ? { place: ComplexFormat.getLabel(`{number|${place}}`) } : {}),
    placeSort: place || Number.MAX_VALUE,
    endDateText: endText(
      { ...contest, isLottery, isCashdrop },
      runtimeOffset,
      date => `{format|${date}|addValue}`,
      left => `{format|${left}|endDateTextValue}`,
    ),
    prizePoolText: prizePoolText(contest),
    yourData: yourData(contest),
    ...(jackpot && jackpot.amount > 0 && { jackpot: money(jackpot.amount, jackpot.wallet, 'yourDataValue') }),
  };
}
/**
 * Inferred from the returned object, so a change of a field there changes this type too. The
 * conditional spreads make `place` and `jackpot` optional.
 */
export type ContestRow = ReturnType<typeof contestRow>;

function prizePoolText({ type, nextDrop, nextDropWallet, prizePool, prizeWallet }: Contest): string {
  const line = (key: string, amount: number, wallet?: string) =>
    `{locale|${key}} ${money(amount, wallet, 'prizePoolTextValue')}`;
  const drops = type === ContestType.CASH_DROP_V2;
  // Without a next drop, or with one of 0, this type falls through to its total, which is labelled
  // as paid out rather than as a prize pool.
  if (drops && nextDrop) return line('STR_CONTEST_NEXT_DROP', nextDrop, nextDropWallet);
  return prizePool
    ? line(drops ? 'STR_CONTEST_TOTAL_PAID' : 'STR_CONTEST_PRIZE_POOL', prizePool, prizeWallet)
    : '';
}

function yourData({ type, achievement, prizePool, prizePaid = 0, prizeWallet }: Contest): string {
  const parts: string[] = [];
  // A lottery adds no place even if one is set. Mission-based contests add place and points, the
  // other types the place alone.
  if (achievement && achievement.place > 0) {
    if (type === ContestType.MISSION_BASED) {
      parts.push(`{locale|STR_CONTEST_MISSION_BASED_PLACE_COLON} ${value(achievement.place)}`);
      parts.push(`{locale|STR_LEADERBOARDS_LBP_COLON} ${value(achievement.points)}`);
    } else if (type !== ContestType.LOTTERY)
      parts.push(`{locale|STR_LEADERBOARDS_PLACE}: ${value(achievement.place)}`);
  }
  if (prizePool > 0) {
    parts.push(`{locale|STR_CONTEST_PRIZE_POOL} ${money(prizePool, prizeWallet, 'yourDataValue')}`);
    // Nested in the check of the pool: with `prizePaid` 20 and `prizePool` 0, neither amount is
    // shown.
    if (prizePaid > 0)
      parts.push(`{locale|STR_CONTEST_PAID} ${money(prizePaid, prizeWallet, 'yourDataValue')}`);
  }
  return parts.join(' ');
}
