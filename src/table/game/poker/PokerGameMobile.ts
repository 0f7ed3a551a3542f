/*
 * Adds the rules of single games, such as Teen Patti, Seka and draw games, on top of the general
 * poker controller. Most overrides test the game type or its facts, call the matching variant
 * module and pass the call to the base class. The order around the super call differs from method
 * to method and decides whether the variant acts before or after the general step. The high and
 * low hands share one HiLoHands object, which is restored with the seats, updated by combination
 * changes and cleared with the state.
 */
import { factsOf, GameTypes } from '../../../net/vocabulary/tables/GameTypes';
import { PokerActions } from '../../../net/vocabulary/views/PokerActions';
import type { ActionData } from '../../../display/objects/ActionSupport';
import type { Change, Seats, TableAction, Turn } from '../../../sessions/table/state/records';
import { DistributorActions } from '../../contracts/DistributorActions';
import { SeatConstants } from '../../contracts/SeatConstants';
import type { PokerSeatMobile } from '../../seats/PokerSeatMobile';
import type { Release } from '../Pacing';
import type { ActionRecord, ChangeMap } from '../TableCore';
import { actions, atOnce, BETS, bindChanges, type Handlers } from './changes';
import { entry, type Requests } from './dispatch';
import { changeCombinationChange } from './hands';
import { changePlayerActionShow, changePlayerActionWithBet } from './playerActions';
import { PokerGame } from './PokerGame';
import type { PlayerAction, PokerTable } from './PokerTable';
import { funcActionsComplete } from './turns';
import * as draw from './variants/draw';
import { HiLoHands } from './variants/HiLoHands';
import * as seka from './variants/seka';
import * as teenPatti from './variants/teenPatti';

type CombinationChange = Change<'getCombinationChange'>;

/**
 * These run in addition to the request table in dispatch, not instead of it. An action listed in
 * both would be sent twice.
 */
const REQUESTS: Requests = { ...draw.REQUESTS, ...teenPatti.REQUESTS, ...seka.REQUESTS };

/**
 * The bet names are repeated here so that the Teen Patti handler replaces the general one for them
 * at each table of this class. It is not wrapped in atOnce, so it has to see to the release
 * itself.
 */
const CHANGES: Handlers = {
  ...actions(`${BETS} PostOverBlind`, teenPatti.changePlayerActionWithBet),
  ...draw.CHANGES,
  ...teenPatti.CHANGES,
  ...seka.CHANGES,
};

/** Controller of all tables except open-face. Adds the rules of single games to the general poker table. */
export class PokerGameMobile extends PokerGame {
  /**
   * Field values are set after the base constructors have finished, so a base constructor must not
   * reach an override that uses this object.
   */
  private readonly hiLo = new HiLoHands(this);

  /**
   * JavaScript overrides an accessor pair as a whole. With the setter alone, reading the property
   * would give undefined.
   */
  override get active(): boolean {
    return super.active;
  }

  override set active(value: boolean) {
    super.active = value;
    // The manager serves as the sign that the table is built. Before that there are no controls to
    // show the cards with.
    if (value && this.actionsManager) this.ownSeat?.showSelectedCards();
  }

  override stateCleaner(): void {
    super.stateCleaner();
    this.hiLo.clear();
    this.interaction.hideMessage(seka.MESSAGE_SEKA);
    this.interaction.hideMessage(teenPatti.MESSAGE_SIDE_SHOW);
  }

  // ---------------------------------------------------------------- states and changes

  override createNetSyncMap(): ChangeMap {
    return {
      ...super.createNetSyncMap(),
      ...bindChanges<PokerTable>(this, {
        ...CHANGES,
        // The arrow functions look the methods up on this object and leave out the game argument,
        // which is the same table.
        PlayerActionShow: (_game, change, release) => this.changePlayerActionShow(change, release),
        CombinationChange: atOnce((_game, change: CombinationChange) => this.changeCombinationChange(change)),
        LowCombinationChange: atOnce((_game, change: CombinationChange) =>
          this.changeLowCombinationChange(change),
        ),
      }),
    };
  }

  override stateSeat(seats: Seats): void {
    super.stateSeat(seats);
    if (draw.selectsCards(this)) draw.restore(this, seats);
    if (this.isOmahaHiLow) this.hiLo.restore(seats);
  }

  override stateActive(active: Turn | undefined, offered: TableAction[] | null | undefined): void {
    super.stateActive(active, offered);
    // Stops on null or undefined, but an empty list goes on to the variants.
    if (!offered) return;
    if (this.plays(GameTypes.TEEN_PATTI)) teenPatti.stateSideShow(this, offered);
    if (draw.selectsCards(this)) draw.openSelection(this, offered);
  }

  override changeSynchronousActions(turns: readonly Turn[]): void {
    // The announcement comes before the base call, so it works with the state from before the
    // turns are applied.
    if (this.plays(GameTypes.SEKA21)) seka.announceSeka(this, turns);
    super.changeSynchronousActions(turns);
  }

  override eventListenerCardDistributor(type: string, target: unknown, data: ActionData): void {
    const dealt = data.action === DistributorActions.PLAYER_CARDS_DISTRIBUTE;
    if (dealt && this.plays(GameTypes.TEEN_PATTI)) teenPatti.offerToSeeCards(this);
    super.eventListenerCardDistributor(type, target, data);
  }

  /** A show costs chips in Teen Patti. */
  private changePlayerActionShow(change: PlayerAction, release: Release): void {
    // The chips are booked before the cards are shown. Only the last call gets the release, so the
    // change ends once, after the show.
    if (this.plays(GameTypes.TEEN_PATTI)) changePlayerActionWithBet(this, change);
    if (this.isOmahaHiLow) this.hiLo.show(change);
    changePlayerActionShow(this, change, release);
  }

  private changeCombinationChange(change: CombinationChange): void {
    if (this.isOmahaHiLow) this.hiLo.change('high', change);
    changeCombinationChange(this, change);
  }

  private changeLowCombinationChange(change: CombinationChange): void {
    funcActionsComplete(this);
    this.hiLo.change('low', change);
  }

  // ---------------------------------------------------------------- the player

  override parseAction(action: string, selected = false): void {
    const { requests, gameBets } = this.session;
    // Comes first, so the slider has settled before the requests below read the bet amounts.
    this.betSlider?.arrive();
    if (teenPatti.SIDE_SHOW_ANSWERS.includes(action))
      this.interaction.hideMessage(teenPatti.MESSAGE_SIDE_SHOW);
    entry(REQUESTS, action)?.(requests, gameBets);
    // The selection is frozen after the request has read it and before the base class goes on to
    // hide the buttons.
    if (draw.SELECTING_ACTIONS.includes(action)) draw.freezeSelection(this);
    super.parseAction(action, selected);
  }

  override eventListenerSeat(type: string, target: PokerSeatMobile, data: ActionRecord): void {
    // The two card actions end here and do not reach the base listener.
    if (data.action === PokerActions.AB_SEE_CARDS) this.session.requests.actionSeeCards();
    else if (data.action === SeatConstants.ACTION_CARDS) draw.takeSelection(this, data['cards']);
    else super.eventListenerSeat(type, target, data);
  }

  private get isOmahaHiLow(): boolean {
    // Decided by the highLow fact of the game type, not by comparing a name as plays does.
    return !!factsOf(this.session.details.gameType).highLow;
  }

  private plays(gameType: string): boolean {
    return this.session.details.gameType === gameType;
  }
}
