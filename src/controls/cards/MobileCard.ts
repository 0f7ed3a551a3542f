/*
 * Draws a playing card from borrowed pictures, inside a body that the card's states raise, tint
 * and scale. Setters store a value and request one deferred draw through `invalidateStyles`.
 * `redraw` and `fastRender` lead to `drawStyles`, which rebuilds the pictures and ends in
 * `drawState` for position, colour and animation. The base picture sets the card's size, so the
 * pictures must be laid out before the state, burn mask and shadow read width and height. Borrowed
 * pictures go back through `storeSkin` when they are replaced and when the card is destroyed.
 */
import { gsap } from 'gsap';
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { Interfaces, type EventCallback } from '../../core/events/Interfaces';
import { AppSettings } from '../../core/settings/AppSettings';
import { CardSetting } from '../../core/settings/CardSetting';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { HitArea } from '../../display/objects/HitArea';
import { MouseCall } from '../../display/objects/MouseCall';
import { MouseNativeCall } from '../../display/objects/MouseNativeCall';
import { MouseSupport, NATIVE_EVENTS, type NativePointerEvent } from '../../display/objects/MouseSupport';
import { RootContainer } from '../../display/objects/RootContainer';
import type { SimpleImage } from '../../display/objects/SimpleImage';
import type { SkinObject } from '../../display/skins/SkinObject';
import { RenderManager } from '../../display/stage/RenderManager';
import { Resolution } from '../../display/stage/Resolution';
import { Themes } from '../../display/style/Themes';
import { CardConstants } from './CardConstants';
import { CardFace, type CardLayer, type CardSize } from './CardFace';
import { CardPieces } from './CardPieces';

/**
 * Ties the marker name to this class for the type checker. The `Interfaces.mark` call at the end
 * uses the same name at run time, so the two must stay in step.
 */
declare module '../../core/events/Interfaces' {
  interface Markers {
    IPokerCard: MobileCard;
  }
}

const WHITE = 0xffffff;
const DARK = 0x9a9a9a;
const LIGHT = 0xcccccc;

/** The look of each state. `raise` is in scalable units. */
const LOOKS: Record<string, { raise?: number; tint?: number; alpha?: number; scale?: number }> = {
  [CardConstants.STATE_WIN]: { raise: 8 },
  [CardConstants.STATE_DISABLE]: { tint: DARK },
  [CardConstants.STATE_LOCKED]: { tint: LIGHT },
  [CardConstants.STATE_HIDEN]: { alpha: 0 },
  [CardConstants.STATE_FOLDED]: { alpha: 0.75 },
  [CardConstants.STATE_SELECTED_SHADOW]: { raise: 16, tint: DARK },
  [CardConstants.STATE_SELECTED_3D]: { raise: 24, scale: 1.08 },
};

const POINTER_EVENTS: Record<string, readonly string[]> = {
  ...NATIVE_EVENTS,
  [MouseCall.OUT]: [MouseNativeCall.POINTEROUT],
};

/**
 * Without a width and height of its own, the back takes the original size of its texture,
 * multiplied by the card's scale.
 */
const BACK_LAYER: CardLayer = { name: 'Base', x: 0, y: 0, width: undefined, height: undefined };

/**
 * Playing card. Shows its back, or a face made of several pictures, in one of the states of `CardConstants`.
 */
export class MobileCard extends RootContainer {
  static readonly SHADOW_DARK_COLOR = DARK;
  static readonly SHADOW_LIGHT_COLOR = LIGHT;
  static readonly BURN_CARD_MASK_SKIN = 'burnCardMaskStates';
  static readonly BURN_CARD_MASK = 'burnCardMask';

