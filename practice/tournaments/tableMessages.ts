// Messages of tournament tables that are not about a hand.
import type { Account } from '../accounts/Account';
import { type Cents, toAmount } from '../money';
import { anyAmount } from '../table/changes';
import { seatedXml } from '../table/messages';
import type { TableState } from '../table/TableState';
import { xml } from '../xml';
import type { Level } from './Clock';
import type { Entry } from './Entry';
import type { Knockout } from './Field';
import {
  BOUNTY_JACKPOT_ID,
  feesOf,
  finalPlaces,
  paymentsXml,
  prizeInfo,
  registrationEnd,
  stacksOf,
} from './messages';
import {
  attributesOf,
  bountyFees,
  mostEntries,
  paymentsOf,
  POINTS_RATE,
  priceOf,
  type Purchase,
  settingsIdOf,
} from './TournamentSettings';
import type { TournamentState } from './TournamentState';

/**
 * What a tournament table must supply beyond its general state. The two records in game are copied
 * as attributes into the table details, and the two flags only affect the tournament info.
 */
interface PlayedTable extends TableState {
  readonly busy: boolean;
  readonly waitsForOthers: boolean;
  readonly game: { table: Record<string, string>; parameters: Record<string, string | number> };
}

/**
 * These times are sent to the clients and also added up in knockoutTime. Change them only here, so
 * that the total still matches the single steps.
 */
const BUSTED_TIME = 2000;
const BOUNTY_TIME = 1500;
const JACKPOT_TIME = 4000;

/**
 * Builds the description of the table with its seats. The attributes from the game come first, so
 * a tournament attribute with the same name replaces them. The viewer is passed on for each seat,
 * so the text belongs to one account and can't be shared between viewers.
 */
export function tournamentTableDetails(
  tournament: TournamentState,
  table: PlayedTable,
  viewer: Account,
): string {
  const { settings, site, status } = tournament;
  const { name, type, wallet, password, knockout, entries } = settings;
  return xml(
    'TableDetails',
    { id: table.settings.id, type: 'TOURNAMENT_TABLE', name: table.settings.name },
    xml(
      'TournamentTable',
      {
        ...table.game.table,
        ...feesOf(settings),
        type,
        status,
        mode: wallet,
        pocket: 'CASH',
        tournamentName: name,
        tournamentAttrs: attributesOf(settings),
        password: password ? true : undefined,
        boostPoker: settings.fastFold,
        entryType: entries?.type ?? 'SINGLE',
        maxEntries: mostEntries(settings),
        bountyJpId: knockout?.jackpot && BOUNTY_JACKPOT_ID,
        timeLimited: settings.finish ? true : undefined,
        shootout: settings.shootout,
        winnersFromTable: settings.shootout && 1,
      },
      xml('Parameters', {
        ...table.game.parameters,
        actionTimeout: table.turnTime,
        initialTimeBank: site.times.bank,
      }),
      paymentsXml(settings),
      xml(
        'Seats',
        { number: table.seats.length },
        table.seats.map((_, id) => xml('Seat', { id }, seatedXml(table, id, viewer))),
      ),
    ),
  );
}

/**
 * Describes one purchase, with the price for one and for two, in money and in points. A cost of
 * 1000 gives 1000 and 2000, and the points prices multiply these by POINTS_RATE. Chips and fee
 * stay those of a single purchase.
 */
const offerXml = (name: string, { cost, fee, chips }: Purchase, count: number, levels: number, more = {}) =>
  xml(name, {
    ...more,
    count,
    levels,
    chips,
    fee: toAmount(fee),
    cost: toAmount(cost),
    cost2x: toAmount(cost * 2),
    'cp-cost': toAmount(cost * POINTS_RATE),
    'cp-cost2x': toAmount(cost * 2 * POINTS_RATE),
  });

/**
 * Lists what the entry can still buy. Without a rebuy in the settings the list is empty, even if
 * there is an add-on. The counts are what is left: with 3 rebuys allowed and 1 used, 2 are
 * offered. A viewer without an entry counts as having used none. The add-on is read without a
 * check, so addonAhead may be true only if the settings have one.
 */
function purchases({ settings, rebuys, addonAhead }: TournamentState, entry: Entry | undefined) {
  const { rebuy, addon } = settings;
  if (!rebuy) return [];
  // The bounty fees are added once, not per rebuy. With a cost of 1000 and fees of 200, one rebuy
  // gives 1200 and two give 2200, before the conversion to points.
  const full = (count: number) => toAmount((rebuy.cost * count + bountyFees(settings)) * POINTS_RATE);
  const types = paymentsOf(settings).filter(type => type !== 'TICKET');
  return [
    rebuys.isOpenTo(entry) &&
      offerXml('Rebuy', rebuy, rebuy.count - (entry?.rebuys ?? 0), rebuy.levels, {
        'cp-full-cost': full(1),
        'cp-full-cost2x': full(2),
      }),
    addonAhead && offerXml('Addon', addon!, 1 - (entry?.addons ?? 0), rebuy.levels),
    xml(
      'RebuyTypes',
      {},
      types.map(type => xml('RebuyType', { type })),
    ),
  ];
}

