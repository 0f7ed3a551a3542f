/*
 * Holds the stage, turns changes of the window, orientation and pixel ratio into sizes, and draws
 * the frames. `_state` is shared with the keyboard, the full-screen mode and the sizing pass, so
 * they work with the same sizes and countdowns. Page events and setters start `windowResize` or
 * leave a mark in `_state`; `render` runs the countdowns and ends a resize with
 * `eventListenerResizeStop`. The sizing pass calls back through `_actions`. `attach` must come
 * before anything that needs the stage; `construct` calls it and then connects the page listeners
 * and the ticker.
 */
import { AnalyticsManager } from '../../core/analytics/AnalyticsManager';
import { AppInfo } from '../../core/environment/AppInfo';
import { Direction } from '../../core/geometry/Direction';
import { Measure } from '../../core/geometry/Measure';
import type { Pixel } from '../../core/geometry/Pixel';
import { QVLog } from '../../core/log/QVLog';
import { QVTicker } from '../../core/time/QVTicker';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import { MathQV } from '../../core/utils/MathQV';
import { StringUtils } from '../../core/utils/StringUtils';
import { BackList } from '../input/BackList';
import { FocusList } from '../input/FocusList';
import { Hotkeys, type HotkeyData } from '../input/Hotkeys';
import { KeyboardCall } from '../input/KeyboardCall';
import { SoftKeyboard, type KeyboardInput } from '../input/SoftKeyboard';
import { alignStage } from './alignStage';
import type { CanvasStage } from './CanvasStage';
import { DeviceOrientation } from './DeviceOrientation';
import { FullScreen } from './FullScreen';
import { IdlePace, type PacedClip, type PacedTween } from './IdlePace';
import { boundedLength, parseLength } from './lengths';
import { isIOSShell } from './Platform';
import { readPlatform } from './readPlatform';
import { ResolutionCall } from './ResolutionCall';
import {
  areaInUse,
  minHeight,
  minWidth,
  newSizingState,
  reasonToSize,
  sizingPass,
  type ScaleType,
  type SizingActions,
  type SizingState,
} from './sizing';
import { StageLayerMobile } from './StageLayerMobile';
import { WakeLock } from './WakeLock';
import type { WebPageController } from './WebPageController';

/**
 * Reads `Resolution` only when it is called, so it can stand above the class.
 */
const info = (text: string) => QVLog.info(text, Resolution);

/**
 * Gives access to the stage and controls its size. Calculates the size of the scene from the window, tracks
 * the orientation, converts style lengths, and draws the stage once in each frame.
 */
export class Resolution {
  static readonly SCALE_TYPE_NONE = 'none';
  static readonly SCALE_TYPE_CONSTRAIN = 'constrain';
  static readonly SCALE_TYPE_BOX = 'box';
  /** The size of one "hl". */
  static readonly hairline = 1;

  /** The alignment of the used area in the window, for the scale type "constrain". */
  static vertical: string = Direction.CENTER;
  static horizontal: string = Direction.CENTER;

  /** The view that shows tooltips. Components show none if it is missing. */
  static toolTip: unknown = null;

  /**
   * Handed by reference to the keyboard and the full-screen mode. It must be changed in place,
   * because a new object would cut them off.
   */
  private static readonly _state: SizingState = newSizingState();
  private static _stage: CanvasStage | undefined;
  private static _web: WebPageController | undefined;
  private static _back: BackList | undefined;
  private static _focus: FocusList | undefined;
  /**
   * The getter returns this very object, and `eventListenerResizeStop` changes it in place. A
   * caller that keeps the reference sees the new size after each resize.
   */
  private static readonly _workingArea = { x: 0, y: 0, width: 0, height: 0 };
  private static _dpiPx = 1;
  /** The pixel ratio of the page. Changes when the page is zoomed or moved to another screen. */
  private static _pixelRatio = 0;
  private static readonly _idlePace = new IdlePace();

