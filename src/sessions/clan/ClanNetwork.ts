/*
 * Runs the lobby connection of one clan: it sends requests, routes answers by name to handlers,
 * and passes the resulting data on through assignData and events. Answers about members, requests
 * and transfers go to the clan's lists, and the others are handled here. The connection counts as
 * opened once a fixed set of first answers has arrived, or has been waived for a player who
 * doesn't manage the clan. The first details answer after entering starts the other requests,
 * repeats the histories asked for earlier and starts the periodic refresh. Closing is final and
 * takes effect once.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import { StringUtils } from '../../core/utils/StringUtils';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { SimpleMessageBuilder } from '../../format/SimpleMessageBuilder';
import type { IConnection } from '../../net/connection/Connection';
import type { CloseInfo } from '../../net/connection/ConnectionCall';
import { DataNetwork } from '../../net/connection/DataNetwork';
import type { RequestParams } from '../../net/connection/frameTexts';
import { LogCategories, Logger } from '../../net/connection/Logger';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { PokerSocketConnection } from '../../net/connection/PokerSocketConnection';
import { element, cdata, request, type RequestContent } from '../../net/connection/request';
import { RequestId } from '../../net/connection/RequestId';
import { ErrorDataParser } from '../../net/parsers/ErrorDataParser';
import { ServerError } from '../../net/vocabulary/errors/ServerError';
import { ProtocolData } from '../../net/vocabulary/protocol/ProtocolData';
import { UiReferrer } from '../../net/vocabulary/views/UiReferrer';
import { PlayerBalance } from '../balance/PlayerBalance';
import { enterRequest } from '../enterRequest';
import { LobbyNetworkCall, type OpenTableRequest } from '../lobby/LobbyNetworkCall';
import { trackServerError } from '../lobby/serverErrors';
import { refusalText } from '../refusalText';
import { ClanLists } from './ClanLists';
import { clanContent } from './ClanRequests';
import { ClanTableTemplate, type TableOrder, type TableTemplates } from './ClanTableTemplate';
import { linesAsTyped, manages, rawText, type MemberRow, type TransferRow } from './records';

const REFRESH_INTERVAL = 30_000;
const MOST_ROWS = 1000;
const MOST_OWN_TRANSFERS = 100;

interface HistoryRequest {
  readonly attributes: RequestParams;
  state: 'asked' | 'shown' | 'refused';
}

/**
 * The connection to the lobby of one clan. It keeps the clan's details and lists, and sends the requests of the
 * clan's screens.
 */
export class ClanNetwork extends DataNetwork {
  static readonly RESPONSES_TO_OPEN = ['Members', 'MemberInfo', 'JoiningRequests', 'TableTemplates'];

  readonly balance = new PlayerBalance(this);

  private readonly _lists = new ClanLists((key, rows) => this.assignData(key, rows));
  /**
   * Names of the first answers that are still missing. Nothing refills this set, so `opened` stays
   * true through later reconnections.
   */
  private readonly _awaited = new Set(ClanNetwork.RESPONSES_TO_OPEN);
  private readonly _tablesId = new RequestId();
  /** The requested histories. After a lost connection, a transfer may be missing. */
  private readonly _histories = new Map<string, HistoryRequest>();
  /**
   * Runs only between the details answer that completes an entry and the next loss or close of the
   * connection.
   */
  private readonly _refresh = new UpdateTimer(REFRESH_INTERVAL, 0, () => this.updateInfo());
  /**
   * Empty nodes stand in until the server answers, so the details and the role can be read at any
   * time.
   */
  private _details = XPath.packData('ClanDetails', {});
  private _memberInfo = XPath.packData('MemberInfo', {});
  private _tableTemplates: TableTemplates | undefined;
  private _closed = false;
  private _closeReason = '';

