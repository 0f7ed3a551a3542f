// The lobby's messages about tournaments.
import type { Account } from '../accounts/Account';
import { toAmount } from '../money';
import { anyAmount } from '../table/changes';
import { profileXml } from '../table/messages';
import { escape, xml } from '../xml';
import type { Entry } from './Entry';
import { JACKPOT_BOUNTIES } from './Field';
import { divide, prizesOf } from './prizes';
import {
  attributesOf,
  CHIP,
  mostEntries,
  paymentsOf,
  POINTS_RATE,
  priceOf,
  type Purchase,
  settingsIdOf,
  type TournamentSettings,
  windfallIdOf,
} from './TournamentSettings';
import type { TournamentState } from './TournamentState';

/**
 * The tournament details and the jackpot information both carry this id, so that a client can
 * match them.
 */
export const BOUNTY_JACKPOT_ID = 'j3';

/**
 * The name of the inner element in the details. Every tournament type needs one here.
 */
const ELEMENTS = {
  SCHEDULED_TOURNAMENT: 'ScheduledTournament',
  SITANDGO_TOURNAMENT: 'SitAndGoTournament',
  WINDFALL_TOURNAMENT: 'WindfallTournament',
};

/**
 * Open-face games go by their name alone. For the others, the limit is appended with an
 * underscore, and a missing limit leaves no underscore behind.
 */
const gameOf = ({ rules }: TournamentSettings) =>
  rules.openFace ? rules.game : [rules.game, rules.limit].filter(Boolean).join('_');

/**
 * The names shift here: the `buyIn` sent is the whole price from `priceOf`, while the `buyIn` of
 * the settings is sent as `prizeFee`. The knockout values stay undefined without a knockout, and
 * rebuys turn its type from single to multiple.
 */
export function feesOf(settings: TournamentSettings) {
  const { buyIn, fee, knockout, rebuy } = settings;
  return {
    buyIn: toAmount(priceOf(settings)),
    fee: toAmount(fee),
    prizeFee: toAmount(buyIn),
    knockoutType: knockout && (rebuy ? 'MULTIPLE' : 'SINGLE'),
    knockoutFee: anyAmount(knockout?.bounty),
    bountyJpFee: anyAmount(knockout?.jackpot?.fee),
  };
}

export const paymentsXml = (settings: TournamentSettings): string =>
  xml(
    'RegistrationTypes',
    {},
    paymentsOf(settings).map(type => xml('RegistrationType', { type })),
  );

/**
 * Stacks are stored in units of `CHIP` and reported in whole chips. Stacks of 400, 500 and 700
 * chips give an average of 533. No entries give an empty object, because the average would be NaN
 * and the minimum infinite.
 */
export function stacksOf(entries: readonly Entry[]) {
  const stacks = entries.map(({ stack }) => stack / CHIP);
  if (stacks.length === 0) return {};
  const averageStack = Math.round(stacks.reduce((sum, stack) => sum + stack, 0) / stacks.length);
  return { lowestStack: Math.min(...stacks), largestStack: Math.max(...stacks), averageStack };
}

/**
 * Returns the first and last shared place. [-1, -1] while late entries can still change it, [0, 0] for a
 * player who is still in.
 */
export function finalPlaces({ field, status }: TournamentState, entry: Entry): [number, number] {
  const place = field.placeOf(entry);
  if (!place) return [0, 0];
  // Peers share a place: place 4 with two peers gives [4, 5], and a single one gives [4, 4].
  return status === 'LATE_REG' ? [-1, -1] : [place, place + entry.peers.length - 1];
}

export function registrationEnd({ settings, clock, start, status, seating }: TournamentState) {
  // Breaks have no number, so only a level can match. With `lateLevels: 0` nothing does, and
  // registration ends at the start.
  const last = clock.levels.find(({ number }) => number === settings.lateLevels);
  if (!last || !start) return start;
  // Before the start, the end is added up from the planned start, the seating time and the end of
  // the last late level. Afterwards the clock converts that same point of the schedule into a
  // time.
  return status === 'REGISTERING' ? start + seating + last.to : clock.timeOf(last.to);
}

