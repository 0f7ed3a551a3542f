/*
 * Lays out a row of playing cards and can also tell where a card will lie before it is there.
 * Added cards take over the row's theme, size and scaling, and then the whole row is positioned
 * again. The measures of the row are collected in one object, from which separate functions
 * calculate the horizontal position of open and face-down cards; fan and disorder settings add
 * offsets and rotation from the configuration. Setters that affect only positions lay out the row
 * directly once it is configured, while those that affect sizes invalidate the size. Removed cards
 * go back to the card pool.
 */
import { CardConstants } from '../../controls/cards/CardConstants';
import { CardsPool } from '../../controls/cards/CardsPool';
import { MobileCard } from '../../controls/cards/MobileCard';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { BoundsRect } from '../../controls/content/BoundsRect';
import { Direction } from '../../core/geometry/Direction';
import { AppConfig } from '../../core/settings/AppConfig';
import { CardSetting } from '../../core/settings/CardSetting';
import { XPath } from '../../core/xml/XPath';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { QVComponent } from '../../framework/components/QVComponent';
import { backX, faceX, type RowMeasures } from './cardRow';

declare module '../../core/events/Interfaces' {
  interface Markers {
    IPokerCardStack: PokerCardStack;
  }
}

/** The table of random offsets repeats after this number of cards. */
const DISORDER_LENGTH = 12;

/**
 * Undefined and text that is not a number give the default. Null gives 0, because Number(null) is
 * 0.
 */
const numberOr = (value: unknown, byDefault: number) =>
  Number.isNaN(Number(value)) ? byDefault : Number(value);

/** Row of cards. Calculates the positions of its current and future cards. */
export class PokerCardStack extends QVComponent {
  /** Animations add and remove cards directly in this array. */
  readonly cards: MobileCard[] = [];
  /** Not used here. Owners can store a state. */
  active = true;
  /**
   * Protected, because a subclass with its own theme setter writes it directly.
   */
  protected _theme = '';
  private _paddingRight: number;
  private _paddingTop: number;
  private _paddingRightBack: number;
  private _paddingTopBack: number;
  private _align: string = Direction.LEFT;
  private _cardSize = '';
  private _resizable = false;
  private _fanout = false;
  private _disorderly = false;
  private cardsInSubstack = 0;
  private readonly substackGap = { x: 0, y: 0 };
  /**
   * Last index that still moves a card vertically. Undefined means no limit.
   */
  private holdPosition: number | undefined;
  private tableBounds: BoundsRect | undefined;

  /**
   * A card is face down either because its value is unknown or because its state hides a known
   * value.
   */
  static isBack(card: MobileCard): boolean {
    return card.value === CardConstants.BACK || card.state === CardConstants.STATE_BACK;
  }

  constructor(
    paddingRight?: number,
    paddingTop?: number,
    paddingRightBack?: number,
    paddingTopBack?: number,
  ) {
    super();
    this._paddingRight = numberOr(paddingRight, -1);
    this._paddingTop = numberOr(paddingTop, 0);
    this._paddingRightBack = numberOr(paddingRightBack, -1);
    this._paddingTopBack = numberOr(paddingTopBack, 0);
    this.clickable = false;
    // Follows the children and not the array, because cards can enter or leave the display without
    // a call to push or pop.
    this.on('childAdded', this.drawVisible, this).on('childRemoved', this.drawVisible, this);
    // Sets the state of the empty row, as no child has been added yet.
    this.drawVisible();
  }

  override destructor(): void {
    if (this.destroyed) return;
    if (this._configured) this.followStage(false);
    // The cards go back to the pool before the row itself is destroyed.
    this.clear();
    super.destructor();
  }

  override eventListenerAddedToStage(event?: unknown): void {
    super.eventListenerAddedToStage(event);
    this.followStage(true);
    // The measures depend on the stage scale, which may have changed while the row was not on the
    // stage.
    this.refreshCardPosition(this.cards.length);
  }

  override eventListenerRemovedFromStage(event?: unknown): void {
    this.followStage(false);
    super.eventListenerRemovedFromStage(event);
  }

  // Cards

  /** Adds a card, or creates one from a value. `length` is the number of cards in the final layout. */
  push(card: MobileCard | string, length = -1): void {
    if (this.destroyed) return;
    if (typeof card === 'string') this.addCard(card, length);
    else if (Interfaces.check(card, 'IPokerCard')) this.addSourceCard(card, length);
    else throw new Error('Undef card type to push!');
  }

  addCard(value: string, length = -1): void {
    const card = CardsPool.create(this._theme);
    card.value = value;
    this.addSourceCard(card, length);
  }

  /**
   * Takes over a card that may have belonged to another row, so position, settings and state are
   * replaced. Only the display parent changes here; the former owner must take the card out of its
   * own array.
   */
  addSourceCard(card: MobileCard, length = -1): void {
    card.removeFromParent();
    card.setPosition(0, 0);
    card.loadSettings(this._theme);
    card.size = this._cardSize;
    card.resizable = this._resizable;
    card.state = '';
    this.addChild(card);
    // The size is updated after the settings, the size name and the scaling are set, because it
    // depends on them.
    card.invalidateSize();
    this.cards.push(card);
    this.callEvent(SimpleCall.CHANGE);
    this.refreshCardPosition(length);
  }

