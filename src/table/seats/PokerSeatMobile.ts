/*
 * Extends the general seat with a poker player's cards, bet, winnings and labels. The cards live
 * in one of two rows; `cardSize` decides which is visible and moves them across. State arrives
 * whole through restoreState and applyPlayerInfo, or in steps through calls such as bet, openCards
 * and foldCards, until clear resets the seat. Folded and burned cards are also handed to `peek`,
 * while events from the card distributor and the rows report folds and burns. configurateElements
 * creates the rows, so it has to run before cards are touched.
 */
import { gsap } from 'gsap';
import { Button } from '../../controls/buttons/Button';
import { CardConstants } from '../../controls/cards/CardConstants';
import type { BoundsRect } from '../../controls/content/BoundsRect';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Direction } from '../../core/geometry/Direction';
import { QVLog } from '../../core/log/QVLog';
import { BigMath } from '../../core/math/BigMath';
import { AppSettings } from '../../core/settings/AppSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { Delay } from '../../core/time/Delay';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import type { ActionData } from '../../display/objects/ActionSupport';
import { MaskSkin } from '../../display/objects/MaskSkin';
import { MouseCall } from '../../display/objects/MouseCall';
import { Visibility } from '../../display/objects/Visibility';
import { Resolution } from '../../display/stage/Resolution';
import { ToolTipItemType } from '../../display/popout/ToolTipItem';
import { Lang } from '../../format/locale/Lang';
import type { CardRecord } from '../../net/parsers/table/GameStateDataParser.actions';
import { factsOf } from '../../net/vocabulary/tables/GameTypes';
import { SeatState } from '../../net/vocabulary/tables/SeatState';
import { TableTags } from '../../net/vocabulary/tables/TableTags';
import type { Card, Seat } from '../../sessions/table/state/records';
import { isInstant } from '../contracts/animationTable';
import { CardStackAnimationType } from '../contracts/CardStackAnimationType';
import { DistributorActions } from '../contracts/DistributorActions';
import { DistributorConstants } from '../contracts/DistributorConstants';
import { foldRequest } from '../contracts/foldRequest';
import { SeatConstants } from '../contracts/SeatConstants';
import { ChipStack } from '../pieces/ChipStack';
import { layOutRow } from './cardsLayout';
import { CombinationLabels, SKIN_COMBO, SKIN_WINNER } from './informers/CombinationLabels';
import { SeatPopout } from './informers/SeatPopout';
import { moneyText } from './moneyText';
import { Peek } from './Peek';
import { PokerSeatCardStack } from './PokerSeatCardStack';
import { PokerSelectionCardStack } from './PokerSelectionCardStack';
import { TableSeatMobile, type Occupant } from './TableSeatMobile';

declare module '../../core/events/Interfaces' {
  interface Markers {
    IPokerSeat: PokerSeatMobile;
  }
}

const { SIZE_SMALL, SIZE_NORMAL } = CardConstants;
const SEE_CARDS = 'SeeCards';
/** In seconds. */
const BET_TIME = 0.2;
/**
 * Last actions that bring up the straddle popout when a state is restored. Any other action counts
 * as NONE and hides it.
 */
const STRADDLES: Record<string, string> = { PostStraddle: 'STRADDLE', PostRestraddle: 'RESTRADDLE' };

/**
 * Seat of a poker table. Shows cards in a small or large row, the bet, the winnings and the name of the hand.
 */
export class PokerSeatMobile extends TableSeatMobile {
  static readonly SKIN_COMBO = SKIN_COMBO;
  static readonly SKIN_WINNER = SKIN_WINNER;

