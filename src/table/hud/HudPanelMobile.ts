/*
 * Shows the profile, note and statistics of the player at one seat, and saves an unfinished note
 * before it lets go of that player. The owner sets seatIndex and then calls open, which starts the
 * data watchers; hide stops them and ends in hideComplete, at once or after a fade. Data goes
 * through readData into _data and on to the drawing methods, and then drawLayout places the
 * elements. _phase decides how events are treated, above all that new data hides a panel that is
 * still being animated. Three groups of subscriptions end at different times: with the panel, with
 * one showing and with one player.
 */
import { gsap } from 'gsap';
import type { TButton } from '../../controls/buttons/TButton';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { AppSettings } from '../../core/settings/AppSettings';
import { OnServerSettings } from '../../core/settings/OnServerSettings';
import { Delay } from '../../core/time/Delay';
import { RootIdentifiers } from '../../data/dataRoots';
import { DataWatchType, type DataWatcher } from '../../data/DataWatcher';
import { ActionSupport, type ActionData } from '../../display/objects/ActionSupport';
import type { ClickData } from '../../display/objects/ClickData';
import { MouseCall } from '../../display/objects/MouseCall';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { TreeLayout } from '../../framework/layout/TreeLayout';
import { DataKeyCore } from '../../net/vocabulary/keys/DataKeyCore';
import { DataKeyTable } from '../../net/vocabulary/keys/DataKeyTable';
import { HudStats } from '../../net/vocabulary/tables/HudNames';
import { ClientAppearanceManager } from '../../sessions/games/ClientAppearanceManager';
import type { HudPanel } from '../game/elements';
import { HudContents } from './HudContents';
import { statOf } from './hudTexts';
import { NO_SEAT } from './SeatBlock';
import { SwipeAway } from './SwipeAway';

/**
 * Adds the marker to the shared type map, so that the call at the end of the module can use its
 * name.
 */
declare module '../../core/events/Interfaces' {
  interface Markers {
    IHudPanel: HudPanel;
  }
}

const LAYOUT = 'HudPanel';
/**
 * In seconds, as gsap expects, unlike the lock time below.
 */
const SHOW_TIME = 0.2;
const HIDE_TIME = 0.15;
/** The buttons to add friends and to mute are disabled for this time after a press. */
const LOCK_MS = 1500;
const { CASH } = DataKeyCore;
const { DETAILS, PLAY_MODE } = DataKeyTable;

/**
 * Panel with the profile and the statistics of the player at a seat. Raises the actions of its elements, with
 * the seat number.
 */
export class HudPanelMobile extends HudContents {
  readonly temporary = false;
  enabled = true;
  focused = false;

  /**
   * Kept until the panel is destroyed, even while it is hidden.
   */
  private readonly _listening = new Subscriptions(this);
  /**
   * Holds what open starts, and is cleared by hide and by the next open.
   */
  private readonly _whileShown = new Subscriptions(this);
  /**
   * Holds one undo function for each press, and is cleared when the panel leaves its player.
   */
  private readonly _locks = new Subscriptions(this);
  private readonly _swipe = new SwipeAway(
    this.content,
    () => this.hide(false, true),
    () => this.arrange(),
  );
  /**
   * Goes from hidden through opening, open and hiding back to hidden. Calling open while the panel
   * fades out leads from hiding straight to opening.
   */
  private _phase: 'hidden' | 'opening' | 'open' | 'hiding' = 'hidden';
  /**
   * True from the end of the opening animation until the panel is hidden. Only then the player can write a
   * note.
   */
  private _opened = false;
  private _seatIndex = NO_SEAT;

  override destructor(): void {
    if (this.destroyed) return;
    // Clearing the locks enables the buttons again, so it must happen while they still exist.
    for (const listeners of [this._listening, this._whileShown, this._locks]) listeners.clear();
    this._swipe.reset();
    gsap.killTweensOf(this.content);
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    this.createParts();
    for (const part of [this.buttonBuddy, this.buttonMute, this.playerNote, this.gameStyleInfo])
      this._listening.on(part, { [SimpleCall.ACTION]: this.eventListenerAction });
    this._listening.on(this.content, { [MouseCall.DOWN]: this.eventListenerContentDown });
    this._listening.on(Resolution.stage, { [ResolutionCall.ORIENTATION]: this.eventListenerOrientation });
    // The setter of seatIndex skips this step until the panel is configured, so a seat chosen
    // earlier is taken here.
    this.takeSeat();
  }

  /** -1 if the panel is hidden. */
  get seatIndex(): number {
    return this._seatIndex;
  }