  /** Free for use by the owner of the card. */
  id: number | undefined;
  /** True if the card scales with the stage. A change takes effect when the card is next drawn. */
  resizable = true;
  private _value: string = CardConstants.BACK;
  private _face = '';
  private _back = '';
  private _fourColored = false;
  private _size: string = CardConstants.SIZE_NORMAL;
  private _smartScale = 1;
  private _state = '';
  private _hiddenCard = false;
  /**
   * The owner's opacity is kept apart from that of the state, so that a state change does not lose
   * it. With 0.5 from the owner and 0.75 from the folded state, the card is drawn at 0.375.
   */
  private outsideAlpha = 1;
  private stateAlpha = 1;
  /**
   * Set by the `state` setter and cleared by the next draw. Only a draw that finds it set may
   * animate.
   */
  private stateChanged = false;
  private pending = false;
  /** Contains the pictures, which states move and scale. */
  private readonly body = this.addChild(new RootContainer());
  private readonly layers: SimpleImage[] = [];
  private burnMask: SkinObject | undefined;
  private shadow: SimpleImage | undefined;
  private tween: gsap.core.Tween | undefined;

  /** Returns the size of the atlas to use for a card size, and its scale. */
  static pickSkin(face: string, size: string, resizable: boolean, smartScale = 1) {
    // A card that is not resizable ignores `smartScale`, too. With a stage scale of 2 and a
    // `smartScale` of 0.75, the scale is 1.5; a size that redirects to another with a
    // `redirectScale` of 0.5 is then drawn at 0.75.
    const scale = resizable ? Resolution.constrainScale * smartScale : 1;
    const rule = CardFace.of(face).rule(size);
    return rule?.redirectSize
      ? { size: rule.redirectSize, scale: scale * rule.redirectScale }
      : { size, scale };
  }

  static getDefaultCardSize(size: string, face: string): CardSize | undefined {
    return CardFace.of(face).nominalSize(size);
  }

  constructor() {
    super();
    this.body.clickable = false;
    this.hitArea = new HitArea();
  }

  /**
   * The tween is killed first, so that it can't move the body or drop the shadow later. The
   * pictures go back to `CardPieces` before the body is destroyed, which takes them out of its
   * children in time.
   */
  override destructor(): void {
    if (this.destroyed) return;
    this._value = '';
    this.tween?.kill();
    RenderManager.cancel(this);
    this.dropLayers();
    this.dropShadow();
    this.body.destructor();
    super.destructor();
    this.removeAllListeners();
  }

  /** Reads the face, the back and the colours that the player has chosen for tables of this theme. */
  loadSettings(theme: string): void {
    this._fourColored = CardSetting.fourColored();
    this._face = CardSetting.face(theme);
    this._back = CardSetting.back(theme);
    this.invalidateStyles();
  }

  get value(): string {
    return this._value;
  }

  /**
   * Compares in lower case, so a value that differs only in case causes no redraw.
   */
  set value(value: string) {
    const lower = value.toLowerCase();
    if (lower === this._value) return;
    this._value = lower;
    this.invalidateStyles();
  }

  get face(): string {
    return this._face;
  }

  set face(value: string) {
    if (value === this._face) return;
    this._face = value;
    this.invalidateStyles();
  }

  get back(): string {
    return this._back;
  }

  set back(value: string) {
    if (value === this._back) return;
    this._back = value;
    this.invalidateStyles();
  }

  get fourColored(): boolean {
    return this._fourColored;
  }

  set fourColored(value: boolean) {
    if (value === this._fourColored) return;
    this._fourColored = value;
    this.invalidateStyles();
  }

  get size(): string {
    return this._size;
  }

  set size(value: string) {
    if (value === this._size) return;
    this._size = value;
    this.invalidateStyles();
  }

  /** True if the card shows its back even though its value is known. */
  get hiddenCard(): boolean {
    return this._hiddenCard;
  }

  set hiddenCard(value: boolean) {
    if (value === this._hiddenCard) return;
    this._hiddenCard = value;
    this.invalidateStyles();
  }

  get state(): string {
    return this._state;
  }

  set state(value: string) {
    if (value === this._state) return;
    this._state = value;
    this.stateChanged = true;
    this.invalidateStyles();
  }

  /** Additional scale factor of a resizable card. */
  get smartScale(): number {
    return this._smartScale;
  }

  set smartScale(value: number) {
    if (value === this._smartScale) return;
    this._smartScale = value;
    this.invalidateSize();
  }