  private static _keyboard: SoftKeyboard | undefined;
  private static _fullScreen: FullScreen | undefined;
  /**
   * Created by the first `trackOrientation`. Until then, its absence means that no orientation has
   * been reported.
   */
  private static _orientationTracker: UpdateTimer | undefined;
  private static _wakeLock: WakeLock | undefined;

  /** Starts the service. Must be called once, after the scale type and the design size are set. */
  static construct(stage: CanvasStage, web?: WebPageController): void {
    // Must come first, since `updatePixelRatio` needs the stage and `windowResize` does nothing
    // without one.
    Resolution.attach(stage, web);
    Resolution._dpiPx = AppInfo.device.dpiPx;
    window.addEventListener('resize', Resolution.eventListenerWindowResize);
    // Some browsers have no `screen.orientation`, hence the partial type and the older event as a
    // substitute.
    const { orientation } = window.screen as Partial<Screen>;
    if (orientation) {
      orientation.addEventListener('change', Resolution.eventListenerOrientation);
    } else {
      info('[window] Screen orientation is not supported!');
      // Don't use "deviceorientation", because it is raised with each small movement of the device.
      window.addEventListener('orientationchange', Resolution.eventListenerOrientation);
    }
    // Fills `_pixelRatio`, which starts at 0. Otherwise the first frame would take the ratio as
    // changed.
    Resolution.updatePixelRatio();
    Resolution._wakeLock = new WakeLock();
    Resolution.wakeLockRequest();
    Resolution.windowResize('construct');
    // From here on the ticker drives `render`, so the countdowns that `render` lowers are measured
    // in frames.
    QVTicker.instance.addEvent('frame', Resolution.render, Resolution);
    // On handheld devices, `setupAndroid` adds this listener instead.
    if (!AppInfo.handheld) Resolution._fullScreen?.follow();
    // Check for Apple devices, not for Safari. Installed apps and other browsers on an iPhone use the same
    // engine under another name.
    if (AppInfo.group('apple')) {
      // Passive, because the listener never cancels the touch, so the browser needn't hold back
      // scrolling for it.
      document.addEventListener('touchstart', Resolution.eventListenerTouchStart, { passive: true });
    }
    document.addEventListener('visibilitychange', Resolution.handleVisibilityChange);
    Hotkeys.status.addEvent(KeyboardCall.HOTKEY, Resolution.eventListenerHotkeys, Resolution);
  }

  /** Sets the stage without listening to the page. This is enough for code that only needs the stage. */
  static attach(stage: CanvasStage, web?: WebPageController): void {
    Resolution._stage = stage;
    Resolution._web = web;
    // Each call creates new helpers but keeps `_state`, so a scale type or design size set earlier
    // still applies.
    Resolution._back = new BackList();
    Resolution._focus = new FocusList(stage);
    Resolution._keyboard = new SoftKeyboard(stage, Resolution._state);
    Resolution._fullScreen = new FullScreen(stage, Resolution._state);
  }

  // Configuration: each change makes the next frame calculate all sizes again.

  static get scaleType(): ScaleType {
    return Resolution._state.scaleType;
  }

  static set scaleType(value: ScaleType) {
    Resolution._state.scaleType = value;
    Resolution._state.invalidate = true;
  }

  static get defaultWidth(): number {
    return Resolution._state.defaultWidth;
  }

  static set defaultWidth(value: number) {
    // Both setters pass through `setDefaultSize`, because the ratio depends on width and height
    // together.
    Resolution.setDefaultSize(value, Resolution._state.defaultHeight);
  }

  static get defaultHeight(): number {
    return Resolution._state.defaultHeight;
  }

  static set defaultHeight(value: number) {
    Resolution.setDefaultSize(Resolution._state.defaultWidth, value);
  }

  static get wide(): boolean {
    return Resolution._state.wide;
  }

  static set wide(value: boolean) {
    Resolution._state.wide = value;
    Resolution._state.invalidate = true;
  }

  static get minWidth(): number {
    return Resolution._state.minWidth;
  }

  /**
   * Stores the value as the root minimum. The getter returns the minimum that `validateMinWidth`
   * derives from it and the platform, so the value read back can differ from the one set.
   */
  static set minWidth(value: number) {
    Resolution._state.rootMinWidth = value;
    Resolution._state.invalidate = true;
    Resolution.validateMinWidth();
  }

