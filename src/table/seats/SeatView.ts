/*
 * Turns the stored facts about a seat into what is drawn and what can be pressed. Setters store a
 * fact and then invalidate styles and properties, or redraw a part at once. drawStyles picks the
 * skin and the note mark and ends in drawVisible, which weighs the state, availability, a
 * reservation and the own seat to choose between the take-seat button and the player's elements.
 * Presses come in through the listeners added in configurate and leave as events of the seat. The
 * listeners don't change the state themselves.
 */
import { gsap } from 'gsap';
import { UrlNavigator } from '../../core/addresses/UrlNavigator';
import { SimpleCall } from '../../core/events/SimpleCall';
import { AppSettings } from '../../core/settings/AppSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { XPath } from '../../core/xml/XPath';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Permissions } from '../../data/Permissions';
import { ActionSupport } from '../../display/objects/ActionSupport';
import type { ClickData } from '../../display/objects/ClickData';
import { MouseCall } from '../../display/objects/MouseCall';
import { Visibility } from '../../display/objects/Visibility';
import { Resolution } from '../../display/stage/Resolution';
import type { LayoutNode } from '../../framework/layout/LayoutNode';
import { SeatState } from '../../net/vocabulary/tables/SeatState';
import { SeatConstants } from '../contracts/SeatConstants';
import { NONE_STATE } from './informers/SpecialIcons';
import { SeatElements } from './SeatElements';
import { SeatLabel } from './SeatLabel';

const ICON_TAKE_SEAT = 'ballonIconTakeSeat';
const ICON_OPEN_SEAT = 'ballonIconOpenSeat';
const ICON_RESERVED = 'ballonIconReserved';
const ALPHA_DIMMED = 0.5;
const TARGET_FADE = 0.3;
/**
 * Highest numeric mark that drawStyles hands to the note element: '7' is kept, '8' is replaced by
 * NONE_STATE.
 */
const LAST_NOTE_MARK = 7;
const NO_AVATAR = ['', 'default', '0'];

/** States of a seat: which elements are visible, and what a press does. */
export abstract class SeatView extends SeatElements {
  protected _state: string = SeatState.EMPTY;
  protected _mainSeat = false;
  /**
   * This field and the next are only read here. Their setters are in TableSeatMobile.
   */
  protected _noteIcon: string | undefined = '';
  protected _avatarIcon = '';
  private _available = false;
  private _reserved = false;
  private _disabled = false;
  private _throwableTarget = false;

  override destructor(): void {
    // A fade that is still running would go on changing the element after the seat is destroyed.
    if (this.throwableTargetBg) gsap.killTweensOf(this.throwableTargetBg);
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    this.takeSeat.addEvent(MouseCall.CLICK, this.eventListenerTakeSeat, this);
    this.ballon.addEvent(MouseCall.CLICK, this.eventListenerPlayer, this);
    this.avatar.addEvent(MouseCall.CLICK, this.eventListenerPlayer, this);
    this.avatar.addEvent(MouseCall.UP, this.eventListenerRelease, this);
    this.prepareFromPool();
    this.refreshLayout();
  }

  prepareFromPool(): void {
    this.drawIcons();
    this.drawAvailable();
    this.refreshState();
  }

  /** A value of `SeatState`. */
  get state(): string {
    return this._state;
  }

  set state(value: string) {
    if (value === this._state) return;
    this._state = value;
    this.refreshState();
  }

  /** True if the seat is reserved for the player, who is buying chips. */
  get reserved(): boolean {
    return this._reserved;
  }

  set reserved(value: boolean) {
    if (value === this._reserved) return;
    this._reserved = value;
    this.refreshState();
  }

  /** True if the player at the seat is not in the current hand. */
  get disabled(): boolean {
    return this._disabled;
  }

  set disabled(value: boolean) {
    if (value === this._disabled) return;
    this._disabled = value;
    // Nothing in drawStyles outside drawVisible reads this flag, so the styles needn't be
    // invalidated.
    this.drawVisible();
  }

  /** True if this is the player's own seat. */
  get mainSeat(): boolean {
    return this._mainSeat;
  }

  set mainSeat(value: boolean) {
    if (value === this._mainSeat) return;
    this._mainSeat = value;
    this.invalidateMainSeatChange();
  }

  /** True if the player can take this seat. */
  get available(): boolean {
    return this._available;
  }