  readonly chips = new ChipStack();
  readonly win: ChipStack = Object.assign(new ChipStack(), { style: 'win' });
  /** Clips the small row if the layout gives the mask a size. */
  readonly cardsSmallMask = new MaskSkin();
  /** The rows are created with the elements, as soon as the game is known. */
  cardsSmall!: PokerSeatCardStack;
  cardsLarge!: PokerSeatCardStack;
  buttonSeeCards: Button | undefined;
  private _cardSize: string = SIZE_SMALL;
  private _cap = 0;
  private _isChangeCardMode = false;
  /**
   * Set by openCards and reset by clear. While it is set, the player's own cards stay visible even
   * if the setting hides them.
   */
  private cardsOpened = false;
  private folded = false;
  /** Only for Teen Patti: -1 without cards, 0 if the player has not seen them, 1 if they have. */
  private seeCards = -1;
  /**
   * The suffix last given to updateCards. clear compares it with the usual one to see whether the
   * rows need a new layout.
   */
  private rowSuffix = '';
  private readonly peek = new Peek();
  private readonly labels = new CombinationLabels(this);
  private straddlePopout: SeatPopout | undefined;
  private showdownWait: Delay | undefined;

  override destructor(): void {
    if (this.destroyed) return;
    // The tween runs on the pivot, not on the stack, so it has to be stopped by that target.
    gsap.killTweensOf(this.chips.pivot);
    this.peek.cancel();
    this.followFolds(false);
    this.labels.show([]);
    this.showdownWait?.destructor();
    this.straddlePopout?.destructor();
    super.destructor();
  }

  getSeatLayoutId(): string {
    return 'PokerSeat';
  }

  override setTableBounds(bounds: BoundsRect): void {
    super.setTableBounds(bounds);
    for (const row of this.rows) row.setTableBounds(bounds);
  }

  override setMode(mode: string, display = ''): void {
    super.setMode(mode, display);
    this.chips.setMode(mode, display);
    this.win.setMode(mode, display);
  }

  override invalidateComplexLabel(): void {
    super.invalidateComplexLabel();
    this.chips.invalidateComplexLabel();
    this.win.invalidateComplexLabel();
  }

  override knockoutWin(value: number | undefined, isHistory = false): void {
    // Open cards in the large row may have hidden the bounty, so bring it back before the win is
    // shown.
    if (value) this.showBounty(true);
    super.knockoutWin(value, isHistory);
  }

  updateTableSkins(): void {
    this.chips.updateLabelFormat();
    this.win.updateLabelFormat();
  }

  // Player

  override restoreState(record: Partial<Seat>): void {
    super.restoreState(record);
    const { cards, lastAction } = record;
    if (cards) this.restoreCards(cards);
    if (this.buttonSeeCards) {
      const seen = record.cardsSeen;
      // The state only contains seen cards. Unseen cards have no values.
      const unseen =
        !!cards?.length && cards.every(({ value }) => value.toLowerCase() === CardConstants.BACK);
      // A known `cardsSeen` counts as it is. Without it, a hand of nothing but card backs gives 0,
      // and any other hand gives -1. A player who is not active in the hand gets -1 in each case.
      this.setSeeCards(record.activeInHand ? (seen ?? (unseen ? 0 : -1)) : -1);
      // With a strength, openCards keeps the row that restoreCards has just filled and only
      // updates its values. Without one, it builds the row again.
      if (seen && cards && this.mainSeat) this.openCards(cards, record.combination?.[0]?.strength);
    }
    this.setStraddleHint(STRADDLES[lastAction?.name ?? ''] ?? 'NONE', lastAction?.amount, true);
  }

  override applyPlayerInfo(info: Occupant | null | undefined): void {
    super.applyPlayerInfo(info);
    if (!info?.chips) return;
    // Negative amounts are logged and shown as 0, and a missing amount is 0 without a log entry.
    const checked = (value: number | undefined = 0, name: string, title: string) => {
      if (value < 0)
        QVLog.error(`Table '${this.details?.tableId}' coming negative ${name}! ${title} set to 0`, this);
      return Math.max(value, 0);
    };
    const stack = checked(info.chips.stackSize, 'balance', 'Balance');
    let cap = 0;
    if (!this.details?.isTournament) {
      cap = checked(info.chips.cap, 'cap', 'Cap');
      if (!this.capped || !this.inHand) cap = 0;
      this.setCap(cap);
    }
    // The balance leaves out the cap: a stack of 500 with a cap of 200 gives 300. A cap above the
    // stack is not subtracted, because the balance would become negative.
    this.setBalance(cap <= stack ? BigMath.sum(stack, -cap) : stack);
    // Without a bet, or with a bet of 0, the chips on the table stay as they are.
    if (!info.chips.bet) return;
    this.chips.clear();
    this.chips.push(info.chips.bet);
  }