/**
 * Describes the current and next level, the break and the finish. It uses fixed points in time
 * from the clock instead of a running countdown, so the text stays the same between two changes.
 */
function times({ clock, status, settings }: TournamentState, table: PlayedTable) {
  if (status === 'REGISTERING' || status === 'COMPLETED') return [];
  const { now, nextLevel, nextBreak, onBreak } = clock;
  const level = (name: string, { number, from, small, big, ante }: Level) =>
    xml(name, {
      number,
      lowStake: small,
      highStake: big,
      pointScore: small,
      ante,
      periodFrom: clock.timeOf(from),
    });
  // During a break the current period is the break itself. Otherwise the next break is announced,
  // but only once the clock has a current period.
  const pause = onBreak ? now : now && nextBreak;
  // A period may have no number, and a tournament may have no finish. Without the first test,
  // these two undefined values would be equal and such a period would count as the last level.
  const last = clock.levels.find(({ number }) => number && number === settings.finish);
  // A current period without a number gives no CurrentLevel and no LevelProgress. The elapsed time
  // stays 0 because the timestamp tells when the period began. A break is marked as launching
  // while the table is still busy.
  return [
    now && last && xml('Finishing', { number: last.number, periodTo: clock.timeOf(last.to) }),
    now?.number !== undefined && [
      level('CurrentLevel', now),
      xml('LevelProgress', { duration: now.to - now.from, elapsed: 0, timestamp: clock.since }),
    ],
    nextLevel && level('NextLevel', nextLevel),
    pause &&
      xml('Break', {
        periodFrom: clock.timeOf(pause.from),
        periodTo: onBreak ? clock.timeOf(pause.to) : undefined,
        duration: pause.to - pause.from,
        launching: (onBreak && table.busy) || undefined,
      }),
  ];
}

/** Returns the state of the tournament. The text changes only if something has happened. */
export function tournamentInfo(tournament: TournamentState, table: PlayedTable, viewer: Account): string {
  // A single table is the final table only if the entries didn't all fit at one from the start:
  // with 6 seats, 7 entries make it final and 6 don't.
  const { field, site, status, start, seating, tables, settings } = tournament;
  // An account can have several entries, so the one at this table is used. A spectator has none,
  // and then the time bank is left undefined.
  const entry = field.of(viewer).find(({ tableId }) => tableId === table.settings.id);
  return xml(
    'TournamentInfo',
    {
      status,
      startTime: start,
      firstHandPause: seating,
      registrationFinish: registrationEnd(tournament),
      finalTable: (tables.length === 1 && field.entries.length > settings.seats) || undefined,
      waitingForOtherTables: table.waitsForOthers || undefined,
      initialTimeBank: site.times.bank,
      timeBank: entry?.bank,
    },
    times(tournament, table),
    xml('Participants', {
      total: field.entries.length,
      remaining: Math.max(1, field.remaining),
      placesPaid: field.prizes.length,
      tablesCount: tables.length,
    }),
    prizeInfo(tournament),
    xml('Stacks', stacksOf(field.alive)),
    purchases(tournament, entry),
  );
}

