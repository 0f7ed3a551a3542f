import { FederatedPointerEvent, Filter, Matrix, Ticker, type Container } from 'pixi.js';
import { AnalyticsManager } from '../../core/analytics/AnalyticsManager';
import { AppInfo } from '../../core/environment/AppInfo';
import { EventsController } from '../../core/events/EventsController';
import { Interfaces, type EventCallback, type Markers } from '../../core/events/Interfaces';
import { QVLog } from '../../core/log/QVLog';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import { MathQV } from '../../core/utils/MathQV';
import type { ClickData } from '../objects/ClickData';
import { childByName } from '../objects/childByName';
import { MouseCall } from '../objects/MouseCall';
import { MouseNativeCall } from '../objects/MouseNativeCall';
import { MouseSupport, NATIVE_EVENTS, type NativePointerEvent } from '../objects/MouseSupport';
import { BaseContainer } from '../renderer/base';
import { createRenderer, type StageRenderer } from '../renderer/createRenderer';
import type { QVContextSystem } from '../renderer/QVContextSystem';
import { rebuild } from '../renderer/rebuild';
import { FrameRelays } from './FrameRelays';
import { PerformanceStats } from './PerformanceStats';
import { ResolutionCall } from './ResolutionCall';
import type { DisplayListener } from '../objects/DisplayListener';
import { StageContainer } from './StageContainer';

/** Layer of the stage with its own canvas, renderer and root container. */
export interface StageLayer {
  readonly id: string;
  readonly container: StageContainer;
  /** Missing if the device can't draw. */
  readonly renderer?: StageRenderer;
  readonly index: number;
  /** -1 means transparent. */
  readonly background: number;
  readonly view?: HTMLCanvasElement;
}

type DisplayObject = Markers['IDisplayObject'];

const STAGE_EVENTS: Record<string, readonly string[]> = {
  ...NATIVE_EVENTS,
  [MouseCall.LEAVE]: [MouseNativeCall.POINTERLEAVE],
};

const transform = new Matrix();

/**
 * Root of everything that is drawn. Contains layers in a fixed order, each with its own canvas. Usually the
 * whole scene is drawn on the lowest canvas in one pass. The layers are only drawn separately while an
 * element of the page is between them.
 */
export class CanvasStage extends BaseContainer {
  static readonly ANALYTICS_FPS_INTERVAL = 3_600_000;

  readonly application: HTMLElement;
  private readonly _layers: StageLayer[] = [];
  private _controller: EventsController | undefined = new EventsController();
  private readonly _relays = new FrameRelays(this);
  private _devicePixelRatio: number;
  private _scaleX = 1;
  private _scaleY = 1;
  private _stageWidth = 0;
  private _stageHeight = 0;
  private _lastRenderSplitted = false;
  private _active = true;
  private _mouseActivity = false;
  private _focus: unknown = null;
  private _fullscreenAvailable = false;
  private _stats: PerformanceStats | undefined;
  private _clickData: ClickData | undefined;
  /** True if the application shows several windows. Idle windows are then drawn less often. */
  multiWindowRender = false;

  /**
   * Creates the stage with all its layers. If the device can't draw, `valid` is false and nothing is shown.
   */
  static async create(backgroundColor = 0, layers: readonly string[] = ['main']): Promise<CanvasStage> {
    const stage = new CanvasStage();
    await stage.createLayers(backgroundColor, layers.length ? layers : ['main']);
    return stage;
  }

  constructor() {
    super();
    this.label = 'stage';
    this.eventMode = 'static';
    this._devicePixelRatio = MathQV.round(window.devicePixelRatio || 1, 4);
    QVLog.info(`[window] DevicePixelRatio (rounded 4): ${this._devicePixelRatio}`, this);
    this.application = document.getElementById('application') ?? document.createElement('div');
    this.application.id = 'application';
    document.body.append(this.application);
    Filter.defaultOptions.resolution = this._devicePixelRatio;
  }

  override get name(): string {
    return this.label;
  }

  override set name(value: string) {
    this.label = value;
  }

  // Layers

  /** True if the stage can draw. */
  get valid(): boolean {
    return Boolean(this._layers[0]?.renderer);
  }

  /** The renderer of the lowest layer. */
  get renderer(): StageRenderer {
    return this._layers[0]?.renderer as StageRenderer;
  }

  /** Raises "refresh" when everything that only existed in the drawing context must be drawn again. */
  get context(): QVContextSystem {
    return this.renderer.contextEvents;
  }

