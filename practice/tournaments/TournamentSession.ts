/*
 * Serves players who have a tournament's lobby open, and handles registration for sessions outside
 * it as well. Entering resolves the requested id to one tournament, sends its details and returns
 * a session bound to that tournament. The lobby's own answers read from this bound tournament,
 * whereas registration answers look theirs up by the id in each request. The tournaments hold the
 * state, and a request that can't be met throws a Refusal.
 */
import type { Account } from '../accounts/Account';
import { bountyJackpotXml } from '../promotions/jackpots';
import { toAmount } from '../money';
import { Refusal } from '../Refusal';
import type { Line } from '../sockets/Line';
import { accountOf, PLAYER_ANSWERS, playerInfo, replaceOlder } from '../sockets/player';
import { type Answer, type Answers, Session } from '../sockets/Session';
import type { World } from '../World';
import { type Element, xml } from '../xml';
import {
  bountyJackpotInformation,
  entriesXml,
  payoutStructure,
  players,
  schedule,
  tablesPage,
  tournamentDetails,
  tournamentRow,
} from './messages';
import { tournamentTableDetails } from './tableMessages';
import type { Tournament } from './Tournament';
import { kindOf, mostEntries, priceOf, windfallIdOf } from './TournamentSettings';

class TournamentSession extends Session {
  readonly place = 'tournament';

  constructor(
    world: World,
    socket: Line,
    account: Account,
    readonly tournament: Tournament,
  ) {
    super(world, socket, account, tournament.settings.id);
  }

  protected get answers(): readonly Answers<never>[] {
    return [TOURNAMENT_ANSWERS, REGISTRATION_ANSWERS, PLAYER_ANSWERS];
  }
}

const isOpen = ({ status }: Tournament) => status === 'REGISTERING';
/**
 * An ordinary tournament has no windfall id, so the check for undefined is needed: without it,
 * undefined would match every ordinary tournament.
 */
const gamesOf = (world: World, windfallId: string | undefined) =>
  world.tournaments.filter(({ settings }) => windfallId && windfallIdOf(settings) === windfallId);

/** Finds a tournament by its id. For a windfall's id, returns the game that is open for registration. */
export function findTournament(world: World, id: string | undefined): Tournament {
  // Games of a windfall have ids of their own, such as 3004, and share the windfall's id as their
  // kind. The first lookup takes the newest open game of that kind. The second one finds ordinary
  // tournaments, and single windfall games by their own id, even after the start.
  const tournament =
    gamesOf(world, id).findLast(isOpen) ?? world.tournaments.find(({ settings }) => settings.id === id);
  if (!tournament) throw new Refusal('029', "This tournament doesn't exist.");
  return tournament;
}

/** Handles "EnterTournamentLobby". */
export function enterTournament(world: World, socket: Line, request: Element): Session {
  const account = accountOf(world, socket, request);
  const tournament = findTournament(world, request.attributes.id);
  // Uses the id of the game that was found, which differs from the requested id if that was a
  // windfall's. The lookup comes first, so an unknown id is refused before an older session is
  // replaced.
  replaceOlder(world, socket, account, 'tournament', tournament.settings.id);
  socket.send(tournamentDetails(tournament, 'TournamentDetails'));
  return new TournamentSession(world, socket, account, tournament);
}

function register(session: Session, tournament: Tournament, attributes: Record<string, string>): void {
  const { id: tournamentId, type } = tournament.settings;
  const windfallId = windfallIdOf(tournament.settings);
  // The notification is passed as a callback so that it goes out after the payment but before the
  // player is called to a table. If the registration is refused, it isn't sent.
  tournament.register(session.account, attributes, () =>
    session.notify(xml('TournamentPlayerRegistered', { tournamentId, type, windfallId })),
  );
}

const waitingIn = ({ world, account }: Session, windfallId: string | undefined) =>
  gamesOf(world, windfallId).filter(game => isOpen(game) && game.has(account));

