/*
 * Builds a scrollable panel from configuration: it creates the elements, places them with a tree
 * layout and hands data to a ComplexDataManager. configurate creates the scroller and its content,
 * then create builds elements, layout and manager in that order, since each needs the one before.
 * Data passed to setSource goes to the manager and also invalidates the size, because hidden items
 * change the layout. drawLayout measures the layout, sizes content and scroller, and repeats the
 * layout if a scroll bar takes width. Three flags keep the resize events of this work from
 * starting endless rounds.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ObjectUtils } from '../../core/utils/ObjectUtils';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { ActionSupport, type ActionData } from '../../display/objects/ActionSupport';
import type { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { Resolution } from '../../display/stage/Resolution';
import { ObjectBuilder } from '../builder/ObjectBuilder';
import { autoSizing, bounded } from '../components/autoSizing';
import { ComplexQVComponent } from '../components/ComplexQVComponent';
import { Content } from '../components/Content';
import type { LayoutNode } from '../layout/LayoutNode';
import { TreeLayout } from '../layout/TreeLayout';
import { ComplexDataManager } from './ComplexDataManager';
import type { IComplexInfo, IScrollController } from './infoMarkers';

/** Methods and properties that the panel needs from a scroller. The class itself is in the controls. */
interface PanelScroller extends InteractiveContainer {
  content: Content;
  controller: IScrollController;
  skin: string;
  style: string;
  /** Only on desktop. */
  bgSkin?: string;
  interruptScrolling(): void;
}

/**
 * Scrollable panel that creates its elements from its configuration, lays them out and connects them to data.
 */
export class ComplexInfo extends autoSizing(ComplexQVComponent) implements IComplexInfo, IScrollController {
  static readonly CONFIG_ITEMS = 'items';
  static readonly CONFIG_NAME = 'name';
  static readonly CONFIG_NEW = 'new';
  static readonly CONFIG_SUB_FORMAT = 'subFormat';

  private _elements = new Map<string, InteractiveContainer>();
  private _config: INode | null = null;
  private _layoutId = '';
  private _format = '';
  private _scroller: PanelScroller | undefined;
  private _content: Content | undefined;
  private _dataManager: ComplexDataManager | undefined;
  /**
   * Kept here because the skins can be set before the scroller exists. configurate passes them on.
   */
  private _scrollerSkin = '';
  private _scrollerBgSkin = '';
  private _minScale: number | undefined;
  private _scrollActive = false;
  /**
   * True while drawLayout sets sizes. The resize events that elements send meanwhile are its own
   * result and must not request another draw.
   */
  private _blockElementResize = false;
  /** True while a resize of elements comes from a scroll bar that takes a part of the width. */
  private _detectAutosizeResize = false;
  /**
   * Tells the next drawLayout to keep the layout's width, which a scroll bar has already reduced,
   * instead of starting from the full width again.
   */
  private _ignoreWidthChange = false;

  override destructor(): void {
    // The manager goes first, because its timer and rules still refer to the elements.
    this._dataManager?.destructor();
    this._elements.clear();
    // The desktop scroller does not own its content.
    if (!AppInfo.mobile) this._content?.destructor();
    this._dataManager = this._scroller = this._content = undefined;
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    this._instantDraw = false;
    const scroller = ObjectBuilder.createClass(
      AppInfo.mobile ? 'ScrollerMobile' : 'Scroller',
    ) as PanelScroller;
    if (Interfaces.check(scroller, 'IQVThemeComponent')) scroller.theme = this.theme;
    this._scroller = scroller;
    this._content = new Content();
    scroller.content = this._content;
    // The scroller reports start and end of scrolling to the panel, which holds back actions in
    // between.
    scroller.controller = this;
    scroller.skin = this._scrollerSkin;
    if (!AppInfo.mobile && this._scrollerBgSkin) scroller.bgSkin = this._scrollerBgSkin;
    scroller.style = this.style;
    this.addElement(scroller);
    // Must come last, because createItem adds the elements to the content.
    this.create();
  }