  set available(value: boolean) {
    // There is no check for an equal value, so setting it again redraws too. The award icons
    // change at once, while the button waits for the invalidated styles, which end in drawVisible.
    this._available = value;
    this.drawAvailable();
    this.invalidateStyles();
  }

  /** True while the player drags an item to throw over this seat. */
  get throwableTarget(): boolean {
    return this._throwableTarget;
  }

  set throwableTarget(value: boolean) {
    this._throwableTarget = value;
    const ground = this.throwableTargetBg;
    if (!ground) return;
    // The element must be visible before it can fade in. When fading out, it stays visible until
    // onComplete.
    if (value) ground.visible = true;
    const onComplete = () => void (ground.visible = value);
    // Overwriting ends an earlier fade of this element. Otherwise, after a quick change from false
    // to true, the old onComplete could hide the element again.
    const fade = { alpha: Number(value), duration: TARGET_FADE, ease: 'none', overwrite: true, onComplete };
    Resolution.registerAnimation(gsap.to(ground, fade));
  }

  get showOpenSeats(): boolean {
    return AppSettings.boolean(PokerSettings.TABLE_SHOW_OPEN_SEATS);
  }

  get showAvatars(): boolean {
    // Without a configurator this is undefined, and the check for empty avatars is skipped. With
    // the incognito skin, an empty avatar still counts as one to show.
    const hidesEmpty = this._configurator?.boolean('ballonHideEmptyAvatars');
    if (
      hidesEmpty &&
      NO_AVATAR.includes(this._avatarIcon) &&
      this.avatarEntity.skin !== 'ballonAvatarIncognito'
    ) {
      return false;
    }
    const permitted = ClientPermissions.instance.check(Permissions.ORVANE_FEATURES_PLAYER_AVATAR, true);
    return permitted && AppSettings.boolean(PokerSettings.SHOW_AVATARS);
  }

  updateAvatars(): void {
    // An empty id stays an empty text and isn't made into a server address.
    this.avatarEntity.imageUrl = this._avatarIcon && UrlNavigator.getServerStorageUrl(this._avatarIcon);
    for (const part of [this.avatarEntity, this.avatar, this.avatarDisabled])
      part.visibility.process(Visibility.SETTING, this.showAvatars);
    this.callEvent(SimpleCall.ENABLER);
    this.placeGameStyleIcon();
  }

  /**
   * Returns true if a layout node applies. Nodes can depend on avatars, the player's own seat and the
   * position.
   */
  override isLayoutEnabled(node?: LayoutNode): boolean {
    const facts = { avatar: this.showAvatars, mainSeat: this._mainSeat, tableIndex: this.tableIndex };
    // Values are compared as text, and one mismatch rejects the node. The fact itself is the
    // fallback, so an attribute that the node leaves out always matches.
    return Object.entries(facts).every(
      ([name, value]) => XPath.string(node?.data ?? {}, `@${name}`, String(value)) === String(value),
    );
  }

  refreshState(): void {
    this.invalidateStyles();
    this.invalidateProperties();
  }

  override invalidateComplexLabel(): void {
    this.invalidateProperties();
  }

  override drawStyles(): void {
    const mark = this._noteIcon;
    this.noteEntity.state = !mark || Number(mark) > LAST_NOTE_MARK ? NONE_STATE : mark;
    // The special icons get the raw mark, even if the note element falls back to NONE_STATE.
    this.specialIcons.setSource('noteIcon', mark);
    this.ballon.skin = this.getBallonSkin();
    // While the timer runs, its colour shows a normal turn or the time bank. Don't change it.
    if (!this.timer.active) this.timer.state = this._state;
    this.drawVisible();
  }

  drawIcons(): void {
    this.specialIcons.draw();
  }

  /**
   * A seat that is OUT isn't free: drawVisible still shows its player, dimmed.
   */
  protected get free(): boolean {
    return this._state === SeatState.EMPTY || this._state === SeatState.OPEN;
  }

  protected showTimer(): boolean {
    return true;
  }

  /**
   * If an override returns false, drawVisible still shows the button of an available seat, but
   * disabled and with the open-seat icon.
   */
  protected canTakeSeat(): boolean {
    return true;
  }