  constructor(
    serverUrl: string,
    public sessionId: string,
    readonly clanId: string,
  ) {
    super(serverUrl, `clan_${clanId}|${sessionId}`);
    this.logger = new Logger(`${LogCategories.NETWORK}.#${this.id}`);
    // The lists' handlers are arrow functions bound to the lists. The ones added here are plain
    // methods, which is why they are invoked with `call(this, …)` below.
    const answers: Record<string, (answer: INode) => void> = {
      ...this._lists.answers,
      ClanDetails: this.responseClanDetails,
      MemberInfo: this.responseClanMemberInfo,
      TableTemplates: this.responseTableTemplates,
      MoneyTransferred: this.responseMoneyTransferred,
      OpenTable: this.responseOpenTable,
      ClanLeft: () => this.close(),
      ClanDeleted: () => this.close(),
      ConnectionReplaced: this.responseConnectionReplaced,
      Error: this.responseError,
    };
    for (const [name, answer] of Object.entries(answers)) {
      this._responses.set(name, (node: INode) => {
        // The handler runs before the name is ticked off, so the data is already in place when
        // OPEN is raised.
        answer.call(this, node);
        const history = this._histories.get(name);
        // Histories are stored under the name of their answer, so this lookup finds nothing for
        // other answers. A late answer also turns "refused" back into "shown".
        if (history) history.state = 'shown';
        this.checkOpened(name);
      });
    }
  }

  /** Finds a row by a field. Numbers and texts with the same digits are equal. */
  static searchItemIndex(list: ArrayCollection | null | undefined, field: string, value: unknown): number {
    // A missing list gives -1, just like a value that no row has.
    return list?.toArray().findIndex(row => String(row[field]) === String(value)) ?? -1;
  }

  override toString(): string {
    return `[ClanNetwork#${this.clanId}]`;
  }

  override destructor(): void {
    // A second call does nothing. The timer and the balance are released before the base class is.
    if (this._destroyed) return;
    this._refresh.destructor();
    this.balance.destructor();
    super.destructor();
  }

  override get opened(): boolean {
    return !this._awaited.size;
  }

  get closed(): boolean {
    return this._closed;
  }

  /** A label template. */
  get closeReason(): string {
    return this._closeReason;
  }

  /** Empty until the server has sent the details. */
  get details(): INode {
    return this._details;
  }

  /** The player's membership. Empty until the server has sent it. */
  get memberInfo(): INode {
    return this._memberInfo;
  }

  get role(): string {
    return XPath.string(this._memberInfo, '@role');
  }

  get tableTemplates(): TableTemplates | undefined {
    return this._tableTemplates;
  }

  get membersList(): ArrayCollection<MemberRow> {
    return this._lists.members;
  }

  get joinRequests(): ArrayCollection<MemberRow> {
    return this._lists.requests;
  }

  get clanTransferHistory(): ArrayCollection<TransferRow> {
    return this._lists.history;
  }

  get myClanTransferHistory(): ArrayCollection<TransferRow> {
    return this._lists.myHistory;
  }

  get balanceAllMembers(): number {
    return this._lists.balanceAllMembers;
  }

  /** Closes the connection for good. A soft close raises "close". */
  close(soft = true, reason = ''): void {
    // Only the first call counts, so a later reason can't replace the first one.
    if (this._closed) return;
    // The flags and the reason are set before the exit and the event, so a listener to CLOSE
    // already reads the final state.
    this._closed = this.requiredDisconnect = true;
    this._closeReason = reason;
    this.reconnect = false;
    this._refresh.stop();
    this.exit();
    if (soft) this.callEvent(NetworkCall.CLOSE);
  }

  /** Closes the connection, because it can't be restored. The clan's screens handle that like any other close. */
  override interrupt(message: unknown): void {
    super.interrupt(message);
    this.close();
  }

  /**
   * Pass false when the details have just arrived and needn't be requested again.
   */
  updateInfo(details = true): void {
    if (details) this.requestGetClanDetails();
    this.requestGetMembers();
    this.requestGetMemberInfo();
    // This is the role from the last MemberInfo answer, not from the one just requested. If the
    // new answer shows a managing role, its handler sends the manager's requests itself.
    if (manages(this.role)) this.askAsManager();
  }

  // ---------------------------------------------------------------- requests

  requestGetClanDetails = () => this.ask('GetClanDetails');
  requestUpdateClan = (name: string, description: string, logo?: string) =>
    this.ask('UpdateClan', { name }, clanContent(description, logo));
  requestDeleteClan = () => this.ask('DeleteClan');
  requestLeaveClan = () => this.ask('LeaveClan');
  requestGetClanLogo = () => this.ask('GetClanLogo');