  /** At a table with a cap, the chips that the player can still bet in this hand. Not part of the balance. */
  get cap(): number {
    return this._cap;
  }

  setCap(value: number): void {
    if (value === this._cap) return;
    this._cap = value;
    this.invalidateProperties();
  }

  addCap(value: number): void {
    this.setCap(BigMath.sum(this._cap, value));
  }

  subtractCap(value: number): void {
    this.setCap(BigMath.sum(this._cap, -value));
  }

  /** Adds chips to the bet. The first chips of a bet move from the player to their position. */
  bet(amount: number): void {
    const { chips, ballon } = this;
    // Check `chips.value` before the push below, because afterwards the stack is no longer empty
    // and no bet would count as the first.
    const slides = amount > 0 && !chips.value && !isInstant(PokerSettings.PERFORMANCE_CHIPS_ANIMATION);
    chips.push(amount);
    if (!slides) return;
    // Only move the drawing, not the stack. Animations that collect the chips need its final position.
    const from = { x: chips.x - ballon.x - ballon.width / 2, y: chips.y - ballon.y - ballon.height / 2 };
    // A pivot shifts the drawing the opposite way. With the chips at x 100 and the middle of the
    // ballon at 40, the pivot starts at 60, which draws the chips at 40. It ends at 0, where
    // drawing and position agree.
    const to = { x: 0, y: 0, duration: BET_TIME, ease: 'sine.out', overwrite: true };
    Resolution.registerAnimation(gsap.fromTo(chips.pivot, from, to));
  }

  // Labels

  override setCombination(text?: string | null, board = 0, ..._unused: unknown[]): void {
    // If no name of a hand remains, the first label gets a fallback: "cards seen" for a small row
    // in state 1, otherwise the winner text if the seat has won. With neither, the labels stay
    // empty.
    super.setCombination(text, board);
    if (!this.combinations.length) {
      const seen = this._cardSize === SIZE_SMALL && this.seeCards === 1;
      const key = seen ? 'STR_CTRL_GAMECONTROL_CARDS_SEEN' : this.winner && 'STR_PLAYER_WINNER';
      if (key) this.combinations[0] = `  {locale|${key}}  `;
    }
    this.labels.show(this.combinations);
  }

  /**
   * Withdrawing a win from a seat that has none is skipped for board 0 only. For other boards it
   * goes on, so that the label of that board is unmarked.
   */
  override setWinner(value: boolean, board = 0): void {
    // A seat may win on several boards, in any order.
    if (!value && !this.winner && !board) return;
    super.setWinner(value);
    this.win.showStackHint = value;
    // setCombination reads `winner` for its fallback text, so this has to follow super.setWinner.
    if (value && !this.combinations.length) this.setCombination();
    this.labels.markWinner(board, value);
  }

  /**
   * Does nothing in games without the button. The button itself appears only in state 0, at the
   * player's own seat and outside the history. The labels are set again because "cards seen"
   * depends on the state.
   */
  setSeeCards(state = -1): void {
    if (!this.buttonSeeCards || state === this.seeCards) return;
    this.seeCards = state;
    this.buttonSeeCards.visible = state === 0 && this.mainSeat && !this.details?.isHistory;
    this.setCombination();
  }

