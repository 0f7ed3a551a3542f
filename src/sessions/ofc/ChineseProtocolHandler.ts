/*
 * Applies server messages to the game state and status of an open-face table. A full state passes
 * through `parseGameState`, which derives the status afresh, while single changes pass through the
 * handler map. Both paths feed the count of unseen cards and, at a cash table, the scores of the
 * round. A cash round begins with a call for the cap, runs through hands whose results collect in
 * the bets, and closes with an end of hand marked `endRound`, which returns the bets to the
 * stacks. The time of that end decides whether the next call may be answered automatically.
 */
import { BigMath } from '../../core/math/BigMath';
import type { Logger } from '../../net/connection/Logger';
import { DataKeyTable } from '../../net/vocabulary/keys/DataKeyTable';
import { SeatState } from '../../net/vocabulary/tables/SeatState';
import {
  addChips,
  copyOf,
  eachSeat,
  mirror,
  myBet,
  ownSeat,
  seatAt,
  stackOf,
  resumeClock,
  takeIntoBet,
  type Handlers,
} from '../table/handlers/keeping';
import { TableProtocolHandler } from '../table/handlers/TableProtocolHandler';
import type { ITableSession } from '../table/ITableSession';
import { drop, type Change, type GameState, type NewPlayerChange } from '../table/state/records';
import { ChineseCardsStatus } from './ChineseCardsStatus';
import { ChineseChatMessages } from './ChineseChatMessages';
import * as actions from './playerActions';
import { HANDS_NAMES, isFantasyDeal } from './rows';
import { Scoring } from './Scoring';

/** In milliseconds before the end of a turn. */
const WARNINGS = [29_000, 6000];
/** After a longer break between two rounds, the client asks the player again. */
const AUTO_ROUND_MS = 30_000;

/** Keeps the state of an open-face table, with the scores of its round and the unseen cards. */
export class ChineseProtocolHandler extends TableProtocolHandler {
  static readonly HANDS_NAMES = HANDS_NAMES;

  /**
   * Stays -1 until this handler has seen a round end. Before that, no call counts as late.
   */
  private _endRoundTime = -1;
  private readonly _cardsStatus: ChineseCardsStatus;
  /** Undefined at a tournament table. */
  private readonly _scoring: Scoring | undefined;

  constructor(main: ITableSession, log: Logger | undefined) {
    super(main, log);
    main.actionTimer.setWarningIntervals(WARNINGS);
    this._cardsStatus = new ChineseCardsStatus(main);
    main.assignData(DataKeyTable.CHINESE_CARDS_STATUS, this._cardsStatus);
    // Without scoring at a tournament table, the optional calls on `_scoring` below do nothing.
    if (main.details.isTournament) return;
    this._scoring = new Scoring();
    main.assignData(DataKeyTable.CHINESE_SCORING, this._scoring.list);
  }

  override parseGameState(state: GameState): void {
    const { status } = this.main;
    const { active, synchronousActions = [], mutualActions, gameResult, seats } = state;
    const turns = active ? [active, ...synchronousActions] : synchronousActions;
    // Must come before the active seats are collected, since they are taken from this narrowed
    // list.
    if (mutualActions) mutualActions.seats = actions.seatsAsked(mutualActions, seats);
    // The set removes the duplicate when a seat has a turn and is also asked for the cap.
    status.activeSeats = [...new Set([...turns.map(({ seat }) => seat), ...(mutualActions?.seats ?? [])])];
    status.gamesCount = gameResult?.gamesCount || 0;
    status.gameNumber = gameResult?.gameNumber || 0;
    status.totalHandRake = gameResult?.totalHandRake || 0;
    this._cardsStatus.restoreState(state);
    super.parseGameState(state);
    this.checkEmptyTable();
    this._scoring?.restore(state);

    // If the player has several turns, the last one wins, so a synchronous turn goes before the
    // active one.
    const turn = turns.findLast(({ seat }) => seat === status.mySeat);
    resumeClock(this, turn);
    status.showWinners = !!state.showdowns?.length;
    const mine = ownSeat(this);
    if (!mine) return;
    // Only the message of the call posts the cap. Ask a player who returns during the call.
    const called =
      status.activeSeats.includes(status.mySeat) &&
      mutualActions &&
      !this.main.orders.isOpen('newRound', mutualActions.startTime);
    // A call answered by `changeMutualActions` has an open order under its start time and leaves
    // the switch alone, because this state may be older than the answer. A player who is all-in
    // loses the switch in either case.
    if (called || mine.status === 'all-in') status.autoNewRound = false;
    status.meInFantasy = isFantasyDeal(mine.moves?.move.length ?? 0);
    status.meDeadHandWarning = actions.warnsOfDeadHand(mine.moves);
    // A player who is already sitting out keeps the switch on, whatever the flags for the next round are.
    if (seats.flags && !status.meOut) actions.setSitOutFlag(this, seats.flags, !!mine.timedOut);
  }