  requestGetMembers = () => this.ask('GetMembers', { limit: MOST_ROWS });
  requestGetMemberInfo = () => this.ask('GetMemberInfo');
  requestGetJoiningRequests = () => this.ask('GetJoiningRequests', { limit: MOST_ROWS });
  requestApproveRequest = (requestId: string) => this.ask('ApproveRequest', { requestId });
  requestDeclineRequest = (requestId: string) => this.ask('DeclineRequest', { requestId });
  requestAppointToRole = (memberId: string, role: string) => this.ask('AppointToRole', { memberId, role });
  requestExcludeMember = (memberId: string) => this.ask('ExcludeMember', { memberId });
  /** Without a mark and a text, the server deletes the note. */
  requestSetPlayerNotes = (uuid: string, mark = '', text = '') =>
    this.ask('SetPlayerNotes', { uuid, mark }, element('text', null, cdata(text)));

  requestOpenTable = (id: string, uiReferrer: string) => this.ask('OpenTable', { id, uiReferrer });
  requestCloseTable = (id: string) => this.ask('CloseTable', { id });
  requestGetTableTemplates = () => this.ask('GetTableTemplates');

  requestMyClanTransferHistory = () =>
    this.askHistory('MyTransfersHistory', { limit: MOST_OWN_TRANSFERS, offset: 0 });
  requestClanTransfersHistory = (nickname = '') =>
    this.askHistory('ClanTransfersHistory', {
      memberNick: nickname || undefined,
      limit: MOST_ROWS,
      offset: 0,
    });
  /** A negative amount claims money back. */
  requestTransferMoney = (memberId: string, amount: string) =>
    this.ask('TransferMoney', { memberId, amount });

  requestTables(filters: INode): void {
    // Filters left empty are not sent: with one attribute set to "" and another to "x", only the
    // second goes out. The generated id is written last, so it wins over an id among the filters.
    const chosen = Object.entries(XPath.getAttributes(filters, ['id'])).filter(([, value]) => value !== '');
    this.ask('GetSingleTables', { ...Object.fromEntries(chosen), id: this._tablesId.generate() });
  }

  requestCreateTable(order: TableOrder): void {
    const { name, expiration: expirationHours, gameType, limitType, seats, ante, minBuyIn, maxBuyIn } = order;
    // Stakes of "1/2" give a low stake of "1" and a high stake of "2". A part that is absent
    // becomes undefined.
    const [lowStake, highStake] = order.stakes.split('/');
    // The order of the three parts matters: "15/30/10" means 15 seconds to act, a time bank of 30
    // at the start and 10 more as the addition.
    const [actionTimeoutSeconds, initialTimeBankSeconds, additionalTimeBankSeconds] = order.speed.split('/');
    this.ask('CreateTable', {
      name,
      expirationHours,
      gameType,
      limitType,
      seats,
      lowStake,
      highStake,
      ante,
      minBuyIn,
      maxBuyIn,
      actionTimeoutSeconds,
      initialTimeBankSeconds,
      additionalTimeBankSeconds,
      password: order.password || undefined,
    });
  }

  protected override enterRequest(): void {
    this.send(enterRequest('EnterClanLobby', { clanId: this.clanId, sessionId: this.sessionId }));
  }

  private ask(name: string, attributes?: RequestParams, content?: RequestContent): void {
    this.send(request(name, attributes, content));
  }

  /**
   * Takes the name of the answer and derives the request from it: "MyTransfersHistory" sends
   * "GetMyTransfersHistory". Asking again overwrites the stored attributes, so a reconnection
   * repeats the latest nickname filter and not an earlier one.
   */
  private askHistory(name: string, attributes: RequestParams): void {
    this._histories.set(name, { attributes, state: 'asked' });
    this.ask(`Get${name}`, attributes);
  }

  private askAsManager(): void {
    this.requestGetTableTemplates();
    this.requestGetJoiningRequests();
  }

  // ---------------------------------------------------------------- the socket

  protected override getNewConnection(): IConnection {
    return new PokerSocketConnection();
  }

  protected override createDataRoot(): string {
    return StringUtils.generateStringId({ prefix: 'clan', indexDigits: 4, dateMark: true });
  }

  protected override closeEventHandler(type?: string, target?: unknown, info?: CloseInfo): void {
    // Stops the periodic requests while the connection is down. The details answer after the next
    // entry starts them again.
    this._refresh.stop();
    super.closeEventHandler(type, target, info);
  }

  // ---------------------------------------------------------------- answers

  private checkOpened(name: string): void {
    // Deleting succeeds only for a name that is still awaited, so OPEN is raised once, by the
    // answer that empties the set. Repeated answers from the periodic refresh do nothing here.
    if (this._awaited.delete(name) && this.opened) this.callEvent(NetworkCall.OPEN);
  }