  getLayer(layerId?: string): StageLayer {
    const layer = layerId ? this._layers.find(({ id }) => id === layerId) : this._layers[0];
    if (!layer) QVLog.error('[window] Request undefined stage layer..', this);
    return layer ?? this._layers[0]!;
  }

  getContainer(layerId?: string): StageContainer {
    return this.getLayer(layerId).container;
  }

  layerElements(layerId?: string): number {
    return this.getContainer(layerId).children.length;
  }

  get numElements(): number {
    return this.layerElements();
  }

  addElement(element: Container, layerId?: string): DisplayObject | null {
    return displayObject(this.getContainer(layerId).addChild(element));
  }

  addElementAt(element: Container, index: number, layerId?: string): DisplayObject | null {
    return displayObject(this.getContainer(layerId).addChildAt(element, index));
  }

  removeElement(element: Container, layerId?: string): DisplayObject | null {
    return displayObject(this.getContainer(layerId).removeChild(element));
  }

  removeElementAt(index: number, layerId?: string): DisplayObject | null {
    return displayObject(this.getContainer(layerId).removeChildAt(index));
  }

  removeElements(beginIndex?: number, endIndex?: number): void {
    this.getContainer().removeChildren(beginIndex, endIndex);
  }

  getElementAt(index: number, layerId?: string): DisplayObject | null {
    return displayObject(this.getContainer(layerId).getChildAt(index));
  }

  getElementByName(name: string, layerId?: string): DisplayObject | null {
    return displayObject(childByName(this.getContainer(layerId), name));
  }

  getElementIndex(element: Container, layerId?: string): number {
    return this.getContainer(layerId).getChildIndex(element);
  }

  setElementIndex(element: Container, index: number, layerId?: string): void {
    this.getContainer(layerId).setChildIndex(element, index);
  }

  containElement(element: Container, layerId?: string): boolean {
    const container = this.getContainer(layerId);
    return Interfaces.check(element, 'ICrossContent')
      ? element.containedIn(container)
      : element.parent === container;
  }

  getElementIndexInContainer(container: Container, layerId?: string): number {
    return container.children.indexOf(this.getContainer(layerId));
  }

  // Size

  get stageWidth(): number {
    return this._stageWidth;
  }

  get stageHeight(): number {
    return this._stageHeight;
  }

  /** The number of page pixels for each scene unit. */
  get scaleX(): number {
    return this._scaleX;
  }

  get scaleY(): number {
    return this._scaleY;
  }

  /** Sets the size of the scene in scene units, and the size of the canvases in page pixels. */
  setViewport(stageWidth: number, stageHeight: number, viewWidth: number, viewHeight: number): void {
    this._stageWidth = stageWidth;
    this._stageHeight = stageHeight;
    this._scaleX = MathQV.round(viewWidth / stageWidth, 3);
    this._scaleY = MathQV.round(viewHeight / stageHeight, 3);
    for (const { container, renderer, view } of this._layers) {
      container.scale.set(this._scaleX, this._scaleY);
      if (!renderer || !view) continue;
      view.style.width = `${viewWidth}px`;
      view.style.height = `${viewHeight}px`;
      view.style.imageRendering = 'high-quality';
      renderer.resize(viewWidth, viewHeight);
    }
  }

  /** Changes when the page is zoomed or moved to another screen. */
  get devicePixelRatio(): number {
    return this._devicePixelRatio;
  }

  set devicePixelRatio(value: number) {
    const ratio = MathQV.round(value, 4);
    if (ratio === this._devicePixelRatio) return;
    this._devicePixelRatio = Filter.defaultOptions.resolution = ratio;
    for (const { renderer } of this._layers) if (renderer) renderer.resolution = ratio;
    this.callEvent(ResolutionCall.DPI_CHANGED);
  }

  // Drawing

  /**
   * Draws immediately. Without an argument, draws everything in one pass. With a layer name, draws the layers
   * separately, from the top one down to this one. "all" draws all layers.
   */
  requestRender(layerId?: string): void {
    if (!this.valid) return;
    const split = Boolean(layerId);
    if (split !== this._lastRenderSplitted) this.changeRenderers();
    if (split) this.renderLayers(layerId!);
    else this.renderer.render({ container: this });
    for (const { container } of this._layers) container.splitRendered(split);
    this._lastRenderSplitted = split;
    this._stats?.update();
  }

  get showStats(): boolean {
    return Boolean(this._stats);
  }

  set showStats(value: boolean) {
    if (value === this.showStats) return;
    if (value) this._stats = this.addChild(new PerformanceStats());
    else this.removeStats();
  }