  /** The value that was set, multiplied by the opacity of the current state. */
  override get alpha(): number {
    return super.alpha;
  }

  override set alpha(value: number) {
    this.outsideAlpha = value;
    super.alpha = value * this.stateAlpha;
  }

  /** Does nothing: a card has the size of its picture. */
  override setSize(): void {}

  isBack(): boolean {
    return this._value === CardConstants.BACK || this._hiddenCard || this._state === CardConstants.STATE_BACK;
  }

  /**
   * Several setters in a row lead to one draw, because `pending` blocks further requests until
   * `drawStyles` clears it. After destruction nothing is queued.
   */
  invalidateStyles(): void {
    if (this.pending || this.destroyed) return;
    this.pending = true;
    RenderManager.render(this);
  }

  /**
   * Draws at once instead of waiting for the queue. This also clears `pending`, so a later
   * `redraw` has nothing left to do.
   */
  invalidateSize(): void {
    this.drawStyles();
  }

  redraw(): void {
    if (this.pending) this.drawStyles();
  }

  /** Draws all changes immediately, and a new state without its animation. */
  fastRender(): void {
    // Clearing the flag before `redraw` makes `drawState` take the path without a tween. If no
    // draw is pending, `redraw` does nothing and a running animation goes on.
    this.stateChanged = false;
    RenderManager.cancel(this);
    this.redraw();
  }

  setTint(color: number): void {
    for (const image of this.body.children) image.tint = color;
  }

  getBurnStateColor(): string {
    return CardFace.of(this._face).burnState(this._value, this._fourColored);
  }

  getSkin(face: string, size: string, skin: string, state = ''): SimpleImage {
    return CardPieces.take(face, size, skin, state);
  }

  storeSkin(image: SimpleImage | undefined): void {
    if (image) CardPieces.giveBack(image);
  }

  override addEvent(type: string, callback: EventCallback, context?: unknown, priority?: string): void {
    for (const event of POINTER_EVENTS[type] ?? []) {
      // Removing the listener before adding it keeps it single: with two callbacks for one type,
      // `eventListenerMouse` still runs once per pointer event.
      this.off(event, this.eventListenerMouse, this).on(event, this.eventListenerMouse, this);
    }
    super.addEvent(type, callback, context, priority);
  }

  override removeEvent(type: string, callback: EventCallback, context?: unknown): void {
    super.removeEvent(type, callback, context);
    // The pointer listener serves all callbacks of the type, so it stays until the last one is
    // gone.
    if (this.hasEvents(type)) return;
    for (const event of POINTER_EVENTS[type] ?? []) this.off(event, this.eventListenerMouse, this);
  }

  drawStyles(): void {
    if (this.destroyed) return;
    this.pending = false;
    this.dropLayers();
    const { size, scale } = MobileCard.pickSkin(this._face, this._size, this.resizable, this._smartScale);
    if (this.isBack())
      this.addLayer(BACK_LAYER, this.getSkin(this._face, size, `cardBack_${this._back}`), scale);
    else {
      for (const [layer, state] of CardFace.of(this._face).compose(size, this._value, this._fourColored)) {
        this.addLayer(layer, this.getSkin(this._face, size, `cardFace_${layer.name}`, state), scale);
      }
    }
    this.drawState();
  }

  /**
   * Position and size are scaled and rounded to whole pixels separately. Only the base layer goes
   * on to set the size of the card and its hit area; the others are merely drawn at their offsets.
   */
  private addLayer(layer: CardLayer, image: SimpleImage, scale: number): void {
    const { orig } = image.texture;
    const width = Math.round((layer.width ?? orig.width) * scale);
    const height = Math.round((layer.height ?? orig.height) * scale);
    image.setPosition(Math.round(layer.x * scale), Math.round(layer.y * scale));
    image.setSize(width, height);
    this.layers.push(this.body.addChild(image));
    if (layer.name !== CardConstants.CS_TEXTURE_TYPE_BASE) return;
    this.renderSize(width, height);
    Object.assign(this.hitArea as HitArea, { width, height });
  }

