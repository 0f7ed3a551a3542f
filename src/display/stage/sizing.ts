import { MathQV } from '../../core/utils/MathQV';
import { StringUtils } from '../../core/utils/StringUtils';
import { DeviceOrientation } from './DeviceOrientation';
import { isIOSShell, type Platform } from './Platform';
import { ResolutionCall } from './ResolutionCall';

/** In passes. There is one pass in each frame. */
const LONGEST_MOMENT = 60;

export type ScaleType = 'none' | 'constrain' | 'box';

/**
 * State of the size calculation between its passes. Sizes are in page pixels, unless a comment says
 * otherwise.
 */
export interface SizingState {
  scaleType: ScaleType;
  defaultWidth: number;
  defaultHeight: number;
  defaultRatio: number;
  maxRatio: number;
  wide: boolean;
  rootMinWidth: number;
  rootMinHeight: number;
  minWidth: number;
  minHeight: number;
  /** The size of the window after rounding and minimum sizes. */
  coreWidth: number;
  coreHeight: number;
  /** The logical size of the stage. */
  sceneWidth: number;
  sceneHeight: number;
  /** The size of the window for which the scene was last calculated. */
  fittedWidth: number;
  fittedHeight: number;
  /** The used area, in stage units. */
  currentWidth: number;
  currentHeight: number;
  currentScale: number;
  orientation: DeviceOrientation;
  realOrientation: string | undefined;
  /** True if the next frame must calculate everything again. */
  invalidate: boolean;
  locked: boolean;
  /** Remaining frames. */
  resizing: number;
  fixWindowSize: number;
  waitingForSafariResize: number;
  waitingForAndroidResize: number;
  waitingForScrollFix: number;
  /** True if the window size doesn't match the device, so that the next frame must check again. */
  waitingOrientationResolve: boolean;
  /** The number of passes since then. */
  unsettled: number;
  /** The accepted aspect ratio for each orientation, for installed apps on iOS. */
  aspectTemplate: Partial<Record<DeviceOrientation, number>>;
  /** True if an input of the page has the on-screen keyboard. */
  focused: boolean;
  iOSFullScreenAvailable: boolean;
}

export const newSizingState = (): SizingState => ({
  scaleType: 'none',
  defaultWidth: 800,
  defaultHeight: 600,
  defaultRatio: 1.3333,
  maxRatio: 2,
  wide: false,
  rootMinWidth: 0,
  rootMinHeight: 0,
  minWidth: 0,
  minHeight: 0,
  coreWidth: 0,
  coreHeight: 0,
  sceneWidth: 0,
  sceneHeight: 0,
  fittedWidth: 0,
  fittedHeight: 0,
  currentWidth: 0,
  currentHeight: 0,
  currentScale: 0,
  orientation: DeviceOrientation.NONE,
  realOrientation: undefined,
  invalidate: true,
  locked: false,
  resizing: -1,
  fixWindowSize: -1,
  waitingForSafariResize: -1,
  waitingForAndroidResize: -1,
  waitingForScrollFix: -1,
  waitingOrientationResolve: false,
  unsettled: 0,
  aspectTemplate: {},
  focused: false,
  iOSFullScreenAvailable: false,
});

/** Actions that a pass calls. */
export interface SizingActions {
  log(text: string): void;
  callEvent(type: ResolutionCall, data?: unknown): void;
  /** Adapts the mask of the imitated full-screen mode to the width of the page. */
  fitFullScreenMask(width: number): void;
  forgetFocusedInput(): void;
  watchViewportScroll(on: boolean): void;
  liftAboveKeyboard(): void;
  resetStageY(): void;
  trackOrientation(changed: boolean): void;
  fixScrollPosition(): void;
  resizeStop(): void;
  align(): void;
  drawIOSFullScreen(): void;
}

/** Returns the step for rounding up the window size, so that the canvas has whole device pixels. */
export function resizeStep(pixelRatio: number): number {
  const ratio = Math.round(pixelRatio * 10_000);
  for (let step = 1; step <= 10; step++) if ((step * ratio) % 10_000 === 0) return step;
  return 1;
}

export const minWidth = (state: SizingState, platform: Platform) =>
  Math.min(
    state.rootMinWidth,
    platform.availWidth - Math.min(100, platform.outerWidth - platform.innerWidth),
  );

export const minHeight = (state: SizingState, platform: Platform) =>
  Math.min(state.rootMinHeight, platform.availHeight - (platform.outerHeight - platform.innerHeight));

