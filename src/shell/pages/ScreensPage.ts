/*
 * Navigates between screens by id, keeping a stack of visited screens, a pool of stopped ones for
 * reuse, and the current screen. Adding or swapping takes a screen from the pool or constructs
 * one, pushes it and hands it to the switcher, while going back removes the top screen and
 * switches to the one below. The stack changes as soon as a switch is requested, but the current
 * screen changes only when the switch completes, fails or is interrupted. The switcher's events
 * then stop the screen that was left and activate the one that stays. A running switch must be
 * stopped before another begins.
 */
import { gsap } from 'gsap';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import type { ActionData } from '../../display/objects/ActionSupport';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { describeParams } from './describeParams';
import type { IScreensPage } from './IScreensPage';
import { PokerMobilePage } from './PokerMobilePage';
import type { PokerMobileScreen } from './PokerMobileScreen';
import { ScreensMap } from './ScreensMap';
import { ScreenSwitcher } from './ScreenSwitcher';
import type { SwitchResult } from './Switcher';
import { SwitchPageType } from './SwitchPageType';
import type { SwitchRequest, ViewParams } from './SwitchRequest';
import { WaitingType } from './WaitingType';

type Screen = PokerMobileScreen;

const BACK_BUTTON_FADE = { duration: 0.34, ease: 'power1.inOut' };

/**
 * Page with a stack of screens, of which it shows the top one. The page is created once its first screen is.
 */
export abstract class ScreensPage extends PokerMobilePage implements IScreensPage {
  private readonly _switcher = new ScreenSwitcher(this);
  /**
   * Ordered from the bottom to the top. During a switch the last entry is the target, while
   * `_screen` is still the screen being left.
   */
  private _screens: Screen[] = [];
  /** Stopped screens that have left the stack. They are used again for the next visit. */
  private _pool: Screen[] = [];
  private _screen: Screen | null = null;

  /** Adds the first screens to the stack. */
  protected abstract createMainScreen(): void;

  get currentScreen(): Screen | null {
    return this._screen;
  }

  /** The screen that is visible, or that the page is switching to. */
  protected get topScreen(): Screen | undefined {
    return this._screens.at(-1);
  }

  get size(): number {
    return this._screens.length;
  }

  get switching(): boolean {
    return this._switcher.active;
  }

  hasScreen(id: string): boolean {
    return this._screens.some(screen => screen.id === id);
  }

  setWaiting(id: string, lock: boolean, waiter = true, reason = this.id): void {
    this.application.setWaiting(id, lock, waiter, reason);
  }

  /** Puts a screen on the stack without showing it. It is built when the player goes back to it. */
  addEmpty(id: string, params?: ViewParams): void {
    // The screen becomes current without being resumed or put in the container, so a following
    // `add` treats it as the screen to leave.
    this.activateScreen(this.createScreen(id, params, 'Add empty screen'), false);
  }

  add(id: string, params?: ViewParams): void {
    this.push(id, params, false);
  }

  swap(id: string, params?: ViewParams): void {
    this.push(id, params, true);
  }

  /**
   * The default parameters are read from the top screen before it is removed. They are then set on
   * the screen below.
   */
  back(params = this.topScreen?.backParams): boolean {
    const { size, switching } = this;
    if (size <= 1) {
      QVLog.info('[application] Screen back call for single screen.. canceled.', this);
      return false;
    }
    const from = this._screens.at(-1)!;
    // This comes before `stopSwitching`, so that an unfinished target has already left the stack
    // and goes to the pool. With stack [A, B] and B not yet created, B is pooled, A becomes
    // current again, and the step back ends instantly.
    this.stopScreen(from, true);
    this.stopSwitching();
    const to = this._screens.at(-1)!;
    this.container.addChild(to);
    Object.assign(to, params);
    const state = `[${size}]${switching ? '[switching..]' : ''}`;
    QVLog.info(`[application] Screen back to '${to.id}' ${state}${describeParams(params)}`, this);
    if (to === this._screen) {
      QVLog.info('[application] Screen back instantly..', this);
      // A screen that was added with `addEmpty` has never been started.
      if (!to.created) to.start();
      this.eventListenerSwitchComplete(SimpleCall.COMPLETE, this, { from, to, created: true });
    } else {
      // After an interrupted step back, `_screen` is still the screen that the player wanted to leave.
      this._switcher.switchPage(this._screen, to, SwitchPageType.BACK);
    }
    return true;
  }

