/*
 * Builds and draws an open-face seat from its parts: cards, results, clocks, placement, chips and
 * labels. It arranges them in layers, repeats the layout when the table changes and sends card
 * requests to the distributor together with the seat's card data. It also keeps the cap, the chips
 * in play, apart from the balance; together with the round flag, the two decide which amount the
 * plate shows. Subclasses supply the step that follows a change of the player's arrangement.
 */
import type { BoundsRect } from '../../controls/content/BoundsRect';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { BigMath } from '../../core/math/BigMath';
import { Visibility } from '../../display/objects/Visibility';
import { FormatService } from '../../format/FormatService';
import { Background } from '../../framework/components/Background';
import { Content } from '../../framework/components/Content';
import type { GameDetails, GameStatus } from '../../table/contracts/tableInfo';
import { ChipStack } from '../../table/pieces/ChipStack';
import { TableSeatMobile, type Occupant } from '../../table/seats/TableSeatMobile';
import { SeatResults } from '../results/SeatResults';
import { CapChangeLabel } from './CapChangeLabel';
import { Placement } from './Placement';
import { SeatCards } from './SeatCards';
import { SeatClocks } from './SeatClocks';

const SKIN_CRASH_HAND = 'skinCrashHand';

/** Layout of an open-face seat, with its clocks and cap. */
export abstract class ChineseSeatView extends TableSeatMobile {
  // The layout uses these names.
  readonly cards: SeatCards = new SeatCards(this);
  readonly results = new SeatResults();
  readonly clocks = new SeatClocks();
  /**
   * Has to come after cards, because fields are initialized in order and this one reads it. The
   * callbacks run later, so they reach the methods of the subclass.
   */
  readonly placement: Placement = new Placement(this.cards, {
    view: this,
    distribute: (type, fields) => this.distribute(type, fields),
    arranged: () => this.setDelayBeforeSendMovedCards(),
  });
  readonly chips = Object.assign(new ChipStack(), { clickable: false });
  readonly crashHand = Object.assign(new Background(), {
    name: 'deadHand',
    skin: `${SKIN_CRASH_HAND}Mine`,
    clickable: false,
    visible: false,
  });

  absent = false;

  /** Elements on the felt, below the player's plate. */
  private readonly groundCont = Object.assign(new Content(), { clickable: false });
  private readonly animationLabel = new CapChangeLabel();
  private _cap = 0;
  /**
   * True after the cap was posted. Until the end of the round, the player only plays with the cap, even if it
   * is 0.
   */
  private inRound = false;

  protected abstract setDelayBeforeSendMovedCards(): void;

  override destructor(): void {
    // A second call must not clear or destroy the parts again.
    if (this.destroyed) return;
    this.tableBounds?.removeEvent(SimpleCall.RESIZE, this.invalidateSize, this);
    // Clear while the parts still exist, because the subclass's clear uses the placement, results
    // and cards that are destroyed below.
    this.clear(true);
    const { placement, results, clocks, cards, animationLabel } = this;
    for (const part of [placement, results, clocks, cards.spots, animationLabel]) part.destructor();
    super.destructor();
  }

  getSeatLayoutId(): string {
    return 'ChineseSeat';
  }

  /** Position of the seat. If the lowest position is not the player's, it has another number. */
  get chinaIndex(): number {
    // With 3 seats, an observer's lowest seat gets 3 instead of 0. Once the details are known, 0
    // therefore means the player's own seat, which is what the drawing methods test.
    return this.tableIndex === 0 && !this._mainSeat ? (this.details?.seatsTotal ?? 0) : this.tableIndex;
  }

  get frontHits() {
    return this.cards.spots.rowHits[0]!;
  }

  get seatDirection(): string | undefined {
    return this.positions?.tableSeatsScoresDirection[this.chinaIndex];
  }