/** Requests to register. They work in the lobby and at tables. */
export const REGISTRATION_ANSWERS: Answers<Session> = {
  RegisterTournamentPlayer: (session, { attributes }) => {
    const { world, account } = session;
    const { tournamentId } = attributes;
    const tournament = findTournament(world, tournamentId);
    const windfallId = windfallIdOf(tournament.settings);
    if (!windfallId) return register(session, tournament, attributes);
    // Each entry in a windfall is a separate game.
    const count = Math.max(1, Math.trunc(Number(attributes.entries)) || 1);
    // Only games that haven't started count towards the limit. With the windfall default of 4, a
    // player who waits in 2 games may ask for 2 more, but 3 are refused before anything is
    // charged.
    if (count + waitingIn(session, windfallId).length > mostEntries(tournament.settings))
      throw new Refusal('030', "You can't register for so many games at once.");
    // The search is repeated for each entry because a registration changes its result: the player
    // is now in that game, and the game may have started. If no open game is left without the
    // player, a new one is created. A refusal in a later round doesn't undo the earlier
    // registrations.
    for (let made = 0; made < count; made++) {
      const game = gamesOf(world, windfallId).find(each => isOpen(each) && !each.has(account));
      register(session, game ?? tournament.follower(), attributes);
    }
  },
  UnRegisterTournamentPlayer: (session, { attributes }) => {
    // A windfall's id withdraws the player from all its waiting games. Any other id, including
    // that of a single windfall game, gives an empty list here and leads to just one tournament.
    const games = waitingIn(session, attributes.tournamentId);
    for (const tournament of games.length > 0
      ? games
      : [findTournament(session.world, attributes.tournamentId)]) {
      // Throws if the player has no entries, so the first entry exists below. The amount covers
      // all removed entries: 2 entries at 1100 cents make 2200 cents before conversion.
      const entries = tournament.unregister(session.account);
      const { settings } = tournament;
      session.notify(
        xml('TournamentPlayerUnregistered', {
          tournamentId: settings.id,
          tournamentType: settings.type,
          windfallId: windfallIdOf(settings),
          type: entries[0]!.payment,
          amount: toAmount(priceOf(settings) * entries.length),
        }),
      );
    }
  },
  GetWindfallPlayerInfo: (session, { attributes: { windfallId } }) =>
    xml(
      'WindfallPlayerInfo',
      { windfallId },
      waitingIn(session, windfallId).map(() => xml('Entry', { entryId: 1 })),
    ),
  GetBountyJackpot: bountyJackpotXml,
  GetBountyJackpotInformation: ({ world }) => bountyJackpotInformation(world.tournaments),
};

function findTable({ tables }: Tournament, id: string | undefined) {
  const table = tables.find(each => each.id === id);
  if (!table) throw new Refusal('030', 'That table has been closed.');
  return table;
}

/**
 * Returns the message that opens a tournament table. If the player has a seat there, it opens as their own
 * table.
 */
export function openingXml(
  tournament: Tournament,
  account: Account,
  id: string | undefined,
  uiReferrer?: string,
) {
  const table = findTable(tournament, id);
  const { settings } = tournament;
  return xml('OpenTable', {
    id,
    entryId: table.seats[table.seatOf(account)]?.id,
    type: 'TOURNAMENT_TABLE',
    mode: settings.wallet,
    tournamentId: settings.id,
    windfallId: windfallIdOf(settings),
    uiReferrer,
  });
}

/**
 * The type tells what the id means. SITANDGO_TOURNAMENT has the suffix, so the id is a
 * tournament's. TOURNAMENT_TABLE doesn't, so the id is looked up among the tables of this
 * session's tournament.
 */
const open: Answer<TournamentSession> = ({ world, tournament, account }, { attributes: { id, type } }) =>
  type?.endsWith('_TOURNAMENT')
    ? xml('OpenTournamentLobby', { id, mode: findTournament(world, id).settings.wallet })
    : openingXml(tournament, account, id);

const TOURNAMENT_ANSWERS: Answers<TournamentSession> = {
  GetTournamentDetails: ({ tournament }) => tournamentDetails(tournament, 'TournamentDetails'),
  GetSchedule: ({ tournament }) => schedule(tournament),
  GetPlayers: ({ tournament, account }, { attributes }) => players(tournament, account, attributes),
  GetTables: ({ tournament }, { attributes }) => tablesPage(tournament, attributes),
  GetTableDetails: ({ tournament, account }, { attributes }) =>
    tournamentTableDetails(tournament, findTable(tournament, attributes.id), account),
  GetPayoutStructure: ({ tournament }) => payoutStructure(tournament),
  GetSatelliteInfo: ({ world, tournament: { settings }, account }) => {
    const rows = (name: string, fits: (other: Tournament['settings']) => boolean) =>
      xml(
        name,
        {},
        world.tournaments.map(other => !other.end && fits(other.settings) && tournamentRow(other, account)),
      );
    // Compares kinds instead of ids, because each later tournament of a kind gets a new id. The
    // first list has tournaments that award a ticket for this kind, the second has those that this
    // tournament's ticket is for. Without a ticket, the second list matches nothing.
    return xml(
      'SatelliteInfo',
      {},
      rows('SubSatellites', other => other.satellite?.kind === kindOf(settings)),
      rows('SuperSatellites', other => kindOf(other) === settings.satellite?.kind),
    );
  },
  GetPlayerInfo: session => playerInfo(session, ...entriesXml(session.tournament, session.account)),
  OpenTable: open,
  ObserveGame: open,
};
