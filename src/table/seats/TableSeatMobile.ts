/*
 * Keeps the data of the player, the stack and the hand at a seat and passes it to the visual
 * elements. applyPlayerInfo spreads a server record over the setters, many of which do nothing
 * when the value is unchanged. Changes of money and mode only invalidate the properties, and
 * drawProperties later writes the labels. The animation flag decides whether a new stack or action
 * also flashes. At the end of a hand clear resets the seat, and prepareToPool calls it first
 * before it removes the player and the references to the table.
 */
import type { Container } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import { BigMath } from '../../core/math/BigMath';
import { ObjectUtils } from '../../core/utils/ObjectUtils';
import { StringUtils } from '../../core/utils/StringUtils';
import { Visibility } from '../../display/objects/Visibility';
import { ToolTipItemType } from '../../display/popout/ToolTipItem';
import { Resolution } from '../../display/stage/Resolution';
import { Lang } from '../../format/locale/Lang';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import type { CardRecord } from '../../net/parsers/table/GameStateDataParser.actions';
import type { PlayerInfo } from '../../net/parsers/lobby/PlayerInfoDataParser';
import type { HudInfo, SeatRecord } from '../../net/parsers/table/GameStateDataParser.seats';
import { Countries } from '../../net/vocabulary/players/Countries';
import { SeatState } from '../../net/vocabulary/tables/SeatState';
import { NetworkServices } from '../../services/NetworkServices';
import { reportNegativeAmount } from '../contracts/reportNegativeAmount';
import { SeatConstants } from '../contracts/SeatConstants';
import { ActionFormat, type LastAction } from './ActionFormat';
import type { Awards } from './informers/BallonAwardIcons';
import { SeatHud } from './informers/SeatHud';
import { SeatPopout } from './informers/SeatPopout';
import { NONE_STATE } from './informers/SpecialIcons';
import { moneyText } from './moneyText';
import { appearanceOf } from './occupant';
import { SeatView } from './SeatView';

/**
 * Adds names to the shared map of markers for the type checker only. The call of Interfaces.mark
 * at the end registers the class at run time.
 */
declare module '../../core/events/Interfaces' {
  interface Markers {
    ITableSeat: TableSeatMobile;
    /** Receives the seats of the table, by seat number. */
    ISeatDependent: { setSeats(seats: readonly TableSeatMobile[]): void };
  }
}

/** Data of a player from the server. All parts are optional. */
export type Occupant = Partial<NonNullable<PlayerInfo>>;

/**
 * Looked up by name in ObjectBuilder. If no such class is registered, chat messages are shown as
 * plain text.
 */
const CHAT_FIELD = 'EmoticonTextField';
const CHAT_HEIGHT = 70;

/** Seat at any kind of table. Shows the player, the stack and actions. Raises "action" for the controller. */
export abstract class TableSeatMobile extends SeatView {
  static readonly NONE_STATE = NONE_STATE;
  static readonly COUNTRY_ID = 'countryId';

  readonly temporary = false;
  uuid: string | undefined;
  netIcon: string | undefined;
  anonymous = false;
  muted = false;
  buddy = false;
  medals: Awards;
  /** True if actions and changes of the stack flash. Off while a complete state is shown. */
  animation = false;
  protected walletMode = '';
  protected walletDisplay = '';
  protected winner = false;
  /** Names of the hands, by board. */
  protected readonly combinations: string[] = [];
  private _balance = 0;
  private _nick = '';
  private _noteInfo = '';
  private _playerLevelIcon = '';
  private _showPlayerLevel = true;
  private _reconnecting = false;
  private _playerHud: HudInfo | null = null;
  private _lastAction: LastAction | null | undefined;
  private country = '';

  abstract openCards(cards: readonly CardRecord[], combination?: string, onComplete?: () => void): void;
  abstract refreshCards(): void;
  abstract setCap(value: number): void;
  abstract updateCards(special?: string): void;
  abstract updateTableSkins(): void;

  override destructor(): void {
    // Destroying twice must not raise the event that hides the panel again. The event goes out
    // before the base class takes the seat down.
    if (this.destroyed) return;
    this.hideHud(true);
    super.destructor();
  }