  /** Goes back to the topmost screen with this id, and removes all screens above it. */
  backTo(id: string): boolean {
    const index = this._screens.findLastIndex(screen => screen.id === id);
    if (index < 0 || index === this.size - 1) return false;
    this.stopSwitching();
    // The top screen is left out because `back` removes it. From [A, B, C, D], going back to A
    // removes B and C here, and then `back` slides from D to A.
    for (const between of this._screens.slice(index + 1, -1)) {
      this.forget(between, true);
      // The visible screen slides out first.
      if (between !== this._screen) this.removeScreen(between);
    }
    return this.back();
  }

  protected override configurateComponents(): void {
    super.configurateComponents();
    this._switcher.addEvent(SimpleCall.INIT, this.eventListenerSwitchInit, this);
    this._switcher.addEvent(SimpleCall.START, this.eventListenerSwitchStart, this);
    this._switcher.addEvent(SimpleCall.COMPLETE, this.eventListenerSwitchComplete, this);
    this._switcher.addEvent(SimpleCall.FAILED, this.eventListenerSwitchFailed, this);
  }

  override create(): void {
    this.createMainScreen();
    // The handler reads `_screen` at each resize, so it follows the current screen without a new
    // subscription.
    this._whileCreated.on(this.container, { [SimpleCall.RESIZE]: () => this.drawScreenLayout(this._screen) });
    this.setWaiting(WaitingType.WAITING_TYPE_PAGE_SWITCHING, false, true, `Create screen page '${this.id}'`);
    super.create();
  }

  override start(): void {
    // Restores the listeners and dialogs that `stop` took from the current screen, which stayed on
    // the stack.
    if (this._screen) this.activateScreen(this._screen);
    super.start();
  }

  override stop(): void {
    if (this._screen) this.stopScreen(this._screen);
    super.stop();
  }

  override pause(): void {
    super.pause();
    // Only screens in the container are running: usually one, or two during a switch. The rest of
    // the stack is already stopped.
    for (const screen of this._screens) if (screen.parent) screen.pause();
  }

  override resume(): void {
    super.resume();
    for (const screen of this._screens) if (screen.parent) screen.resume();
  }

  override close(clearState = false): void {
    // A swap or a step back may have removed this screen from the stack, so that only the switcher still
    // knows it.
    const leaving = this._switcher.stop()?.from;
    if (leaving && !this._screens.includes(leaving)) this.removeScreen(leaving, clearState);
    // Each screen is popped before its removal, so `removeScreen` finds it off the stack and pools
    // it, or destroys it if `clearState` is true.
    for (let screen; (screen = this._screens.pop());) this.removeScreen(screen, clearState);
    this._screen = null;
    this.drawClickable();
    const { buttonBack } = this;
    if (buttonBack) {
      // A fade still in progress would overwrite the alpha set below.
      gsap.killTweensOf(buttonBack);
      buttonBack.alpha = 0;
    }
    super.close(clearState);
  }

  override destructor(): void {
    if (this.destroyed) return;
    super.destructor();
    this._switcher.destructor();
    // Pooled screens were taken out of their container, so they need to be destroyed separately.
    this.destroyPool();
  }

  override drawLayout(): void {
    super.drawLayout();
    for (const screen of this._screens) if (screen.parent) this.drawScreenLayout(screen);
  }

  override invalidateComplexLabel(): void {
    super.invalidateComplexLabel();
    // Pooled screens are not reached here. `createScreen` does the same for them when they are
    // used again.
    for (const screen of this._screens) screen.invalidateComplexLabel();
  }

  protected destroyPool(): void {
    for (const screen of this._pool.splice(0)) screen.destructor();
  }

