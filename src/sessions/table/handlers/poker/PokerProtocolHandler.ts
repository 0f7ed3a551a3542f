/*
 * Extends the general table handler with what betting games need: blinds, caps, pots, buy-ins and
 * pre-actions. A full state replaces what was known and sets the status, the turns and the
 * player's own seat again, while the change methods update single parts between full states. The
 * overrides mostly let the base class apply a message first and then work on the result. The
 * player's turn reaches makeQuickAction from a full state or from a change, and there a pre-action
 * or a setting may answer it before the player sees it.
 */
import { AppSettings } from '../../../../core/settings/AppSettings';
import { PokerSettings } from '../../../../core/settings/PokerSettings';
import type { Logger } from '../../../../net/connection/Logger';
import { PokerActions } from '../../../../net/vocabulary/views/PokerActions';
import { PokerChatMessages } from '../../chatlog/PokerChatMessages';
import type { ITableSession } from '../../ITableSession';
import { ActionsConstants as C } from '../../state/ActionsConstants';
import {
  drop,
  put,
  type BuyInOffer,
  type Change,
  type GameState,
  type NewPlayerChange,
  type Seat,
  type TableAction,
  type Turn,
} from '../../state/records';
import {
  eachSeat,
  mirror,
  myBet,
  noteFastFold,
  ownSeat,
  stackOf,
  resumeClock,
  type Handlers,
} from '../keeping';
import { offerChips } from '../seats';
import { TableProtocolHandler } from '../TableProtocolHandler';
import { clearHand } from './cardsAndPots';
import { gameChanges } from './gameChanges';
import * as options from './seatOptions';

/** Keeps the state of all games with betting rounds, and answers turns with the player's pre-actions and settings. */
export class PokerProtocolHandler extends TableProtocolHandler {
  constructor(main: ITableSession, log: Logger | undefined) {
    super(main, log);
    if (options.mayWaitForBigBlind(this)) options.setWaiting(this, options.wantsToWait());
    else options.hideWaiting(this);
    const muck = AppSettings.boolean(PokerSettings.TABLE_AUTO_MUCK) && !main.details.forcedShowdown;
    main.actionsStates.setGameSetting(C.GS_AUTO_MUCK, Number(muck));
  }

  override parseGameState(state: GameState): void {
    const { status, gameBets, actionsStates: states, requests } = this.main;
    // Must be read before the base method runs, since a state exists afterwards.
    const first = !this.gameState;
    super.parseGameState(state);
    status.rake = state.pots?.rake || 0;
    status.jackpotFee = state.pots?.jackpotFee || 0;
    status.waitingForBoostGame = false;
    status.boards = state.numberOfBoards || 1;
    noteFastFold(this, state.actions);
    this.takeTurns(state);
    this.findShowdown(state);
    const mine = ownSeat(this);
    if (mine) this.takeOwnSeat(state, mine);
    // Comes last, after the steps that may change the own seat, because it is calculated from that
    // seat.
    gameBets.myBet = myBet(this);
    // Only the first state sends the wish, so a fresh state after a lost connection does not
    // repeat it.
    if (
      first &&
      states.playerActionsActive &&
      options.wantsToWait() &&
      states.getGameSetting(C.GS_WAIT_BB) === 0
    ) {
      requests.actionWaitForBigBlind(true);
    }
  }

  override changeActiveChange(turn: Turn): void {
    const { status, details, quickAction, requests, gameBets } = this.main;
    super.changeActiveChange(turn);
    // During another player's turn, a seated fast-fold player may still leave the hand early.
    // Elsewhere the option to wait for the blind disappears.
    if (turn.actions && turn.seat !== status.mySeat) {
      if (!details.boostPoker || status.mySeat < 0) options.hideWaiting(this);
      else if (this.main.offers.isTurnOpen(turn)) quickAction.tryFastFold(turn.actions, requests);
    }
    gameBets.myBet = myBet(this);
  }

  override processMyActiveChange(actions: readonly TableAction[], turn: Turn): boolean {
    const made = this.makeQuickAction(actions, turn);
    // The option stays if the answer was the waiting itself.
    if (made !== PokerActions.AB_WAIT_BB) options.hideWaiting(this);
    return !!made;
  }

  protected override parseByIn(offer: BuyInOffer): void {
    // An offer without a time, or one that has ended, must not spend money automatically.
    const open = this.main.offers.isOpen(offer);
    super.parseByIn(offer);
    if (offer.time && open) options.autoBuyIn(this, offer);
  }

  protected override changeNewPlayer(change: NewPlayerChange): void {
    super.changeNewPlayer(change);
    // The player has left the seat, so the permission to wait goes with it.
    if (change.preMe) {
      options.hideWaiting(this);
      drop(this.gameState?.seats, 'mayWaitForBB');
    }
    if (change.me && options.mayWaitForBigBlind(this)) {
      this.state.seats.mayWaitForBB = true;
      options.offerWaiting(this);
    }
    if (change.me) options.setSitOutNextBlind(this, 0);
    offerChips(this);
  }

