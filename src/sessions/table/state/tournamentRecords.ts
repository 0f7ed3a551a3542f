/*
 * Converts the server's tournament records into the values that a table shows: status, prizes,
 * level, break and the standing of an entry. The functions share no state and read no clock, so
 * the caller passes the current time and the previous record. The status comes first, because the
 * break is derived from it. Several exported types are taken from the return values, so a new
 * field in a result appears in its type as well. Only the adjustment of a level changes its input.
 */
import type { TournamentPrize } from '../../../net/parsers/records/NetworkDataParser.prizes';
import type { LevelRecord, TournamentInfo } from '../../../net/parsers/table/GameStateDataParser.tournament';
import { GameTypes } from '../../../net/vocabulary/tables/GameTypes';
import { TournamentStatus as Status } from '../../../net/vocabulary/tournaments/TournamentStatus';
import type { PlayerInfo } from './records';

export type { TournamentInfo };
/**
 * The boot is filled by adjustLevel, which moves the ante there for one of the games.
 */
export type Level = LevelRecord & { boot?: number | undefined };
export type LevelProgress = NonNullable<TournamentInfo['levelProgress']>;
export type WindfallState = 'WAITING' | 'DETERMINATE' | 'INSTANT_DETERMINATE' | 'RUNNING';

/** The duration of the draw of a windfall's prize, in full and in short, in milliseconds. */
export const WINDFALL_TIMES = { animationTime: 12_160, instantAnimationTime: 2600 } as const;

const among = (status: string | null | undefined, ...statuses: string[]) => statuses.includes(status ?? '');

/**
 * True if the player may pay for a rebuy or an add-on in this way. Without named payment methods, only the balance is
 * allowed.
 */
export const paysRebuys = (type: string, named: readonly string[] = []): boolean =>
  named.length ? named.includes(type) : type === 'BALANCE';

/**
 * readStatus doesn't supply the windfall part, so it is optional here.
 */
export type TournamentState = ReturnType<typeof readStatus> & {
  windfall?: { state: WindfallState; animationTime: number; instantAnimationTime: number };
};

/**
 * Combines a record with the one before it. The previous record serves to report the former status
 * and to detect that rebuys have just ended: justOver is true only if rebuy was set there and is
 * no longer set now.
 */
export function readStatus(
  info: TournamentInfo,
  previous: TournamentInfo | undefined,
  now: number,
  known: { firstHandPause: number | undefined; isKnockout: boolean; isWindfall: boolean },
) {
  const { status, finishing, stacks, registrationFinish } = info;
  const types = info.rebuyTypes ?? [];
  // The known values come first, so that firstHandPause below can override its older value. A
  // missing or zero pause keeps the known one. The end of registration is given only during late
  // registration and while it isn't past, otherwise it is 0. The finishing part exists only if it
  // has an end time, which is also what isTimeLimited reports.
  return {
    ...known,
    current: status,
    previous: previous?.status,
    registering: status === Status.REGISTERING,
    paused: status === Status.PAUSED,
    idle: among(status, Status.PAUSED, Status.DEALING),
    active: among(status, Status.RUNNING, Status.LATE_REG, Status.PAUSED, Status.DEALING),
    ended: among(status, Status.COMPLETED, Status.CANCELLING, Status.CANCELED),
    startTime: info.startTime,
    registrationFinish: status === Status.LATE_REG && registrationFinish >= now ? registrationFinish : 0,
    firstHandPause: info.firstHandPause || known.firstHandPause,
    description: info.statusDescription,
    isTimeLimited: !!finishing?.periodTo,
    ...(finishing?.periodTo ? { finishing: { periodTo: finishing.periodTo, number: finishing.number } } : {}),
    finalTable: info.finalTable,
    stack: { lowest: stacks?.lowestStack, average: stacks?.averageStack, largest: stacks?.largestStack },
    timeBank: { initial: info.initialTimeBank, current: info.timeBank },
    play: Status.RUNNING as string,
    rebuy: {
      types,
      enabled: !!info.rebuy && types.length > 0,
      deniedInPrizeZone: info.denyInPrizeZone,
      rebuyForAllIn: info.rebuyForAllIn,
      justOver: !info.rebuy && !!previous?.rebuy,
    },
  };
}

type Payments = Partial<
  Record<'current' | 'next' | 'firstPrize' | 'secondPrize' | 'thirdPrize', TournamentPrize>
>;
/**
 * The order matters: readPrize treats the index plus one as the finishing place.
 */
const WINDFALL_PRIZES = ['firstPrize', 'secondPrize', 'thirdPrize'] as const;

export type Prize = ReturnType<typeof readPrize>;

