/*
 * Builds the XML requests of one table and hands them to the session's connection. The action
 * methods name a request and its attributes, and `send` turns them into text and returns false if
 * there is no session or the session did not send it. Requests whose answer matters to the caller
 * go through `ask`, which returns a promise. Some actions also set flags on the session's status,
 * timer or wishes, and `actionLeaveTable` reads several of these to decide whether a seat may be
 * given up. After `destructor` the session is gone, so `send` returns false and `ask` rejects.
 */
import { BigMath } from '../../core/math/BigMath';
import { AppSettings } from '../../core/settings/AppSettings';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import { StringUtils } from '../../core/utils/StringUtils';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import type { RequestParams } from '../../net/connection/frameTexts';
import type { Network } from '../../net/connection/Network';
import type { ResponseCondition } from '../../net/connection/ReplyWaits';
import { cdata, element, request, type RequestContent } from '../../net/connection/request';
import { PokerProtocol } from '../../net/vocabulary/protocol/PokerProtocol';
import type { ActionTimer } from './ActionTimer';
import type { GameStatus } from './state/GameStatus';
import type { Card, GameState } from './state/records';
import type { TableFacts } from './state/TableFacts';
import type { Wishes } from './Wishes';

/** The parts of a session that the requests use. */
export interface RequestSession extends Pick<
  Network,
  'send' | 'sendAsync' | 'reconnect' | 'requiredDisconnect' | 'connectionReplaced'
> {
  readonly tournamentId: string;
  readonly gameState: GameState | undefined;
  readonly uiReferrer: string;
  readonly status: GameStatus;
  readonly actionTimer: ActionTimer;
  readonly wishes: Wishes;
  readonly sessionOptions: { readonly stopThisTable: boolean };
  /**
   * `actionLeaveTable` sets this once and returns at once while it is true, so a second reason to
   * leave sends no second request.
   */
  leaving: boolean;
  leaveUnheard: boolean;
  close(): void;
}

/**
 * The fields are passed on as they are: zero stays zero, and a field that the caller leaves out
 * stays undefined.
 */
export interface LimitsRequest {
  readonly lossPeriodMinutes?: number | undefined;
  readonly lossAmount?: number | undefined;
  readonly cooldownPeriodMinutes?: number | undefined;
}

/**
 * Repeated wishes for player info within this time end in one request.
 */
const PLAYER_INFO_DELAY_MS = 400;
/**
 * `getLimits` and `setLimits` wait for the same node, so setting limits also resolves with the
 * limits node that the server sends.
 */
const LIMITS = { nodeName: PokerProtocol.XML_LIMITS_ON_POKER_SESSIONS };

/**
 * Zero, negative numbers and NaN become undefined, so a dead blind or an ante of 0 is handled like
 * one that was not given.
 */
const positive = (value: number | undefined) => (value !== undefined && value > 0 ? value : undefined);
/**
 * Null and the empty text both become undefined. Where a caller writes `password ?? ''` instead,
 * the empty text is kept as a value.
 */
const given = (text: string | null | undefined) => text || undefined;

/**
 * A card's name is made from the first two characters of its value, and anything after them is
 * dropped. An empty list still gives a `Cards` element, only without children.
 */
const cardList = (cards: readonly Card[]) =>
  element(
    'Cards',
    null,
    cards.map(({ id, value }) => element('Card', { id, name: StringUtils.upperFirst(value.slice(0, 2)) })),
  );

/** Writes all requests to a table's server. Callers pass raw values: they are escaped here, once. */
export class TableRequests {
  /** True if a fold in this turn also moves the player to the next hand. */
  useFastFold = false;

  /**
   * Undefined after `destructor`. The methods therefore have to check it or use optional chaining.
   */
  private _session: RequestSession | undefined;
  /**
   * The tournament id is read when the timer fires, not when the info is asked for, so the kind of
   * request fits the session at that moment.
   */
  private readonly _playerInfoRequest = new UpdateTimer(PLAYER_INFO_DELAY_MS, 1, () =>
    this.send(this._session?.tournamentId ? 'GetTournamentPlayerInfo' : 'GetPlayerInfo'),
  );