  protected getBallonSkin(): string {
    // OUT is checked first, so the own seat gets the disabled skin too. The skin for the own seat
    // is optional: without a source for it, the common one is used.
    if (this._state === SeatState.OUT) return `${SeatConstants.SKIN_BALLON}Disable`;
    const own = `${SeatConstants.SKIN_BALLON}Me`;
    return this._mainSeat && this.hasSource(own) ? own : SeatConstants.SKIN_BALLON;
  }

  protected invalidateMainSeatChange(): void {
    this.refreshState();
    // The layout must follow, because isLayoutEnabled compares mainSeat with the nodes.
    this.refreshLayout();
  }

  protected drawAvailable(): void {
    if (this.awardIcons) this.awardIcons.visible = !this._available;
  }

  protected drawVisible(): void {
    const { takeSeat, _state: state } = this;
    const offered = this._available || this._reserved;
    // True if the seat is shown without a player. A free own seat isn't opened unless it is
    // available or reserved.
    const opened = offered || (this.free && !this._mainSeat);
    takeSeat.enabled = this._available && this.canTakeSeat();
    // An EMPTY seat that is neither available nor reserved shows a disabled button, and only if
    // the setting for open seats is on. A reserved seat shows its button whatever the setting.
    takeSeat.visible = offered || (opened && this.showOpenSeats);
    if (takeSeat.enabled) takeSeat.icon = ICON_TAKE_SEAT;
    else takeSeat.icon = this._reserved && !this._available ? ICON_RESERVED : ICON_OPEN_SEAT;
    this.ballon.visible = this.avatar.visible = this.avatarEntity.visible = !opened;
    this.timerCont.visible = !opened && this.showTimer();

    // A free own seat that isn't offered takes neither branch, so its informers keep the
    // visibility they had.
    if (opened) {
      this.setInformersVisible(false, false, false, false);
      this.interruptLabels();
    } else if (!this.free) this.setInformersVisible(true, true, state !== SeatState.LIMIT, true);

    const out = state === SeatState.OUT;
    const dimmed = (out || this._disabled) && !opened;
    this.avatarDisabled.visible = dimmed;
    // OUT wins over disabled: with both set, the labels get SeatLabel.OUT. On an opened seat
    // neither applies, and the alpha below goes back to 1.
    this.labelBalance.state = this.labelNick.state = dimmed ? (out ? SeatLabel.OUT : SeatLabel.DISABLED) : '';
    this.avatarDisabled.alpha = this.specialIconsCont.alpha = dimmed ? ALPHA_DIMMED : 1;
  }

  protected setInformersVisible(
    nicks: boolean,
    balances: boolean,
    _lastActions: boolean,
    icons: boolean,
  ): void {
    // If the seat or its parent has alpha 0, these elements are hidden whatever the caller asks
    // for. Without a parent, only the seat's own alpha counts.
    const shown = this.alpha !== 0 && this.parent?.alpha !== 0;
    this.labelNick.visible = shown && nicks;
    this.labelBalance.visible = shown && balances;
    const { noteEntity, playerLevelEntity, knockoutEntity, awardIcons, luckIcon, gameStyleIcon } = this;
    const own = [noteEntity, playerLevelEntity, knockoutEntity, awardIcons, luckIcon, gameStyleIcon];
    for (const icon of [...own, ...this.specialIcons.views]) if (icon) icon.visible = shown && icons;
  }

  protected interruptLabels(): void {
    this.labelBalance.interrupt();
    this.labelNick.interrupt();
  }

  protected callAction(action: string, fields?: Record<string, unknown>): void {
    // Extra fields come last, so they replace fields of the same name in the action.
    this.callEvent(SimpleCall.ACTION, { ...ActionSupport.createAction(action, this), ...fields });
  }

  private eventListenerTakeSeat(): void {
    if (this._available) this.callAction(SeatConstants.ACTION_SEAT_IN);
  }

  private eventListenerPlayer(): void {
    // While an item is dragged over the seat, a click must not open the panel.
    // eventListenerRelease handles the drop instead.
    if (this._available || this._throwableTarget || this.free || this.details?.isHistory) return;
    this.callAction(SeatConstants.ACTION_OPEN_HUD_PANEL);
  }

  private eventListenerRelease(_type: string, _target: unknown, data: ClickData): void {
    if (this._throwableTarget && !this._available) this.callEvent(MouseCall.UP, data);
  }
}