  /**
   * `state` is "STRADDLE", "RESTRADDLE", "BLIND" or "NONE". Hidden as soon as the player has cards or the
   * winners are shown.
   */
  setStraddleHint(state: string, amount = 0, instantly = false): void {
    const over = this.status?.showWinners || (this.mainSeat && this.cards.cards.length > 0);
    if (state === 'NONE' || over || !this.sameLevel) return this.straddlePopout?.hide(instantly);
    const name = 'straddlePopout';
    const look = {
      name,
      theme: this.theme,
      skin: SeatConstants.SKIN_STRADDLE_POPOUT,
      style: `${this.style}Straddle`,
    };
    // Created at the first hint and then reused for later ones, with the theme and style the seat
    // had at that time.
    this.straddlePopout ??= new SeatPopout(look, this._configurator?.popout(name), this.ballon, this.parent);
    const text = Lang.lang(`STR_PLAYER_LAST_ACTION_${state}`);
    const labelFormat = amount ? `${text} ${moneyText(amount, this.walletMode, '')}` : text;
    const item = { type: ToolTipItemType.TEXT, textStyle: name, isAutoSize: true, labelFormat };
    this.straddlePopout.show(this.sameLevel, item, this.tableBounds, instantly || this.details?.isHistory);
  }

  // Cards

  /** The visible row. */
  get cards(): PokerSeatCardStack {
    return this._cardSize === SIZE_NORMAL ? this.cardsLarge : this.cardsSmall;
  }

  /** `SIZE_NORMAL` shows the large row, other sizes the small one. The cards move to the visible row. */
  get cardSize(): string {
    return this._cardSize;
  }

  set cardSize(value: string) {
    // Take the row before the size changes, because `cards` answers by size. Two sizes that both
    // mean the small row end at the comparison below, without moving cards.
    const before = this.cards;
    this._cardSize = value;
    if (before === this.cards) return;
    // Take the cards out of the old row before it is cleared, so that clear only ends its
    // animations and doesn't touch cards that now belong to the other row.
    const cards = before.cards.splice(0);
    for (const card of cards) this.cards.push(card);
    before.clear();
    this.drawRows();
  }

  /** True if the player wants to hide their own cards. They are always visible at the showdown. */
  override get pocketCardsHidden(): boolean {
    const opened = this.cardsOpened || this.status?.showWinners;
    return this.mainSeat && !opened && AppSettings.boolean(PokerSettings.TABLE_HIDE_POCKET_CARDS);
  }

  /**
   * Assignments are ignored, because the value is computed. Without this setter, an assignment
   * would throw an error.
   */
  override set pocketCardsHidden(_value: boolean) {}

  refreshCards(): void {
    for (const card of this.cards.cards) card.hiddenCard = this.pocketCardsHidden;
  }

  /** If a card will be burned, each player gets one more. */
  private get usualSuffix(): string {
    // The number of cards that the game defines goes first. A game without one gets "3" if a card
    // will be burned, and otherwise no suffix.
    return String(factsOf(this.details?.gameType).cards ?? (this.details?.burnCards ? 3 : ''));
  }

  updateCards(special = this.usualSuffix): void {
    const style = this._configurator;
    if (!style) return;
    this.rowSuffix = special;
    // The layout for the selected card face is used if the style has one, otherwise the general
    // layout. Missing measures become an empty node, so both rows are still laid out.
    const layout =
      style.node(`cardsLayout${style.string(PokerSettings.CARD_FACE)}`) ?? style.node('cardsLayout');
    const measures = (name: string) => layout && XPath.node(layout, `padding/${name}`);
    // Open cards of other players may be smaller than the player's own cards.
    const large = (this.mainSeat ? null : measures('poketShown')) ?? measures('poketLarge') ?? {};
    layOutRow(this.cardsSmall, measures('poketSmall') ?? {}, special);
    layOutRow(this.cardsLarge, large, special);
    this.refreshLayout();
  }

  /** Shows the values of cards. With `combination`, keeps the existing cards. Otherwise replaces them. */
  openCards(cards: readonly CardRecord[], combination?: string, onComplete?: () => void): void {
    // setSeeCards may set the labels without a text, so it has to run before the name of the hand
    // is set below.
    this.setSeeCards();
    this.cardsOpened = true;
    if (combination) this.setCombination(combination);
    else this.cards.clear();
    this.cardSize = SIZE_NORMAL;
    for (const { id, value } of cards) {
      // An id is the position in the row. In a row of two cards, ids 0 and 1 update the existing
      // cards, while id 2 adds a new one.
      const card = this.cards.cards[id];
      if (card) Object.assign(card, { value, hiddenCard: false });
      else this.cards.push(value);
    }
    this.cards.refreshCardPosition();
    if (!onComplete) return;
    const slow = this.details?.tags?.includes(TableTags.FLIPOUT);
    // Keep the delay, so that the destructor can cancel it and `onComplete` doesn't run for a
    // destroyed seat.
    if (slow) this.showdownWait = Delay.wait(DistributorConstants.TIMEOUT_SHOW_DOWN, onComplete);
    else onComplete();
  }