  constructor(session: RequestSession) {
    this._session = session;
  }

  // ---------------------------------------------------------------- seats and waiting lists

  actionJoinTable = (password = '') => this.send('JoinTable', { password: given(password) });
  actionObserve = () => this.send('Observe');
  actionCancelReserveSeat = () => this.send('CancelReserveSeat');
  actionLeaveWaitingList(): void {
    // The flag is set without waiting for the server. If the player then leaves the table,
    // `actionLeaveTable` doesn't take him for a mere watcher.
    if (this._session) this._session.status.hasLeftWaitingList = true;
    this.send('LeaveWaitingList');
  }

  leaveTableGroupWaitingList(id: string): void {
    // A place in the list of a table group counts like one at this table, so both ways of leaving
    // set the same flag.
    if (this._session) this._session.status.hasLeftWaitingList = true;
    this.send('LeaveTableGroupWaitingList', { id });
  }

  actionCloseTable = () => this.send('CloseTable');
  actionExtendTableDuration = (expirationHours: number) =>
    this.send('ExtendTableDuration', { expirationHours });

  actionJoinGame(): void {
    // Set before the request goes out, and not taken back here if sending fails.
    if (this._session) this._session.status.isTryingToJoinGame = true;
    this.askForPlace('JoinGame');
  }

  actionTakeSeat(seat = -1, password?: string | null): void {
    // Until the server confirms the seat, `mySeat` may still be negative. This flag makes
    // `actionLeaveTable` reckon with a seat all the same.
    if (this._session) this._session.status.isTakingSeat = true;
    // A negative seat means that no particular seat is wanted: the request then has no attributes,
    // not even the password. Seat 3 without a password gives seat 3 and an empty password.
    this.askForPlace('TakeSeat', seat < 0 ? null : { seat, password: password ?? '' });
  }

  actionJoinWaitingList(password?: string | null): void {
    const attributes = { uiReferrer: this._session?.uiReferrer, password: password ?? '' };
    this.askForPlace('JoinWaitingList', attributes);
  }

  joinTablesGroupWaitingList(
    numbers: number,
    id: string,
    uiReferrer: string,
    password?: string | null,
  ): void {
    const attributes = { numbers, id, uiReferrer, password: given(password) };
    this.askForPlace('JoinTablesGroupWaitingList', attributes);
  }

  putPlayerAtTablesGroup(
    numbers: number,
    buyIn: number,
    id: string,
    buyChipsAtThisTable: boolean,
    uiReferrer: string,
    password?: string | null,
  ): Promise<INode> {
    // A false `buyChipsAtThisTable` becomes undefined, so only true is passed as a value.
    const optional = { password: given(password), buyChipsAtThisTable: buyChipsAtThisTable || undefined };
    // The group id is part of the condition, so a result for another group doesn't resolve this
    // promise.
    const answer = { nodeName: PokerProtocol.AD_PUT_PLAYER_AT_TABLES_GROUP_RESULT, '@groupId': id };
    return this.ask('PutPlayerAtTablesGroup', { numbers, buyIn, id, uiReferrer, ...optional }, answer);
  }