  /** Destroys the last card and returns its value. */
  pop(): string | undefined {
    // Returns undefined for an empty row. The value is read before the card goes to the pool,
    // where it may be reused.
    const card = this.cards.pop();
    const value = card?.value;
    if (card) CardsPool.destruct(card);
    return value;
  }

  clear(): void {
    while (this.cards.length) this.pop();
  }

  /**
   * Only the argument is converted to lower case: 'AH' finds a card with the value 'ah'.
   */
  getCardByValue(value: string): MobileCard | undefined {
    return this.cards.find(card => card.value === value.toLowerCase());
  }

  /** Called after the player has selected another card design. */
  updateStyles(): void {
    // Replaces the design of the existing cards without changing their positions.
    for (const card of this.cards) card.loadSettings(this._theme);
  }

  /**
   * Describes the cards for diagnosis. '[00]' stands for a card that is in the array but is
   * currently displayed elsewhere.
   */
  getCardsInfo(): string {
    const describe = (card: MobileCard) =>
      card.parent === this ? `[${card.value}, ${this.getChildIndex(card)}, ${card.x}]` : '[00]';
    return this.cards.map(describe).join(' ');
  }

  // Positions

  getPaddingX(index: number, length = -1, padding = 0): number {
    // A padding of 0 counts as not given and selects the row's own padding.
    return faceX(this.measures(), index, length, padding || this._paddingRight);
  }

  getPaddingY(index: number, _length = -1): number {
    // With a vertical padding of 10 and a hold position of 2, the first five cards lie at 0, 10,
    // 20, 20 and 20.
    return this.getCardPaddingY() * Math.min(index, this.holdPosition ?? index);
  }

  getBackPaddingX(index: number, length = -1): number {
    return backX(this.measures(), index, length);
  }

  getBackPaddingY(index: number, length = -1): number {
    return this.getPaddingY(index, length) * this.scaleY;
  }

  /**
   * The padding follows the stage scale only if the cards do so too.
   */
  getCardPaddingX(): number {
    return this._paddingRight * (this._resizable ? Resolution.constrainScale : 1);
  }

  getCardPaddingY(): number {
    return this._paddingTop * (this._resizable ? Resolution.constrainScale : 1);
  }

  getCardWidth(): number {
    return this.cardLength('width');
  }

  getCardHeight(): number {
    return this.cardLength('height');
  }

  /**
   * Positions all cards again. Pass the number of cards in the final layout if more will follow;
   * -1 means that it is not given.
   */
  refreshCardPosition(length = -1): void {
    if (!this.cards.length) return;
    const layout = AppConfig.instance(this._theme)?.node('cardsLayout') ?? {};
    const entries = (on: boolean, path: string) => (on ? XPath.getChildren(XPath.node(layout, path)) : []);
    // The fan depends on the number of cards: four cards use the entry 'fan4'.
    const fan = entries(this._fanout, `fanout/fan${this.cards.length}`);
    const disorder = entries(this._disorderly, 'disorderly');
    const row = this.measures();
    this.cards.forEach((card, index) => {
      // The card with index 12 uses the first disorder entry again. A missing entry gives offsets
      // of 0.
      const [fanned = {}, thrown = {}] = [fan[index], disorder[index % DISORDER_LENGTH]];
      const offset = (name: string) => XPath.number(fanned, name, 0) + XPath.number(thrown, name, 0);
      // Each card is checked by itself, so open and face-down cards can lie in the same row.
      const x = (row.backs[index] ? backX : faceX)(row, index, length);
      card.setPosition(x + offset('@xoffset'), this.getPaddingY(index) + offset('@yoffset'));
      // Offsets of fan and disorder are added, but the rotation comes from only one of them, and
      // disorder has priority. Without either it becomes 0, which also undoes an earlier rotation.
      card.rotation = XPath.number(disorder.length ? thrown : fanned, '@rotation', 0);
    });
  }

  override drawLayout(): void {
    // The cards get their new size first, then the row is positioned.
    for (const card of this.cards) card.invalidateSize();
    this.refreshCardPosition(this.cards.length);
  }

  /** Returns 0, because a row takes no space in layouts. */
  override get width(): number {
    return 0;
  }

  override set width(_value: number) {}

  override get height(): number {
    return this.getCardHeight();
  }

  override set height(_value: number) {}

  override setSize(): void {}

  /** The position decides in which direction the cards must move to stay inside the table. */
  override drawPosition(horizontal: boolean, vertical: boolean): void {
    super.drawPosition(horizontal, vertical);
    // Only the horizontal position matters, because the limits are measured from x.
    if (horizontal && this.tableBounds) this.layOutNow();
  }

  // Settings

  /** Sets the area that the row must not leave, in the coordinates of its parent. */
  setTableBounds(bounds: BoundsRect): void {
    // Compares the object itself, so bounds that were changed in place don't cause a new layout.
    if (bounds === this.tableBounds) return;
    this.tableBounds = bounds;
    this.layOutNow();
  }

