/*
 * Builds one icon for each item of a collection, lays the icons out inside a scroller and marks
 * the selected one. Nothing is built until `configurate` has created the scroller; from then on,
 * new or changed data goes through `rebuild`, which creates the icons, places them and then
 * updates the marker. A click and the `selectedIndex` setter meet in `select`, which raises the
 * action and moves the marker, animated only after a click. `_icons` has the order of the items,
 * so an index is valid for both.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { Padding } from '../../core/geometry/Padding';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { PixelSize } from '../../core/geometry/PixelSize';
import type { ArrayCollection } from '../../core/lists/ArrayCollection';
import { ActionSupport } from '../../display/objects/ActionSupport';
import { MouseCall } from '../../display/objects/MouseCall';
import type { RootContainer } from '../../display/objects/RootContainer';
import { HoverHint } from '../../display/popout/HoverHint';
import { textToolTip } from '../../display/popout/ToolTipItem';
import { autoSizing, bounded } from '../../framework/components/autoSizing';
import { Background } from '../../framework/components/Background';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { Content } from '../../framework/components/Content';
import type { IScrollController, IScroller } from '../contracts/scrollMarkers';
import { Style } from '../contracts/Style';
import { createScroller } from '../scrolling/createScroller';
import { Scroller } from '../scrolling/Scroller';
import { HighlightState } from '../states/HighlightState';
import { VariableIcon } from '../states/VariableIcon';
import { columnsIn, iconGrid, placeIn, spreadOver, type Extent, type IconGrid } from './iconGrid';
import { SelectorThumbs } from './SelectorThumbs';

declare module '../../core/events/Interfaces' {
  interface Markers {
    IIconSelector: { selectedIndex: number };
  }
}

/**
 * Defaults that `paddingOf` passes on. `subPadding` is the distance by which the marker extends
 * beyond an icon, and `scrollPadding` is the inset of the scroller.
 */
const PADDINGS = {
  padding: new PixelPadding('84', '84', '84', '84', '84'),
  subPadding: new PixelPadding('49', '49', '49', '49'),
  scrollPadding: PixelPadding.ZERO,
};
const THUMB_ICON_SIZE = new PixelSize('22', '22');
const DISABLED_ALPHA = 0.6;

/**
 * Selector with icons of equal size, in one row or in a grid. Raises "action" when the selection or the items
 * change.
 */
export class SettingsIconSelector extends autoSizing(ComplexQVComponent) implements IScrollController {
  action = '';
  /** Must be set before the selector is configured. */
  skin = '';
  scrollerSkin = '';
  /** If false, the icons use several rows, and the selector fits their height. */
  scrollable = true;

  protected readonly _icons: RootContainer[] = [];
  protected readonly _content = Object.assign(new Content(), { fill: true });
  protected _scroller: IScroller | undefined;
  /**
   * Read when icons are created, so a change applies from the next rebuild.
   */
  protected _hoverAnimation = true;
  /** The icon for which the marker was last drawn. */
  protected _lastIndex = -1;
  private readonly _background = new Background();
  private readonly _thumbs = new SelectorThumbs();
  private readonly _highlight = new HighlightState();
  private readonly _toolTip = new HoverHint(this);
  private _dataProvider: ArrayCollection | null = null;
  private _selectedIndex = 0;
  /**
   * True from a click until the next `drawProperties`, which then animates the marker instead of
   * letting it jump.
   */
  private _clicked = false;
  private _scrollActive = false;
  /** The opacity before the selector was disabled. */
  private _enabledAlpha: number | undefined;