  actionLeaveTable(): void {
    const session = this._session;
    // There may be several reasons to leave at the same time. The table closes when the server answers, or
    // when its connection closes.
    if (!session || session.leaving) return;
    // Both flags are set before anything is sent, so a further call made in the meantime returns
    // above.
    session.requiredDisconnect = session.leaving = true;
    // In a cash game with its state loaded, seat -1 and neither flag set give `leaveUnheard`
    // false, and seat 3 gives true. If the state is still undefined, `onlyWatches` is falsy and
    // `leaveUnheard` becomes true as well.
    const { mySeat, isTakingSeat, hasLeftWaitingList } = session.status;
    // Before the state has arrived, the player may have a seat.
    const onlyWatches = session.gameState && mySeat < 0 && !isTakingSeat && !hasLeftWaitingList;
    // A tournament continues without the player. A player who is connected from elsewhere keeps the seat.
    session.leaveUnheard = !onlyWatches && !session.tournamentId && !session.connectionReplaced;
    // A connection that drops from now on must end the table, not be built up again.
    session.reconnect = false;
    // Without a connection, no answer would ever close the table.
    if (!this.send('LeaveTable')) session.close();
  }

  // ---------------------------------------------------------------- chips and limits

  actionCancelBuyChips = () => this.send('CancelBuyChips');
  actionPostCap = (amount: number) => this.send('PostCap', { amount });
  /**
   * Unlike `getLimits`, this returns only whether the request was sent. The answer has to be
   * picked up elsewhere.
   */
  getLimitsSync = () => this.send('GetLimitsOnPokerSessions');
  getLimits = () => this.ask('GetLimitsOnPokerSessions', null, LIMITS);

  setLimits({ lossPeriodMinutes, lossAmount, cooldownPeriodMinutes }: LimitsRequest): Promise<INode> {
    return this.ask(
      'SetLimitsOnPokerSessions',
      { lossPeriodMinutes, lossAmount, cooldownPeriodMinutes },
      LIMITS,
    );
  }

  /**
   * Buys chips. The continuation of the offer is sent back: it says what the server does after the purchase.
   */
  actionBuyChips(amount: number, continuation?: INode | null): void {
    // Only the first child is looked at. It is null or undefined if there is no offer or the offer
    // has no child.
    const next = continuation && XPath.firstChildNode(continuation);
    // The elements are built anew from their names alone: an offer A with attributes and a child B
    // goes back as A around a bare B. Further children and deeper levels are not copied.
    const repeated =
      continuation && element(XPath.nodeName(continuation), null, next && element(XPath.nodeName(next)));
    this.send('BuyChips', { amount, uiReferrer: this._session?.uiReferrer }, repeated);
  }

  /**
   * Does nothing in tournaments and in games without a big blind. If the player wants to stop at
   * this table, zeros are sent whatever the settings say, which overrides terms sent earlier.
   */
  actionAutoRebuy(details: TableFacts): void {
    if (!details.isTournament && details.isBigBlindGame)
      this.send(
        'AutoRebuy',
        this._session?.sessionOptions.stopThisTable ? NO_REBUY : autoRebuyTerms(details),
      );
  }

  /**
   * Default values are passed as null or undefined: one rebuy without an add-on has no attribute
   * values, while `actionReBuy('', 3)` sets only `number` to 3.
   */
  actionReBuy(type = '', number = 1, addon = false): void {
    this.send('ReBuy', { type: given(type), number: number > 1 ? number : null, addon: addon || null });
  }

  // ---------------------------------------------------------------- playing