  override setTableBounds(bounds: BoundsRect): void {
    // Without this, the seat would still react to the size of bounds it no longer uses, or react
    // twice to the same ones.
    this.tableBounds?.removeEvent(SimpleCall.RESIZE, this.invalidateSize, this);
    bounds.addEvent(SimpleCall.RESIZE, this.invalidateSize, this);
    for (const label of this.results.combinations) label.setTableBounds(bounds);
    super.setTableBounds(bounds);
  }

  override setGameInfo(details: GameDetails, status: GameStatus): void {
    super.setGameInfo(details, status);
    // Shows the full time to act until a clock starts or a restored state sets another time.
    this.clocks.setTimeLabel(details.actionTimeout);
  }

  override setMode(mode: string, display = ''): void {
    super.setMode(mode, display);
    this.chips.setMode(mode, display);
  }

  // ---------------------------------------------------------------- cap and balance

  /** The chips with which the player plays this round. */
  get cap(): number {
    return this._cap;
  }

  setCap(value: number): void {
    // An unchanged cap causes no redraw. Callers that also change inRound therefore have to
    // invalidate the properties themselves.
    if (value === this._cap) return;
    this._cap = value;
    this.checkCurrencyValue(value);
    this.invalidateProperties();
  }

  addCap(value: number): void {
    this.setCap(BigMath.sum(this._cap, value));
  }

  subtractCap(value: number): void {
    this.addCap(-value);
  }

  /** Takes the cap for a new round from the stack. Returns the rest of the previous one first. */
  postCap(amount: number): void {
    this.returnCap();
    this.subtractBalance(amount);
    this.inRound = true;
    this.setCap(amount);
  }

  returnCap(): void {
    this.inRound = false;
    this.addBalance(this._cap);
    this.setCap(0);
    // Needed when the cap was already 0: setCap then returns early, but the label still has to
    // change from the cap to the stack.
    this.invalidateProperties();
  }

  /** Sets the stack without flashing. */
  override setBalance(value: number): void {
    const { animation } = this;
    // Switched off just for the inherited call, then put back to its previous value.
    this.animation = false;
    super.setBalance(value);
    this.animation = animation;
  }

  override applyPlayerInfo(info: Occupant | null | undefined): void {
    super.applyPlayerInfo(info);
    // Without chip data, the stack, the cap and the round flag stay as they are.
    if (!info?.chips) return;
    const { stackSize = 0, bet } = info.chips;
    const tournament = this.details?.isTournament;
    if (stackSize < 0)
      QVLog.error(`Table '${this.details?.tableId}' coming negative balance! Balance set to 0`, this);
    // A bet of 0 still counts as posted. Only a missing bet means that the seat is not in a round.
    this.inRound = bet !== undefined;
    // In a tournament the whole stack is in play. With a bet of 20 and a stack of 80, the seat
    // gets a balance of 0 and a cap of 100; in other games it gets 80 and 20.
    this.setBalance(tournament ? 0 : Math.max(stackSize, 0));
    this.setCap(tournament ? BigMath.sum(bet, stackSize) : (bet ?? 0));
    // The label depends on inRound too, which may have changed while both amounts stayed the same.
    this.invalidateProperties();
  }

  playLabelAnimation(amount: number): CapChangeLabel {
    const { animationLabel: label, details } = this;
    // In a history the label stays until stopLabelAnimation is called. Otherwise it removes itself
    // after fading out.
    const onGone = details?.isHistory ? undefined : () => label.stop();
    label.play(this, this.ballon, amount, details?.playMode ?? '', onGone);
    return label;
  }

  stopLabelAnimation(): void {
    this.animationLabel.stop();
  }

  protected override getBalanceLabel(): string {
    // During a round a cap of 0 is shown as 0, not replaced by the stack.
    const shown = this.inRound || this.details?.isTournament ? this._cap : this.balance;
    return FormatService.format('currency', shown, this.details?.playMode ?? '');
  }

  // ---------------------------------------------------------------- clocks

  override setDelay(delay: number, startTime: number, currentTime: number): void {
    super.setDelay(delay, startTime, currentTime);
    this.clocks.start({ delay, startTime, currentTime }, false);
  }

