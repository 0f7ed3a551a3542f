/*
 * Keeps a dialog's window at the size and place that its layout prescribes, and passes title,
 * level, focus and state on to the header's elements. `configurateLayout` picks a layout for the
 * orientation, `refreshLayoutSize` turns its data into pixels, and `internalSetSize` hands these
 * to the layout, from which `width` and `height` are read back. Between `startFollowing` and
 * `stopFollowing`, the window also reacts to the pointer, the orientation and, for some layouts,
 * its parent. Title and level may be set early, because `configurateWindow` applies them again.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces, type IEventCaller } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { Pixel } from '../../core/geometry/Pixel';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { BuilderQVComponent } from '../../framework/components/BuilderQVComponent';
import { TreeLayout } from '../../framework/layout/TreeLayout';
import { followsParent, readPlace, readSize, type Place, type SizeRecord } from './dialogFrame';
import './IDialogHeader';
import { centred, type Frame } from './windowGeometry';
import { WindowHandles } from './WindowHandles';

const NAMES_ORIENTATION = /.(Portrait|Landscape)/;
const NOWHERE = { width: 0, height: 0 };

/**
 * Base class for a dialog's window: its layout, its size and position in the parent, and the content of its
 * header.
 */
export abstract class DialogWindow extends BuilderQVComponent {
  static readonly BACKGROUND = 'bg';
  static readonly HEADER = 'header';
  static readonly LEVEL_BG = 'levelBg';
  static readonly LEVEL_ICON = 'levelIcon';

  /** True if the pointer can move the window. */
  drag = true;
  /** Names of the elements that start a drag, separated by dots. */
  dragElements = '';
  /**
   * Read in `configurateWindow`, which creates the strips, and again at each press. Setting it to
   * true after that adds no strips; setting it to false works from the next press on.
   */
  resizable = false;
  /** True if the window shrinks to fit its parent. */
  stageResizable = true;
  /** Builds may set these properties, but nothing reads them. */
  resizeBorder = 4;
  resizeCorner = 7;
  base = '';

  protected _sizeRecord: SizeRecord | undefined;
  /** Size from the layout, in pixels. */
  protected _userWidth = 0;
  /**
   * These keep the layout's size while `externalResize` makes the window smaller. A width of 600
   * becomes 400 in a parent 400 wide, and 600 again in one 800 wide.
   */
  protected _userHeight = 0;
  /** Offset from the centred position. */
  protected _userOffsetX = 0;
  protected _userOffsetY = 0;

  private readonly _handles: WindowHandles = new WindowHandles(this);
  /** Size and position to restore after the window was maximized. */
  private _normal: Frame | undefined;
  private _title: string | undefined;
  private _level: string | undefined;
  private _focused = false;
  private _keyLayoutData = '';
  private _orientation = '';
  private _isFollowing = false;
  /**
   * The parent that has the resize listener. `parent` may be another object by the time the
   * listener is removed.
   */
  private _followed: IEventCaller | null = null;
  /**
   * The keys must match those of `IDialogHeader`, because `drawState` copies the whole object to
   * the header.
   */
  private readonly _states = { minimize: false, maximize: false, minimizable: false, maximizable: false };

  constructor() {
    super();
    // Goes to the inherited setter, because the one in this class discards the value.
    super.constrain = false;
  }

  /** Name of the build and the layout. For most dialogs, this is the name of their class. */
  get id(): string {
    throw new Error('Set dialog id!');
  }

  override get coreName(): string {
    return 'DIALOG';
  }

  get lockChildren(): boolean {
    return false;
  }

  get lockInteraction(): boolean {
    return this.drag;
  }

  override get constrain(): boolean {
    return false;
  }

  override set constrain(_value: boolean) {}

  /**
   * The listeners on the stage and the parent must go first, or they would keep calling a
   * destroyed window.
   */
  override destructor(): void {
    this.stopFollowing();
    super.destructor();
  }

  // The header

  get background() {
    return this._elements.get(DialogWindow.BACKGROUND);
  }

  get header() {
    return Interfaces.cast(this._elements.get(DialogWindow.HEADER), 'IDialogHeader');
  }

  get headerLabel() {
    return Interfaces.cast(this._elements.get(DialogWindow.HEADER), 'IComplexLabel');
  }

  get levelBg() {
    return Interfaces.cast(this._elements.get(DialogWindow.LEVEL_BG), 'IStateElement');
  }

  get levelIcon() {
    return Interfaces.cast(this._elements.get(DialogWindow.LEVEL_ICON), 'IStateElement');
  }

  /** A label template. */
  get title(): string | undefined {
    return this._title;
  }

