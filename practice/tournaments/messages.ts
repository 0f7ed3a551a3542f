import type { Account } from '../accounts/Account';
import { toAmount } from '../money';
import { profileXml } from '../table/messages';
import { escape, xml } from '../xml';
import { prizesOf, type Tournament } from './Tournament';

const scheduleTimes = ({ start, status, settings }: Tournament) => ({
  status,
  levelLength: settings.level,
  tournamentStart: start,
  registrationStart: start && start - 7 * 24 * 3600_000,
  registrationFinish: start,
  currentLevel: 0,
  nextLevel: 1,
});

export const schedule = (tournament: Tournament): string =>
  xml(
    'Schedule',
    scheduleTimes(tournament),
    tournament.levels.map(({ number, from, to, small, big, ante }) =>
      xml('Level', {
        number,
        type: number ? undefined : 'BREAK',
        periodFrom: from,
        periodTo: to,
        duration: to - from,
        lowStake: number && small,
        highStake: number && big,
        ante: (number && ante) || undefined,
      }),
    ),
  );

/** What a tournament is like; the lobby and the tournament's own lobby wrap it in elements of their own. */
export function tournamentDetails(
  tournament: Tournament,
  element: 'TournamentDetails' | 'TableDetails',
): string {
  const { settings, players, prizePool, prizes, status } = tournament;
  const { id, name, type, wallet, rules, buyIn, fee, seats, chips, lateLevels } = settings;
  return xml(
    element,
    {
      id,
      tournamentName: name,
      type,
      status,
      mode: wallet,
      game: rules.game,
      players: `${players.length}/${settings.players.least}`,
      tournamentSettingsId: `${id}-settings`,
      maxEntries: 1,
      totalPrizePool: toAmount(prizePool),
    },
    xml(
      type === 'SITANDGO_TOURNAMENT' ? 'SitAndGoTournament' : 'ScheduledTournament',
      { mode: wallet, game: rules.game, limit: rules.limit, tournamentAttrs: '' },
      xml('Schedule', scheduleTimes(tournament)),
      xml('Parameters', {
        entryType: 'SINGLE',
        buyIn: toAmount(buyIn + fee),
        fee: toAmount(fee),
        prizeFee: toAmount(buyIn),
        seats,
        chips,
        maxEntries: 1,
      }),
      xml('LateRegistration', { enabled: lateLevels > 0, type: 'LEVEL', number: lateLevels }),
      xml('Participants', {
        minimum: settings.players.least,
        maximum: settings.players.most,
        total: players.length,
        remaining: players.length,
        players: players.length,
      }),
      xml('Description', {}, escape(settings.description)),
      xml(
        'PrizeInfo',
        { prizePool: toAmount(prizePool), placesPaid: prizes.length, payoutType: 'CASH_BY_PLACE' },
        prizes.map((amount, at) => xml('Payment', { place: at + 1, amount: toAmount(amount) })),
      ),
      xml('RegistrationTypes', {}, xml('RegistrationType', { type: 'BALANCE' })),
    ),
  );
}

/** A tournament as a row of a list, with the entry of the player who looks at it. */
export function tournamentRow(tournament: Tournament, viewer: Account): string {
  const { settings, players, prizePool, status, start } = tournament;
  const { id, name, type, wallet, rules, buyIn, fee, seats, level } = settings;
  const mine = tournament.has(viewer);
  return xml(
    'Tournament',
    {
      id,
      name,
      type,
      game: `${rules.game}_${rules.limit}`,
      mode: wallet,
      status,
      buyIn: `${toAmount(buyIn)}+${toAmount(fee)}`,
      players: `${players.length}/${settings.players.least}`,
      seats,
      totalPrizePool: toAmount(prizePool),
      tournamentStart: start,
      registrationFinish: start,
      levelLength: level,
      registrationTypes: 'BALANCE',
      entryType: 'SINGLE',
      tournamentSettingsId: `${id}-settings`,
      my: mine || undefined,
    },
    mine && xml('PlayerInfo', {}, xml('Entry', { number: 1, registrationType: 'BALANCE' })),
  );
}

/** How the number of players decides about the prizes. */
export function payoutStructure({ settings }: Tournament): string {
  const { players, buyIn } = settings;
  const ranges: { from: number; to: number; places: number }[] = [];
  for (let entries = players.least; entries <= players.most; entries++) {
    const places = prizesOf(buyIn * entries, entries).length;
    const last = ranges.at(-1);
    if (last?.places === places) last.to = entries;
    else ranges.push({ from: entries, to: entries, places });
  }
  return xml(
    'PayoutStructure',
    {},
    ranges.map(({ from, to, places }) =>
      xml('Range', { minEntries: from, maxEntries: to, prizePlaces: places, cash: toAmount(buyIn * from) }),
    ),
  );
}

/** A page of a list of things, `offset` and `count` as the request asks. */
export function page<T>(
  items: readonly T[],
  { offset, count }: Record<string, string>,
): { from: number; items: T[] } {
  const from = Math.max(0, Math.trunc(Number(offset)) || 0);
  return { from, items: items.slice(from, from + (Math.max(0, Math.trunc(Number(count))) || items.length)) };
}

export function players(tournament: Tournament, viewer: Account, attributes: Record<string, string>): string {
  const search = (attributes.search ?? '').toLowerCase();
  const found = tournament.players.filter(({ nickname }) => nickname.toLowerCase().includes(search));
  const { from, items } = page(found, attributes);
  return xml(
    'Players',
    { total: found.length, entries: found.length, offset: from },
    items.map(profile => profileXml(profile, viewer)),
  );
}