  override setTimeBank(delay: number, startTime: number, currentTime: number): void {
    super.setTimeBank(delay, startTime, currentTime);
    this.clocks.start({ delay, startTime, currentTime }, true, !this.reconnecting || this.absent);
  }

  override stopDelay(): void {
    super.stopDelay();
    this.clocks.stop();
  }

  protected override showTimer(): boolean {
    return !this._mainSeat;
  }

  // ---------------------------------------------------------------- drawing

  protected distribute(type: string, fields?: object): void {
    // Fields of the single request override those of the common card data. Without a distributor
    // nothing happens.
    this.cardDistributor?.distribute(type, { ...this.cards.request, ...fields });
  }

  protected override configurateElements(): void {
    super.configurateElements();
    const { cards, clocks, placement } = this;
    this.addChildAt(cards.spots.ground, 0);
    // Also inserted at index 0, so it pushes the ground of the spots up and becomes the lowest
    // layer. Inside it, the dead-hand background lies above the frames and the laid cards.
    this.addChildAt(this.groundCont, 0).addChild(cards.spots.frames, cards.laid, this.crashHand);
    const { buttons, markers } = placement;
    this.activeCont.addChild(
      clocks.counter,
      cards.spots.hits,
      ...buttons,
      ...markers,
      cards.moving,
      this.chips,
    );
    this.infoCont.addChild(clocks.ring, clocks.seconds);
  }

  protected override drawSeatsLayout(): void {
    const { chinaIndex: index, positions, cards, results, placement } = this;
    const own = index === 0;
    // Move the player's cards to the bottom of the screen, near the thumb.
    this.y = own ? -Math.round(this.tableBounds?.y ?? 0) : 0;
    this.crashHand.skin = SKIN_CRASH_HAND + (own ? 'Mine' : 'Other');
    this.clocks.allow(Visibility.LAYOUT, own, !own);
    for (const button of placement.buttons) button.visibility.process(Visibility.LAYOUT, own);
    // The player's own results stay inside the seat. Those of other seats go to sameLevel, if it
    // is set.
    const layer = own ? this.activeCont : (this.sameLevel ?? this.activeCont);
    results.attach(layer, this.theme, this.seatDirection, positions?.tableSeatsScoopDirection[index]);
    // Add this last, so that a dragged card is above the labels.
    this.activeCont.addChild(cards.moving);
    // The plate may have moved, so a label that is still visible has to follow it.
    this.animationLabel.placeUnder(this.ballon);
    const directions = positions?.tableSeatsChipsDirection ?? [];
    // A list with fewer than two entries leaves the chips' direction unchanged. This lookup uses
    // the plain table index, unlike the ones for scores.
    if (directions.length > 1) this.chips.labelDirection = directions[this.tableIndex] ?? '';
    // End an unfinished placement before the frames and cards are drawn at their new positions.
    placement.interrupt();
    this.drawFrames();
    cards.drawCardsLayout();
  }

  /**
   * Has to run again when cards are dealt or cleared, because the second flag depends on whether
   * the player's grid is in a fantasy.
   */
  protected drawFrames(): void {
    const own = this.chinaIndex === 0;
    this.cards.spots.drawFrames(own, own && !this.cards.grid.isFantasy);
  }

  protected override drawVisible(): void {
    super.drawVisible();
    // Read after the inherited method has run, so that the frames fade together with the disabled
    // avatar.
    this.cards.spots.frames.alpha = this.avatarDisabled.alpha;
  }

  protected override setInformersVisible(
    nicks: boolean,
    balances: boolean,
    lastActions: boolean,
    icons: boolean,
  ): void {
    super.setInformersVisible(nicks, balances, lastActions, icons);
    this.clocks.allow(Visibility.CORE, icons, icons);
    // The icons flag hides far more than icons: cards, frames, buttons and chips are in these two
    // containers.
    this.activeCont.visible = this.groundCont.visible = icons;
  }
}