  set title(value: string | undefined) {
    this._title = value;
    if (value === undefined) return;
    if (this.header) this.header.label = value;
    else if (this.headerLabel) this.headerLabel.labelFormat = value;
  }

  /** A `DialogState`. */
  get level(): string | undefined {
    return this._level;
  }

  set level(value: string | undefined) {
    this._level = value;
    if (value === undefined) return;
    for (const element of [this.header, this.levelBg, this.levelIcon]) if (element) element.state = value;
  }

  get focused(): boolean {
    return this._focused;
  }

  set focused(value: boolean) {
    this._focused = value;
    for (const element of [this.header, Interfaces.cast(this.background, 'IFocused')]) {
      if (element) element.focused = value;
    }
  }

  get minimize(): boolean {
    return this._states.minimize;
  }

  set minimize(value: boolean) {
    this._states.minimize = value && this.minimizable;
    this.drawState();
  }

  get maximize(): boolean {
    return this._states.maximize;
  }

  set maximize(value: boolean) {
    this._states.maximize = value && this.maximizable;
    this.drawState();
  }

  get minimizable(): boolean {
    return this._states.minimizable;
  }

  set minimizable(value: boolean) {
    this._states.minimizable = value;
    this.minimize &&= value;
    this.drawState();
  }

  get maximizable(): boolean {
    return this._states.maximizable;
  }

  set maximizable(value: boolean) {
    this._states.maximizable = value;
    // Runs the setter only if the window is maximized. Withdrawing the permission thus also
    // restores the normal frame.
    this.maximize &&= value;
    this.drawState();
  }

  drawState(): void {
    if (this.header) Object.assign(this.header, this._states);
    const { _normal: normal, x, y, width, height } = this;
    // `_normal` also marks that the frame is already maximized. From 400 x 300 at (20, 30), the
    // first call stores these numbers and enlarges the window, a second one changes nothing, and
    // the first call after `maximize` became false brings them back. Without a layout there is no
    // size to store, so the change waits for a later call.
    if (this.maximize && !normal && this._layout) {
      this._normal = { x, y, width, height };
      this.setFrame(this.maximizedFrame());
    } else if (!this.maximize && normal) {
      this._normal = undefined;
      this.setFrame(normal);
    }
  }

  /** Applies properties that were set before the elements were built. */
  protected configurateWindow(): void {
    this._orientation = this.getConfigOrientation();
    this.title = this._title;
    this.level = this._level;
    if (this.resizable) this._handles.createStrips();
    this.drawState();
  }

  // Size and position: only the layout sets them

  override get width(): number {
    return this._layout?.width || 0;
  }

  override set width(_value: number) {}

  override get height(): number {
    return this._layout?.height || 0;
  }

  override set height(_value: number) {}

  override setSize(_width: number, _height: number): void {}

  /**
   * The layout comes first, because the strips are placed by the window's width and height, which
   * it supplies.
   */
  internalSetSize(width: number, height: number): void {
    this._layout?.setSize(width, height);
    this._handles.placeStrips();
  }

  setFrame({ x, y, width, height }: Frame): void {
    this.internalSetSize(width, height);
    this.setPosition(x, y);
  }

  get sizeRecord(): SizeRecord | undefined {
    return this._sizeRecord;
  }

  /** Thickness of the strips for resizing. */
  get borderThickness(): number {
    return this._handles.thickness;
  }

  set borderThickness(value: number) {
    this._handles.thickness = value;
  }

  /** Derived dialogs place their own content here. */
  override drawLayout(): void {}

  /** Added to "size" and "position" in the names of the layout's data. */
  get keyLayoutData(): string {
    return this._keyLayoutData;
  }

  set keyLayoutData(value: string) {
    if (value === this._keyLayoutData) return;
    this._keyLayoutData = value;
    if (this._layout) this.refreshLayoutSize();
  }

  getConfigOrientation(): string {
    return Resolution.orientation;
  }

  refreshOrientation(): void {
    const orientation = this.getConfigOrientation();
    if (orientation === this._orientation) return;
    this._orientation = orientation;
    this.configurateLayout();
  }

  /** Uses the layout for the orientation, or the common one. The common layout is never replaced. */
  configurateLayout(): void {
    const current = this._layout?.id ?? '';
    // With the id "Shop", a window in "Portrait" gets "ShopPortrait" if the source has it. After a
    // turn to "Landscape", that layout names the wrong orientation and is replaced by
    // "ShopLandscape" or, if there is none, by "Shop". From then on "Shop" stays, because it names
    // no orientation.
    if (this._layout && (current.includes(this._orientation) || !NAMES_ORIENTATION.test(current))) return;
    this._layout?.destructor();
    this._layout = undefined;
    const turned = this.id + this._orientation;
    const id = TreeLayout.hasIdInSource(turned, this._theme) ? turned : this.id;
    this._layout = new TreeLayout(id, this, this._theme);
    this.followParent();
    this.refreshLayoutSize();
  }