  static get minHeight(): number {
    return Resolution._state.minHeight;
  }

  /**
   * Keeps the root value and the derived minimum apart, like the setter of `minWidth`.
   */
  static set minHeight(value: number) {
    Resolution._state.rootMinHeight = value;
    Resolution._state.invalidate = true;
    Resolution.validateMinHeight();
  }

  static validateMinWidth(): void {
    Resolution._state.minWidth = minWidth(Resolution._state, readPlatform());
  }

  static validateMinHeight(): void {
    Resolution._state.minHeight = minHeight(Resolution._state, readPlatform());
  }

  // Values for the views

  static get stage(): CanvasStage {
    // Undefined before `attach`, in spite of the type. Code that may run that early needs optional
    // access, as in the destructor of `Frame`.
    return Resolution._stage as CanvasStage;
  }

  static get web(): WebPageController | undefined {
    return Resolution._web;
  }

  static get back(): BackList {
    return Resolution._back as BackList;
  }

  static get focus(): FocusList {
    return Resolution._focus as FocusList;
  }

  /** Size of the used area, in stage units. */
  static get width(): number {
    return Resolution._state.currentWidth;
  }

  static get height(): number {
    return Resolution._state.currentHeight;
  }

  /**
   * Width of the whole stage, while `width` covers only the area in use. It is 0 as long as there
   * is no stage.
   */
  static get realWidth(): number {
    return Resolution._stage?.stageWidth ?? 0;
  }

  static get realHeight(): number {
    return Resolution._stage?.stageHeight ?? 0;
  }

  static get workingArea(): { readonly x: number; readonly y: number; width: number; height: number } {
    return Resolution._workingArea;
  }

  /** The scale of "sp" lengths. Always 1 unless the scale type is "constrain". */
  static get constrainScale(): number {
    // The smaller ratio wins, so that the design fits in both directions. A design of 1000x500 in
    // a used area of 800x450 gives min(0.8, 0.9) = 0.8.
    const { scaleType, currentWidth, currentHeight, defaultWidth, defaultHeight } = Resolution._state;
    return scaleType === Resolution.SCALE_TYPE_CONSTRAIN
      ? Math.min(currentWidth / defaultWidth, currentHeight / defaultHeight)
      : 1;
  }

  static get dpiPx(): number {
    return Resolution._dpiPx;
  }

  static getRealDPR(): number {
    // A Mac counts as 1 whatever the page reports. Elsewhere, a missing ratio or 0 becomes 1.
    return AppInfo.os('mac') ? 1 : window.devicePixelRatio || 1;
  }

  static get orientation(): DeviceOrientation {
    return Resolution._state.orientation;
  }

  static get realOrientation(): string | undefined {
    return Resolution._state.realOrientation;
  }

  static isPortrait(): boolean {
    return Resolution.orientation === DeviceOrientation.PORTRAIT;
  }

  static isLandscape(): boolean {
    return Resolution.orientation === DeviceOrientation.LANDSCAPE;
  }

  static get hidden(): boolean {
    return document.hidden;
  }

  static get isFullScreen(): boolean {
    return Resolution._fullScreen?.active ?? false;
  }

  static get locked(): boolean {
    return Resolution._state.locked;
  }

  /** Keeps the current size until `unlock` is called. */
  static lock(): void {
    Resolution._state.locked = true;
  }

  static unlock(): void {
    // Without a preceding `lock` there is nothing to catch up on, so no resize is started.
    if (!Resolution._state.locked) return;
    Resolution._state.locked = false;
    // Resize and orientation events were ignored during the lock, so the sizes have to be
    // calculated anew.
    Resolution._state.invalidate = true;
    Resolution.windowResize('unlock');
  }

  // Lengths

  static convertPixelValue(value: number, measure: string): number {
    if (measure === Measure.HAIR_LINE) return value * Resolution.hairline;
    if (measure === Measure.SCALABLE_PIXEL) return value * Resolution.constrainScale;
    return value;
  }