  set seatIndex(value: number) {
    if (value === this._seatIndex) return;
    // Must come before the new number is stored, because the action that saves the note carries
    // the current seat number.
    this.finishWithPlayer();
    this._seatIndex = value;
    if (this._configured) this.takeSeat();
  }

  // ---------------------------------------------------------------- opening and hiding

  open(): void {
    const { content, _whileShown: whileShown } = this;
    // open can be called while the panel is already shown, for example for a second seat. Without
    // this, the watchers and listeners of the previous seat would remain.
    whileShown.clear();
    for (const block of this.blocks) block.restore();
    // The seat number is itself a data key, so the seat must be set before opening.
    for (const key of [String(this._seatIndex), CASH, DETAILS, PLAY_MODE])
      this.startDataWatcher(key, RootIdentifiers.NETWORK, true, DataWatchType.WATCH)?.release(true);
    whileShown.add(() => this.clearDataWatchers());
    whileShown.on(Resolution.stage, { [MouseCall.DOWN]: this.eventListenerStageDown });
    whileShown.on(AppSettings.status, { [SimpleCall.REFRESH]: this.eventSettingChanged });
    whileShown.on(ClientAppearanceManager.status, { [SimpleCall.CHANGE]: this.eventListenerAppearance });
    Resolution.back.add(this);
    whileShown.add(() => Resolution.back.remove(this));
    this.visible = content.visible = true;
    // Set before arrange, which would make the content opaque at once in the "open" phase and
    // leave nothing to fade.
    this._phase = 'opening';
    // If the panel was fading out, its tween would still call hideComplete and close the panel
    // that is now opening. The new fade continues from the current transparency.
    gsap.killTweensOf(content);
    this._swipe.reset();
    this.updateOrientationDependencies();
    this.arrange();
    this.callEvent(SimpleCall.FOCUS);
    this.fade(1, SHOW_TIME, () => {
      this._phase = 'open';
      this._opened = true;
      this.playerNote.active = this.editable;
    });
  }

  /** Hides the panel. With `swap`, it also moves down. */
  hide(instantly = false, swap = false): void {
    if (this._phase === 'hidden') return;
    this._phase = 'hiding';
    // From here on, new data can't change the panel while it fades.
    this._whileShown.clear();
    this._swipe.letGo();
    gsap.killTweensOf([this.content, this._swipe]);
    // Completes before returning, so the callers in drawLayout and eventWatcherData continue with
    // a hidden panel.
    if (instantly) return this.hideComplete();
    this.fade(0, HIDE_TIME, () => this.hideComplete());
    if (swap) this._swipe.slideAway(HIDE_TIME);
  }

  back(): void {
    this.hide();
  }

  private fade(alpha: number, duration: number, onComplete: () => void): void {
    Resolution.registerAnimation(gsap.to(this.content, { alpha, duration, ease: 'none', onComplete }));
  }

  private hideComplete(): void {
    const { content } = this;
    this._phase = 'hidden';
    // Stops a remaining fade, whose completion would otherwise run this method or the end of the
    // opening.
    gsap.killTweensOf(content);
    this._swipe.reset();
    content.alpha = 0;
    this.visible = content.visible = false;
    // Must run before the fields below are reset: the note is only saved while _opened is true,
    // and its action needs the seat number.
    this.finishWithPlayer();
    this._opened = false;
    this._data = {};
    this._seatIndex = NO_SEAT;
    this.sessionPassedTime.dataLabel = '';
    for (const block of this.blocks) block.store();
    this.callEvent(SimpleCall.UNFOCUS);
    this.callEvent(SimpleCall.MOVE, 0);
    this.removeFromParent();
  }

  // ---------------------------------------------------------------- data

  private takeSeat(): void {
    for (const block of this.blocks) block.seatIndex = this._seatIndex;
    this.readData();
    // Don't fade from the avatar of one player to that of another.
    this.avatar.drawProperties(true);
    // A hidden panel has no skins. Its elements are arranged when it opens.
    if (this._phase !== 'hidden') this.arrange();
  }

  private finishWithPlayer(): void {
    // Enables both buttons at once, since a press for one player must not block them for the next.
    this._locks.clear();
    if (this._opened && this.editable) this.playerNote.commit();
  }

  private readData(): void {
    const seat = this._seatIndex === NO_SEAT ? undefined : this.getServiceData(String(this._seatIndex));
    const [cash, details, playMode] = [CASH, DETAILS, PLAY_MODE].map(key => this.getServiceData(key));
    // Replaced as a whole, so no value of the previous seat survives. Without a seat, the entry is
    // undefined.
    this._data = { seat, cash, details, playMode };
    this.drawProperties();
    this.playerNote.active = this._opened && this.editable;
  }