  /** Creates the elements of the configuration and replaces the old ones. */
  create(): void {
    // A configuration that is set earlier is only stored. configurate calls this method again.
    if (!this._configured) return;
    this.dropItems();
    for (const config of XPath.list(this._config, `${ComplexInfo.CONFIG_ITEMS}/item`))
      this.createItem(config);
    // A separate loop, so that each element gets the complete map, including elements that come
    // later in the configuration.
    for (const element of this._elements.values()) {
      if (Interfaces.check(element, 'IElementsDependent')) element.setElements(this._elements);
    }
    this.createLayout();
    // The new manager starts active and without data, since dropItems destroyed the old one with
    // its values. After a new configuration the owner has to pass its data again.
    this._dataManager = new ComplexDataManager(this._elements, this._config, this._layout);
    this.update();
  }

  get elements(): Map<string, InteractiveContainer> {
    return this._elements;
  }

  set elements(value: Map<string, InteractiveContainer>) {
    this._elements = value;
  }

  get config(): INode | null {
    return this._config;
  }

  set config(value: INode | null) {
    // Accepts a node that contains "config" as well as the config node itself.
    this._config = XPath.node(value, 'config') ?? value;
    this.create();
  }

  get layoutId(): string {
    return this._layoutId;
  }

  set layoutId(value: string) {
    if (value === this._layoutId) return;
    this._layoutId = value;
    if (!this._configured) return;
    // drawLayout never goes below the current size, so without this reset a smaller layout could
    // not shrink the panel.
    if (this.isAutoSize) this.renderSize(0, 0);
    this.renewLayout();
    this.drawLayout();
  }

  /** Text style that contains the formats of the elements. */
  get format(): string {
    return this._format;
  }

  set format(value: string) {
    if (value === this._format) return;
    this._format = value;
    for (const element of this._elements.values()) {
      if (!Interfaces.check(element, 'IFormated')) continue;
      // Replaces the first part only: "info.text.big" becomes "lobby.text.big" for the value
      // "lobby". This needs a panel format without dots.
      element.format = [value, ...element.format.split('.').slice(1)].join('.');
    }
  }

  override get style(): string {
    return super.style;
  }

  override set style(value: string) {
    if (value === super.style) return;
    super.style = value;
    // Before configurate there is no scroller yet, and it gets the style when it is created.
    if (!this._scroller) return;
    this._scroller.style = value;
    // The layout of the new style has replaced the panel's own, so create that again.
    this.renewLayout();
    this.invalidateSize();
  }

  get scrollerSkin(): string {
    return this._scrollerSkin;
  }

  set scrollerSkin(value: string) {
    this._scrollerSkin = value;
    if (this._scroller) this._scroller.skin = value;
  }

  get scrollerBgSkin(): string {
    return this._scrollerBgSkin;
  }

  set scrollerBgSkin(value: string) {
    this._scrollerBgSkin = value;
    if (this._scroller && !AppInfo.mobile) this._scroller.bgSkin = value;
  }

  /** Always empty: the panel only passes on the actions of its elements. */
  get action(): string {
    return '';
  }

  /**
   * Needed so that an assignment through the interface is accepted. It has no effect.
   */
  set action(_value: string) {}

  // Size

  /** Resets the measured width first, because it must not keep the panel wider. */
  override get minWidth(): number {
    return super.minWidth;
  }

  override set minWidth(value: number) {
    // Example: at a width of 500, a new minimum of 300 would otherwise still give max(500, 300) =
    // 500 in drawLayout.
    if (value !== super.minWidth && this.isAutoSize) this.renderSize(0, this.height);
    super.minWidth = value;
  }

  get minScale(): number | undefined {
    return this._minScale;
  }

  set minScale(value: number) {
    if (value === this._minScale) return;
    this._minScale = value;
    // The limit changes the result of getScale, so the layout has to be calculated again.
    this._layout?.refresh();
  }

  getScale(): number {
    return Math.max(Resolution.constrainScale, this._minScale ?? 0);
  }

  /** True if the node is active. Nodes can be limited to one orientation of the stage. */
  override isLayoutEnabled(node?: LayoutNode): boolean {
    // A hidden panel has no active nodes. Without a node, or without an orientation in its data,
    // visibility alone decides.
    if (!this.visible) return false;
    const orientation = XPath.string(node?.data ?? null, '@orientation');
    return !orientation || orientation === Resolution.orientation;
  }