  static convAbs(pixel: Pixel | null | undefined): number {
    return boundedLength(pixel, Resolution.convertPixelValue);
  }

  /**
   * Rounds only the final result, so that fractions from the scale aren't lost earlier.
   */
  static conv(pixel: Pixel | null | undefined): number {
    return Math.round(Resolution.convAbs(pixel));
  }

  static convertStringValue(value: string): number {
    return parseLength(value, Resolution.convertPixelValue);
  }

  // Size

  static windowResize(reason: string): void {
    // Comes before the check of the lock, so an active web page follows the window even while the
    // stage keeps its size.
    if (Resolution._web?.active) Resolution._web.resize();
    if (Resolution._state.locked || !Resolution._stage) return;
    // Read once, so that the log and the whole pass see the same values.
    const platform = readPlatform();
    info(
      `[window] Window resize, ${reason} [inner ${platform.innerWidth}x${platform.innerHeight}, ` +
        `outer ${platform.outerWidth}x${platform.outerHeight}]`,
    );
    sizingPass(Resolution._state, platform, Resolution._actions);
  }

  /**
   * Puts the sizes of the last pass into effect: first the viewport, then the used area, the scale
   * and the alignment, and finally the events. It runs when the countdown in `render` reaches 0,
   * or directly when the sizing pass calls `resizeStop`.
   */
  static eventListenerResizeStop(): void {
    const state = Resolution._state;
    const stage = Resolution.stage;
    // -1 means that no resize is running. If it stayed at 0, `render` would come back here in each
    // frame.
    state.resizing = -1;
    // Has to precede the two calculations below, because they read the size of the stage.
    stage.setViewport(state.sceneWidth, state.sceneHeight, state.coreWidth, state.coreHeight);
    state.currentWidth = Resolution._workingArea.width = Resolution.calculateWidth();
    state.currentHeight = Resolution._workingArea.height = Resolution.calculateHeight();
    // Kept for the comparison at the end. The new scale can't be calculated earlier, since
    // `constrainScale` reads the current width and height set just above.
    const scale = state.currentScale;
    state.currentScale = Resolution.constrainScale;
    const sizes =
      `native: ${state.coreWidth}x${state.coreHeight}\n` +
      `scene: ${state.sceneWidth}x${state.sceneHeight}\n` +
      `resolution: ${state.currentWidth}x${state.currentHeight} [s=${state.currentScale}]\n` +
      `orientation: ${state.orientation} [${state.realOrientation}]`;
    info(StringUtils.blockComments('[window] Resize stop', sizes));
    Resolution.align();
    if (AppInfo.desktop && state.scaleType !== Resolution.SCALE_TYPE_CONSTRAIN) stage.requestRender();
    // Listeners are called last, when the sizes, the working area and the alignment agree with
    // each other. SCALE follows only if the scale differs from the one before.
    stage.callEvent(ResolutionCall.ALIGN);
    stage.callEvent(ResolutionCall.RESIZE_STOP);
    if (state.currentScale !== scale) stage.callEvent(ResolutionCall.SCALE);
  }

  static calculateWidth(): number {
    return areaInUse(Resolution._state, Resolution.realWidth, Resolution.realHeight)[0];
  }

  /**
   * `areaInUse` returns width and height as a pair. The height also depends on the real width, so
   * both are passed.
   */
  static calculateHeight(): number {
    return areaInUse(Resolution._state, Resolution.realWidth, Resolution.realHeight)[1];
  }

  static align(): void {
    const stage = Resolution._stage;
    // For the other scale types, the position of the stage is left alone.
    if (!stage || Resolution._state.scaleType !== Resolution.SCALE_TYPE_CONSTRAIN) return;
    alignStage(stage, Resolution, Resolution.horizontal, Resolution.vertical);
  }