  /**
   * Doesn't move any cards by itself. The new number is used the next time the row is laid out.
   */
  setCardsInSubstack(count: number): void {
    this.cardsInSubstack = numberOr(count, 0);
  }

  setSubstackPaddingX(gap: number): void {
    this.substackGap.x = gap;
  }

  setSubstackPaddingY(gap: number): void {
    this.substackGap.y = gap;
  }

  /** All cards after this index have the same vertical position. */
  setHoldPadYPosition(index: number | undefined): void {
    if (index === this.holdPosition) return;
    this.holdPosition = index;
    this.layOutNow();
  }

  get theme(): string {
    return this._theme;
  }

  /**
   * Only stores the name. Cards that are already in the row keep their design until updateStyles
   * is called.
   */
  set theme(value: string) {
    this._theme = value;
  }

  get align(): string {
    return this._align;
  }

  set align(value: string) {
    if (value === this._align) return;
    this._align = value;
    this.layOutNow();
  }

  get fanout(): boolean {
    return this._fanout;
  }

  set fanout(value: boolean) {
    if (value === this._fanout) return;
    this._fanout = value;
    this.layOutNow();
  }

  get disorderly(): boolean {
    return this._disorderly;
  }

  set disorderly(value: boolean) {
    if (value === this._disorderly) return;
    this._disorderly = value;
    this.layOutNow();
  }

  get cardSize(): string {
    return this._cardSize;
  }

  set cardSize(value: string) {
    if (value === this._cardSize) return;
    this._cardSize = value;
    // Cards that are added later get the size in addSourceCard.
    for (const card of this.cards) card.size = value;
    this.invalidateSize();
  }

  get resizable(): boolean {
    return this._resizable;
  }

  set resizable(value: boolean) {
    if (value === this._resizable) return;
    this._resizable = value;
    // Card sizes and paddings both depend on this setting, so the row needs a new size and not
    // only new positions.
    for (const card of this.cards) card.resizable = value;
    this.invalidateSize();
  }

  get paddingRight(): number {
    return this._paddingRight;
  }

  set paddingRight(value: number) {
    // An invalid number selects the same default as in the constructor.
    this._paddingRight = numberOr(value, -1);
    this.invalidateSize();
  }

  get paddingTop(): number {
    return this._paddingTop;
  }

  set paddingTop(value: number) {
    this._paddingTop = numberOr(value, 0);
    this.invalidateSize();
  }

  get paddingRightBack(): number {
    return this._paddingRightBack;
  }

  set paddingRightBack(value: number) {
    this._paddingRightBack = numberOr(value, -1);
    this.invalidateSize();
  }

  get paddingTopBack(): number {
    return this._paddingTopBack;
  }

  set paddingTopBack(value: number) {
    this._paddingTopBack = numberOr(value, 0);
    this.invalidateSize();
  }

  /**
   * Collects the current state for the position functions. The limits are converted to the
   * coordinates of the row: bounds from 100 to 900 and a row at 300 give -200 and 600. Without
   * bounds there are no limits.
   */
  private measures(): RowMeasures {
    const bounds = this.tableBounds;
    return {
      cardWidth: this.getCardWidth(),
      padding: this._paddingRight,
      backPadding: this._paddingRightBack,
      align: this._align,
      stageScale: Resolution.constrainScale,
      resizable: this._resizable,
      small: this._cardSize === CardConstants.SIZE_SMALL,
      disorderly: this._disorderly,
      cardsInSubstack: this.cardsInSubstack,
      substackGap: this.substackGap.x,
      backs: this.cards.map(PokerCardStack.isBack),
      limits: bounds && { left: bounds.x - this.x, right: bounds.x + bounds.width - this.x },
    };
  }

  /**
   * Calculated from the card design and not from a card, so it also works for an empty row. An
   * unknown size gives 0.
   */
  private cardLength(side: 'width' | 'height'): number {
    const face = CardSetting.face(this._theme);
    const { size, scale } = MobileCard.pickSkin(face, this._cardSize, this._resizable);
    return Math.round((MobileCard.getDefaultCardSize(size, face)?.[side] ?? 0) * scale);
  }

  /**
   * Before the configuration the setters only store their values. The row is then laid out when it
   * is added to the stage.
   */
  private layOutNow(): void {
    if (this._configured) this.refreshCardPosition();
  }

  private drawVisible(): void {
    // Children may also be removed while the row is being destroyed, when its visibility must no
    // longer be changed.
    if (!this.destroyed) this.visibility.process('cards', this.children.length > 0);
  }

  private followStage(on: boolean): void {
    Resolution.stage[on ? 'addEvent' : 'removeEvent'](
      ResolutionCall.RESIZE_STOP,
      this.eventListenerResize,
      this,
    );
  }

  private eventListenerResize(): void {
    // Cards with a fixed size are not invalidated when the stage changes.
    if (this._resizable) this.invalidateSize();
  }
}

Interfaces.mark(
  PokerCardStack,
  'IAlignHolder',
  'ITableBoundsDependent',
  'IQVThemeComponent',
  'IPokerCardStack',
);