  protected override createChatMessages(): ChineseChatMessages {
    return new ChineseChatMessages(this.main);
  }

  protected override createNetChangeMap(): Handlers {
    return {
      ...super.createNetChangeMap(),
      PlayerActionSitIn: actions.changePlayerActionSitIn,
      PlayerActionSitOut: actions.changePlayerActionSitOut,
      PlayerActionTimedOut: actions.changePlayerActionTimedOut,
      PlayerActionMoveCards: actions.changePlayerActionMoveCards,
      PlayerActionPostCap: actions.changePlayerActionPostCap,
      // Cards of other players may show their values only when laid out, so they are counted here
      // as well as at the deal.
      PlayerActionLayOut: (_, change: Change<'getPlayerActionLayOut'>) => {
        actions.changePlayerActionLayOut(this, change);
        this._cardsStatus.countLayoutCards(change.action.hands);
      },
      CombinationChange: (_, change: Change<'getCombinationChange'>) => {
        actions.changeCombinationChange(this, change);
        // These cards of another player's fantasy become visible only now.
        this._cardsStatus.countLayoutCards(change.hands);
      },
      // Gives no reason for the flags, unlike `parseGameState`, so a setting caused by a time-out
      // is kept. While the player sits out, the flags are ignored.
      GameFlagsChange: (_, { flags }: Change<'getGameFlagsChange'>) =>
        this.main.status.meOut || actions.setSitOutFlag(this, flags),
      RoundInfo: ({ state }, info: Change<'getRoundInfo'>) => (state.roundInfo = info),
      MutualActions: (_, change) => this.changeMutualActions(change),
      DealingCards: (_, change) => this.changeDealingCards(change),
      Showdown: (_, change) => this.changeShowdown(change),
      Winners: (_, change) => this.changeWinners(change),
      PlayerStackAdjusted: (_, change) => this.changePlayerStackAdjusted(change),
    };
  }

  protected override changeNewPlayer(change: NewPlayerChange): void {
    super.changeNewPlayer(change);
    this.checkEmptyTable();
  }

  protected override changeChipsRebuy(change: Change<'getChipsReBuy'>): void {
    // The player's own rebuy counts as the first buy-in only while the buy-in has a time.
    if (this.buyIn?.time && change.seat === this.getMySeat()) this.main.status.firstBuyIn = change.amount;
    addChips(this, seatAt(this, change.seat), { cap: change.amount });
    super.changeChipsRebuy(change);
  }

  protected override changeNewHand(change: Change<'getNewHand'>): void {
    const { state } = this;
    const { gameNumber = 0, gamesCount = 0 } = change;
    super.changeNewHand(change);
    delete state.mutualActions;
    this.main.status.activeSeats = [];
    // The order of the spreads matters: an empty list of games is the default, the earlier result
    // of the round replaces it, and the new numbers go on top. At the second game, the list of the
    // first therefore survives, while the rake of the hand starts at 0 again.
    state.gameResult = { game: [], ...state.gameResult, gameNumber, gamesCount, totalHandRake: 0 };
    state.lastHand = change.number;
    // Only the first game can be checked against the cap. Later, the bets contain wins and losses
    // and differ from it rightly.
    if (!this.history && gameNumber === 1 && !this.main.details.isTournament) this.checkCaps();
  }

  protected override changeActiveSeats(change: Change<'getActiveSeats'>): void {
    const { gameNumber, gamesCount } = this.main.status;
    super.changeActiveSeats(change);
    // A hand that belongs to a round of counted games opens its own score entry; otherwise the
    // list is emptied.
    if (gamesCount > 0) this._scoring?.openGame(this.state, gameNumber, change.seat);
    else this._scoring?.clear();
  }

  protected override changeEndHand(change: Change<'getEndHand'>): void {
    const { state, history } = this;
    const { details, serverTime } = this.main;
    // Taken before the layouts are dropped from the seats below.
    const rows = ownSeat(this)?.layOut?.hands;
    delete state.showdowns;
    if (history && rows?.length) {
      // Follows the order of HANDS_NAMES, not that of the layout. A row that is missing becomes an
      // empty list, so the others keep their places.
      history.myCards = HANDS_NAMES.map(
        name => rows.find(row => row.name === name)?.cards?.map(({ value }) => value) ?? [],
      );
    }
    super.changeEndHand(change);
    eachSeat(this, seat => {
      drop(seat, 'layOut', 'moves', 'combination', 'activeInHand', 'time', 'reservedChips');
      // At a cash table, a seat that is out keeps its last action beyond the hand.
      if (seat.status !== SeatState.OUT || details.isTournament) delete seat.lastAction;
    });
    drop(state, 'active', 'actions', 'winners', 'mutualActions', 'synchronousActions');
    drop(state, 'board', 'pots', 'waitingForRebuy', 'roundInfo');
    if (details.boostPoker) delete state.seats.dealer;
    this._cardsStatus.clear();
    // Between two games of a round, the game result, the scores and the bets must stay, because
    // the next game builds on them.
    if (!change.endRound) return;

    delete state.gameResult;
    this._endRoundTime = serverTime.time;
    if (!this._scoring) return;
    this._scoring.clear();
    eachSeat(this, seat => {
      const chips = seat.status === SeatState.OPEN ? undefined : seat.playerInfo?.chips;
      // A negative amount moves the bet back: a bet of 10.28 lowers the bet and raises the stack
      // by 10.28. This must happen before the bet is dropped. An open seat has no chips here and
      // is passed over.
      if (chips?.bet) takeIntoBet(this, seat, -chips.bet);
      drop(chips, 'bet', 'cap');
    });
  }