  getStageInfo(): string {
    const { name, type, context } = this.renderer;
    return `${name} ${context.webGLVersion}: render type ${type === 1 ? 'WEBGL' : `UNKNOWN[${type}]`}`;
  }

  // Activity

  /** True if the application is in use. */
  get active(): boolean {
    return this._active;
  }

  set active(value: boolean) {
    if (value === this._active) return;
    this._active = value;
    this.callEvent(ResolutionCall.ACTIVITY, value);
  }

  get animationEnabled(): boolean {
    return this._mouseActivity || this._active;
  }

  /** The editor that has the keyboard. */
  get focus(): unknown {
    return this._focus;
  }

  set focus(value: unknown) {
    this._focus = value;
  }

  get fullscreenAvailable(): boolean {
    return this._fullscreenAvailable;
  }

  /**
   * If true, pointer events keep their default action, because the full-screen mode needs a real click on the
   * page.
   */
  set fullscreenAvailable(value: boolean) {
    this._fullscreenAvailable = value;
    if (this.valid) this.renderer.events.autoPreventDefault = !value;
  }

  getMouseX(): number {
    return this.valid ? this.renderer.events.pointer.global.x - this.x : 0;
  }

  getMouseY(): number {
    return this.valid ? this.renderer.events.pointer.global.y - this.y : 0;
  }

  // Events of the stage

  addEvent<Type extends string>(
    type: Type,
    callback: DisplayListener<Type>,
    callTarget?: unknown,
    priority?: string,
  ): void {
    if (!this._controller) return;
    if (type === MouseCall.OUT) {
      QVLog.error('[window] Try to add MouseCall.OUT to STAGE, use MouseCall.LEAVE', this);
      return;
    }
    this._relays.join(type);
    for (const event of STAGE_EVENTS[type] ?? []) this.addListener(event, this.eventListenerMouse, this);
    this._controller.addEvent(type, callback, callTarget, priority);
  }

  removeEvent(type: string, callback: EventCallback, context?: unknown): void {
    this._controller?.removeEvent(type, callback, context);
    if (!this.hasEvents(type)) this.clearEvent(type);
  }

  removeEvents(type?: string): void {
    this._controller?.removeEvents(type);
    if (type) this.clearEvent(type);
    else {
      this._relays.destructor();
      this.removeAllNativeEvents();
    }
  }

  hasEvents(type: string): boolean {
    return this._controller?.hasEvents(type) ?? false;
  }

  callEvent(type: string, data: unknown = null): void {
    this._controller?.callEvent(type, this, data);
  }

  removeAllNativeEvents(): void {
    for (const event of Object.values(STAGE_EVENTS).flat()) {
      this.removeListener(event!, this.eventListenerMouse, this);
    }
  }

  /** The stage receives renderer events through its layers. */
  override addListener(event: string | symbol, fn: (...args: any[]) => void, context?: unknown): this {
    for (const { container } of this._layers) container.addListener(event, fn, context);
    return this;
  }

  override removeListener(event: string | symbol, fn?: (...args: any[]) => void, context?: unknown): this {
    for (const { container } of this._layers) container.removeListener(event, fn, context);
    return this;
  }

  /** Data of the last pointer event. */
  get clickData(): ClickData | undefined {
    return this._clickData;
  }

  destructor(): void {
    this._controller?.destructor();
    this._controller = undefined;
    this.application.removeEventListener('touchcancel', this.eventListenerTouchCancel, true);
    this.removeStats();
    this._relays.destructor();
    this.removeAllNativeEvents();
    this.removeListener(MouseNativeCall.POINTERMOVE, this.eventListenerActivity, this);
    this.removeListener(MouseNativeCall.POINTERLEAVE, this.eventListenerActivity, this);
    this._clickData = undefined;
  }

  override toString(): string {
    return '[- CanvasStage -]';
  }

  private async createLayers(backgroundColor: number, names: readonly string[]): Promise<void> {
    for (const [position, id] of names.entries()) {
      const background = position === 0 ? backgroundColor : -1;
      const index = 10 + 100 * position;
      const renderer = await this.createRenderer(id, background);
      if (!renderer) QVLog.error("[window] Couldn't create renderer!", this);
      // Create the lowest layer even without a canvas. It still accepts elements, so that callers don't have
      // to check.
      if (!renderer && position > 0) return;
      const view = renderer?.canvas;
      if (view) {
        view.style.zIndex = String(index);
        this.application.append(view);
      }
      const container = this.addChild(new StageContainer(renderer));
      container.name = id;
      this._layers.push({ id, container, index, background, ...(renderer && view && { renderer, view }) });
      if (!renderer) return;
    }
    this.renderer.events.trackRestingPointer();
    this.application.addEventListener('touchcancel', this.eventListenerTouchCancel, true);
    this.addListener(MouseNativeCall.POINTERMOVE, this.eventListenerActivity, this);
    this.addListener(MouseNativeCall.POINTERLEAVE, this.eventListenerActivity, this);
    if (AnalyticsManager.created) {
      new UpdateTimer(CanvasStage.ANALYTICS_FPS_INTERVAL, 0, reportFrameRate).start();
    }
  }