  /**
   * Empty because a settled stage is not enough for this page: the switch listeners complete the
   * creation once a first screen is ready.
   */
  protected override initializeComplete(): void {}

  protected override eventListenerAction(type: string, target: unknown, data: ActionData): void {
    super.eventListenerAction(type, target, data);
    if (data.action === PokerActions.BACK) this.back();
  }

  protected eventListenerSwitchComplete(
    _type: string,
    _target: unknown,
    { from, to }: SwitchResult<Screen>,
  ): void {
    QVLog.info(`[application] Switch to screen success '${to.id}'`, this);
    // Removal can set `_screen` to null, so it comes before the activation of the new screen.
    // `back` also calls this listener directly when no slide is needed.
    if (from) this.removeScreen(from);
    this.activateScreen(to);
    this.callEvent(SimpleCall.CHANGE);
    this.drawClickable();
    this.completeCreation();
  }

  private eventListenerSwitchInit(_type: string, _target: unknown, to: Screen): void {
    QVLog.info(`[application] Init switch screen '${to.id}'`, this);
    // The size is set before the slide, which takes its starting offset from the target's width.
    this.drawScreenLayout(to);
    this.drawClickable();
    for (const id of WaitingType.CANCEL_LOCAL_WAITING_ON_SWITCH)
      this.setWaiting(id, false, true, 'Cancel on switch');
  }

  private eventListenerSwitchStart(_type: string, _target: unknown, to: Screen): void {
    QVLog.info(`[application] Start switching to screen '${to.id}'`, this);
    this.setWaiting(WaitingType.WAITING_TYPE_SCREEN_SWITCHING, false, true, 'Switch start');
    const { buttonBack } = this;
    // The stack already has its new size here, so the button fades in for a second screen and out
    // on the return to the first. A newer fade replaces an older one.
    if (buttonBack)
      gsap.to(buttonBack, { ...BACK_BUTTON_FADE, alpha: this.size > 1 ? 1 : 0, overwrite: true });
  }

  private eventListenerSwitchFailed(
    _type: string,
    _target: unknown,
    { from, to, message }: SwitchResult<Screen>,
  ): void {
    QVLog.info(`[application] Switch to screen '${to.id}' from '${from?.id}' failed`, this);
    // If going back from C to B fails with the stack at [A, B], C is pushed again and B is then
    // destroyed, which leaves [A, C].
    if (from) {
      if (!from.parent) {
        this.container.addChild(from);
        from.start();
      }
      this.activateScreen(from);
      // A swap or a step back had removed the screen from the stack. The switch failed, so put it back.
      if (!this._screens.includes(from)) this._screens.push(from);
    }
    // Keep the first screen: it may work the next time, and the player must be able to go back to it.
    this.removeScreen(to, to !== this._screens[0]);
    this.setWaiting(WaitingType.WAITING_TYPE_ALL, false, false, 'Switch failed');
    this.drawClickable();
    this.callEvent(SimpleCall.CHANGE);
    // With a previous screen to show, the creation can still complete. Without one, the page
    // itself fails, unless it was created earlier.
    if (from) this.completeCreation();
    else if (!this._created) this.initializeFailed(message);
  }

  private get container(): InteractiveContainer {
    return this.element('screens', InteractiveContainer) ?? this;
  }

  private get buttonBack(): InteractiveContainer | undefined {
    return this.element('buttonBack', InteractiveContainer);
  }

  private push(id: string, params: ViewParams | undefined, swap: boolean): void {
    // Throws for an unknown id before the running switch or the stack is touched. The result is
    // not needed here.
    classOf(id);
    // Must run before `_screen` is read, because an interruption decides which screen is current.
    // If A was sliding to a created B, the new switch starts from B.
    this.stopSwitching();
    const from = this._screen;
    if (from) this.stopScreen(from, swap);
    const to = this.createScreen(id, params, swap ? 'Swap screen' : 'Add active screen');
    this.container.addChild(to);
    this._switcher.switchPage(from, to, SwitchPageType.FRONT);
  }