  static updatePixelRatio(): void {
    const stage = Resolution.stage;
    // Keeps the raw value, because `render` compares it with the raw ratio of the window. The
    // stage may round its own value, for example 1.23456 to 1.2346, and a comparison with that
    // would repeat the update in each frame.
    Resolution._pixelRatio = window.devicePixelRatio;
    const ratio = stage.devicePixelRatio;
    stage.devicePixelRatio = window.devicePixelRatio || 1;
    Resolution._state.invalidate = true;
    Resolution.windowResize('update pixel ratio');
    if (stage.devicePixelRatio !== ratio) {
      info(`[window] PixelRatio updated from ${ratio} to ${stage.devicePixelRatio}`);
    }
  }

  static fixScrollPosition(): void {
    // In this state the player is expected to scroll the page to hide the browser's bars, and a
    // reset would undo that.
    if (Resolution._state.iOSFullScreenAvailable && !Resolution.isFullScreen) return;
    // A page that is already at the top would treat a single scroll to 0, 0 as no change. The step
    // to 1, 1 makes the second call a real movement.
    window.scrollTo(1, 1);
    window.scrollTo(0, 0);
  }

  // Drawing

  /** Called first in each frame. Updates the size if necessary, raises "render" and draws the stage. */
  static render(): void {
    const state = Resolution._state;
    // A countdown stops at 0 and becomes -1 once it is handled, so it takes effect once. With
    // `resizing` at 2, this frame leaves 1 and draws nothing; the next one reaches 0, ends the
    // resize and draws again.
    if (state.resizing > 0) state.resizing--;
    if (state.fixWindowSize > 0) state.fixWindowSize--;
    // Compared in each frame, so a new ratio is noticed even if no resize event comes with it.
    if (window.devicePixelRatio !== Resolution._pixelRatio) Resolution.updatePixelRatio();
    // Runs before the check for 0, so that a new size found in this frame can still restart the
    // countdown.
    if (!state.locked) Resolution.sizeWork();
    if (state.resizing === 0) Resolution.eventListenerResizeStop();
    if (state.fixWindowSize === 0) {
      // Reset before the event, so that a countdown started by a listener isn't overwritten.
      state.fixWindowSize = -1;
      Resolution.stage.callEvent(ResolutionCall.FIX_WINDOW_SIZE);
    }
    // A skipped frame doesn't raise "render" either, so the items of `RenderManager` wait for the
    // next drawn one. The idle counter doesn't advance during a resize, because the first
    // condition already decides.
    if (state.resizing > 0 || Resolution._idlePace.skips(Resolution.stage)) return;
    Resolution.stage.callEvent(ResolutionCall.RENDER);
    // On a hidden page, the listeners of "render" still run and only the drawing itself is saved.
    if (!Resolution.hidden) Resolution.stage.requestRender(Resolution.layerToRender());
  }

  /** While the tween or clip plays, an idle window keeps the normal frame rate. */
  static registerAnimation(animation: PacedTween | PacedClip): void {
    // With a single window no frame is skipped, so there is no need to remember animations.
    if (Resolution._stage?.multiWindowRender) Resolution._idlePace.register(animation);
  }

  /**
   * Normally only resets the idle counter, so that the next frame isn't skipped for being idle.
   * With `instantly`, a complete frame runs at once, which also lowers the countdowns.
   */
  static forceRender(instantly = false): void {
    Resolution._idlePace.wake();
    if (instantly) Resolution.render();
  }

  static setFPSWhenInactive(value: number): void {
    // A value of 10 draws each sixth frame, since 60 / 10 = 6. A wait that has already begun keeps
    // its old length.
    Resolution._idlePace.setFPS(value);
  }

  // On-screen keyboard

  static showKeyboard(input: KeyboardInput): void {
    Resolution._keyboard?.show(input);
    // Follows `show`, because the sizing pass reads the state that the keyboard shares.
    Resolution.windowResize('show keyboard');
  }

  static hideKeyboard(): void {
    // `sizeWork` calls this in each frame while the keyboard is closing. The result of `hide`
    // keeps those calls from starting a resize each time.
    if (Resolution._keyboard?.hide()) Resolution.windowResize('hide keyboard');
  }

  static fixStagePositionWithKeyboard(reason: string): void {
    Resolution._keyboard?.lift(reason);
  }

  // Full-screen mode