  // Player

  restoreState(record: Partial<SeatRecord>): void {
    // An impossible name, so that the next name always updates the label.
    this._nick = '#';
    if (record.playerInfo) {
      this.applyPlayerInfo(record.playerInfo);
      // This must follow applyPlayerInfo, which sets the country code that is looked up here.
      this.setSource(TableSeatMobile.COUNTRY_ID, Countries.instance.getCountryIdByCode(this.country));
    }
    // A record without HUD data leaves the current data in place. It doesn't clear it.
    if (record.hud) this.playerHud = record.hud;
    // The icons get their own copy, so later changes to the record don't reach them.
    this.setSource('info', ObjectUtils.deepCloneObject(record));
  }

  applyPlayerInfo(info: Occupant | null | undefined): void {
    if (!info) return;
    // Must be compared before uuid is overwritten below. The result decides how the avatar
    // changes.
    const isNew = info.uuid !== this.uuid;
    const { nick, anonymous, country, fallbackAvatar } = appearanceOf(info, this.details);
    this.uuid = info.uuid;
    // The info must be set before the icon, because the noteIcon setter reads it. In the other
    // order, a player without a note would get NONE_STATE instead of an empty mark if the previous
    // player had a note.
    this.noteInfo = info.playerNotes?.cdate ?? '';
    this.noteIcon = info.playerNotes ? info.playerNotes.mark : '';
    // A bounty of 0 is applied. A missing or negative one leaves the previous value in place.
    if (info.knockouts && info.knockouts.bounty >= 0) this.knockoutValue = info.knockouts.bounty;
    this.playerLevelIcon = info.level ?? '';
    this.buddy = info.buddy === true;
    this.muted = info.muted === true;
    this.nick = nick;
    this.anonymous = anonymous;
    this.country = country;
    this.medals = info.awards;
    if (this.awardIcons) this.awardIcons.data = info.awards;

    // Don't fade from the avatar of one player to that of another.
    const avatar = info.avatar || (NetworkServices.avatars.systems[fallbackAvatar]?.imageId ?? '');
    this.avatarEntity.animated = !isNew && Boolean(this.uuid);
    // Clearing first removes the old picture while animation is off. If both players have the same
    // avatar, there is nothing to clear.
    if (isNew && avatar !== this._avatarIcon) this.avatarIcon = '';
    this.avatarIcon = avatar;
    this.avatarEntity.animated = true;
  }

  /** Sets a value for the icons that the style defines. */
  setSource(key: string, value: unknown): void {
    this.specialIcons.setSource(key, value);
  }

  getValueByPath(path: string): unknown {
    return this.specialIcons.getValueByPath(path);
  }

  get nick(): string {
    return this._nick;
  }

  set nick(value: string) {
    if (value === this._nick) return;
    this._nick = value;
    this.labelNick.label = value;
  }

  get noteInfo(): string {
    return this._noteInfo;
  }

  set noteInfo(value: string) {
    if (value === this._noteInfo) return;
    this._noteInfo = value;
    this.setSource('noteInfo', value);
  }

  get reconnecting(): boolean {
    return this._reconnecting;
  }

  set reconnecting(value: boolean) {
    if (value === this._reconnecting) return;
    this._reconnecting = value;
    this.invalidateProperties();
  }

  get showPlayerLevel(): boolean {
    return this._showPlayerLevel;
  }

  set showPlayerLevel(value: boolean) {
    if (value === this._showPlayerLevel) return;
    this._showPlayerLevel = value;
    this.drawLevel();
  }

  get playerLevelIcon(): string {
    return this._playerLevelIcon;
  }

  set playerLevelIcon(value: string) {
    if (value === this._playerLevelIcon) return;
    this._playerLevelIcon = value;
    this.drawLevel();
  }

  /** Colour of the note about this player. Empty if there is no note, undefined if the note has no colour. */
  get noteIcon(): string | undefined {
    return this._noteIcon;
  }

