/*
 * Turns the server's details of a selected table or tournament into data and events for the lobby.
 * An answer arrives through the `TableDetails` handler or through the cached getter, and its type
 * decides between a tournament path and a cash table path. The tournament path combines the answer
 * with the player's balance, tickets and entries into an offer, stores it by tournament id and
 * announces it. The cash table path assigns the player lists and the flags that govern joining.
 * Stored offers remain until they are replaced or the object is destroyed.
 */
import { ArrayCollection } from '../../../core/lists/ArrayCollection';
import { QVLog } from '../../../core/log/QVLog';
import { Slot } from '../../../core/Slot';
import { StringUtils } from '../../../core/utils/StringUtils';
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import { Permissions } from '../../../data/Permissions';
import { request } from '../../../net/connection/request';
import type { PlayerInfo } from '../../../net/parsers/lobby/PlayerInfoDataParser';
import { NetworkDataParser } from '../../../net/parsers/records/NetworkDataParser';
import type { TournamentDetails } from '../../../net/parsers/records/NetworkDataParser.details';
import type { BuyIn, RegistrationOption } from '../../../net/parsers/records/NetworkDataParser.registration';
import { TableDetailsDataParser, type TableDetails } from '../../../net/parsers/table/TableDetailsDataParser';
import { DataKeyLobby } from '../../../net/vocabulary/keys/DataKeyLobby';
import { DataKeyTable } from '../../../net/vocabulary/keys/DataKeyTable';
import { TargetBalanceType } from '../../../net/vocabulary/players/TargetBalanceType';
import { allowed, reportRefusal, type Answers, type Lobby, type Subject } from '../Lobby';
import { LobbyNetworkCall } from '../LobbyNetworkCall';
import type { TicketRow } from '../player/LobbyPlayer';
import { ask, reasonText } from '../replies';
import type { MyPokerGames } from './MyPokerGames';

/** A tournament with the ways in which this player can register. */
export interface TournamentOffer {
  readonly parsed: TournamentDetails;
  readonly buyIn: BuyIn;
  readonly registrationList: ArrayCollection<RegistrationOption>;
  /** On the monotonic clock. */
  readonly received: number;
  /**
   * Present when the tournament names a bounty jackpot; the image also needs an icon in the
   * jackpot's reply.
   */
  readonly bountyJackpotAmount?: number;
  readonly bountyJackpotImageUrl?: string;
}

/** The model for a cash table's details. Tables use the same model. */
export interface DetailsModel {
  parseTableDetails(details: TableDetails): unknown;
  destructor(): void;
}

/**
 * An offer received at 100,000 on the clock is reused at 114,999 and requested again from 115,000.
 */
const FRESH_MS = 15_000;
const HIDDEN_NAME = '*****';
/**
 * The pattern covers the whole type. `REMOTE_SITANDGO_TOURNAMENT` and `LIVE_TOURNAMENT` match, but
 * `REMOTE_LIVE_TOURNAMENT` doesn't, because the prefix belongs to the first two kinds. Whatever
 * fails here is parsed as a table.
 */
const TOURNAMENT = /^(?:(?:REMOTE_)?(?:SCHEDULED|SITANDGO)|WINDFALL|LIVE)_TOURNAMENT$/;

/** The details of the table or tournament that the player has selected. */
export class LobbyDetails implements Subject {
  static readonly models = new Slot<() => DetailsModel>('models of table details');

  readonly answers: Answers = {
    // The work is asynchronous, so a parsing error surfaces as a rejection; it is caught here and
    // ends in a fatal lobby error. The cached getter has no such catch and passes these errors to
    // its caller.
    TableDetails: (answer: INode) =>
      this.responseTableDetails(answer).catch((error: unknown) =>
        this._lobby.fatal(`Process data error:\n${StringUtils.extractError(error)}`),
      ),
  };

  /**
   * The slot is read while the instance is being created, so a factory registered later has no
   * effect on it. Without a factory, the lobby data is still assigned.
   */
  private readonly _model = LobbyDetails.models.optional?.();
  private readonly _offers = new Map<string, TournamentOffer>();

  constructor(
    private readonly _lobby: Lobby,
    private readonly _games: MyPokerGames,
    private readonly _tickets: ArrayCollection<TicketRow>,
  ) {
    if (this._model) _lobby.assignData(DataKeyTable.DETAILS, this._model);
  }

  /**
   * With `useCache` false, a stored offer isn't read first, but the new one still replaces it.
   */
  async getCachedTournamentDetails(
    id: string,
    type?: string,
    useCache = true,
  ): Promise<TournamentOffer | undefined> {
    const cached = this._offers.get(id);
    if (useCache && cached && performance.now() - cached.received < FRESH_MS) return cached;
    // The handler returns nothing, so a refused request becomes undefined and the caller gets no
    // rejection.
    const answer = await this._lobby.requests.getTableDetailsAsync(id, type).catch((reason: unknown) => {
      QVLog.error(`Error with getting table details ${id} ${reasonText(reason)}`, this._lobby);
      reportRefusal(this._lobby, reason);
    });
    if (!answer) return undefined;
    await this.responseTableDetails(answer);
    return this._offers.get(id);
  }