  private checkEmptyTable(): void {
    const { status, details } = this.main;
    // A table without a list of seats, or with an empty list, counts as empty.
    status.isTableEmpty = details.seats?.every(seat => seat.available) ?? true;
  }

  /** Corrects a replayed round that doesn't begin with the full cap in front of each player. */
  private checkCaps(): void {
    const { cap } = this.main.details;
    for (const seat of this.state.seats.seat) {
      // A bet that is missing or 0 is taken as the full cap, so such a seat is not corrected.
      const bet = seat.playerInfo?.chips?.bet || cap;
      const missing = BigMath.sum(cap, -bet);
      if (!missing) continue;
      this.log?.error(
        `[socket] Bad bet on newHand! required: ${cap} in fact: ${bet} seat id: ${seat.id}`,
        this.main,
      );
      // With a cap of 10 and a bet of 8, 2 more go into the bet, or the whole stack if it is
      // smaller. A bet of 12 gives -2, which goes back to the stack.
      takeIntoBet(this, seat, Math.min(missing, stackOf(seat)));
      mirror(this, seat);
    }
  }

  private changeMutualActions(change: Change<'getMutualActions'>): void {
    const { status, details, requests, offers, orders } = this.main;
    drop(this.state, 'active', 'synchronousActions');
    const seats = actions.seatsAsked(change, this.state.seats);
    this.state.mutualActions = { ...copyOf(change), seats };
    // Each list is a copy of its own. Seats leave `activeSeats` as players answer, and the stored
    // call and `seatsInGame` must not shrink with it.
    status.activeSeats = [...seats];
    status.seatsInGame = [...seats];
    if (!seats.includes(status.mySeat) || details.isHistory) return;
    // Chips already in the player's bet count towards the cap. With 20 in all and a cap of 50, the
    // player is short.
    const short = details.cap > BigMath.sum(stackOf(ownSeat(this)), myBet(this));
    // A break of exactly 30,000 ms is still in time.
    const late = this._endRoundTime >= 0 && change.startTime - this._endRoundTime > AUTO_ROUND_MS;
    if (short || late) status.autoNewRound = false;
    // In a backlog, the round may have begun without the player.
    const open = offers.isTurnOpen(change) && !this.main.pendingChanges('NewHand').length;
    if (!status.autoNewRound || !open) return;
    // Recorded under the start time of the call, which is the key `parseGameState` uses to
    // recognise a call that has been answered.
    orders.place('newRound', change.startTime);
    requests.actionPostCap(details.cap);
  }

  private changeDealingCards(change: Change<'getDealingCards'>): void {
    const { status } = this.main;
    // Only the first seat of the message is used.
    const seat = seatAt(this, change.seats.seat[0]?.id);
    seat.moves = copyOf(change.moves);
    this.state.street = change.street ?? 0;
    mirror(this, seat);
    this._cardsStatus.countDealingCards(change);
    // The number of cards dealt decides on the fantasy, and only a deal to the player's own seat
    // may change this status.
    if (seat.id === status.mySeat) status.meInFantasy = isFantasyDeal(change.moves.move.length);
  }

  private changeShowdown(change: Change<'getShowdown'>): void {
    this.main.status.showWinners = true;
    const hands = change.hands.map(hand => ({ ...hand, name: hand.name ?? '' }));
    // The showdowns of a hand pile up here until `changeEndHand` deletes them.
    (this.state.showdowns ??= []).push({ ...change, hands });
    this._scoring?.addShowdown(this.state, change);
  }

  private changeWinners(change: Change<'getWinners'>): void {
    this.main.status.showWinners = true;
    this.state.winners = copyOf(change);
    // Results go into the bet, not the stack. From a cap of 10, wins of 0.09 and 0.19 make 10.28,
    // which reaches the stack only when the round ends.
    for (const { seat, amount } of change.winners)
      actions.credit(this, seatAt(this, seat), amount || 0, 'bet');
    this._scoring?.addWinners(this.state, change.winners);
  }

  private changePlayerStackAdjusted({ seat, adjustment }: Change<'getPlayerStackAdjusted'>): void {
    // At a cash table the change is only logged, and the stack stays as it is.
    if (this.main.details.isTournament) actions.credit(this, seatAt(this, seat), adjustment, 'stackSize');
    else this.log?.error('China PlayerStackAdjusted not in the tournament?..', this.main);
  }
}