/**
 * Shared by the full schedule and the tournament details, so both show the same times.
 */
function scheduleTimes(tournament: TournamentState) {
  const { start, end, status, settings, clock } = tournament;
  const { now, nextLevel, nextBreak, onBreak } = clock;
  // The last group is added only while the clock is in a level or a break and the tournament has
  // not ended. `breakFinish` is the end of the current period, so it has a value only during a
  // break. Registration opens seven days before the start, and is undefined as long as the start
  // is unknown.
  return {
    status,
    levelLength: settings.level,
    tournamentStart: start,
    tournamentFinish: end,
    registrationStart: start && start - 7 * 24 * 3600_000,
    registrationFinish: registrationEnd(tournament),
    currentLevel: clock.number,
    nextLevel: nextLevel?.number,
    ...(now &&
      !end && {
        onBreak,
        nextLevelStart: nextLevel && clock.timeOf(nextLevel.from),
        nextBreakStart: nextBreak && clock.timeOf(nextBreak.from),
        breakFinish: onBreak ? clock.timeOf(now.to) : undefined,
      }),
  };
}

export function schedule(tournament: TournamentState): string {
  const { finish = Infinity } = tournament.settings;
  // A break has no number and counts as 0, so it passes the filter. With `finish: 3`, the levels 1
  // to 3 remain, and without `finish` all levels do.
  const levels = tournament.clock.levels.filter(({ number = 0 }) => number <= finish);
  // The first break supplies the length that is announced for the breaks in general.
  const pause = levels.find(({ number }) => !number);
  // For a break, `number &&` leaves stakes and ante undefined, and the type marks it instead. An
  // ante of 0 is turned into undefined as well.
  return xml(
    'Schedule',
    {
      ...scheduleTimes(tournament),
      ...(pause && { breakSchedule: 'BY_LEVEL', breakLength: pause.to - pause.from }),
    },
    levels.map(({ number, from, to, small, big, ante }) =>
      xml('Level', {
        number,
        type: number ? undefined : 'BREAK',
        periodFrom: from,
        periodTo: to,
        duration: to - from,
        lowStake: number && small,
        highStake: number && big,
        pointScore: number && small,
        ante: (number && ante) || undefined,
      }),
    ),
  );
}

const drawRange = (settings: TournamentSettings) => {
  // Each pool is a multiple of the price. With `DRAWS` and a price of 5.00, they range from 10.00
  // to 500.00. Without draws the result is undefined, and spreading it adds no attributes.
  const pools = settings.draws?.map(([multiplier]) => multiplier * priceOf(settings));
  return pools && { minPrizePool: toAmount(Math.min(...pools)), maxPrizePool: toAmount(Math.max(...pools)) };
};

/**
 * Returns the prizes. For a windfall before its draw, or with `undrawn`, returns all possible prize pools.
 */
export function prizeInfo({ settings, field }: TournamentState, undrawn = !field.drawn): string {
  const { draws, satellite, knockout, rebuy, addon, guarantee, finish } = settings;
  // Other tournaments have no draws and skip this part, whatever `undrawn` says.
  if (draws && undrawn) {
    // Each payment repeats the multiplier and frequency of its draw, since the payments of all
    // draws end up in one flat list and places start at 1 again for each draw. At a price of 5.00,
    // the draw [25, 400, [80, 12, 8]] divides a pool of 125.00 over three places.
    const payments = draws.map(([multiplier, frequency, parts]) =>
      divide(multiplier * priceOf(settings), parts).map((amount, at) =>
        xml('Payment', { place: at + 1, amount: toAmount(amount), multiplier, frequency }),
      ),
    );
    return xml('PrizeInfo', { payoutType: 'WINDFALL', ...drawRange(settings) }, payments);
  }
  const { prizes, pool, bounties } = field;
  // The pool does not contain the bounties, so the total adds them. The overlay is the part of the
  // pool that the buy-ins do not cover: a pool of 250.00 with 45 buy-ins of 1.00 gives 205.00. A
  // satellite decides the payout type even if `finish` is also set.
  return xml(
    'PrizeInfo',
    {
      prizePool: toAmount(pool),
      totalPrizePool: toAmount(pool + bounties),
      placesPaid: prizes.length,
      payoutType: satellite
        ? 'TICKETS_BY_PRIZE_POOL'
        : finish
          ? 'CASH_PROPORTIONAL_TO_CHIPS'
          : 'CASH_BY_PLACE',
      gtd: anyAmount(guarantee),
      overlay: anyAmount(guarantee && pool - field.size * settings.buyIn),
      rebuys: rebuy && field.total('rebuys'),
      addons: addon && field.total('addons'),
      ...(knockout && { knockoutPool: toAmount(bounties), knockoutBounty: toAmount(knockout.bounty) }),
    },
    prizes.map(({ cash, ticket }, at) =>
      xml('Payment', { place: at + 1, amount: anyAmount(cash), ticket: ticket?.name }),
    ),
  );
}