  private createScreen(id: string, params: ViewParams | undefined, what: string): Screen {
    const type = classOf(id);
    // A pooled screen may still have its position from the last slide: one of width 400 that left
    // forwards ends at x = -400. It is therefore placed at 0 again below.
    const pooled = this._pool.find(screen => screen instanceof type);
    this._pool = this._pool.filter(screen => screen !== pooled);
    pooled?.invalidateComplexLabel();
    const screen = pooled ?? new type(this);
    screen.theme = this._theme;
    screen.x = 0;
    this.drawScreenLayout(screen);
    Object.assign(screen, params);
    const state = `'${screen.id} / ${this.size}'${this.switching ? ' [switching..]' : ''}`;
    QVLog.info(`[application] ${what} ${state}${describeParams(params)}`, this);
    this._screens.push(screen);
    return screen;
  }

  private stopSwitching(): void {
    const result = this._switcher.stop();
    if (!result) return;
    const dropped = result.created ? result.from : result.to;
    if (dropped) this.removeScreen(dropped);
    // Set after the removal, which clears `_screen` if the dropped screen was the current one.
    this._screen = result.created ? result.to : result.from;
  }

  private activateScreen(screen: Screen, resume = true): void {
    screen.addEvent(SimpleCall.SWITCH, this.eventListenerScreenSwitch, this);
    screen.addEvent(SimpleCall.ACTION, this.eventListenerAction, this);
    this._screen = screen;
    screen.layDialogs(this.interaction);
    if (resume) screen.resume();
    this.drawScreenLayout(screen);
  }

  /**
   * Only pauses the screen and detaches it from the page's events and dialogs. It stays in the
   * container so that it can slide out, and `removeScreen` stops it afterwards.
   */
  private stopScreen(screen: Screen, remove = false): void {
    if (screen.parent) screen.pause();
    screen.layDialogs(screen);
    this.forget(screen, remove);
  }

  private forget(screen: Screen, remove: boolean): void {
    screen.removeEvent(SimpleCall.SWITCH, this.eventListenerScreenSwitch, this);
    screen.removeEvent(SimpleCall.ACTION, this.eventListenerAction, this);
    // Builds a new array, so a loop over the old one does not skip entries.
    if (remove) this._screens = this._screens.filter(other => other !== screen);
  }

  /** Stops a screen that is still on the stack. Any other screen also goes to the pool. */
  private removeScreen(screen: Screen, destroy = false): void {
    if (screen === this._screen) this._screen = null;
    this.forget(screen, destroy);
    screen.parent?.removeChild(screen);
    if (destroy) return screen.destructor();
    // A step back during an unfinished switch can remove the same screen twice. This keeps it from
    // being stopped and pooled again.
    if (this._pool.includes(screen)) return;
    const pooled = !this._screens.includes(screen);
    // Tells the screen whether it goes to the pool. A screen that was never built, such as an
    // unvisited one from `addEmpty`, is not stopped.
    if (screen.configured) screen.stop(pooled);
    if (pooled) this._pool.push(screen);
  }

  private eventListenerScreenSwitch(_type: string, _target: unknown, request: SwitchRequest): void {
    this.requestSwitch(request);
  }

  private drawScreenLayout(screen: Screen | null): void {
    const { container } = this;
    // Both dimensions come from the same object: a container of 0 by 600 is ignored entirely, and
    // the page's size is used.
    const { width, height } = container.width > 0 && container.height > 0 ? container : this;
    screen?.setSize(width, height);
  }

  private drawClickable(): void {
    // Blocks clicks on the page while a switch runs, so this must be called again after each
    // switch ends.
    this.clickable = !this.switching;
    // The button is invisible on the first screen, which may have another control at this position.
    if (this.buttonBack) this.buttonBack.clickable = this.size > 1;
  }
}

function classOf(id: string) {
  const type = ScreensMap.classes[id];
  if (type) return type;
  throw new Error(
    'Using strings to navigate screens is not forget to add the required screen to the screenshot map..',
  );
}