  override drawSize(horizontal: boolean, vertical: boolean): void {
    // The width was really changed, so the layout must use the new one and not the width left from
    // the scroll bar.
    if (horizontal) this._ignoreWidthChange = false;
    super.drawSize(horizontal, vertical);
  }

  /**
   * Measures first and sizes afterwards. An auto-sizing panel takes the size of the layout within
   * its limits, and another panel keeps its size and lets the content be higher. Without a width
   * or a minimum width there is nothing to measure against, so nothing is drawn.
   */
  override drawLayout(): void {
    const layout = this._layout;
    const content = this._content;
    const scroller = this._scroller;
    if (!layout || !content || !scroller || (!this.width && !this.minWidth)) return;
    const ignoresWidth = this._ignoreWidthChange;
    const oldWidth = this.width;
    const oldHeight = this.height;
    // Valid for one draw only. The value was read above, and a scroll bar may set it again below.
    this._ignoreWidthChange = false;
    this._blockElementResize = true;
    const width = Math.max(oldWidth, this.minWidth);
    const height = Math.max(oldHeight, this.minHeight);
    // After a scroll bar has reduced the width from 300 to 280, this keeps 280. Using 300 again
    // would start the same reduction anew on each draw.
    layout.setSize(ignoresWidth ? layout.width : width, height);
    // An empty layout has no height of its own, so the content then fills the panel.
    const contentHeight = layout.height || height;
    if (this.isAutoSize) {
      this.renderSize(
        bounded(layout.width, this.minWidth, this.maxWidth),
        bounded(contentHeight, this.minHeight, this.maxHeight),
      );
      content.setSize(this.width, this.height);
      scroller.setSize(this.width, this.height);
    } else {
      this.renderSize(width, height);
      // On desktop the content keeps the width it has, because the scroller decides how much its
      // bar leaves.
      content.setSize(AppInfo.mobile ? width : content.width, contentHeight);
      scroller.setSize(width, height);
      // Scroll bars take a part of the width.
      if ((content.width !== width && !ignoresWidth) || content.height !== contentHeight) {
        // Resize events must get through during this second layout: an element that changes its
        // height at the smaller width needs another draw. eventListenerResize then also keeps that
        // width for it.
        this._blockElementResize = false;
        this._detectAutosizeResize = true;
        layout.setSize(content.width, content.height);
        this._detectAutosizeResize = false;
      }
    }
    // Compared with the size before the draw, so a draw without a change sends no event and does
    // not disturb the parent.
    if (this.isAutoSize && (this.width !== oldWidth || this.height !== oldHeight)) {
      this.callEvent(SimpleCall.RESIZE);
    }
    this._blockElementResize = false;
  }

  // Data

  setSource(key: string, value: unknown): void {
    const manager = this._dataManager;
    // Without a manager the value is dropped, not stored for later.
    if (!manager) return;
    manager.setSource(key, value);
    // The same condition under which the manager draws. Otherwise nothing visible changes and the
    // size stays valid.
    if (!manager.isActive || !manager.usesKey(key)) return;
    this.invalidateProperties();
    this.invalidateSize();
  }

  update(): void {
    if (!this._dataManager) return;
    this._dataManager.update();
    this.invalidateProperties();
    this.invalidateSize();
  }

  clear(): void {
    this._dataManager?.clear();
  }

  get isActive(): boolean {
    // The flag lives in the manager. It reads false while there is none, and setting it then has
    // no effect.
    return this._dataManager?.isActive ?? false;
  }

  set isActive(value: boolean) {
    if (this._dataManager) this._dataManager.isActive = value;
  }

  override invalidateComplexLabel(): void {
    for (const element of this._elements.values()) {
      if (Interfaces.check(element, 'IComplexLabelContainer')) element.invalidateComplexLabel();
    }
  }

  // Scrolling

  startScrolling(): void {
    this._scrollActive = true;
  }