  private async createRenderer(id: string, background: number): Promise<StageRenderer | undefined> {
    const found = document.getElementById(id);
    const canvas = found instanceof HTMLCanvasElement ? found : document.createElement('canvas');
    canvas.id = id;
    const transparent = background < 0;
    const renderer = await createRenderer({
      canvas,
      backgroundColor: transparent ? 0 : background,
      backgroundAlpha: transparent ? 0 : 1,
      resolution: this._devicePixelRatio,
      hello: false,
      preserveDrawingBuffer: AppInfo.desktop,
    });
    Object.assign(canvas.style, { position: 'fixed', top: '0px' });
    if (transparent) canvas.style.pointerEvents = 'none';
    return renderer;
  }

  /** Layers below the given one keep their last picture. */
  private renderLayers(layerId: string): void {
    for (let i = this._layers.length - 1; i >= 0; i--) {
      const { id, container, renderer } = this._layers[i]!;
      if (!container.visible) continue;
      // A layer that is drawn separately still needs the position of the stage.
      transform.set(this._scaleX, 0, 0, this._scaleY, this.x, this.y);
      renderer?.render({ container, transform });
      if (id === layerId) return;
    }
  }

  /**
   * Prepares the switch between one pass and separate layers. Other renderers draw the upper layers from now
   * on, so these must be rebuilt. Clears the old pictures before a single pass.
   */
  private changeRenderers(): void {
    for (const { container, renderer } of this._layers) {
      if (renderer !== this.renderer) rebuild(container.renderGroup);
      if (this._lastRenderSplitted) renderer?.clear({ target: renderer.view.renderTarget });
    }
  }

  private clearEvent(type: string): void {
    this._relays.leave(type);
    for (const event of STAGE_EVENTS[type] ?? []) this.removeListener(event, this.eventListenerMouse, this);
  }

  private eventListenerMouse(event: NativePointerEvent): void {
    const type = MouseSupport.getClickType(event);
    if (!type) return;
    // If the pointer moves to another layer, it hasn't left the stage.
    if (type === MouseCall.LEAVE && event.originalEvent?.type === MouseNativeCall.POINTERMOVE) return;
    this._clickData = MouseSupport.getClickData(event, this, type);
    if (!this._clickData.illegal) this.callEvent(type, this._clickData);
  }

  /**
   * If the system cancels a touch, there is no release. Raises "mouseLeave", so that presses and drags end.
   */
  private readonly eventListenerTouchCancel = (): void => {
    const { renderer } = this;
    const event = new FederatedPointerEvent(renderer.events.rootBoundary);
    event.type = MouseNativeCall.POINTERLEAVE;
    event.nativeEvent = new PointerEvent(event.type);
    event.global.copyFrom(renderer.events.pointer.global);
    event.path = [];
    this.callEvent(MouseCall.LEAVE, MouseSupport.getClickData(event, this, MouseCall.LEAVE));
  };

  /** If the pointer moves to another element of the page, the client is still in use. */
  private eventListenerActivity(event: NativePointerEvent): void {
    if (event.type === MouseNativeCall.POINTERMOVE) {
      this._mouseActivity = true;
      return;
    }
    const native = event.nativeEvent as { relatedTarget?: Node | null; toElement?: Node | null };
    const related = native.relatedTarget ?? native.toElement;
    this._mouseActivity = Boolean(related && related.nodeName !== 'HTML');
  }

  private removeStats(): void {
    const stats = this._stats;
    this._stats = undefined;
    if (!stats) return;
    this.removeChild(stats);
    stats.destructor();
  }
}

Interfaces.mark(CanvasStage, 'INamed', 'IEventCaller', 'IDestructor', 'IDisplayObject');

const displayObject = (element: Container | null | undefined): DisplayObject | null =>
  Interfaces.cast(element, 'IDisplayObject');

function reportFrameRate(): void {
  const value = Math.round(Ticker.system.FPS * 1000);
  AnalyticsManager.trackTiming(AppInfo.siteId, value, AnalyticsManager.GA_TIMING_FPS);
}