  override eventWatcherData({ key }: DataWatcher): void {
    const value = this.getServiceData(key);
    // An unchanged object is ignored, because drawLayout would hide the panel if it is still
    // opening.
    if (key === DETAILS && value === this._data.details) return;
    // Another player has the seat now. Closing the panel saves the note about the previous one.
    if (key === String(this._seatIndex) && value?.playerInfo?.uuid !== this._data.seat?.playerInfo?.uuid)
      return this.hide(true);
    this.readData();
    // If nothing was won, don't show an amount in the new currency.
    if (key === CASH && !statOf(this._data.seat?.hud?.stats, HudStats.WON)) this.winStats.valueData = '-';
    this.drawLayout();
  }

  private eventSettingChanged(_type: string, _settings: unknown, keys: readonly string[] | null): void {
    // Keys can be null, and then nothing is refreshed.
    if (keys?.includes(OnServerSettings.SHOW_VIP_LEVELS)) this.refresh();
  }

  private eventListenerAppearance(_type: string, _target: unknown, levels: readonly unknown[]): void {
    if (levels.includes(Number(this._data.seat?.playerInfo?.level))) this.refresh();
  }

  private eventListenerOrientation(): void {
    // This listener stays active for the whole life of the panel, so it also runs while nothing is
    // shown.
    if (this._phase === 'hidden') return;
    this.updateOrientationDependencies();
    this.drawLayout();
  }

  private refresh(): void {
    this.readData();
    this.drawLayout();
  }

  // ---------------------------------------------------------------- layout

  /** Updates the layout. If the panel is being animated, it is hidden. */
  override drawLayout(): void {
    if (this._phase === 'opening' || this._phase === 'hiding') this.hide(true);
    this.arrange();
  }

  /**
   * open and takeSeat call this directly, because drawLayout would hide the panel during its
   * animation.
   */
  private arrange(): void {
    if (this._phase === 'open') this.content.alpha = 1;
    this._swipe.reset();
    const turned = LAYOUT + this.arrangement;
    const id = this._layout?.id ?? '';
    // A layout named "HudPanelPortrait" is replaced when the screen turns to landscape. One named
    // plain "HudPanel" fits both orientations and is kept.
    if (!this._layout || (/Portrait|Landscape/.test(id) && !id.includes(this.arrangement))) {
      this.dropLayout();
      this._layout = new TreeLayout(
        TreeLayout.hasIdInSource(turned, this.theme) ? turned : LAYOUT,
        this,
        this.theme,
      );
    }
    this._layout.setSize(this.width, this.height);
    this._layout.redraw();
    this.placeSeparator();
  }

  // ---------------------------------------------------------------- input

  private eventListenerAction(_type: string, part: object, data: ActionData): void {
    for (const button of [this.buttonBuddy, this.buttonMute]) if (button === part) this.lock(button);
    // The seat number comes last, so it wins over a value of the same name in the action data.
    this.callEvent(SimpleCall.ACTION, {
      ...ActionSupport.recallAction(data, part),
      seatIndex: this._seatIndex,
    });
  }

  private lock(button: TButton): void {
    const unlock = () => void (button.enabled = true);
    const timer = Delay.wait(LOCK_MS, unlock);
    button.enabled = false;
    // Cancelling the timer matters as much as enabling the button. If a press at 0 ms is followed
    // by another seat at 1000 ms and a new press at 1200 ms, the old timer would end the new lock
    // at 1500 ms, after only 300 ms.
    this._locks.add(() => {
      timer.destructor();
      unlock();
    });
  }

  private eventListenerContentDown(_type: string, _content: unknown, press: ClickData): void {
    // A press on the note or on these buttons belongs to them and must not start a swipe.
    const onControl = [this.playerNote, this.buttonBuddy, this.buttonMute].some(part =>
      press.subTargets.includes(part),
    );
    if (this._phase === 'open' && !onControl) this._swipe.begin(press);
  }

  /** Hides the panel after a tap outside. The table handles taps on seats. */
  private eventListenerStageDown(_type: string, _stage: unknown, { subTargets }: ClickData): void {
    // A press keeps the panel open if it is on the content, on a seat, or on an element that holds
    // the focus for the inputs of the note. One such target among all those under the press is
    // enough.
    const keeps = (target: unknown) =>
      target === this.content ||
      Interfaces.check(target, 'ITableSeat') ||
      Interfaces.cast(target, 'IInputFocusHolder')?.inputs?.includes(this.playerNote.inputs);
    if (!subTargets.some(keeps)) this.hide();
  }
}

// TypeScript interfaces don't exist at run time, so the class gets its markers by name here.
Interfaces.mark(HudPanelMobile, 'IFocused', 'IHudPanel', 'IBackTarget');