  foldCards(): void {
    this.setSeeCards();
    this.setCombination();
    this.peek.clear();
    if (this.mainSeat) {
      // Copy the cards before the distributor gets its request, since the row may lose them during
      // the fold. A burned card is left out and the others are numbered again: if the first of
      // three was burned, the remaining two get ids 0 and 1.
      const kept = this.cards.cards.filter(card => card.state !== CardConstants.STATE_BURN);
      this.peek.folded = kept.map(({ value }, id) => ({ id, value }));
      this.followFolds(true);
    }
    const instantly = !AppSettings.boolean(PokerSettings.PERFORMANCE_CARDS_PLAYER_ANIMATION);
    this.cardDistributor?.distribute(
      DistributorActions.PLAYER_CARDS_FOLD,
      foldRequest(this.seatIndex),
      instantly,
    );
    this.folded = true;
  }

  burnCards(cards: readonly CardRecord[]): void {
    const { mainSeat, cardsSmall, infoCont } = this;
    // The large row plays the burn if it is the one in use, but also if the small row has no
    // cards.
    const isLarge =
      mainSeat || this.cardsOpened || Boolean(this.status?.showWinners) || !cardsSmall.cards.length;
    // Pressing the seat has no effect until eventListenerBurned lifts the block, so a peek can't
    // interrupt the burn.
    if (mainSeat) Object.assign(this.peek, { burned: cards, blocked: true });
    if (!isLarge && cardsSmall.mask) {
      // Remove the mask, because it would clip the flames.
      cardsSmall.mask = null;
      // Without the mask, the row moves to just below the ballon. drawMask puts it back and
      // restores the mask when the burn has ended.
      infoCont.addChildAt(cardsSmall, Math.max(infoCont.getChildIndex(this.ballon) - 1, 0));
    }
    (isLarge ? this.cardsLarge : cardsSmall).playAnimation(CardStackAnimationType.A_BURN_CARD, {
      cards,
      mainSeat,
    });
  }

  /** True if the player can select cards to change or discard. */
  get isChangeCardMode(): boolean {
    return this._isChangeCardMode;
  }

  set isChangeCardMode(value: boolean) {
    if (value === this._isChangeCardMode) return;
    this._isChangeCardMode = value;
    if (this.selectionRow) this.selectionRow.isChangeCardMode = value;
  }

  /** The large row in games where players select cards. */
  get selectionRow(): PokerSelectionCardStack | undefined {
    return this.cardsLarge instanceof PokerSelectionCardStack ? this.cardsLarge : undefined;
  }

  /**
   * Showing needs the mode switched on and hiding needs it switched off, so callers have to set
   * `isChangeCardMode` before they call either method.
   */
  showSelectedCards(): void {
    if (this._isChangeCardMode && !this.details?.isHistory) this.selectionRow?.show();
  }

  hideSelectedCards(): void {
    if (!this._isChangeCardMode && !this.details?.isHistory) this.selectionRow?.hide(true);
  }

  disableSelectCardStackEvents(): void {
    this.selectionRow?.disableSelectCardsEvents();
  }

  override clear(removeHints = false): void {
    this.setSeeCards();
    super.clear(removeHints);
    this.straddlePopout?.hide(true);
    for (const held of [...this.rows, this.chips, this.win]) held.clear();
    // Reset the layout after the five cards of a jackpot hand.
    if (this.rowSuffix !== this.usualSuffix) this.updateCards();
    // Return to the default row: large for the player's own seat, small for others. The rows are
    // already empty here, so no cards move.
    if (!this.available && this.state !== SeatState.OPEN)
      this.cardSize = this.mainSeat ? SIZE_NORMAL : SIZE_SMALL;
    this.cardsOpened = this.folded = false;
    this.peek.clear();
    this.followFolds(false);
  }