/** Returns the prizes, including those of the next place to be decided and of the next pay jump. */
export function readPrize(
  info: NonNullable<TournamentInfo['prizeInfo']>,
  remaining: number,
  windfall: boolean,
) {
  // Assumes that payments run from the best place down. With payments for places 1, 2 and 3-5 and
  // four players left, current is 3-5 and next is the payment for place 2. For the winner there is
  // no better payment, so next equals current.
  const found: Payments = {};
  // With nobody remaining, no payment is examined, and neither current nor next is set.
  const payments = remaining > 0 ? info.payment : [];
  payments.forEach((payment, index) => {
    // Both ends of the range are included.
    const pays = (place: number) => payment.placeFrom <= place && place <= payment.placeTo;
    if (pays(remaining)) {
      found.current = payment;
      found.next = payments[index - 1] ?? payment;
    }
    if (!windfall) return;
    // One payment can cover several of the three places and is then stored under each of their
    // names.
    for (const [place, name] of WINDFALL_PRIZES.entries()) if (pays(place + 1)) found[name] = payment;
  });
  const last = payments.at(-1);
  // Before the paid places are reached there is no current prize. With nine players left in the
  // example above, the next one is the last payment, 3-5.
  if (last) found.next ??= last;
  // For a windfall, a third or second prize determines the number of paid places. In other cases
  // the server's number is used.
  return {
    ...found,
    total: info.totalPrizePool,
    prize: info.prizePool,
    knockoutPool: info.knockoutPool,
    knockoutBounty: info.knockoutBounty,
    placesPaid: found.thirdPrize ? 3 : found.secondPrize ? 2 : info.placesPaid,
    rebuys: info.rebuys,
    payoutType: info.payoutType,
    jackpot: info.jackpot,
  };
}

/** Adapts the level for two games without blinds. Changes the record itself. */
export function adjustLevel(level: Level | null | undefined, gameType: string): Level | undefined {
  if (!level) return undefined;
  if (gameType === GameTypes.TEEN_PATTI) {
    // Copies the ante only if there is no boot yet. The line below clears the ante in the same
    // record, so without this test a second call would have to rely on an ante of 0.
    level.boot ??= level.ante;
    level.lowStake = level.highStake = level.ante = 0;
  } else if (gameType === GameTypes.SEKA21) level.highStake = 0;
  return level;
}

export type Break = ReturnType<typeof readBreak>;

/**
 * Describes the next or current break. The result is a new object, so the server's record keeps
 * its values.
 */
export function readBreak(
  info: TournamentInfo,
  status: TournamentState,
  current: Level | undefined,
  next: Level | undefined,
  now: number,
) {
  const flags = { isAddon: false, isSimple: false, isSynchro: false, active: false, running: false };
  // The flags follow the record's own fields and override any of the same name. They stay false if
  // the function returns early below.
  const pause = { ...info.break, ...flags, available: false, hidden: !status.active || status.idle };
  if (!status.active || status.paused) return pause;
  const { periodFrom, periodTo } = pause;
  // Derives a missing duration from both ends: 1,000,000 to 1,300,000 gives 300,000 ms.
  if (!pause.duration && periodFrom > 0 && periodTo > 0) pause.duration = periodTo - periodFrom;
  pause.running = periodFrom > 0 && periodFrom < now;
  pause.isAddon = !!info.addon && !info.rebuy;
  // The break counts as active if it has an end, or if it has a start while there is no current
  // level. This sets running even if the start isn't past by the local calculation above.
  if (periodTo > 0 || (periodFrom > 0 && !current)) {
    pause.running = pause.isSimple = pause.active = true;
    // True if the break has no next level after it, or starts before that level. A next level
    // without a start counts as 0 and gives false.
    pause.isSynchro = periodTo >= 0 && (!next || periodFrom < (next.periodFrom ?? 0));
    // An end of 0 is open, so the break lasts until the next level starts.
    if (periodTo === 0 && next) pause.periodTo = next.periodFrom ?? 0;
  }
  pause.available = pause.duration > 0;
  return pause;
}

/**
 * Before the start, elapsed stays at 0 instead of becoming negative. It isn't limited to the
 * duration, so it can exceed it after the end.
 */
export const breakProgress = ({ periodFrom, periodTo }: Break, now: number): LevelProgress => ({
  duration: periodTo - periodFrom,
  elapsed: Math.max(0, now - periodFrom),
});

export type Entry = NonNullable<PlayerInfo['entry']>[number];
export type EntryStanding = ReturnType<typeof readStanding>;

/**
 * Also serves as a signal: readStanding compares the text with it to find out whether the place is
 * defined.
 */
const NO_PLACE = ' - ';

/**
 * An exact place wins over a range. From 5 to 9 gives "5-9", while equal ends or a missing upper
 * end give "5". A negative number stands for no place, and if nothing is set the text is empty.
 */
function placeText({ current = 0, fromNumber = 0, toNumber = 0 }: NonNullable<Entry['place']>): string {
  if (current) return current < 0 ? NO_PLACE : String(current);
  if (fromNumber <= 0) return fromNumber ? NO_PLACE : '';
  return fromNumber === toNumber || toNumber <= 0 ? String(fromNumber) : `${fromNumber}-${toNumber}`;
}

/** Returns the standing of one of the player's entries. */
export function readStanding({ chips, spent, place = {}, knockouts, bountyJackpot }: Entry) {
  const current = placeText(place);
  // A negative place also resets the number of remaining players to 0.
  const remaining = (place.current ?? 0) < 0 ? 0 : place.remaining || 0;
  // Parts without data are left out, so a caller can test for their presence. An empty text from
  // placeText removes the whole place, while a dash keeps it with defined set to false.
  return {
    stackSize: chips?.stackSize || 0,
    spent: spent || 0,
    ...(current
      ? { place: { current, remaining, prizeAmount: place.prizeAmount, defined: current !== NO_PLACE } }
      : {}),
    ...(knockouts && {
      knockouts: { count: knockouts.count || 0, bounty: knockouts.bounty || 0, prize: knockouts.prize || 0 },
    }),
    ...(bountyJackpot && { bountyJackpot: bountyJackpot.prize || 0 }),
  };
}