/**
 * Gives undefined if the tournament does not offer the purchase. The add-on is passed with a count
 * of 1 and the levels of the rebuy, as it has none of its own.
 */
const purchaseXml = (name: string, purchase: Purchase | undefined, count?: number, levels?: number) =>
  purchase &&
  xml(name, {
    cost: toAmount(purchase.cost),
    fee: toAmount(purchase.fee),
    chips: purchase.chips,
    count,
    levels,
  });

/**
 * Returns the details of a tournament, in an element for the main lobby or for its own lobby. With a
 * windfall's id, they describe all its games.
 */
export function tournamentDetails(
  tournament: TournamentState,
  element: 'TournamentDetails' | 'TableDetails',
  id = tournament.settings.id,
): string {
  const { settings, field, status } = tournament;
  const { name, type, wallet, rules, seats, chips, lateLevels, rebuy, addon, knockout, password } = settings;
  const total = field.entries.length;
  // Entries of one player share a profile, so the set counts people. If one player has three
  // entries and two others have one each, there are five entries, three people and two re-entries.
  const people = new Set(field.entries.map(({ profile }) => profile)).size;
  const maxEntries = mostEntries(settings);
  // The password itself is not sent, only the fact that there is one. Stacks are summed up only
  // after registration, and only for entries still alive. If `id` is the windfall's id, the prizes
  // show every possible pool even when this game has had its draw, because the details then stand
  // for all its games.
  return xml(
    element,
    {
      id,
      tournamentName: name,
      type,
      status,
      mode: wallet,
      game: rules.game,
      players: `${total}/${settings.players.least}`,
      tournamentSettingsId: settingsIdOf(settings),
      windfallId: windfallIdOf(settings),
      maxEntries,
      totalPrizePool: settings.draws ? undefined : toAmount(field.pool + field.bounties),
    },
    xml(
      ELEMENTS[type],
      {
        ...settings.traits,
        mode: wallet,
        game: rules.game,
        limit: rules.limit,
        fantasy: rules.openFace?.fantasy,
        tournamentAttrs: attributesOf(settings),
        password: password ? true : undefined,
        boostPoker: settings.fastFold,
        dealMaking: settings.dealMaking,
        shootout: settings.shootout,
        winnersFromTable: settings.shootout && 1,
        bountyJpId: knockout?.jackpot && BOUNTY_JACKPOT_ID,
      },
      xml('Schedule', scheduleTimes(tournament)),
      xml(
        'Parameters',
        {
          ...feesOf(settings),
          entryType: settings.entries?.type ?? 'SINGLE',
          compPoints: anyAmount(
            paymentsOf(settings).includes('COMP_POINTS') ? priceOf(settings) * POINTS_RATE : 0,
          ),
          knockoutPercent: knockout?.percent,
          seats,
          chips,
          maxEntries,
          jackpot: settings.jackpot,
        },
        purchaseXml('Rebuy', rebuy, rebuy?.count, rebuy?.levels),
        purchaseXml('Addon', addon, 1, rebuy?.levels),
      ),
      xml('LateRegistration', {
        enabled: lateLevels > 0,
        ...(lateLevels > 0 && { type: 'LEVEL' }),
        number: lateLevels,
      }),
      xml(
        'Participants',
        {
          minimum: settings.players.least,
          maximum: settings.players.most,
          total,
          remaining: field.remaining,
          players: people,
          're-entries': settings.entries && total - people,
        },
        status !== 'REGISTERING' && xml('Summary', stacksOf(field.alive)),
      ),
      xml('Description', {}, escape(settings.description)),
      prizeInfo(tournament, id === windfallIdOf(settings) || !field.drawn),
      settings.jackpot && xml('TournamentJackpot', { name: settings.jackpot }),
      paymentsXml(settings),
    ),
  );
}

