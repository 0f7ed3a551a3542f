import type { Account } from '../accounts/Account';
import { toAmount } from '../money';
import { Refusal } from '../Refusal';
import type { Line } from '../sockets/Line';
import { accountOf, PLAYER_ANSWERS, playerInfo, replaceOlder } from '../sockets/player';
import { type Answers, Session } from '../sockets/Session';
import type { World } from '../World';
import { type Element, xml } from '../xml';
import { payoutStructure, players, schedule, tournamentDetails } from './messages';
import type { Tournament } from './Tournament';

/** A player in the lobby of a tournament. */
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

export function findTournament(world: World, id: string | undefined): Tournament {
  const tournament = world.tournaments.find(({ settings }) => settings.id === id);
  if (!tournament) throw new Refusal('029', 'There is no such tournament.');
  return tournament;
}

/** "EnterTournamentLobby": the way into the lobby of a tournament. */
export function enterTournament(world: World, socket: Line, request: Element): Session {
  const account = accountOf(world, request);
  const tournament = findTournament(world, request.attributes.id);
  replaceOlder(world, socket, account, 'tournament', tournament.settings.id);
  socket.send(tournamentDetails(tournament, 'TournamentDetails'));
  return new TournamentSession(world, socket, account, tournament);
}

/** Registering, which works in the lobby as well. */
export const REGISTRATION_ANSWERS: Answers<Session> = {
  RegisterTournamentPlayer: (session, { attributes: { tournamentId } }) => {
    const tournament = findTournament(session.world, tournamentId);
    tournament.register(session.account);
    session.notify(xml('TournamentPlayerRegistered', { tournamentId, type: tournament.settings.type }));
  },
  UnRegisterTournamentPlayer: (session, { attributes: { tournamentId } }) => {
    const tournament = findTournament(session.world, tournamentId);
    tournament.unregister(session.account);
    const { type: tournamentType, buyIn, fee } = tournament.settings;
    const amount = toAmount(buyIn + fee);
    session.notify(
      xml('TournamentPlayerUnregistered', { tournamentId, tournamentType, type: 'BALANCE', amount }),
    );
  },
};

const TOURNAMENT_ANSWERS: Answers<TournamentSession> = {
  GetTournamentDetails: ({ tournament }) => tournamentDetails(tournament, 'TournamentDetails'),
  GetSchedule: ({ tournament }) => schedule(tournament),
  GetPlayers: ({ tournament, account }, { attributes }) => players(tournament, account, attributes),
  GetTables: () => xml('Tables', { total: 0, offset: 0 }),
  GetPayoutStructure: ({ tournament }) => payoutStructure(tournament),
  GetSatelliteInfo: () => '<SatelliteInfo/>',
  GetPlayerInfo: session => {
    const { tournament, account } = session;
    const { buyIn, fee } = tournament.settings;
    const spent = toAmount(buyIn + fee);
    const entry = tournament.has(account) && xml('Entry', { number: 1, registrationType: 'BALANCE', spent });
    return playerInfo(session, entry);
  },
};