/** Returns the reason for a pass in the next frame. Empty if none is needed. */
export function reasonToSize(state: SizingState): string {
  if (state.invalidate) return 'invalidate';
  if (state.waitingForSafariResize >= 0) return 'waiting for safari resize';
  if (state.waitingForAndroidResize > 0) return 'waiting for android resize';
  return state.waitingOrientationResolve ? 'waiting orientation resolve' : '';
}

/**
 * Calculates the size of the scene. The scale is the smaller factor of the design size. The scene gets larger
 * in the other direction.
 */
export function sceneSize(state: SizingState): [width: number, height: number] {
  const { coreWidth, coreHeight, defaultWidth, defaultHeight } = state;
  if (state.scaleType !== 'box') return [coreWidth, coreHeight];
  const portrait = state.orientation === DeviceOrientation.PORTRAIT;
  const boxWidth = portrait ? defaultHeight : defaultWidth;
  const boxHeight = portrait ? defaultWidth : defaultHeight;
  const horizontal = coreWidth / boxWidth;
  const vertical = coreHeight / boxHeight;
  return vertical < horizontal ? [coreWidth / vertical, boxHeight] : [boxWidth, coreHeight / horizontal];
}

/** Returns the part of the scene that the client uses, in whole stage units. */
export function areaInUse(
  state: SizingState,
  width: number,
  height: number,
): [width: number, height: number] {
  if (state.scaleType !== 'constrain') return [Math.round(width), Math.round(height)];
  if (state.wide) {
    const ratio = MathQV.round(width / height, 4);
    return [
      Math.round(ratio > state.maxRatio ? height * state.maxRatio : width),
      Math.round(ratio < state.defaultRatio ? width / state.defaultRatio : height),
    ];
  }
  const scale = Math.min(width / state.defaultWidth, height / state.defaultHeight);
  return [Math.round(state.defaultWidth * scale), Math.round(state.defaultHeight * scale)];
}

/**
 * Calculates all sizes from the values of the platform, and decides whether they are final. Only changes the
 * state and calls the actions. Tests can therefore simulate the recorded values of a device.
 */
