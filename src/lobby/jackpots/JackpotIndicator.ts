/*
 * Builds its parts once in configurate and restyles them from the jackpot record whenever the data
 * changes. The reels are borrowed from a shared pool: restoreReels fetches and fills them,
 * storeReels returns them, and other methods must cope with their absence. Changing value animates
 * the reels, and when they stop the layout runs again. Pointer events pass through setPointer,
 * which keeps the state, the button and the optional effect in step.
 */
import { gsap } from 'gsap';
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { Button } from '../../controls/buttons/Button';
import { ServerImage } from '../../controls/images/ServerImage';
import { AnimationStateSwitcher } from '../../controls/states/AnimationStateSwitcher';
import { BubbleStateSwitcher } from '../../controls/states/BubbleStateSwitcher';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { PixelPoint } from '../../core/geometry/PixelPoint';
import { BigMath } from '../../core/math/BigMath';
import { ComponentsPool } from '../../display/binding/ComponentsPool';
import { ButtonState } from '../../display/objects/ButtonState';
import { MouseCall } from '../../display/objects/MouseCall';
import { SupportedBlendModes } from '../../display/skins/SupportedBlendModes';
import { Resolution } from '../../display/stage/Resolution';
import { FormatService } from '../../format/FormatService';
import { Background } from '../../framework/components/Background';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import type { Jackpot } from '../../net/parsers/records/NetworkDataParser.promotions';
import { JackpotTypes } from '../../net/vocabulary/lobby/JackpotTypes';
import { autoLabel, colourOf, picture } from '../widgetParts';
import { BAD_BEAT_JACKPOTS, badBeatKey } from './jackpotKeys';
import { JackpotReels } from './JackpotReels';
import { ReelCall } from './tapes';

/**
 * One jackpot, with name, icon and the amount on reels. A bounty jackpot is also a button. Raises "action"
 * and "hide".
 */
export class JackpotIndicator extends ComplexQVComponent {
  static readonly VALID_JACKPOTS = BAD_BEAT_JACKPOTS;
  static readonly ANIMATION_TIME = 0.3;

  action = '';
  state: string = ButtonState.UP;

  protected readonly _walletLabel = autoLabel();
  protected readonly _nameLabel = autoLabel({ uppercase: true });
  protected readonly _fadeTop = picture();
  protected readonly _fadeBottom = picture();
  protected _icon: ServerImage | undefined;
  protected _reels: JackpotReels | undefined;

  private readonly _button = new Button();
  /**
   * Holds the stage listeners that exist only while the pointer is pressed.
   */
  private readonly _whilePressed = new Subscriptions(this);
  private _multiply: Background | undefined;
  private _effect: BubbleStateSwitcher | undefined;
  private _data: Jackpot | null = null;
  private _skin = '';
  private _format = '';
  private _resetData = false;
  private _enabled = true;
  private _pressed = false;
  private _hovered = false;

  override destructor(): void {
    if (this.destroyed) return;
    this._whilePressed.clear();
    gsap.killTweensOf(this);
    this._effect?.destructor();
    this.storeReels();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    // The action must be set before this point, because a later one adds no mouse events.
    if (this.action) this.addMouseEvents();
    this._button.style = this.style;
    if (!this.flag('hideMultiply'))
      this._multiply = Object.assign(picture(), { blendMode: SupportedBlendModes.MULTIPLY });
    if (!this.flag('hideIcon')) this._icon = new ServerImage();
    const { _button, _multiply, _icon, _walletLabel, _nameLabel, _fadeTop, _fadeBottom } = this;
    // The order is the drawing order. restoreReels later puts the reels directly above the button
    // and the multiply layer, so the icon, labels and fades are drawn over them.
    for (const part of [_button, _multiply, _icon, _walletLabel, _nameLabel, _fadeTop, _fadeBottom])
      if (part) this.addChild(part);
    this.restoreReels();
    this.drawStyles();
    this.drawLayout();
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    const effect = this._configurator!.node('stateSwitcher');
    // The configuration can be replaced, so the effect built from the old one is destroyed first.
    // Without a stateSwitcher node there is no effect.
    this._effect?.destructor();
    this._effect = effect && AnimationStateSwitcher.getByXML(effect);
    this._effect?.setContainer(this);
  }

  get skin(): string {
    return this._skin;
  }