  set noteIcon(value: string | undefined) {
    // A note can exist without a colour: with info set and the value undefined, the mark becomes
    // NONE_STATE and the element stays visible. Only an empty mark switches it off.
    const mark = !value && this._noteInfo ? NONE_STATE : value;
    if (mark === this._noteIcon) return;
    this._noteIcon = mark;
    this.noteEntity.visibility.process(Visibility.SETTING, mark !== '');
    this.invalidateStyles();
    // Redraw now, because a fast-fold table takes a snapshot of the seat before the next frame.
    if (!this.details?.boostPoker || !this._configured) return;
    this.drawStyles();
    this.noteEntity.redraw();
  }

  /** Id of an image on the server. */
  get avatarIcon(): string {
    return this._avatarIcon;
  }

  /**
   * There is no check for an equal value, so setting the same id again also updates the visibility
   * of the avatar.
   */
  set avatarIcon(value: string) {
    this._avatarIcon = value;
    this.updateAvatars();
  }

  get playerHud(): HudInfo | null {
    return this._playerHud;
  }

  set playerHud(value: HudInfo | null | undefined) {
    // Undefined counts as null, so clearing data that is already empty does nothing.
    if ((value ?? null) === this._playerHud) return;
    this._playerHud = value ?? null;
    this.hud?.show(this._playerHud);
  }

  get isShowHud(): boolean {
    // The flag belongs to the SeatHud class, so the answer is the same for every seat.
    return SeatHud.shown;
  }

  get pocketCardsHidden(): boolean {
    return false;
  }

  /**
   * The base seat ignores the value. A subclass that overrides the getter must override the setter
   * too, because the pair is one property and a lone getter would hide this setter.
   */
  set pocketCardsHidden(_value: boolean) {}

  /**
   * In landscape, the player's cards are between the two lowest seats. Chat popouts of these seats are
   * therefore above them.
   */
  private get chatPlacing(): string {
    if (this.mainSeat) return 'ownChatPopout';
    const { ballon: plate, tableBounds: table } = this;
    // Position of the seat plate as a share of the table height, from the top. With the table at y
    // 100 and 500 high, a plate at y 300 gives 0.4 and goes beside the board, while one at 450
    // gives 0.7 and is a low seat. In portrait the share is 0, which selects the plain placing.
    const height = table && Resolution.isLandscape() ? (plate.y - table.y) / table.height : 0;
    if (!table || height < 0.3) return 'chatPopout';
    if (height <= 0.6) return 'besideBoardChatPopout';
    return plate.x < table.x + table.width / 2 ? 'lowLeftChatPopout' : 'lowRightChatPopout';
  }

  showBallonToolTip(text: string): void {
    if (this.muted || !this.sameLevel) return;
    const style = this._configurator;
    const look = { theme: this.theme, skin: SeatConstants.SKIN_CHAT_POPOUT, style: `${this.style}Chat` };
    const placing = style?.popout(this.chatPlacing) ?? style?.popout('chatPopout');
    // The placing is given to the constructor, so a popout can be reused only while the placing
    // stays the same. It can change when the screen is turned or the seat becomes the player's
    // own.
    if (!this.chatPopout || this.chatPopout.placing !== placing) {
      this.chatPopout?.destructor();
      this.chatPopout = new SeatPopout(look, placing, this.ballon, this.parent);
    }
    const line = {
      textStyle: 'chatPopout',
      labelFormat: text,
      maxHeight: CHAT_HEIGHT,
      isAutoSize: true,
      multiline: true,
      wordWrap: true,
    };
    const kind = ObjectBuilder.hasClass(CHAT_FIELD)
      ? {
          type: ToolTipItemType.EMOTION_TEXT,
          create: ObjectBuilder.getClass(CHAT_FIELD),
          useEmoticons: true,
          useCards: true,
          cardSize: style?.size('toolTipCardSize'),
        }
      : { type: ToolTipItemType.TEXT };
    this.chatPopout.show(this.sameLevel, { ...line, ...kind }, this.tableBounds);
  }

  // Money

  setMode(mode: string, display = ''): void {
    if (mode === this.walletMode && display === this.walletDisplay) return;
    this.walletMode = mode;
    this.walletDisplay = display;
    // The amount stays the same. Only its text has to be written again in the new format.
    this.invalidateProperties();
  }

  get balance(): number {
    return this._balance;
  }