  protected override changeActiveSeats(change: Change<'getActiveSeats'>): void {
    const { details, status } = this.main;
    super.changeActiveSeats(change);
    if (details.tableWithCap) {
      // Each seat in the hand may lose at most its cap: with a cap of 15, a stack of 20 gets 15
      // and a stack of 8 gets 8. For the others the value becomes undefined, which removes the cap
      // of the last hand.
      eachSeat(this, seat => {
        const chips = seat.playerInfo?.chips;
        if (chips)
          put(chips, 'cap', (seat.activeInHand && Math.min(details.cap, stackOf(seat))) || undefined);
      });
    }
    options.setFoldNextRound(this, status.meInGame ? 0 : -1);
  }

  protected override changeEndHand(change: Change<'getEndHand'>): void {
    super.changeEndHand(change);
    clearHand(this);
  }

  protected override changeChipsRebuy(change: Change<'getChipsReBuy'>): void {
    const { status, requests, details } = this.main;
    // Chips for another seat, or without a timed offer, are not the player's first buy-in.
    if (this.buyIn?.time && change.seat === this.getMySeat()) {
      status.firstBuyIn = change.amount;
      requests.actionAutoRebuy(details);
    }
    super.changeChipsRebuy(change);
  }

  protected override createChatMessages(): PokerChatMessages {
    return new PokerChatMessages(this.main);
  }

  protected override createNetChangeMap(): Handlers {
    // The entries of the game type come last and therefore replace general handlers for the same
    // message.
    return { ...super.createNetChangeMap(), ...gameChanges(this.main.details.gameType) };
  }

  private takeTurns({ active, actions, synchronousActions = [] }: GameState): void {
    const { status, gameBets } = this.main;
    // The single active turn comes first, so findLast prefers a simultaneous turn of the player.
    // With active seat 1, a simultaneous turn for seat 0 and the player at 0, activeSeats is [1,
    // 0] and the second turn is theirs.
    const turns = active ? [active, ...synchronousActions] : synchronousActions;
    status.activeSeat = active?.seat ?? -1;
    status.activeSeats = [...new Set(turns.map(({ seat }) => seat))];
    const mine = turns.findLast(({ seat }) => seat === status.mySeat);
    // A turn without its own actions uses those of the whole state.
    const offered = mine && (mine.actions ?? actions);
    if (offered) gameBets.parse(offered, mine);
    else gameBets.clear();
    resumeClock(this, mine);
  }

  /** Detects a showdown: another seat has a combination, or a player has shown their cards. */
  private findShowdown({ seats }: GameState): void {
    const { status, details } = this.main;
    status.showWinners = seats.seat.some(seat => {
      // The player's own combination does not count, because it is also known during the hand.
      if ((seat.combination && seat.id !== status.mySeat) || seat.lastAction?.name === PokerActions.AB_SHOW) {
        return true;
      }
      // A seat that is out of the hand has no cap. It must be published again, since views hold a
      // copy.
      if (details.tableWithCap && !seat.activeInHand && seat.playerInfo?.chips) {
        delete seat.playerInfo.chips.cap;
        mirror(this, seat);
      }
      return false;
    });
  }

  private takeOwnSeat(state: GameState, seat: Seat): void {
    const { main } = this;
    const { status } = main;
    status.myHandStrength = seat.combination?.[0]?.strength ?? '';
    status.myHandLowStrength = seat.lowCombination?.[0]?.strength ?? '';
    if (seat.playerInfo?.chips) main.requests.actionAutoRebuy(main.details);
    options.takeSeatOptions(this, seat);
    const { timer } = seat;
    // The start is calculated back from the server time: with 1000 of 9000 ms elapsed, the offer
    // is open for 8000 more.
    if (
      timer?.buyChips &&
      main.offers.isOpen({ startTime: state.serverTime - timer.elapsed, time: timer.time })
    ) {
      options.autoBuyIn(this, timer.buyChips);
    }
    if (!state.actions || state.active?.seat !== seat.id) return;
    // An answered turn is removed from the state, so that no view offers it again.
    if (this.makeQuickAction(state.actions, state.active)) drop(state, 'active', 'actions');
    options.hideWaiting(this);
  }

  /** Sends the player's pre-action or a choice of their settings. Returns its name, or '' if nothing was sent. */
  private makeQuickAction(actions: readonly TableAction[], turn: Turn): string {
    const { quickAction, actionsStates, gameBets, requests, sessionOptions, details, actionTimer, offers } =
      this.main;
    // Comes before the pre-action, which takes its amounts from these bets.
    gameBets.parse(actions, turn);
    // Leave the turn to the player if the server has refused an answer: it would refuse the same answer again.
    const isLeftToPlayer = turn.startTime === offers.refused;
    const isOpen = offers.isTurnOpen(turn) && !offers.sleptThrough(turn);
    const made =
      isOpen && !isLeftToPlayer
        ? quickAction.makeSpeedAction(
            actions,
            actionsStates,
            gameBets,
            requests,
            sessionOptions,
            details.gameType,
          )
        : '';
    if (made) {
      this.log?.info(`Make quick action ${made}`, this.main);
      actionTimer.stop();
    }
    // A pre-action is valid for one turn, so it is cleared even if it was not used.
    quickAction.clear();
    return made;
  }
}