  override destructor(): void {
    if (this.destroyed) return;
    this._dataProvider?.removeEvent(SimpleCall.CHANGE, this.eventListenerChange, this);
    // The tweens stop before the content with the thumbs is destroyed, and the icons go before the
    // highlight, which `destructorIcons` still uses.
    this._thumbs.killTweens();
    this.destructorIcons();
    this._highlight.destructor();
    this._scroller?.destructor();
    // Without a scroller, later calls to draw or to create icons return early.
    this._scroller = undefined;
    this._content.destructor();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    const { skin, theme, style } = this;
    this._thumbs.setSkins(
      `${skin}Thumb`,
      this._configurator!.boolean('thumbIconVisible') ? `${skin}ThumbIcon` : '',
    );
    if (this.hasSource(`${skin}Bg`)) this.addElement(Object.assign(this._background, { skin: `${skin}Bg` }));
    this._content.theme = theme;
    const scroller = Object.assign(createScroller(), {
      style,
      theme,
      content: this._content,
      // Set the controller after the content, because the content replaces it.
      controller: this,
    });
    if (this.scrollerSkin) scroller.skin = this.scrollerSkin;
    this.addElement(scroller);
    this._scroller = scroller;
    this.rebuild();
    // Added after the first build, so that events raised during that build don't invalidate the
    // size.
    scroller.addEvent(Scroller.EVENT_SCROLL_BAR_CHANGED, this.invalidateSize, this);
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    this._thumbs.tweenTime = this._configurator!.number('tweenTime', 0.2);
  }

  // Items and selection

  get dataProvider(): ArrayCollection | null {
    return this._dataProvider;
  }

  set dataProvider(value: ArrayCollection | null) {
    if (value === this._dataProvider) return;
    this._dataProvider?.removeEvent(SimpleCall.CHANGE, this.eventListenerChange, this);
    this._dataProvider = value;
    value?.addEvent(SimpleCall.CHANGE, this.eventListenerChange, this);
    // A new collection raises no action, unlike a change inside the current one.
    this.dataReplaced();
  }

  /** Below 0 if no icon is selected. */
  get selectedIndex(): number {
    return this._selectedIndex;
  }

  /**
   * Raises the action too, and the marker jumps. Unlike a click, it also scrolls to the icon.
   */
  set selectedIndex(value: number) {
    if (value === this._selectedIndex) return;
    this.select(value, false);
    this.scrollToSelected();
  }

  get selectedItem(): any {
    const { _dataProvider: provider, _selectedIndex: index } = this;
    return provider && index >= 0 && index < provider.length ? provider.getItemAt(index) : undefined;
  }

  get enabled(): boolean {
    return this._enabledAlpha === undefined;
  }

  set enabled(value: boolean) {
    if (value === this.enabled) return;
    // Example: an opacity of 0.8 becomes 0.48 and returns to 0.8. An opacity set while disabled is
    // replaced on enabling.
    const alpha = this._enabledAlpha ?? this.alpha;
    this._enabledAlpha = value ? undefined : alpha;
    this.alpha = value ? alpha : alpha * DISABLED_ALPHA;
    this.clickable = value;
  }

  // Scrolling

  startScrolling(): void {
    this._scrollActive = true;
  }

  updateScrolling(): void {}

  stopScrolling(): void {
    this._scrollActive = false;
  }

  isScrollingNow(): boolean {
    return this._scrollActive;
  }

  interruptScrolling(): void {
    this._scroller?.interruptScrolling();
  }

  /** Scrolls the selected icon to the middle of the row. */
  scrollToSelected(): void {
    const { _scroller: scroller } = this;
    const icon = this._icons[this._selectedIndex];
    if (!scroller || !icon) return;
    const { left = 0, right = 0 } = scroller.scrollBarPadding ?? {};
    // Example: a scroller 400 wide without padding, and an icon 100 wide at 500, give 200 - 500 -
    // 50 = -350. The icon's position comes from the last layout, so the icons must be placed
    // first.
    scroller.hPosition =
      Math.floor(left + (scroller.width - left - right) / 2) - icon.x - this.getIconSize().width / 2;
    scroller.updateEndPosition();
  }

  // Drawing

  getAutoWidth(): number {
    // The width of a single row with all icons, within the limits. It is 0 before the scroller
    // exists.
    return this._scroller ? bounded(this.gridOf(this._icons.length).width, this.minWidth, this.maxWidth) : 0;
  }

  getAutoHeight(): number {
    return this._scroller
      ? bounded(this.gridOf(this.scrolledColumns()).height, this.minHeight, this.maxHeight)
      : 0;
  }