  // Drawing

  protected override configurateElements(): void {
    super.configurateElements();
    const animations = this._configurator!.node('animations');
    const gameType = this.details?.gameType ?? '';
    const selects = factsOf(gameType).changes || this.details?.burnCards;
    this.cardsSmall = new PokerSeatCardStack(animations);
    this.cardsLarge = selects
      ? this.createSelectionRow(animations, gameType)
      : new PokerSeatCardStack(animations);
    for (const row of this.rows) {
      Object.assign(row, { align: Direction.CENTER, resizable: true });
      row.setSoundPlayer(this.soundPlayer);
      row.addEvent(SimpleCall.ACTION, this.eventListenerBurned, this);
      if (this.tableBounds) row.setTableBounds(this.tableBounds);
    }
    // Later children are drawn above earlier ones: the chips cover the small row, the large row
    // covers the chips, and the winnings lie on top.
    this.activeCont.addChild(this.cardsSmallMask, this.cardsSmall, this.chips, this.cardsLarge, this.win);
    this.ballon.addEvent(MouseCall.DOWN, this.eventListenerPress, this);
    if (gameType === 'TEEN_PATTI') this.createSeeCardsButton();
    // Lays out both rows, so it has to wait until they have been created.
    this.updateCards();
  }

  protected override invalidateMainSeatChange(): void {
    this.peek.cancel();
    // Pass the current suffix, because the default would replace a special layout in the middle of
    // a hand. The layout is chosen again since the large row has other measures at the player's
    // own seat.
    this.updateCards(this.rowSuffix);
    this.cardSize = this.mainSeat ? SIZE_NORMAL : SIZE_SMALL;
    super.invalidateMainSeatChange();
  }

  protected override drawAvailable(): void {
    super.drawAvailable();
    this.chips.visible = this.win.visible = !this.available;
    this.drawRows();
  }

  protected override drawSeatsLayout(): void {
    const sides = this.positions?.tableSeatsChipsDirection ?? [];
    const side = sides.length > 1 && sides[this.tableIndex];
    // Winnings and bet have their labels on the same side. A list with fewer than two directions
    // is ignored, and the labels keep the side they have.
    if (side) this.chips.labelDirection = this.win.labelDirection = side;
    this.drawMask();
    this.labels.place();
    this.straddlePopout?.place();
  }

  /** The action buttons show the player's own clock. */
  protected override showTimer(): boolean {
    return !this.mainSeat;
  }

  protected override getAnimateLastAction(): string {
    // Adds the cap, without which the text could not tell a used-up cap from chips that are left.
    return super.getAnimateLastAction(this._cap);
  }

  override drawProperties(): void {
    // Set the width mode before the properties are drawn, because the label may have to hold two
    // amounts.
    this.labelBalance.wide = this.showsCap;
    super.drawProperties();
  }

  protected override getBalanceLabel(): string {
    // With a cap of 200 and a balance of 300, this shows 200(300). If the cap is not shown, both
    // are added up to 500.
    if (this.showsCap) return `${this.money(this._cap)}(${this.money(this.balance)})`;
    return this.money(BigMath.sum(this.balance, this._cap));
  }

  private get rows(): PokerSeatCardStack[] {
    // Empty until the elements exist, so that methods which go through the rows can be called
    // earlier.
    return this.cardsLarge ? [this.cardsSmall, this.cardsLarge] : [];
  }

  /** True if the seat shows two amounts below the name: balance and cap. */
  private get showsCap(): boolean {
    return this.capped && (this._cap > 0 || this.inHand);
  }

  private get capped(): boolean {
    return (this.details?.cap ?? 0) > 0;
  }

  /** True if the player has cards in this hand. A player who has just sat in is enabled, but has none. */
  get inHand(): boolean {
    return this.status?.seatsInGame?.includes(this.seatIndex) ?? false;
  }