  destructor(): void {
    this._model?.destructor();
    this._offers.clear();
  }

  private async responseTableDetails(answer: INode): Promise<void> {
    if (TOURNAMENT.test(XPath.string(answer, '@type'))) await this.takeTournament(answer);
    else this.takeTable(TableDetailsDataParser.parseTableDetails(answer));
  }

  private async takeTournament(answer: INode): Promise<void> {
    const lobby = this._lobby;
    const parsed = NetworkDataParser.parseTournamentDetails(answer, '', true);
    const buyIn = NetworkDataParser.parseBuyIn(answer);
    // Without details, a buy-in or the player's own info, no offer is stored and no event is sent.
    if (!parsed.exists || !buyIn.exists || !lobby.playerInfo) return;
    const { id = '', mode = '', bountyJpId, tournamentSettingsId } = parsed;

    let bounty = {};
    if (bountyJpId) {
      // The offer waits for the jackpot. If that request is refused, the method ends before it
      // stores or announces anything.
      const reply = await ask(lobby, request('GetBountyJackpot', { id: bountyJpId }), 'BountyJackpot').catch(
        (reason: unknown) => void reportRefusal(lobby, reason),
      );
      if (!reply) return;
      const jackpot = NetworkDataParser.parseJackpot(reply);
      lobby.assignData(DataKeyLobby.CURRENT_BOUNTY_JACKPOT, jackpot);
      bounty = {
        bountyJackpotAmount: jackpot.amount,
        ...(jackpot.icon && { bountyJackpotImageUrl: jackpot.icon }),
      };
    }

    const balance = lobby.balance.requestTargetBalance(TargetBalanceType.TOURNAMENT, id, mode);
    // A ticket fits by tournament or by shared settings. The check for a settings id matters:
    // otherwise two missing ids would be equal, and unrelated tickets would count.
    const tickets = (this._tickets.source ?? []).filter(
      ticket =>
        ticket.tournamentId === id ||
        (!!tournamentSettingsId && ticket.tournamentSettingsId === tournamentSettingsId),
    );
    const registrationList = new ArrayCollection<RegistrationOption>();
    const entries = this._games.myEntries[id] ?? 0;
    NetworkDataParser.parseRegistration(
      parsed,
      lobby.playerInfo,
      buyIn,
      balance,
      entries,
      registrationList,
      tickets.length,
    );
    // The time is taken after the jackpot's reply, so waiting for it doesn't use up the offer's
    // fresh period.
    const offer = { parsed, buyIn, registrationList, received: performance.now(), ...bounty };
    this._offers.set(id, offer);
    lobby.callEvent(LobbyNetworkCall.TOURNAMENT_DETAILS, offer);
  }

  private takeTable(parsed: TableDetails): void {
    const lobby = this._lobby;
    const table = parsed.singleTable;
    if (table) this._model?.parseTableDetails(parsed);
    const seats = table?.seats.seat ?? [];
    const players = seats.flatMap(({ playerInfo }) =>
      playerInfo ? shownPlayer(playerInfo, !!table?.anonymous) : [],
    );
    if (seats.length) lobby.assignData(DataKeyLobby.PLAYERS_LIST, new ArrayCollection(players));

    // Without the permission the queue is empty, so the player also counts as not waiting in the
    // flags below.
    const queue = allowed(Permissions.ORVANE_FEATURES_CLIENT_WAITING_LIST)
      ? table?.waitingList?.waitingPlayer
      : [];
    const waiting = (queue ?? []).flatMap(({ playerInfo }) => playerInfo ?? []);
    if (waiting.length) lobby.assignData(DataKeyLobby.WAITING_LIST, new ArrayCollection(waiting));

    const me = lobby.playerInfo?.uuid;
    // Until the player's own uuid is known, nobody matches; two missing uuids must not make a
    // stranger "me".
    const isMe = ({ uuid }: PlayerInfo) => !!me && uuid === me;
    // Nine seats with eight players are not full, as 9 > 8. An answer without seats counts as
    // full, as 0 <= 0.
    const full = seats.length <= players.length;
    // Being full closes a private table alone; other full tables keep joining enabled.
    const closed = full && !!table?.tableAttrs?.includes('PRIVATE');
    lobby.assignData(DataKeyLobby.IS_ME_IN_WAITING_LIST, waiting.some(isMe));
    lobby.assignData(DataKeyLobby.TABLE_IS_FULL, full);
    lobby.assignData(DataKeyLobby.JOIN_ENABLED, !players.some(isMe) && !waiting.some(isMe) && !closed);
    lobby.callEvent(LobbyNetworkCall.TABLE_DETAILS, parsed);
  }
}

/**
 * Works on a shallow copy, so the parsed record keeps its nickname. At a table that isn't
 * anonymous, a player with `anonym` but no uuid appears as the asterisks; at an anonymous one,
 * `anonym` stands in for a missing nickname.
 */
function shownPlayer(player: PlayerInfo, anonymousTable: boolean): PlayerInfo {
  const hidden = !anonymousTable && player.anonym && !player.uuid;
  return { ...player, nickname: hidden ? HIDDEN_NAME : player.nickname || player.anonym || '' };
}