  /**
   * Required by the controller interface. The panel needs only the start and the end of scrolling.
   */
  updateScrolling(_vision: unknown): void {}

  stopScrolling(): void {
    this._scrollActive = false;
  }

  isScrollingNow(): boolean {
    return this._scrollActive;
  }

  interruptScrolling(): void {
    this._scroller?.interruptScrolling();
  }

  eventListenerAction(_type: string, element: object, data: ActionData): void {
    // An action during scrolling is dropped, so that dragging the panel does not press its
    // buttons. Otherwise the element is added to the path of the action, and the owner can tell
    // where it came from.
    if (!this._scrollActive) this.callEvent(SimpleCall.ACTION, ActionSupport.recallAction(data, element));
  }

  eventListenerResize(): void {
    if (this._blockElementResize) return;
    // The event comes from the layout for the reduced width, so the coming draw must measure at
    // that width too.
    if (this._detectAutosizeResize) this._ignoreWidthChange = true;
    this.invalidateSize();
  }

  /** Updates the size, because rows that appear or disappear change the scrollable height. */
  private eventListenerLayout(): void {
    if (!this._blockElementResize && !this._detectAutosizeResize) this.invalidateSize();
  }

  private createItem(config: INode): void {
    const { CONFIG_NAME, CONFIG_NEW, CONFIG_SUB_FORMAT } = ComplexInfo;
    const element = ObjectBuilder.createClass(XPath.string(config, `@${CONFIG_NEW}`)) as InteractiveContainer;
    // Rules of the data manager are not properties of the element. Its label parameters, for
    // example, are paths and would replace values.
    const excluded = [CONFIG_NEW, CONFIG_SUB_FORMAT, ...ComplexDataManager.CDM_PARAMS];
    ObjectUtils.applyAttributesToTarget(config, element, excluded);
    ObjectUtils.applyChildrenToTarget(config, element, excluded);
    if (Interfaces.check(element, 'IQVThemeComponent')) element.theme = this.theme;
    const subFormat = XPath.string(config, `@${CONFIG_SUB_FORMAT}`);
    // The element gets the panel's format in front of its own, such as "info.text.big". The format
    // setter relies on this form.
    if (subFormat && Interfaces.check(element, 'IFormated')) element.format = `${this._format}.${subFormat}`;
    this._elements.set(XPath.string(config, `@${CONFIG_NAME}`), element);
    // The content must exist by now, which create ensures by returning until the panel is
    // configured.
    this._content!.addElement(element);
    if (Interfaces.check(element, 'IActionElement')) {
      element.addEvent(SimpleCall.ACTION, this.eventListenerAction, this);
    }
    if (Interfaces.check(element, 'IAutoSize')) {
      (element as InteractiveContainer).addEvent(SimpleCall.RESIZE, this.eventListenerResize, this);
    }
  }

  private dropItems(): void {
    // The manager must stop before its elements are destroyed, or its timer and draws could still
    // reach them.
    this._dataManager?.destructor();
    this._dataManager = undefined;
    for (const element of this._elements.values()) {
      element.removeFromParent();
      element.destructor();
    }
    this._elements.clear();
  }

  private renewLayout(): void {
    this.createLayout();
    // The new layout's nodes do not know which groups are selected, so the manager has to switch
    // them before the layout is drawn.
    this._dataManager?.setLayout(this._layout);
  }

  /** Creates the layout again, because the layout of the style was created before the elements existed. */
  private createLayout(): void {
    // An own layout id wins. Without one, the panel takes the layout that belongs to its style.
    if (this._layoutId) {
      this.dropLayout();
      this._layout = new TreeLayout(this._layoutId, this, this.theme || undefined);
    } else this.takeLayout(this._configurator!);
    // Each new layout needs its own listener, since the one on the old layout does not carry over.
    this._layout?.addEvent(SimpleCall.RESIZE, this.eventListenerLayout, this);
  }
}

// These marks let owners and parents find the panel's abilities at run time, for example to pass a
// format or an action through it.
Interfaces.mark(
  ComplexInfo,
  'IActionElement',
  'IComplexInfo',
  'IScrollController',
  'IFormated',
  'IScaleDependent',
);