  actionFold = () => this.send(this.useFastFold ? 'FastFold' : 'Fold');
  /**
   * Sends a plain fold even if `useFastFold` is true.
   */
  actionSuperFold = () => this.send('Fold');
  actionCheck = () => this.send('Check');
  actionPass = () => this.send('Pass');
  actionCall = (amount: number) => this.send('Call', { amount });
  actionBet = (amount: number) => this.send('Bet', { amount });
  actionDoubleBet = (amount: number) => this.send('DoubleBet', { amount });
  actionRaise = (amount: number) => this.send('Raise', { amount });
  actionDoubleRaise = (amount: number) => this.send('DoubleRaise', { amount });
  actionOpen = (amount: number) => this.send('Open', { amount });
  actionBringIn = (amount: number) => this.send('BringIn', { amount });
  actionHit = () => this.send('Hit');
  actionStand = () => this.send('Stand');
  actionParole = () => this.send('Parole');
  actionPack = () => this.send('Pack');
  actionBlind = (amount: number) => this.send('Blind', { amount });
  actionChaal = (amount: number) => this.send('Chaal', { amount });
  actionSeeCards = () => this.send('SeeCards');
  actionSideShow = (seat: number, amount: number) => this.send('SideShow', { seat, amount });
  actionSideShowAccept = (seat: number) => this.send('SideShowAccept', { seat });
  actionSideShowReject = (seat: number) => this.send('SideShowReject', { seat });
  actionAcceptSeka = (amount: number) => this.send('AcceptSeka', { amount });
  actionRejectSeka = () => this.send('RejectSeka');
  actionBuyInsurance = (accept: boolean) => this.send('BuyInsurance', { accept });
  actionShow = (amount: number) => this.send('Show', { amount });
  actionMuck = () => this.send('Muck');
  /**
   * Discarding nothing is an answer too: without cards, an empty `Cards` element is sent.
   */
  actionDiscard = (cards: readonly Card[] = []) => this.send('Discard', null, cardList(cards));
  /**
   * Unlike `actionDiscard`, this passes `false` as the content if there are no cards, not an empty
   * list.
   */
  actionChangeCards = (cards: readonly Card[] = []) =>
    this.send('ChangeCards', null, cards.length > 0 && cardList(cards));

  // ---------------------------------------------------------------- blinds, antes and straddles

  actionPostSmallBlind = (amount: number, ante = 0) => this.post('PostSmallBlind', amount, 0, ante);
  actionPostBigBlind = (amount: number, dead = 0, ante = 0) => this.post('PostBigBlind', amount, dead, ante);
  actionPostOverBlind = (amount: number, dead = 0) => this.post('PostOverBlind', amount, dead);
  actionPostBlind = (amount: number) => this.post('PostBlind', amount);
  actionSkipBlind = () => this.send('SkipBlind');
  actionPostAnte = (amount: number) => this.post('PostAnte', amount);
  actionPostStraddle = (amount: number, dead = 0) => this.post('PostStraddle', amount, dead);
  actionPostReStraddle = (amount: number, dead = 0) => this.post('PostRestraddle', amount, dead);
  /**
   * When skipping, an amount of 0 or less is left undefined. The methods that post pass their
   * amount on unchanged.
   */
  actionSkipStraddle = (amount: number, dead = 0) => this.post('SkipStraddle', positive(amount), dead);
  actionSkipReStraddle = (amount: number, dead = 0) => this.post('SkipRestraddle', positive(amount), dead);

  /**
   * The wish is recorded whether or not the request could be sent, as the result of `send` is not
   * checked.
   */
  actionWaitForBigBlind = (value = false): void => {
    this.send('WaitForBigBlind', { value });
    this._session?.wishes.add({ waits: value });
  };

  // ---------------------------------------------------------------- sitting out and time

  actionSitOut(whenBlind = false): void {
    this.send('SitOut', { whenBlind });
    this._session?.wishes.add({ sits: whenBlind ? 'outAtBlind' : 'out' });
  }

  actionSitIn(): void {
    this.send('SitIn');
    this._session?.wishes.add({ sits: 'in' });
  }

  actionFoldNextRound = (fold = true) => this.send('FoldNextRound', { fold });
  actionTimedOut = () => this.send('TimedOut');

  /**
   * The bank is asked for once: while `bankAsked` is true, further calls do nothing. The session's
   * time-out listener reads the same flag and sends no "TimedOut" meanwhile, so the flag must be
   * set before the request.
   */
  actionUseTimeBank(): void {
    const timer = this._session?.actionTimer;
    if (timer?.bankAsked) return;
    if (timer) timer.bankActive = timer.bankAsked = true;
    this.send('UseTimeBank');
  }

  // ---------------------------------------------------------------- deals, rematches and captchas