  set skin(value: string) {
    // Skin and format are fixed once the component is configured; a later change throws.
    if (this._configured) throw new Error('Not provided..');
    this._skin = value;
  }

  get format(): string {
    return this._format;
  }

  set format(value: string) {
    if (this._configured) throw new Error('Not provided..');
    this._format = value;
  }

  get data(): Jackpot | null {
    return this._data;
  }

  set data(value: Jackpot | null) {
    // Compares by identity, so changing fields inside the same record redraws nothing.
    if (value === this._data) return;
    this._data = value;
    this.invalidateStyles();
    this.invalidateSize();
  }

  /** If true, the reels are empty the next time they are shown. */
  get resetData(): boolean {
    return this._resetData;
  }

  set resetData(value: boolean) {
    this._resetData = value;
    // An earlier long amount may have hidden the icon. It is shown again until a layout decides
    // anew.
    if (this._icon) this._icon.visible = true;
  }

  get value(): number | undefined {
    return this._data?.amount;
  }

  set value(amount: number | undefined) {
    const reels = this._reels;
    if (!reels) return;
    const text = this.getJackpotValue(amount);
    // The old amount comes from _data, which this setter leaves as it is. From 100 to 130 the
    // reels move forwards by 30, and from 100 to 90 backwards by 10. Empty reels count from 0.
    const difference = BigMath.sum(amount ?? 0, reels.value ? -(this._data?.amount ?? 0) : 0);
    reels.direction = difference < 0 ? -1 : 1;
    // Without an amount, or while the stage is hidden, the text is set without animation.
    if (amount === undefined || Resolution.hidden) reels.value = text;
    else reels.changeValue(text, Math.abs(difference));
  }

  get enabled(): boolean {
    return this._enabled;
  }

  set enabled(value: boolean) {
    this._enabled = this._button.enabled = value;
    if (this._reels) this._reels.enabled = value;
  }

  show(_divisor = 1, _instantly = false): void {
    this.visible = true;
    this.restoreReels();
    this.invalidateStyles();
    this.invalidateSize();
    // This must follow restoreReels, which has just filled in the current amount. The flag works
    // for one show only.
    if (this._resetData && this._reels) this._reels.value = '';
    this._resetData = false;
  }

  hide(_divisor = 1, _instantly = false): void {
    this._reels?.stopReels();
  }

  /**
   * Meant for the end of a hiding animation. The event comes last, so listeners find the indicator
   * already invisible and without reels.
   */
  hideComplete(): void {
    this.storeReels();
    this.visible = false;
    this.callEvent(SimpleCall.HIDE);
  }

  restoreReels(): void {
    if (!this._reels) {
      const reels = (this._reels = ComponentsPool.get(JackpotReels));
      // Pooled reels may carry settings from earlier use, so theme, style, alpha and clickability
      // are set again before they are added.
      reels.restore();
      Object.assign(reels, { theme: this.theme, style: this.style, alpha: 1, clickable: false });
      reels.addEvent(ReelCall.STOPPED, this.eventListenerReelsStopped, this);
      this.addChildAt(reels, this._multiply ? 2 : 1);
    }
    this.drawReelsStyle();
    this._reels.value = this.getJackpotValue(this._data?.amount);
  }

  storeReels(): void {
    if (!this._reels) return;
    // The pool can hand these reels to another indicator. With the listener left on, their stops
    // would still redraw this one.
    this._reels.removeEvent(ReelCall.STOPPED, this.eventListenerReelsStopped, this);
    ComponentsPool.store(this._reels);
    this._reels = undefined;
  }

  getJackpotValue(amount: number | undefined): string {
    if (amount === undefined || !this._data) return '';
    // The amount goes without its currency if the wallet is hidden or has a label of its own.
    const bare = this.flag('hideWallet') || this.flag('separateWallet');
    return FormatService.format(
      'currency',
      amount,
      this._data.wallet,
      'cutFraction',
      ...(bare ? ['hideCurrency'] : []),
    );
  }

  /** Returns the last part of the names of skins and formats. */
  getJackpotType(): string {
    // Bad beat jackpots are told apart by name, the others by type. With the skin "own" and the
    // type "BountyJackpot", the icon's skin is "ownIconBountyJackpot". Without data the result is
    // empty.
    const { type = '', name = '' } = this._data ?? {};
    return type === JackpotTypes.BAD_BEAT_JACKPOT ? badBeatKey(name) : type;
  }

