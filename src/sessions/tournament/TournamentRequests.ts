/*
 * Builds the messages that a tournament's lobby sends to the server and passes them to the
 * network. Some methods only send, and their answers arrive elsewhere as ordinary messages; others
 * go through `ask` and return a promise of the named answer. Optional attributes are left out when
 * empty, by two small helpers. After the destructor has dropped the network, plain sends do
 * nothing and asking calls reject.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import type { INode } from '../../core/xml/INode';
import type { RequestParams } from '../../net/connection/frameTexts';
import type { Network } from '../../net/connection/Network';
import { cdata, element, request, type RequestContent } from '../../net/connection/request';
import { ask } from '../lobby/replies';

type Text = string | null | undefined;

const PLAYER_INFO_DELAY_MS = 400;

/** Omits an attribute that is empty. */
const given = (text: Text) => text || undefined;
/**
 * Zero, the default of the counts below, means "not given", so the attribute is left out.
 */
const positive = (count: number) => (count > 0 ? count : undefined);

/** Writes the requests of a tournament's lobby. Promises reject with the element of the refusal, or with a text. */
export class TournamentRequests {
  /**
   * Collects calls of getPlayerInfo: the request leaves 400 ms after the timer was reset.
   */
  private readonly _playerInfoTimer = new UpdateTimer(PLAYER_INFO_DELAY_MS, 1, () =>
    this.send('GetPlayerInfo'),
  );

  constructor(private _network: Pick<Network, 'send' | 'sendAsync'> | undefined) {}

  destructor(): void {
    // Dropping the reference is what silences later calls; the network itself is left running.
    this._network = undefined;
    this._playerInfoTimer.destructor();
  }

  // The tournament

  readonly getTournamentDetails = () => this.ask('GetTournamentDetails', null, 'TournamentDetails', true);
  readonly getSchedule = () => this.send('GetSchedule');
  readonly getSatelliteInfo = () => this.send('GetSatelliteInfo');
  readonly getPayoutStructure = () => this.send('GetPayoutStructure');
  readonly getServerTime = () => this.send('GetServerTime');
  readonly getPlayers = (offset: number, count: number, search = '', tableId = '') =>
    this.ask('GetPlayers', { offset, count, tableId: given(tableId), search: given(search) }, 'Players');

  registerTournamentPlayer(
    id?: Text,
    type?: Text,
    tournamentType: Text = '',
    password?: Text,
    entries = 0,
  ): void {
    this.send('RegisterTournamentPlayer', {
      tournamentId: id,
      tournamentType: given(tournamentType),
      type: given(type),
      password: given(password),
      entries: positive(entries),
    });
  }

  unRegisterTournamentPlayer(id: Text, tournamentType: Text): void {
    // Missing values are sent as empty attributes here, whereas registering leaves most of them
    // out.
    this.send('UnRegisterTournamentPlayer', { tournamentId: id ?? '', tournamentType: tournamentType ?? '' });
  }

  // Its tables

  readonly getTables = (offset = 0, count = 0) =>
    this.ask('GetTables', { offset: positive(offset), count: positive(count) }, 'Tables');
  readonly openTable = (id: string, _uiReferrer?: Text, type = '', entryId = '') =>
    this.send('OpenTable', { id, type: given(type), entryId: given(entryId) });
  readonly observeGame = (id: string, password = '') =>
    this.send('ObserveGame', { id, password: given(password) });
  readonly leaveWaitingList = (id: string) => this.send('LeaveWaitingList', { id });

  getTableDetails(id: Text, type?: Text): void {
    // An id can also be the text "null", which a null becomes when it is turned into a string.
    // Neither form is worth a request.
    if (id && id !== 'null') this.send('GetTableDetails', { id, type: given(type) });
  }

  // The player

  /** Several quick calls send one request. */
  readonly getPlayerInfo = (): void => this._network && this._playerInfoTimer.reset();
  /**
   * Goes past the timer: each call sends its own request and gets its own answer.
   */
  readonly getPlayerInfoAsync = () => this.ask('GetPlayerInfo', null, 'PlayerInfo', true);
  readonly resetPlayMoney = () => this.send('ResetPlayMoney');
  readonly resetWallet = (type: string) => this.send('ResetWallet', { type });
  readonly exchangeCP = (targetWallet: string, type: string, targetAmount: number) =>
    this.send('ExchangeCp', { targetWallet, type, targetAmount });
  readonly actionAddBuddy = (uuid: string) => this.send('AddBuddy', { uuid });
  readonly actionRemoveBuddy = (uuid: string) => this.send('RemoveBuddy', { uuid });
  readonly actionInviteBuddy = (uuid: string, tourney: string, message = '') =>
    this.send('InvitePlayer', { uuid, tourney, message });
  /**
   * The note travels as CDATA in a child element, so characters such as < and & can stand in it as
   * typed. An empty text still sends the element.
   */
  readonly actionEditNote = (uuid: string, mark = '', text = '') =>
    this.send('SetPlayerNotes', { uuid, mark }, element('text', null, cdata(text)));

  private send(name: string, attributes?: RequestParams, content?: RequestContent): void {
    this._network?.send(request(name, attributes, content));
  }

  private ask(
    name: string,
    attributes: RequestParams | null,
    answer: string,
    dispatch = false,
  ): Promise<INode> {
    // The substitute lets callers handle a destroyed network as one more rejection instead of an
    // exception.
    return ask(this._network ?? GONE, request(name, attributes), answer, { dispatch });
  }
}

/**
 * Declared below the class that uses it, which works because it is read only when a request is
 * made, after the module has loaded.
 */
const GONE = { sendAsync: () => Promise.reject<INode>('Network is destroyed') };

Interfaces.mark(TournamentRequests, 'IDestructor');