  private drawState(): void {
    const { raise = 0, tint = WHITE, alpha = 1, scale = 1 } = LOOKS[this._state] ?? {};
    const { body } = this;
    const stageScale = Resolution.constrainScale;
    const lifted = this._state === CardConstants.STATE_SELECTED_3D;
    // A raise of 8 at a stage scale of 2 moves the body to y = -16. The 3D state enlarges the body
    // by 8% from its left edge, so it moves left by 4% of the width to stay centred: a card 100
    // wide then spans -4 to 104.
    const [x, y] = [lifted ? -0.04 * this.width : 0, 0 - raise * stageScale];
    // Tinting comes before the burn mask is added, so the tint of the state does not reach the
    // mask.
    this.setTint(tint);
    this.stateAlpha = alpha;
    super.alpha = this.outsideAlpha * alpha;
    if (this._state === CardConstants.STATE_BURN) this.addBurnMask();

    // A redraw for another reason, such as a new value or size, leaves `animated` false. It then
    // ends a running tween and puts the body straight into its final place.
    const animated =
      this.stateChanged &&
      !Resolution.hidden &&
      AppSettings.boolean(PokerSettings.PERFORMANCE_CARDS_PLAYER_ANIMATION);
    this.stateChanged = false;
    this.tween?.kill();
    this.tween = undefined;
    // A new state with the same raise, such as a change from disabled to locked, has no distance
    // to cover and is applied directly.
    if (!animated || y === body.y) {
      this.dropShadow();
      body.setPosition(x, y);
      body.scale.set(scale);
      return;
    }
    if (lifted) this.addShadow();
    const way = Math.abs(y - body.y);
    // In seconds. Dividing by the stage scale keeps the time equal on all stages: 16 pixels at
    // scale 2 take 16 * 0.012 / 2 = 0.096. A lift with a shadow uses its own factor without that
    // division. A card that comes down while its shadow is still there is timed by its current
    // height: from y = -24 at scale 1 it takes about 0.127.
    let duration = (way * 0.012) / stageScale;
    if (this.shadow) duration = lifted ? way * 0.008 : Math.abs((body.y * 0.0053) / stageScale);
    // A lifted card keeps its shadow. For any other state the shadow stays until the body has
    // landed.
    const onComplete = () => lifted || this.dropShadow();
    this.tween = gsap.to(body, { x, y, scaleX: scale, scaleY: scale, duration, ease: 'none', onComplete });
    Resolution.registerAnimation(this.tween);
  }

  private addBurnMask(): void {
    this.burnMask = SkinsManager.getSkin(
      Themes.CARDS,
      MobileCard.BURN_CARD_MASK_SKIN,
      this.getBurnStateColor(),
    );
    // The mask covers the whole card, so it needs the size that the base layer has set.
    if (this.burnMask) this.body.addChild(this.burnMask).setSize(this.width, this.height);
  }

  private addShadow(): void {
    if (this.shadow) return;
    const { size } = MobileCard.pickSkin(this._face, this._size, this.resizable);
    // The shadow is a child of the card, not of the body, so it stays in place below while the
    // body rises. It is stretched to the card's size, so the scale from `pickSkin` is not needed.
    this.shadow = this.addChildAt(this.getSkin(this._face, size, 'shadow'), 0);
    this.shadow.setSize(this.width, this.height);
  }

  private dropShadow(): void {
    this.storeSkin(this.shadow);
    this.shadow = undefined;
  }

  private dropLayers(): void {
    // These pictures belong to `CardPieces`, whereas the burn mask comes from `SkinsManager` and
    // must go back there.
    while (this.layers.length) this.storeSkin(this.layers.pop());
    SkinsManager.storeSkin(this.burnMask);
    this.burnMask = undefined;
  }

  private eventListenerMouse(event: NativePointerEvent): void {
    const type = MouseSupport.getClickType(event);
    const data = type && MouseSupport.getClickData(event, this, type);
    if (data && !data.illegal) this.callEvent(type, data);
  }
}

Interfaces.mark(MobileCard, 'IPokerCard', 'IQVRender');