  actionMakeDealStatus = (ready: boolean) => this.send(ready ? 'MakeDeal' : 'CancelDeal');
  /** Takes a complete element, written by `request`. */
  actionRecountDeal = (xml: string) => !!this._session?.send(xml);
  actionAcceptDeal = () => this.send('AcceptDeal');
  actionAcceptRematch = (type: string) => this.send('AcceptRematch', { type });
  actionRejectRematch = () => this.send('RejectRematch');
  actionCaptchaIsWaiting = () => this.send('CaptchaIsWaiting');
  actionCaptchaIsShown = () => this.send('CaptchaIsShown');
  actionAnswerCaptcha = (answer: string) => this.send('AnswerCaptcha', { answer });
  actionRefreshCaptcha = () => this.send('RefreshCaptcha');

  // ---------------------------------------------------------------- other players

  actionSendChatMessage = (message: string, recipient = '') =>
    this.send('SendChatMessage', { message, recipient: given(recipient) });
  /**
   * The text travels as CDATA in a child element. As an attribute it would lose its line breaks,
   * since XML reads raw ones there as spaces.
   */
  actionEditNote = (uuid: string, mark = '', text = '') =>
    this.send('SetPlayerNotes', { uuid, mark }, element('text', null, cdata(text)));
  actionInviteBuddy = (uuid: string, table = '', message = '') =>
    this.send('InvitePlayer', { uuid, table, message });
  actionAddBuddy = (uuid: string) => this.send('AddBuddy', { uuid });
  actionRemoveBuddy = (uuid: string) => this.send('RemoveBuddy', { uuid });
  actionMutePlayer = (uuid: string) => this.send('MutePlayer', { uuid });
  actionUnmutePlayer = (uuid: string) => this.send('UnmutePlayer', { uuid });
  throwItem = (item: string, to: number) => this.send('Throw', { item, to });
  sendEmoji = (emoji: string) => this.send('SendEmoji', { emoji });

  // ---------------------------------------------------------------- information, tournaments and seat settings

  actionGetServerTime = () => this.send('GetServerTime');
  actionGetTableConfig = () => this.send('GetTableConfig');
  actionGetMemberInfo = () => this.send('GetMemberInfo');
  actionGetRakeStructure = () => this.send('GetRakeStructure');
  getTableGroup = () => this.send('GetTableGroup');
  getBountyJackpot = () => this.send('GetBountyJackpot');
  getSeatSettings = () => this.send('GetSeatSettings');
  getTableDetails = (id: string, type?: string) => this.send('GetTableDetails', { id, type: given(type) });
  getWindfallPlayerInfo = (windfallId: string) => this.send('GetWindfallPlayerInfo', { windfallId });
  /** Calls that follow each other closely send one request. */
  actionGetPlayerInfo = () => this._playerInfoRequest.reset();
  unRegisterTournamentPlayer = (tournamentId: string, tournamentType: string) =>
    this.send('UnRegisterTournamentPlayer', { tournamentId, tournamentType });
  /**
   * This and the straddle setting share one request name. The child element tells which setting is
   * meant, so each call carries just one.
   */
  setPlayerMultiTimeSetting = (value: string) =>
    this.send('SetSeatSettings', null, element('AcceptMultiBoard', { value }));
  setPlayerStraddleRestraddleSetting = (value: string) =>
    this.send('SetSeatSettings', null, element('AcceptStraddleRestraddle', { value }));

  registerTournamentPlayer(
    tournamentId: string,
    type?: string | null,
    tournamentType?: string | null,
    password?: string | null,
    entries = 0,
  ): void {
    // With the default of 0, `entries` is undefined, and so are empty texts. The tournament id is
    // passed as it is.
    this.send('RegisterTournamentPlayer', {
      tournamentId,
      tournamentType: given(tournamentType),
      type: given(type),
      password: given(password),
      entries: positive(entries),
    });
  }