  setBalance(value: number): void {
    // From 500 to 420 the change is -80, so the label flashes a minus and the text for 80. The
    // sign is added by hand because money gets the absolute amount. No change means no flash and
    // no redraw.
    const change = BigMath.sum(value, -this._balance);
    if (!change) return;
    if (this.animation) this.labelBalance.animate((change > 0 ? '+' : '-') + this.money(Math.abs(change)));
    this._balance = value;
    // A negative stack is reported but still stored and shown.
    this.checkCurrencyValue(value);
    this.invalidateProperties();
  }

  addBalance(value: number): void {
    this.setBalance(BigMath.sum(this._balance, value));
  }

  /**
   * Goes through setBalance like addBalance, so the flash and the check apply. Subtracting more
   * than the stack isn't limited to 0.
   */
  subtractBalance(value: number): void {
    this.setBalance(BigMath.sum(this._balance, -value));
  }

  /** The bounty for knocking out this player. */
  get knockoutValue(): number {
    return this.knockoutEntity.value;
  }

  set knockoutValue(value: number) {
    this.knockoutEntity.value = value;
  }

  knockoutWin(value: number | undefined, isHistory = false): void {
    if (!value) return;
    // In a history view the element only switches its state, and the value isn't added.
    if (isHistory) this.knockoutEntity.showHistoryState();
    else this.knockoutEntity.addValue(value);
  }

  knockoutLoss(isHistory = false): void {
    if (this.sameLevel) this.cross.show(this.sameLevel, this.soundPlayer, isHistory);
  }

  hideKnockoutCross(instantly = false): void {
    this.cross.hide(instantly);
  }

  // The hand

  get lastAction(): LastAction | null | undefined {
    return this._lastAction;
  }

  set lastAction(value: LastAction | null | undefined) {
    // Objects are compared by reference, so a new object for the same kind of action flashes
    // again.
    if (value === this._lastAction) return;
    // Must be stored first, because getAnimateLastAction reads the action from the seat.
    this._lastAction = value;
    const text = value && this.animation && this.getAnimateLastAction();
    if (text) this.labelBalance.animate(text.toUpperCase(), ActionFormat.getTone(value.name));
  }

  /**
   * Starts the timer of a turn. The times are server times. Without times, shows a full timer that doesn't
   * run.
   */
  setDelay(delay: number, startTime: number, currentTime: number): void {
    this.timer.state = SeatState.ACTIVE;
    if (delay || startTime) {
      // A new turn removes the player's previous action. The time bank continues a turn, so
      // setTimeBank leaves the action alone.
      this.lastAction = null;
      this.timer.setDelay({ delay, startTime, currentTime });
    } else {
      this.timer.stopDelay();
      Object.assign(this.timer, { minimum: 0, maximum: 1, value: 0 });
    }
    this.timerCont.visibility.process(Visibility.ANIMATION, true);
  }

  setTimeBank(delay: number, startTime: number, currentTime: number): void {
    // drawStyles leaves the timer's state alone while the timer is active, so a redraw doesn't
    // replace the look of the time bank.
    this.timer.state = SeatState.LIMIT;
    this.timer.setDelay({ delay, startTime, currentTime });
    this.timerCont.visibility.process(Visibility.ANIMATION, true);
  }

  stopDelay(): void {
    this.timerCont.visibility.process(Visibility.ANIMATION, false);
    this.timer.stopDelay();
  }

  setWinner(value: boolean, _board = 0): void {
    // The base seat keeps one flag for all boards and ignores the board number.
    this.winner = value;
  }

  get showsCombination(): boolean {
    return this.combinations.length > 0;
  }

  /** An empty text clears the hands of all boards. */
  setCombination(
    text?: string | null,
    board = 0,
    _instantly?: boolean,
    _royalty?: number,
    _silent?: boolean,
  ): void {
    // Text for one board leaves the others as they are: 'two pair' for board 1 stores 'Two pair'
    // at index 1. The array is emptied through its length because the field is readonly.
    if (text) this.combinations[board] = StringUtils.upperFirst(text);
    else this.combinations.length = 0;
  }