/** Returns a player's entries with their private details. */
export function entriesXml(tournament: TournamentState, account: Account): string[] {
  const { field, status, settings } = tournament;
  return field.of(account).map(entry => {
    const { number, id, tableId, stack, prize, rebuys, addons } = entry;
    // The place is 0 for an entry that is still in, but -1 for one that is out during late
    // registration. Both tests of `place` below rely on -1 being truthy.
    const [place, last] = finalPlaces(tournament, entry);
    // A player who is out gets the shared places and the prize. Others get their current rank,
    // which is their position in the ranking counted from 1.
    const standing = place
      ? {
          fromNumber: place,
          toNumber: last,
          prizeAmount: anyAmount(prize?.cash),
          ticket: prize?.ticket?.name,
        }
      : { current: field.ranking.indexOf(entry) + 1, remaining: field.remaining };
    // The table and the stack appear only for an entry that is still in and has a seat.
    return xml(
      'Entry',
      { number, entryId: id, registrationType: entry.payment, spent: toAmount(entry.spent), rebuys, addons },
      !place && tableId && [xml('Table', { id: tableId }), xml('Chips', { 'stack-size': toAmount(stack) })],
      status !== 'REGISTERING' && xml('Place', standing),
      settings.knockout &&
        xml('Knockouts', {
          bounty: toAmount(entry.bounty),
          count: entry.knockouts,
          prize: toAmount(entry.bountiesWon),
        }),
      entry.jackpotWon > 0 && xml('BountyJackpot', { prize: toAmount(entry.jackpotWon) }),
    );
  });
}

/** Returns a tournament as a row of the lobby, including the viewer's entries. */
export function tournamentRow(
  tournament: TournamentState,
  viewer: Account,
  id = tournament.settings.id,
): string {
  const { settings, field, status, start } = tournament;
  const { name, type, wallet, fee, seats, level, password, satellite } = settings;
  // Built once for two uses: the list inside the row and the `my` flag.
  const entries = entriesXml(tournament, viewer);
  // The traits come first, so that the attributes named here win over them. A price of 0 is shown
  // as a freeroll. As in the details, the password is only reported as present.
  return xml(
    'Tournament',
    {
      ...settings.traits,
      id,
      name,
      type,
      game: gameOf(settings),
      fantasy: settings.rules.openFace?.fantasy,
      mode: wallet,
      status,
      buyIn: priceOf(settings) ? toAmount(priceOf(settings)) : 'FREEROLL',
      fee: toAmount(fee),
      players: `${field.entries.length}/${settings.players.least}`,
      seats,
      totalPrizePool: toAmount(field.pool + field.bounties),
      tournamentStart: start,
      registrationFinish: registrationEnd(tournament),
      levelLength: level,
      registrationTypes: paymentsOf(settings).join('|'),
      entryType: settings.entries?.type ?? 'SINGLE',
      tournamentAttrs: attributesOf(settings),
      tournamentSettingsId: settingsIdOf(settings),
      windfallId: windfallIdOf(settings),
      ...drawRange(settings),
      password: password ? true : undefined,
      satellite: satellite && 'YES',
      tags: settings.tags,
      // A completed tournament no longer belongs to the player's own games at the top of the list.
      my: (entries.length > 0 && status !== 'COMPLETED') || undefined,
    },
    entries.length > 0 && xml('PlayerInfo', {}, entries),
  );
}