export function sizingPass(state: SizingState, platform: Platform, act: SizingActions): void {
  const step = resizeStep(platform.pixelRatio);
  const invalidated = state.invalidate;
  state.invalidate = state.waitingOrientationResolve = false;
  if (state.waitingForSafariResize < 0) act.fitFullScreenMask(platform.clientWidth);

  const { sceneWidth, sceneHeight } = state;
  const client = platform.ios && platform.chrome;
  const toStep = (size: number) => Math.ceil(size / step) * step;
  state.minWidth = minWidth(state, platform);
  state.minHeight = minHeight(state, platform);
  state.coreWidth = Math.max(state.minWidth, toStep(client ? platform.clientWidth : platform.innerWidth));
  state.coreHeight = Math.max(state.minHeight, toStep(client ? platform.clientHeight : platform.innerHeight));
  if (!platform.mobile) state.fixWindowSize = 15;

  const { realOrientation } = platform;
  const landscape = realOrientation.startsWith('landscape');
  if (realOrientation !== state.realOrientation) {
    state.realOrientation = realOrientation;
    act.log(`[window] Real orientation changed '${realOrientation}' ${platform.angles}`);
    act.forgetFocusedInput();
    state.waitingForAndroidResize = 0;
    if (state.iOSFullScreenAvailable && !platform.container && landscape) state.waitingForSafariResize = 20;
    act.callEvent(ResolutionCall.REAL_ORIENTATION, realOrientation);
  }

  const { coreWidth, coreHeight } = state;
  const viewAspect = Math.max(coreWidth, coreHeight) / Math.min(coreWidth, coreHeight);

  if (state.waitingForAndroidResize > 0) {
    act.log('[window] Resize locked awaiting for android resize!');
    act.resetStageY();
    return;
  }
  if (platform.ios && !platform.container && state.focused) {
    act.log('[window] Resize locked safari on focused input!');
    return;
  }
  if (platform.handheld && !platform.safari) {
    const viewport = !platform.container && platform.visualViewport;
    if (viewport) act.watchViewportScroll(state.focused);
    if (state.focused) {
      act.liftAboveKeyboard();
      return;
    }
    act.resetStageY();
  }
  if (platform.android && !platform.debugLaunch) {
    const { deviceRatio } = platform;
    const odd = landscape ? viewAspect > 1.4 * deviceRatio : viewAspect < 0.7 * deviceRatio;
    const fitted = state.fittedWidth === coreWidth && state.fittedHeight === coreHeight;
    if (odd && !fitted && (platform.framed || isPassing(state))) {
      if (state.unsettled === 1)
        act.log(`[window] Resize locked by viewAspect ${viewAspect} [${deviceRatio}]`);
      return;
    }
  }

  const previous = state.orientation;
  if (platform.mobile) {
    state.orientation = coreHeight > coreWidth ? DeviceOrientation.PORTRAIT : DeviceOrientation.LANDSCAPE;
    act.trackOrientation(state.orientation !== previous);
  }
  const turned = state.orientation !== previous;

  if (platform.container && platform.ios) {
    const expected = landscape ? DeviceOrientation.LANDSCAPE : DeviceOrientation.PORTRAIT;
    const conflict =
      state.orientation !== DeviceOrientation.NONE &&
      state.orientation !== expected &&
      state.currentWidth > 0 &&
      state.currentHeight > 0;
    if (conflict && isPassing(state)) {
      if (state.unsettled === 1) {
        act.log(
          `Window resize locked by orientation conflict: ${state.orientation} ${realOrientation} ` +
            `${platform.angles} ${coreWidth}x${coreHeight}`,
        );
      }
      state.orientation = previous;
      return;
    }
  }
  if (isIOSShell(platform) && !aspectSettled(state, platform, landscape, viewAspect, act)) {
    state.orientation = previous;
    return;
  }

  state.unsettled = 0;
  [state.sceneWidth, state.sceneHeight] = sceneSize(state);
  const resized =
    state.sceneWidth !== sceneWidth ||
    state.sceneHeight !== sceneHeight ||
    // If the page is zoomed, the scene stays the same, but the size of the canvases changes.
    state.fittedWidth !== coreWidth ||
    state.fittedHeight !== coreHeight;
  state.fittedWidth = coreWidth;
  state.fittedHeight = coreHeight;
  if (resized || turned || invalidated) {
    act.fixScrollPosition();
    if (turned) act.callEvent(ResolutionCall.ORIENTATION, state.orientation);
    if (platform.mobile || invalidated) {
      act.resizeStop();
    } else {
      const started = state.resizing < 0;
      const sizes = `native: ${coreWidth}x${coreHeight}\nscene: ${state.sceneWidth}x${state.sceneHeight}`;
      act.log(StringUtils.blockComments(`[window] ${started ? 'Resize start' : 'Resizing'}`, sizes));
      if (started) act.callEvent(ResolutionCall.RESIZE_START);
      state.resizing = 3;
      act.callEvent(ResolutionCall.RESIZING);
      act.align();
    }
    act.callEvent(ResolutionCall.STAGE_RESIZE);
  }
  if (state.iOSFullScreenAvailable) act.drawIOSFullScreen();
}

/** Keyboards and rotations cause wrong sizes for a moment. If such a size stays, it is a split screen. */
function isPassing(state: SizingState): boolean {
  return (state.waitingOrientationResolve = ++state.unsettled < LONGEST_MOMENT);
}

/** During a rotation, iOS reports sizes of both orientations. Only accepts a known aspect ratio. */
function aspectSettled(
  state: SizingState,
  platform: Platform,
  landscape: boolean,
  viewAspect: number,
  act: SizingActions,
): boolean {
  const { orientation, aspectTemplate } = state;
  const waiting = state.waitingForSafariResize >= 0;
  const bars = platform.outerHeight - platform.innerHeight;
  const screenAspect =
    (platform.screenHeight - (landscape ? 0 : bars)) / (platform.screenWidth - (landscape ? bars : 0));
  if (
    aspectTemplate[orientation] === undefined &&
    !waiting &&
    !state.focused &&
    viewAspect > 0.9 * screenAspect &&
    viewAspect < 1.1 * screenAspect
  ) {
    aspectTemplate[orientation] = viewAspect;
  }
  const template = aspectTemplate[orientation];
  if (!waiting) return true;
  act.fixScrollPosition();
  if (template === undefined) {
    act.log(
      '[window] Resize locked by wait to set template aspect! ' +
        `[${screenAspect}, ${viewAspect}, ${landscape}, ${bars}]`,
    );
    return false;
  }
  if (!state.focused && viewAspect !== template) {
    act.log(`[window] Resize locked by iOS device aspect ${viewAspect} [${template}]`);
    return false;
  }
  return true;
}