  /** Resets the seat at the end of a hand. */
  clear(removeHints = false): void {
    if (removeHints) {
      this.hideHud(true);
      // The next player must not get the last chat message of the previous one.
      this.chatPopout?.hide(true);
    }
    this.stopDelay();
    this.interruptLabels();
    this.knockoutEntity.clearState();
    this.cross.hide();
    this.setWinner(false);
    this.setCombination();
    // Seats that are available, OPEN or OUT keep their disabled flag and last action.
    if (this.available || this._state === SeatState.OPEN || this._state === SeatState.OUT) return;
    this.disabled = false;
    this.lastAction = null;
  }

  back(): void {
    this.hideHud(false);
  }

  /** Resets the seat, so that another table can use it. */
  prepareToPool(): void {
    // Must run before the resets below, because it can set disabled to false, while a pooled seat
    // has to end up disabled. It can also return early, so lastAction is cleared again here.
    this.clear(true);
    // With animation off, the later setBalance(0) doesn't flash the loss of the whole stack.
    this.animation = this.mainSeat = this.available = this.reconnecting = this.reserved = false;
    this.lastAction = this.playerHud = null;
    this.uuid = this.nick = this.netIcon = this.noteInfo = '';
    // Comes after noteInfo is emptied. Otherwise the setter would turn the empty value into
    // NONE_STATE.
    this.noteIcon = '';
    this.disabled = true;
    this.state = SeatState.EMPTY;
    this.knockoutValue = 0;
    this.setBalance(0);
    // Drops the references to the old table, so that the pooled seat doesn't hold on to them.
    this.positions = this.cardDistributor = this.details = this.status = this.soundPlayer = undefined;
  }

  override redraw(): void {
    super.redraw();
    this.avatarEntity.redraw();
  }

  override drawProperties(): void {
    // Reconnecting hides both the text for OUT and the stack. The stack itself is kept and returns
    // once the flag is off.
    if (this._reconnecting) this.labelBalance.label = Lang.lang('STR_SEAT_RECONNECTING');
    else if (this._state === SeatState.OUT) this.labelBalance.label = Lang.lang('STR_SEAT_OUT');
    else this.labelBalance.label = this.getBalanceLabel();
    this.labelNick.label = this._nick;
  }

  protected money(amount: number): string {
    return moneyText(amount, this.walletMode, this.walletDisplay);
  }

  /** Returns the stack as a text. Only used for active players. */
  protected getBalanceLabel(): string {
    return this.money(this._balance);
  }

  protected getAnimateLastAction(cap?: number): string {
    // A pooled seat has no details, so an empty object takes their place.
    const { details = {}, walletMode, walletDisplay, lastAction, balance } = this;
    return ActionFormat.getAnimateLastAction(details, walletMode, walletDisplay, lastAction, balance, cap);
  }

  protected checkCurrencyValue(value: number): void {
    if (!(value < 0)) return;
    let table: Container | null = this.parent;
    // Climbs to the nearest parent marked as a table, so that the report names the table. If there
    // is none, the seat itself is reported.
    while (table && !Interfaces.cast(table, 'ITableGame')) table = table.parent;
    reportNegativeAmount('Table seat protocol issue', table ?? this);
  }

  private drawLevel(): void {
    const icon = this.playerLevelEntity;
    icon?.visibility.process(Visibility.SETTING, this._showPlayerLevel && this._playerLevelIcon !== '');
    // An empty level only hides the icon. The icon keeps its last number, since Number('') would
    // set it to 0.
    if (icon && this._playerLevelIcon) icon.level = Number(this._playerLevelIcon);
  }

  private hideHud(instantly: boolean): void {
    this.callAction(SeatConstants.ACTION_HIDE_HUD_PANEL, { instantly });
  }
}

// Lets Interfaces recognise seats by these names at run time, in the way checkCurrencyValue looks
// for 'ITableGame'. A name left out here isn't noticed by the type checker.
Interfaces.mark(
  TableSeatMobile,
  'ITableSeat',
  'ICurrencyComponent',
  'ITableBoundsDependent',
  'IOrientationDependent',
  'ICardDistributorDependent',
  'IGameInfoDependent',
  'ILayoutDependent',
  'ISoundPlayerDependent',
  'IBackTarget',
);