  override drawStyles(): void {
    const { _data: data, _skin: skin, _format: format } = this;
    // Without data the parts keep their last look.
    if (!data) return;
    const type = this.getJackpotType();
    const sign = this.flag('separateWallet') && !this.flag('hideWallet');
    Object.assign(this._button, { skin: skin + type, enabled: this.isBounty && this._enabled });
    Object.assign(this._nameLabel, {
      visible: !this.flag('hideName'),
      format: `${format}.name${type}`,
      labelFormat: data.name,
    });
    Object.assign(this._walletLabel, {
      visible: sign,
      format: `${format}.amount${type}`,
      label: sign ? FormatService.format('wallet', data.wallet, 'symbol') : '',
    });
    this._fadeTop.skin = `${skin}FadeTop${type}`;
    this._fadeBottom.skin = `${skin}FadeBottom${type}`;
    if (this._icon)
      Object.assign(this._icon, {
        skin: `${skin}Icon${type}`,
        imageUrl: SkinsManager.getServerAssetUrl(data.icon),
      });
    if (this._multiply)
      Object.assign(this._multiply, {
        skin: `${skin}Multiply${type}`,
        tint: colourOf(data.bannerColor, 0xffffff),
      });
    this.drawReelsStyle();
  }

  override drawLayout(): void {
    const { width, height } = this;
    super.drawLayout();
    if (!width || !height) return;
    this._button.setSize(width, height);
    this._multiply?.setSize(width, height);
    // The anchor is a share of the size: 0.5 and 1 for 200 by 60 put the pivot at 100, 60.
    const { x, y } = this._configurator!.point('anchor', PixelPoint.ZERO);
    this.pivot.set(Math.round(width * x.value), Math.round(height * y.value));
  }

  protected flag(key: string, byDefault = false): boolean {
    // Before there is a configuration, the default applies.
    return this._configurator?.boolean(key, byDefault) ?? byDefault;
  }

  private get isBounty(): boolean {
    return this._data?.type === JackpotTypes.BOUNTY_JACKPOT;
  }

  private drawReelsStyle(): void {
    // Reels and data can arrive in either order, so both restoreReels and drawStyles call this,
    // and it waits until both are there.
    if (!this._reels || !this._data) return;
    this._reels.format = `${this._format}.amount${this.getJackpotType()}`;
    this._reels.reelsColor = this.flag('coloredReels', true) ? this._data.bannerColor : '';
  }

  private eventListenerReelsStopped(): void {
    // Shows the icon first, so that the layout can judge again whether it fits beside the final
    // amount.
    if (this._icon) this._icon.visible = true;
    this.drawLayout();
  }

  private addMouseEvents(): void {
    this.addEvent(MouseCall.CLICK, () => {
      // Clicks raise the event for each type of jackpot, whereas the pressed state below is kept
      // for bounty jackpots.
      if (this._enabled)
        this.callEvent(SimpleCall.ACTION, { action: this.action, jackpotId: this._data?.id });
    });
    const release = () => this.setPointer(false, this._hovered);
    this.addEvent(MouseCall.UP, release);
    this.addEvent(MouseCall.DOWN, () => {
      if (!this._enabled || !this.isBounty) return;
      this.setPointer(true, this._hovered);
      // The pointer may be released outside the indicator or leave the stage, and without these
      // listeners the button would stay down.
      this._whilePressed.on(Resolution.stage, { [MouseCall.UP]: release, [MouseCall.LEAVE]: release });
    });
    if (AppInfo.mobile) return;
    this.addEvent(MouseCall.OVER, () => this.setPointer(this._pressed, true));
    // Moving out also ends the press, so coming back with the button still held shows the hover
    // state.
    this.addEvent(MouseCall.OUT, () => this.setPointer(false, false));
  }

  private setPointer(pressed: boolean, hovered: boolean): void {
    // Each way of ending a press comes through here, so the stage listeners can't outlive it.
    if (!pressed) this._whilePressed.clear();
    this._pressed = pressed;
    this._hovered = hovered;
    // Pressed wins over hovered.
    this.state = pressed ? ButtonState.DOWN : hovered ? ButtonState.OVER : ButtonState.UP;
    if (this.isBounty) this._button.permanentState = this.state;
    this._effect?.setState(this.state);
  }
}

Interfaces.mark(
  JackpotIndicator,
  'ISkinned',
  'IFormated',
  'IDataElement',
  'IActionElement',
  'IEnableElement',
);