  /**
   * The timer is ended along with the session reference, so no delayed player info request
   * remains. The object can't be used again afterwards.
   */
  destructor(): void {
    this._playerInfoRequest.destructor();
    this._session = undefined;
  }

  /**
   * Asking for a place makes an earlier departure from a waiting list obsolete. If the flag stayed
   * true, a player who only watches would later seem to give something up.
   */
  private askForPlace(name: string, attributes?: RequestParams | null): void {
    if (this._session) this._session.status.hasLeftWaitingList = false;
    this.send(name, attributes);
  }

  /**
   * Example: `actionPostBigBlind(10, 5)` gives amount 10 and dead 5, with the ante undefined
   * because its default 0 is not positive.
   */
  private post(name: string, amount: number | undefined, dead = 0, ante = 0): boolean {
    return this.send(name, { amount, dead: positive(dead), ante: positive(ante) });
  }

  /**
   * False means that there is no session or that its own `send` returned false, as it does once
   * the session is closed. `actionLeaveTable` depends on this result.
   */
  private send(name: string, attributes?: RequestParams | null, content?: RequestContent): boolean {
    return !!this._session?.send(request(name, attributes, content));
  }

  /**
   * Resolves with the node that meets `answer` and rejects on an error node. Without a session it
   * rejects with a plain string, not an `Error`, so callers can't count on a `message`.
   */
  private ask(
    name: string,
    attributes: RequestParams | null,
    answer: ResponseCondition,
    noBroadcast = true,
  ): Promise<INode> {
    const checker = { resolveCondition: answer, rejectCondition: { nodeName: PokerProtocol.AD_ERROR } };
    return (
      this._session?.sendAsync(request(name, attributes), null, checker, noBroadcast) ??
      Promise.reject('Table is closed')
    );
  }
}

/**
 * No stack is below 0, so these terms never call for chips.
 */
const NO_REBUY = { when: 0, addTo: 0 };

/**
 * Returns the stack below which the server adds chips, and the stack that it fills up to. The server chooses
 * missing values.
 */
function autoRebuyTerms({ limitFamily, stacksHigh, minBuyIn, maxBuyIn }: TableFacts): RequestParams {
  // Each limit family has its own settings, as the family is appended to the name of the key.
  const choice = (name: string) => AppSettings.string(`${name}_${limitFamily}`);
  // Converts a setting in blinds to an amount with two decimals: 40 with `stacksHigh` 0.5 gives
  // 20. An empty setting counts as 0.
  const inBlinds = (name: string) => BigMath.round(BigMath.multiply(Number(choice(name)), stacksHigh), 2);
  // Switched off and not yet chosen are different cases: the first sends zeros, the second, below,
  // sends no terms and leaves both to the server.
  if (!AppSettings.boolean(`autoRebuy_${limitFamily}`)) return NO_REBUY;
  if (!choice('autoRebuyWhen')) return {};
  // Without a limit the highest buy-in is the most, or -1 if it is 0 or missing. In other games it
  // is a number of bets.
  const most = limitFamily === PokerProtocol.LIMIT_MODE_NO_LIMIT ? maxBuyIn || -1 : inBlinds('bigBets');
  // In this list and the next, -1 marks a value that the server chooses. Choice '1' takes the
  // player's own threshold, and an index outside the list gives 0.
  const when = [0, inBlinds('lessThan'), -1][Number(choice('autoRebuyWhen'))] ?? 0;
  // `Number('')` is 0 and would pick `minBuyIn`. With NaN, a missing choice finds no entry and
  // becomes 0. The text '0' is truthy and does pick `minBuyIn`.
  const addTo = [minBuyIn, -1, most, inBlinds('bigBlinds')][Number(choice('addChipsTo') || NaN)] ?? 0;
  // Example: choice '1' with `lessThan` 40, `stacksHigh` 0.5 and `addChipsTo` '1' gives `when` 20
  // and `addTo` null.
  return { when: when < 0 ? null : when, addTo: addTo < 0 ? null : addTo };
}