  refreshLayoutSize(): void {
    const size = (this._sizeRecord = readSize(this.layoutData('size'), this.parent ?? NOWHERE));
    this._userWidth = Resolution.conv(size.width);
    this._userHeight = Resolution.conv(size.height);
    // Uses the new `_userHeight`, so it must come after the conversion. In a parent 800 high, a
    // window 300 high with a bottom distance of 20 gets y = 800 - 20 - 300 = 480.
    this.refreshPosition();
    this.internalSetSize(this._userWidth, this._userHeight);
  }

  /** Fits the window to its parent. */
  externalResize(centerPosition = true): void {
    const { parent } = this;
    if (!parent) return;
    // While maximized, the frame to restore is calculated anew too. With a layout width of 600, a
    // maximum of 800 and a parent 1000 wide, the window becomes 800 wide and will later return to
    // 600 at x = 200.
    if (this.stageResizable && this._normal) {
      const { width, height } = this.maximizedFrame();
      this._normal = centred(Math.min(this._userWidth, width), Math.min(this._userHeight, height), parent);
      this.setFrame({ x: 0, y: 0, width, height });
    } else if (this.stageResizable) {
      this.internalSetSize(
        Math.min(this._userWidth, parent.width),
        Math.min(this._userHeight, parent.height),
      );
    }
    if (centerPosition) this.centerPosition();
  }

  /** Centres the window on each axis for which the layout has no fixed position. */
  centerPosition(): void {
    const { width, height } = this.parent ?? NOWHERE;
    const fixed = this.fixedPlace();
    if (fixed.x === undefined) this.x = Math.round((width - this.width) / 2) + this._userOffsetX;
    if (fixed.y === undefined) this.y = Math.round((height - this.height) / 2) + this._userOffsetY;
  }

  protected refreshPosition(): void {
    // An axis without a fixed value keeps its current position. A fixed 0 is used, because these
    // defaults replace only undefined.
    const { x = this.x, y = this.y } = this.fixedPlace();
    this.setPosition(x, y);
  }

  /** Starts to follow the pointer and the orientation and, if the layout says so, the size of the parent. */
  protected startFollowing(): void {
    // Must be set before `followParent` runs, which otherwise adds no listener.
    this._isFollowing = true;
    this._handles.start();
    this.refreshOrientation();
    if (AppInfo.mobile) Resolution.stage.addEvent(ResolutionCall.ORIENTATION, this.refreshOrientation, this);
    this.followParent();
    if (this._followed) this.refreshLayoutSize();
  }

  protected stopFollowing(): void {
    if (!this._isFollowing) return;
    this._isFollowing = false;
    this._handles.stop();
    Resolution.stage.removeEvent(ResolutionCall.ORIENTATION, this.refreshOrientation, this);
    this.followParent();
  }

  /**
   * Fills the parent up to the layout's maximum. A parent 1000 wide and a maximum of 800 give a
   * width of 800 at x = 100; without a size record, the whole parent is used.
   */
  private maximizedFrame(): Frame {
    const parent = this.parent ?? NOWHERE;
    const limited = (length: number, limit: Pixel | undefined) =>
      limit ? Math.min(length, Resolution.convertPixelValue(limit.max, limit.maxMeasure)) : length;
    const size = this._sizeRecord;
    return centred(limited(parent.width, size?.width), limited(parent.height, size?.height), parent);
  }

  private followParent(): void {
    // Removing the old listener first allows repeated calls: at most one parent has the listener
    // at a time.
    this._followed?.removeEvent(SimpleCall.RESIZE, this.refreshLayoutSize, this);
    // The key is passed explicitly, so a change of `keyLayoutData` doesn't affect whether the
    // window follows its parent.
    const follows = this._isFollowing && followsParent(this.layoutData('size', ''));
    this._followed = follows ? Interfaces.cast(this.parent, 'IEventCaller') : null;
    this._followed?.addEvent(SimpleCall.RESIZE, this.refreshLayoutSize, this);
  }

  private fixedPlace(): Place {
    return readPlace(this.layoutData('position'), this.parent ?? NOWHERE, this._userHeight);
  }

  /**
   * With the key "Small", this reads "sizeSmall" and "positionSmall".
   */
  private layoutData(name: 'size' | 'position', key = this._keyLayoutData): INode | null {
    return XPath.node(this._layout?.getLayoutNode()?.data, name + key);
  }
}

Interfaces.mark(DialogWindow, 'IFocused', 'IComplexElement');