  private responseClanDetails(answer: INode): void {
    this._details = answer;
    this.assignData(ProtocolData.CLAN_INFO, linesAsTyped(rawText(answer, 'Description')));
    this.assignData(ProtocolData.CLAN_DETAILS, answer);
    this.balance.initDetails(() => this.ask('GetPlayerInfo'));
    // Details that arrive from the periodic refresh stop here. Only the first ones after entering
    // go on to complete the entry.
    if (!this._entering) return;
    this._entering = false;
    this._active = true;
    this.updateInfo(false);
    // Asking again sets a key that the map already holds, which keeps its position, so the loop
    // visits each history once and ends. Refused histories are left out, because repeating them
    // would probably bring the same error after every reconnection.
    for (const [name, { attributes, state }] of this._histories)
      if (state !== 'refused') this.askHistory(name, attributes);
    this._refresh.reset();
  }

  private responseClanMemberInfo(answer: INode): void {
    this._memberInfo = answer;
    this.assignData(ProtocolData.CLAN_CAN_MANAGE, manages(this.role));
    this.assignData(ProtocolData.CLAN_MEMBER_INFO, answer);
    // For a managing player the two lists are requested now, and their own answers tick them off.
    if (manages(this.role)) return this.askAsManager();
    this._lists.dropRequests();
    // Without this, a player who has lost the managing role would ask for the clan's transfers
    // again after a reconnection.
    this._histories.delete('ClanTransfersHistory');
    // These two answers aren't requested for this player, so they are ticked off here, or the
    // connection would never count as opened. On the first MemberInfo answer OPEN still waits,
    // because MemberInfo itself is ticked off only after this handler returns.
    this.checkOpened('JoiningRequests');
    this.checkOpened('TableTemplates');
  }

  private responseTableTemplates(answer: INode): void {
    const games = XPath.list(answer, 'TableTemplate').map(
      node => [XPath.string(node, '@gameType'), new ClanTableTemplate(node)] as const,
    );
    // Templates are keyed by game type, and if two share a type, the later one wins. With no
    // templates the field becomes undefined and nothing is assigned.
    this._tableTemplates = games.length ? Object.fromEntries(games) : undefined;
    if (this._tableTemplates) this.assignData(ProtocolData.TABLES, this._tableTemplates);
  }

  /**
   * Both lists are fetched anew instead of being adjusted here. The history is requested without a
   * nickname, which also replaces a stored filter.
   */
  private responseMoneyTransferred(): void {
    this.requestGetMembers();
    this.requestClanTransfersHistory();
  }

  private responseOpenTable(answer: INode): void {
    const order: OpenTableRequest = {
      tableId: XPath.string(answer, '@id'),
      clanId: this.clanId,
      uiReferrer: XPath.string(answer, '@uiReferrer') || UiReferrer.UNKNOWN,
    };
    this.callEvent(LobbyNetworkCall.OPEN_TABLE, order);
  }

  private responseConnectionReplaced(): void {
    // Not a soft close, so CLOSE isn't raised. The text stays available as `closeReason`.
    this.close(false, `{locale|STR_NETWORK_CONNECTION_REPLACED|${SimpleMessageBuilder.getClientName()}}`);
  }

  private responseError(answer: INode): void {
    const error = ErrorDataParser.parseError(answer)!;
    const { code, description } = error;
    const message = refusalText(error);
    trackServerError(code, message);
    // An error doesn't name its request, so it may have refused a history. If the answer arrives after all, it
    // corrects this.
    for (const history of this._histories.values()) if (history.state === 'asked') history.state = 'refused';
    switch (code) {
      case ServerError.ERROR_034:
      case ServerError.ERROR_040:
        // Returns at once, so listeners get CLOSE but no REQUEST_ERROR.
        return this.close();
      case ServerError.ERROR_002:
      case ServerError.ERROR_012:
        // Closes without CLOSE, and listeners get ERROR followed by REQUEST_ERROR.
        this.close(false, message);
        this.callEvent(NetworkCall.ERROR, { code, description });
        break;
      case ServerError.ERROR_047:
        // Here CLOSE comes first, with the refusal text as the reason, and then REQUEST_ERROR.
        this.close(true, message);
    }
    // Codes without a case of their own reach only this event, and the connection stays open.
    this.callEvent(NetworkCall.REQUEST_ERROR, { code, description, message });
  }
}

Interfaces.mark(ClanNetwork, 'INetBalance');