/** Returns the result of an entry: place, winnings and the player's options to play again. */
export function ranked(tournament: TournamentState, entry: Entry, seat: number): string {
  const { settings, field, start, status } = tournament;
  const { id, name, type, wallet, chips, draws, entries, knockout } = settings;
  // Places below zero are sent as 0.
  const [placeFrom, placeTo] = finalPlaces(tournament, entry).map(place => Math.max(0, place));
  // Adds up winnings over the entry and those merged into it, with a missing value as 0. Prizes of
  // 500 and 300 give 800. The ticket name below comes from the entry alone.
  const sum = (won: (each: Entry) => Cents | undefined) =>
    anyAmount([entry, ...entry.merged].reduce((total, each) => total + (won(each) ?? 0), 0));
  const buyIn = toAmount(priceOf(settings));
  const again = { buyIn, name, wallet, chips, tournamentSettingsId: settingsIdOf(settings) };
  const players = field.ranking.map(each => {
    const { uuid, nickname, country, level } = each.profile;
    // A place of 0 becomes undefined, so the player gets neither end of the range. Otherwise the
    // peers, counted with the entry itself, set the width: place 5 with 2 peers gives 5 to 6.
    const at = field.placeOf(each) || undefined;
    const figures = { stack: toAmount(each.stack), prizeAmount: toAmount(each.prize?.cash ?? 0) };
    return {
      uuid,
      nickname,
      country,
      level,
      placeFrom: at,
      placeTo: at && at + each.peers.length - 1,
      ...figures,
    };
  });
  return xml(
    'TournamentPlayerRanked',
    {
      seat,
      nickname: entry.profile.nickname,
      placeFrom,
      placeTo,
      players: field.entries.length,
      cashPayout: sum(({ prize }) => prize?.cash),
      ticketTournament: entry.prize?.ticket?.name,
      knockoutBounty: sum(({ bountiesWon }) => bountiesWon),
      bountyJpPrize: sum(({ jackpotWon }) => jackpotWon),
      bountyJpId: knockout?.jackpot && BOUNTY_JACKPOT_ID,
      tournamentId: id,
      tournamentName: name,
      tournamentType: type,
      tournamentStart: start,
      walletType: wallet,
      pocketType: 'CASH',
    },
    entries && status === 'LATE_REG' && xml('Reenter', { buyIn }),
    type === 'SITANDGO_TOURNAMENT' && xml('PlaySameSng', again),
    draws && [
      xml('PlaySameWindfall', again),
      xml(
        'Players',
        { total: players.length, remaining: field.remaining },
        players.map(player => xml('Player', player)),
      ),
    ],
  );
}

type Knockouts = readonly Knockout[];

/**
 * Only the first share is examined, so each knockout needs at least one share, and a jackpot must
 * show in the first.
 */
const hasJackpot = ({ shares }: Knockout) => shares[0]!.jackpot > 0;

/** Groups the eliminated players by the winners of their bounties. */
function scenesOf(knockouts: Knockouts): Knockouts[] {
  // The key keeps the order of the shares, so the same winners in a different order form another
  // group.
  const winnersOf = ({ shares }: Knockout) => shares.map(({ winner }) => winner.profile.uuid).join();
  // The set keeps the order in which winners first appear. If X eliminates A and C, and Y
  // eliminates B in between, the groups are A with C, then B.
  return [...new Set(knockouts.map(winnersOf))].map(winners =>
    knockouts.filter(knockout => winnersOf(knockout) === winners),
  );
}

/** Returns the time that clients need to show all eliminations and jackpots, one after the other. */
export const knockoutTime = (knockouts: Knockouts): number =>
  scenesOf(knockouts).length * (BUSTED_TIME + BOUNTY_TIME) +
  knockouts.filter(hasJackpot).length * JACKPOT_TIME;

/**
 * Players are named by their seat index. Call this while the eliminated entries are still in their
 * seats, because an entry that is no longer there gives -1.
 */
export function knockoutPayouts({ seats }: TableState, knockouts: Knockouts): string {
  const seatOf = (entry: Entry) => seats.indexOf(entry);
  const scenes = scenesOf(knockouts).map(scene => {
    // All knockouts of a scene have the same winners, so the first one is enough.
    const winners = scene[0]!.shares.map(({ winner }) => seatOf(winner));
    return xml('Knockout', {
      busted: scene.map(({ entry }) => seatOf(entry)).join(),
      winners: winners.join(),
    });
  });
  const payouts = knockouts.flatMap(({ entry, shares }) =>
    shares.map(({ winner, cash, raised }) => {
      const amounts = { amount: toAmount(cash), selfBountyChange: toAmount(raised) };
      return xml('KnockoutPayout', { busted: seatOf(entry), seat: seatOf(winner), ...amounts });
    }),
  );
  // A winner of several bounties appears once, with the bounty that the entry has at the time of
  // this call.
  const winners = new Set(knockouts.flatMap(({ shares }) => shares.map(({ winner }) => winner)));
  const bounties = [...winners].map(winner =>
    xml('KnockoutBounty', { seat: seatOf(winner), amount: toAmount(winner.bounty) }),
  );
  const jackpots = knockouts.filter(hasJackpot).map(({ entry, shares }) =>
    xml(
      'BountyJpWin',
      { busted: seatOf(entry) },
      shares.map(({ winner, jackpot }) => xml('Winner', { seat: seatOf(winner), prize: toAmount(jackpot) })),
    ),
  );
  // Two scenes and one jackpot give a total of 2 * (2000 + 1500) + 4000 = 11000.
  return xml(
    'KnockoutPayouts',
    {
      bustedPlayerAnimationTimeout: BUSTED_TIME,
      koAnimationTimeout: BOUNTY_TIME,
      bountyJpAnimationTimeout: jackpots.length > 0 ? JACKPOT_TIME : undefined,
      totalAnimationTimeout: knockoutTime(knockouts),
    },
    [scenes, payouts, bounties, jackpots],
  );
}