  private drawRows(): void {
    for (const row of this.rows)
      row.visibility.process(Visibility.CORE, row === this.cards && !this.available);
    // Hide the bounty if it would cover the open cards.
    this.showBounty(this.mainSeat || this.cards === this.cardsSmall);
  }

  private showBounty(value: boolean): void {
    this.knockoutEntity.visibility.process(Visibility.GAME, value);
  }

  private drawMask(): void {
    const { cardsSmall, cardsSmallMask: mask, activeCont } = this;
    if (cardsSmall.parent !== activeCont) activeCont.addChildAt(cardsSmall, 1);
    // A mask without a width would clip the whole row, so it is only used if the layout gives it a
    // size.
    cardsSmall.mask = mask.width > 0 ? mask : null;
  }

  private restoreCards(cards: readonly Card[]): void {
    this.cards.clear();
    const burns = Boolean(this.details?.burnCards);
    // If all cards are folded, the row stays empty and they are only available to `peek`. An empty
    // list takes this path too, because `every` is true for it.
    if (cards.every(card => card.folded)) {
      this.folded = true;
      this.peek.cancel();
      this.peek.folded = cards;
      if (!burns) this.followFolds(true);
      return;
    }
    // In games with a burned card, only the first folded card can be peeked at, and folded cards
    // are left out of the row. In other games the row gets all cards, even if some are folded.
    if (burns) this.peek.burned = cards.filter(card => card.folded).slice(0, 1);
    const shown = cards.filter(card => !burns || !card.folded);
    for (const { value } of shown) this.cards.push(value, shown.length);
    this.refreshCards();
  }

  private createSelectionRow(animations: INode | undefined, gameType: string): PokerSelectionCardStack {
    const row = new PokerSelectionCardStack(animations);
    row.name = 'selectionRow';
    row.countDiscardCard = factsOf(gameType).changes ?? 0;
    // Hide the avatar, because raised cards would cover one half of it.
    row.onRaised = raised => {
      for (const part of [this.avatarEntity, this.avatar, this.avatarDisabled])
        part.visibility.process(Visibility.ANIMATION, !raised);
    };
    row.addEvent(SeatConstants.ACTION_CARDS, (type, _row, cards) => this.callAction(type, { cards }));
    return row;
  }

  private createSeeCardsButton(): void {
    const button = (this.buttonSeeCards = new Button());
    button.skin = SeatConstants.SKIN_BUTTON_SEE_CARDS;
    button.style = this.style;
    button.labelFormat = '{locale|STR_CTRL_GAMECONTROL_SEE_CARDS}';
    button.action = SEE_CARDS;
    button.visible = false;
    this.addChild(button).addEvent(SimpleCall.ACTION, () => {
      // Reset the state first, so that the button disappears at once and can't send the action
      // twice.
      this.setSeeCards();
      this.callAction(SEE_CARDS);
    });
  }

  private followFolds(on: boolean): void {
    // Remove the listener even when switching on, so that repeated calls never register it twice.
    this.cardDistributor?.removeEvent(SimpleCall.ACTION, this.eventListenerDistributor, this);
    if (on) this.cardDistributor?.addEvent(SimpleCall.ACTION, this.eventListenerDistributor, this);
  }

  private eventListenerDistributor(_type: string, _target: unknown, { action, data }: ActionData): void {
    if (
      action !== DistributorActions.PLAYER_CARDS_FOLD ||
      XPath.number(data as INode, '@seat') !== this.seatIndex
    )
      return;
    // The seat is only disabled once its row is empty, and not while the player is looking at the
    // folded cards.
    if (this.folded && !this.peek.showsFolded && !this.cards.cards.length) this.disabled = true;
  }

  private eventListenerBurned(): void {
    this.peek.blocked = false;
    // The animation may report its end after the seat has been destroyed, when there is nothing
    // left to draw.
    if (!this.destroyed) this.drawMask();
  }

  private eventListenerPress(): void {
    // Only the player's own seat can be peeked at, and its cards are in the large row.
    if (this.mainSeat) this.peek.start(this.cardsLarge);
  }
}

Interfaces.mark(PokerSeatMobile, 'IPokerSeat');