  static fullScreenAvailable(): boolean {
    // The URL parameter only counts in a debug launch, and not on the mobile platform.
    if (AppInfo.debugLaunch && !AppInfo.platform('mobile') && AppInfo.getUrlParams()['disableFullScreen']) {
      return false;
    }
    // After a refusal the browser still has the method, so the check below alone would keep
    // offering the mode.
    if (Resolution._fullScreen?.withdrawn) return false;
    return Boolean((document.documentElement as Partial<HTMLElement>).requestFullscreen);
  }

  static setupFullScreenAndroid(): void {
    Resolution._fullScreen?.setupAndroid();
  }

  static setupFullScreenIOS(value: boolean): void {
    Resolution._fullScreen?.setupIOS(value);
  }

  static async switchFullScreen(value: boolean): Promise<void> {
    // Also resolves if the browser refuses, because `FullScreen.switch` catches the error. Callers
    // learn the outcome from `isFullScreen` or the FULL_SCREEN event.
    await Resolution._fullScreen?.switch(value);
  }

  static drawIOSFullScreen(): void {
    Resolution._fullScreen?.drawIOS();
  }

  static wakeLockRequest(): void {
    void Resolution._wakeLock?.request();
  }

  static eventTrackOrientation(): void {
    if (AppInfo.platform('desktop')) return;
    const action = `Orientation ${Resolution.orientation}`;
    // The two services are checked independently, so the orientation goes to both, one or neither.
    if (AnalyticsManager.gaAvailable) {
      AnalyticsManager.trackEventGA(AnalyticsManager.GA_CATEGORY_SYSTEM, action, '');
    }
    if (AnalyticsManager.fbAvailable) {
      AnalyticsManager.trackEventFB(
        AnalyticsManager.FB_ACTION_ORIENTATION,
        AnalyticsManager.formatActionParams(action),
      );
    }
  }

  // Listeners for page events

  static readonly eventListenerWindowResize = (): void => {
    const state = Resolution._state;
    const platform = readPlatform();
    const androidContainer = platform.container3D && platform.android;
    // Comes before the check of the lock, so the device may rotate even while the stage keeps its
    // size.
    if (androidContainer) (window.screen as Partial<Screen>).orientation?.unlock();
    if (state.locked) {
      info(`[window] Event resize LOCKED ${platform.innerWidth}x${platform.innerHeight}`);
      return;
    }
    // At most one of the two counters is set. `sizeWork` lowers them with each pass it makes, and
    // only once an orientation is known is there a reason to start them.
    if (state.orientation !== DeviceOrientation.NONE) {
      if (isIOSShell(platform)) state.waitingForSafariResize = 10;
      else if (androidContainer) state.waitingForAndroidResize = 5;
    }
    Resolution.windowResize('window');
  };

  static readonly eventListenerOrientation = (): void => {
    if (Resolution._state.locked) {
      info(`[window] Event orientation LOCKED ${window.innerWidth}x${window.innerHeight}`);
      return;
    }
    // Lets `sizeWork` reset the scroll position in 10 frames, provided that the full-screen mode
    // is active or the device is an iPad.
    Resolution._state.waitingForScrollFix = 10;
    Resolution.windowResize('orientation');
  };

  /** The browser only allows sound to start during a touch. */
  static readonly eventListenerTouchStart = (): void => {
    Resolution.stage.callEvent(ResolutionCall.ACTIVATE_SOUND);
  };

  static readonly handleVisibilityChange = (): void => {
    const { hidden } = Resolution;
    // Browsers pause animation frames on a hidden page, so the ticker needs another clock to keep
    // running.
    QVTicker.instance.useRAF = !hidden;
    info(`[window] Window hidden state: ${hidden}`);
    // The browser releases a wake lock when the page is hidden, so it has to be requested again
    // afterwards.
    Resolution.wakeLockRequest();
    Resolution.stage.callEvent(ResolutionCall.VISIBILITY_CHANGE, hidden);
  };

  static eventListenerHotkeys(type: string, _target: unknown, data: HotkeyData): void {
    Resolution.focus.propagateEvent(type, data);
  }