  override drawProperties(): void {
    if (!this._scroller) return;
    const { _thumbs: thumbs, _lastIndex: last, _clicked: clicked } = this;
    // Corrects the index without raising the action: -1 without icons, 0 if it lies past the end.
    if (!this._icons.length) this._selectedIndex = -1;
    else if (this._selectedIndex >= this._icons.length) this._selectedIndex = 0;
    const index = (this._lastIndex = Math.max(-1, this._selectedIndex));
    const place = this.thumbPlace();
    // Cleared before the returns below, so that a click animates only once.
    this._clicked = false;
    if (!place) return thumbs.hide();
    // If the index is the same, `follow` in `drawLayout` moves the marker when needed.
    if (index === last) return;
    // After a click, a marker that was hidden (`last` below 0) fades in, since it has no earlier
    // icon to slide from.
    if (!clicked) thumbs.jump(...place);
    else if (last < 0) thumbs.appear(...place);
    else if (this._configurator!.string('animationType') === 'fade') thumbs.fade(...place);
    else thumbs.shift(...place);
  }

  override drawLayout(): void {
    const { _scroller: scroller, _icons: icons, height: before } = this;
    if (!scroller || !icons.length) return;
    const style = this._configurator!;
    const size = this.getIconSize();
    const limit = style.number('countColumns');
    // Three modes follow: a single row that scrolls sideways, a grid at the current width that
    // scrolls, and a grid without scrolling whose height sets that of the selector.
    const strip = this.scrollable && !style.boolean('scrollableV');
    let grid: IconGrid;
    if (strip) {
      grid = this.gridOf(icons.length);
      this.renderSize(this.isAutoSize ? this.getAutoWidth() : this.width, grid.height);
    } else if (this.scrollable) {
      grid = this.gridOf(this.scrolledColumns(limit));
      if (this.isAutoSize) this.renderSize(this.width, this.getAutoHeight());
    } else {
      const width = this.isAutoSize && !style.boolean('scrollableV') ? this.getAutoWidth() : this.width;
      grid = this.gridOf(columnsIn(width, size.width, this.paddingOf('padding'), limit));
      if (style.boolean('dynamicHGap')) grid = spreadOver(width, grid, size.width);
      this.renderSize(width, grid.height);
    }
    // The steps below read `width` and `height` after `renderSize`, so they must stay behind the
    // choice of the mode.
    const inset = this.paddingOf('scrollPadding');
    // A row may be wider than the scroller; a grid gets exactly the visible width.
    this._content.setSize(strip ? grid.width : this.width - inset.left - inset.right, grid.height);
    scroller.setPosition(inset.left, inset.top);
    scroller.setSize(this.width - inset.left - inset.right, this.height - inset.top - inset.bottom);
    this._background.setSize(this.width, this.height);
    icons.forEach((icon, index) => {
      icon.setPosition(...placeIn(grid, index));
      icon.setSize(size.width, size.height);
    });

    const reach = this.paddingOf('subPadding');
    // With icons of 100 and a distance of 10 on each side, the frame is 120, and `thumbPlace` puts
    // it 10 to the left of the icon and 10 above it.
    const frame = {
      width: size.width + reach.left + reach.right,
      height: size.height + reach.top + reach.bottom,
    };
    this._thumbs.setSize(frame, this.convSize(style.size('thumbIconSize', THUMB_ICON_SIZE)));
    const place = this.thumbPlace();
    if (place) this._thumbs.follow(...place);
    // Compares with the height from before the layout. A new width alone raises nothing.
    if (this.isAutoSize && this.height !== before) this.callEvent(SimpleCall.RESIZE);
  }

  /**
   * The configured size wins. Otherwise the first icon decides: its core size while it has no
   * width, else the icon itself, so the result can be a live object and not a copy.
   */
  protected getIconSize(): Extent {
    const size = this._configurator!.size(Style.ICON_SIZE);
    const [first] = this._icons;
    if (size) return this.convSize(size);
    return (
      (!first?.width && Interfaces.cast(first, 'ICoreSize')?.getCoreSize()) ||
      first || { width: 0, height: 0 }
    );
  }

  /**
   * Subclasses can build other icons here. The selector owns the result and destroys it in
   * `destructorIcons`.
   */
  protected getIcon({ skin, state }: any): RootContainer {
    return Object.assign(new VariableIcon(), {
      skin,
      state: state || '0',
      theme: this.theme,
      style: this.style,
    });
  }