/** Returns the number of paid places by number of players. */
export function payoutStructure({ settings }: TournamentState): string {
  const { players, buyIn, satellite } = settings;
  const ranges: { from: number; to: number; places: number }[] = [];
  // Works out the prizes for every possible number of entries and joins neighbours with equally
  // many places. If 4 and 5 entries pay one place and 6 pay two, the ranges are 4 to 5 and 6 to 6.
  for (let entries = players.least; entries <= players.most; entries++) {
    const places = prizesOf(buyIn * entries, entries, satellite).length;
    const last = ranges.at(-1);
    // In the first round there is no last range, so the comparison fails and a new one begins.
    // Changing `last` also changes the range in the list, as it is the same object.
    if (last?.places === places) last.to = entries;
    else ranges.push({ from: entries, to: entries, places });
  }
  const ticket = satellite && { ticketName: satellite.name, ticketCost: toAmount(satellite.cost) };
  // The cash is the pool of buy-ins at the lower end of the range, so it is the least that these
  // places share.
  return xml(
    'PayoutStructure',
    {},
    ranges.map(({ from, to, places }) =>
      xml('Range', {
        minEntries: from,
        maxEntries: to,
        prizePlaces: places,
        cash: toAmount(buyIn * from),
        ...ticket,
      }),
    ),
  );
}

/** Returns the part of a list that a request asks for with `offset` and `count`. */
export function page<T>(
  items: readonly T[],
  { offset, count }: Record<string, string>,
): { from: number; items: T[] } {
  // A missing, unreadable or negative offset becomes 0, and fractions are cut off.
  const from = Math.max(0, Math.trunc(Number(offset)) || 0);
  // A count that is missing, unreadable, zero or negative means all remaining items. With 50
  // items, offset 40 and count 20 return the last ten.
  return { from, items: items.slice(from, from + (Math.max(0, Math.trunc(Number(count))) || items.length)) };
}

export function players(
  tournament: TournamentState,
  viewer: Account,
  attributes: Record<string, string>,
): string {
  const search = (attributes.search ?? '').toLowerCase();
  // Without a `tableId` in the request, each entry's table is compared with itself, so entries
  // without a table pass too. The search ignores case.
  const found = tournament.field.ranking.filter(
    ({ profile, tableId }) =>
      profile.nickname.toLowerCase().includes(search) && (attributes.tableId ?? tableId) === tableId,
  );
  const { from, items } = page(found, attributes);
  const rows = items.map(entry => {
    const { profile, tableId, prize } = entry;
    // Turns the 0 of players who are still in into undefined, but keeps the -1 of late
    // registration.
    const [place, last] = finalPlaces(tournament, entry).map(each => each || undefined);
    // Only seated players who are still in have a stack here. The table id below depends on it and
    // disappears with it.
    const stack = tableId && !place ? toAmount(entry.stack) : undefined;
    return profileXml(profile, viewer, stack ? xml('Chips', { 'stack-size': stack }) : '', {
      stack,
      tableId: stack && tableId,
      placeFrom: place,
      placeTo: last,
      prizeAmount: anyAmount(prize?.cash),
      prizeTicket: prize?.ticket?.name,
      knockoutBounty: anyAmount(entry.bounty),
      knockoutCount: entry.knockouts || undefined,
      knockoutPrize: anyAmount(entry.bountiesWon),
      bountyJpWin: anyAmount(entry.jackpotWon),
    });
  });
  // The total counts all matches and not just this page, so that a client knows how much is left
  // to ask for.
  return xml('Players', { total: found.length, entries: found.length, offset: from }, rows);
}