  /**
   * Effects that the sizing pass may have on the stage and its helpers. The entries look these up
   * when they are called, so the object can exist before `attach`.
   */
  private static readonly _actions: SizingActions = {
    log: info,
    callEvent: (type, data) => Resolution.stage.callEvent(type, data),
    fitFullScreenMask: width => Resolution._fullScreen?.fitMask(width),
    forgetFocusedInput: () => Resolution._keyboard?.forget(),
    watchViewportScroll: on => Resolution._keyboard?.watchScroll(on),
    liftAboveKeyboard: () => Resolution.fixStagePositionWithKeyboard('window resize'),
    resetStageY: () => {
      // While the keyboard is closing, the stage keeps its offset.
      if (!Resolution._keyboard?.closing) Resolution.stage.y = 0;
    },
    trackOrientation: changed => Resolution.trackOrientation(changed),
    fixScrollPosition: () => Resolution.fixScrollPosition(),
    resizeStop: () => Resolution.eventListenerResizeStop(),
    align: () => Resolution.align(),
    drawIOSFullScreen: () => Resolution.drawIOSFullScreen(),
  };

  private static setDefaultSize(width: number, height: number): void {
    const state = Resolution._state;
    state.defaultWidth = width;
    state.defaultHeight = height;
    // Rounded to four digits: 1920 / 1080 becomes 1.7778.
    state.defaultRatio = MathQV.round(width / height, 4);
    state.invalidate = true;
  }

  private static sizeWork(): void {
    // Finishes the closing of the keyboard first, so that the pass below already sees the result.
    if (Resolution._keyboard?.closing) Resolution.hideKeyboard();
    const state = Resolution._state;
    // Remembers that the sizes were calculated in this frame, so that the orientation check at the
    // end doesn't start another pass.
    let passed = false;
    const reason = reasonToSize(state);
    if (reason) {
      // Both counters measure passes, not frames. They stand still while there is no reason to
      // size.
      state.waitingForSafariResize--;
      state.waitingForAndroidResize--;
      Resolution.windowResize(reason);
      // The request is fulfilled. If the mark stayed, the following frames would repeat the
      // calculation.
      state.invalidate = false;
      passed = true;
    }
    if (state.waitingForScrollFix > 0 && (Resolution.isFullScreen || AppInfo.group('iPad'))) {
      state.waitingForScrollFix--;
      Resolution.fixScrollPosition();
      // After the last reset, the sizes are calculated once more, because scrolling can change the
      // visible part of the page.
      if (state.waitingForScrollFix === 0) {
        Resolution.windowResize('waiting for scroll fix');
        passed = true;
      }
    }
    // On iOS the orientation is also compared in frames without a pass, so a rotation whose event
    // came too early or not at all still leads to a resize. The check pauses while an orientation
    // is still being resolved.
    if (passed || state.waitingOrientationResolve || !AppInfo.os('ios')) return;
    if (state.realOrientation !== AppInfo.getRealOrientation()) Resolution.windowResize('to fix orientation');
  }

  /** Returns the lowest layer to draw separately, or "all". Undefined if one pass draws everything. */
  private static layerToRender(): string | undefined {
    const web = Resolution._web;
    // The order matters. While the player still has to scroll the bars away, everything is drawn,
    // even if a web page is open. An open page that is just switching falls through to the last
    // line.
    if (Resolution._state.iOSFullScreenAvailable && !Resolution.isFullScreen) return 'all';
    if (web?.opened && !web.switching) return StageLayerMobile.WEB;
    return web?.active ? 'all' : undefined;
  }

  private static trackOrientation(changed: boolean): void {
    // The first call reports the orientation at once. Later changes only restart the timer, which
    // then calls the same report, so a quick series of rotations isn't reported turn by turn.
    if (!Resolution._orientationTracker) {
      Resolution._orientationTracker = new UpdateTimer(5000, 1, Resolution.eventTrackOrientation, Resolution);
      Resolution.eventTrackOrientation();
    }
    if (changed) Resolution._orientationTracker.reset();
  }
}