  protected dataReplaced(): void {
    this.rebuild();
  }

  /**
   * The order matters: the marker takes its place from the icons, which `drawLayout` must position
   * first.
   */
  protected rebuild(): void {
    this.createIcons();
    this.drawLayout();
    this.drawProperties();
  }

  protected createIcons(): void {
    this.destructorIcons();
    // Data set before configuration waits: `configurate` calls `rebuild` once the scroller exists.
    if (!this._scroller) return;
    const size = this._configurator!.size(Style.ICON_SIZE);
    for (const item of this._dataProvider?.toArray() ?? []) {
      const icon = this.getIcon(item);
      // Set the size before the avatar is on the stage, because its picture is loaded for that size.
      if (size) icon.setSize(this.conv(size.width), this.conv(size.height));
      icon.addEvent(MouseCall.CLICK, this.eventListenerClick, this);
      if (AppInfo.desktop && this._hoverAnimation) {
        icon.addEvent(MouseCall.OVER, this.eventListenerIconOver, this);
        icon.addEvent(MouseCall.OUT, this.eventListenerIconOut, this);
      }
      this._icons.push(this._content.addChild(icon));
    }
    // Added again after the icons at each rebuild, so that the markers lie on top.
    for (const thumb of this._thumbs.both) this._content.addChild(thumb);
  }

  protected destructorIcons(): void {
    this._toolTip.hide(true);
    // Empties `_icons` at once, while the loop runs over the removed icons.
    for (const icon of this._icons.splice(0)) {
      this._highlight.interrupt(icon);
      icon.removeFromParent();
      icon.destructor();
    }
  }

  protected eventListenerChange(): void {
    // Goes out before the icons are rebuilt, so listeners can't rely on the new icons yet.
    this.callAction();
    this.rebuild();
  }

  protected eventListenerClick(_type: string, icon: RootContainer): void {
    const index = this._icons.indexOf(icon);
    if (index >= 0 && index !== this._selectedIndex) this.select(index, true);
  }

  private eventListenerIconOver(_type: string, icon: RootContainer): void {
    this._highlight.applyEndState(icon);
    // Icon and item share an index. An item without a hint shows no tooltip.
    const hint: string | undefined = this._dataProvider?.toArray()[this._icons.indexOf(icon)]?.hint;
    if (hint) this._toolTip.show(textToolTip(hint));
  }

  private eventListenerIconOut(_type: string, icon: RootContainer): void {
    this._highlight.applyStartState(icon);
    this._toolTip.hide();
  }

  private select(index: number, clicked: boolean): void {
    this._selectedIndex = index;
    this._clicked = clicked;
    // If a listener selects another icon, that inner call moves the marker, and the outer
    // `drawProperties` finds the index already drawn.
    this.callAction();
    this.drawProperties();
  }

  private callAction(): void {
    // Raised even if `action` is empty.
    this.callEvent(SimpleCall.ACTION, ActionSupport.createAction(this.action));
  }

  protected override paddingOf(key: keyof typeof PADDINGS): Padding {
    return super.paddingOf(key, PADDINGS[key]);
  }

  private convSize({ width, height }: PixelSize): Extent {
    return { width: this.conv(width), height: this.conv(height) };
  }

  private gridOf(columns: number): IconGrid {
    return iconGrid(this._icons.length, columns, this.getIconSize(), this.paddingOf('padding'));
  }

  private scrolledColumns(limit = 0): number {
    const { left, right } = this.paddingOf('scrollPadding');
    return columnsIn(this.width - left - right, this.getIconSize().width, this.paddingOf('padding'), limit);
  }

  /**
   * Undefined for index -1 or without icons, which hides the marker. Rounding down gives whole
   * pixels: an icon at 120.5 with a distance of 10 gives 110.
   */
  private thumbPlace(): [x: number, y: number] | undefined {
    const icon = this._icons[this._selectedIndex];
    const { left, top } = this.paddingOf('subPadding');
    return icon && [Math.floor(icon.x - left), Math.floor(icon.y - top)];
  }
}

Interfaces.mark(
  SettingsIconSelector,
  'IActionElement',
  'IIconSelector',
  'IScrollController',
  'IEnableElement',
  'IDataSelector',
);