export function tablesPage(
  { tables, settings, end }: TournamentState,
  attributes: Record<string, string>,
): string {
  // After the end the list is empty, even if the tournament still holds tables.
  const open = end ? [] : tables;
  const { from, items } = page(open, attributes);
  const rows = items.map(({ settings: { id, name }, seats }) => {
    // Leaves out empty seats, so the number of stacks is also the number of players.
    const stacks = seats.flatMap(seated => (seated ? [seated.stack / CHIP] : []));
    return xml('Table', {
      id,
      name,
      tournamentId: settings.id,
      game: gameOf(settings),
      mode: settings.wallet,
      seats: seats.length,
      players: stacks.length,
      lowestStack: Math.min(...stacks),
      highestStack: Math.max(...stacks),
    });
  });
  return xml('Tables', { total: open.length, offset: from, boostPoker: settings.fastFold }, rows);
}

/**
 * The element is called `Table`, but its id, name and type are those of the tournament.
 */
export const tournamentStarted = ({ settings, status }: TournamentState): string =>
  xml(
    'TournamentStarted',
    {},
    xml('Table', {
      id: settings.id,
      name: settings.name,
      type: settings.type,
      game: gameOf(settings),
      status,
    }),
  );

/** Returns the message that opens an entry's table in the client. It replaces the previous table, if any. */
export const tableOpening = (
  { settings }: TournamentState,
  { tableId, id }: Entry,
  prevId?: string,
): string =>
  xml('OpenTournamentTable', {
    id: tableId,
    entryId: id,
    prevId,
    prevEntryId: prevId && id,
    type: 'TOURNAMENT_TABLE',
    mode: settings.wallet,
    tournamentId: settings.id,
    windfallId: windfallIdOf(settings),
  });

/** Returns the latest completed windfalls. */
export function windfallWinners(tournaments: readonly TournamentState[], viewer: Account): string {
  // Drops games that are undrawn or still running before sorting, because the sort needs an end
  // time and the row needs the draw. The newest 20 remain, latest first. Entries without a prize
  // add no profile.
  const rows = tournaments
    .filter(({ field, end }) => field.drawn && end)
    .toSorted((a, b) => b.end! - a.end!)
    .slice(0, 20)
    .map(({ settings, field, end }) =>
      xml(
        'WindfallWinner',
        {
          tourneyId: settings.id,
          mode: settings.wallet,
          time: end,
          prizePool: toAmount(field.pool),
          multiplier: field.drawn![0],
          buyIn: toAmount(priceOf(settings)),
        },
        field.ranking.map(
          ({ profile, prize }) =>
            prize && profileXml(profile, viewer, '', { prizeAmount: toAmount(prize.cash) }),
        ),
      ),
    );
  return xml('WindfallWinners', {}, rows);
}

export function bountyJackpotInformation(tournaments: readonly TournamentState[]): string {
  // Takes the first tournament with a bounty jackpot. If there is none, the empty object leaves
  // everything undefined, and the message goes out with a chance of 0 and no wins.
  const { settings, field } = tournaments.find(each => each.settings.knockout?.jackpot) ?? {};
  const { bounty = 0, jackpot } = settings?.knockout ?? {};
  const [winner, busted] = field?.entries ?? [];
  // Stays undefined without a first entry, and then neither kind of win is added. Otherwise the
  // same record fills both `BigWin` and `RecentWins`. The second entry may be missing, which
  // leaves only `busted` undefined.
  const win = winner && {
    nickname: winner.profile.nickname,
    avatar: winner.profile.avatar,
    busted: busted?.profile.nickname,
    tournament: settings?.name,
    amount: toAmount(bounty * JACKPOT_BOUNTIES),
    date: Date.now() - 3600_000,
  };
  return xml(
    'BountyJackpotInformation',
    {
      id: BOUNTY_JACKPOT_ID,
      name: 'Treasure Jackpot',
      amount: 845,
      wallet: 'USD',
      bannerColor: '#F5C451',
      chancePercent: jackpot?.percent ?? 0,
    },
    win && [xml('BigWin', win), xml('RecentWins', {}, xml('Win', win))],
    xml(
      'BuyInsSettings',
      {},
      xml('WalletBuyInsSettings', { wallet: 'USD' }, xml('BuyInsSetting', { minBuyIn: 1, pool: 100 })),
    ),
    xml('PrizeSettings', {}, xml('PrizeSetting', { frequency: 100, prizeMultiplier: JACKPOT_BOUNTIES })),
  );
}
