/*
 * Builds a tooltip from a list of items and keeps its box fitted to them. Each item becomes a
 * component with its layout data in an Entry, drawItems sets the heights, the common column width
 * and the positions, and drawLayout puts padding, pointer and background around the result. Rows
 * that change their size or visibility lead back into drawItems through the watches. Actions from
 * clicks and from hotkeys both leave as action events of the tooltip itself. Rows can only be
 * prepared after configurate.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import type { Padding } from '../../core/geometry/Padding';
import { Pixel } from '../../core/geometry/Pixel';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { QVLog } from '../../core/log/QVLog';
import { HotkeyCoreAction } from '../../display/input/HotkeyCore';
import type { HotkeyData } from '../../display/input/Hotkeys';
import { KeyboardCall } from '../../display/input/KeyboardCall';
import { ActionSupport, type ActionData } from '../../display/objects/ActionSupport';
import { ButtonState } from '../../display/objects/ButtonState';
import type { RootContainer } from '../../display/objects/RootContainer';
import type { IPopoutComponent, PopoutPlace } from '../../display/popout/PopoutLayouter';
import type { ToolTipItem } from '../../display/popout/ToolTipItem';
import { QVStyleSheet } from '../../display/style/QVStyleSheet';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { Content } from '../../framework/components/Content';
import { Style } from '../contracts/Style';
import { ValueLabelH } from '../labels/ValueLabelH';
import { PopoutBackground } from './PopoutBackground';
import { capitalized, withPointer } from './popoutSides';
import { fitToColumn, followRows, selfSizing, stackRows } from './toolTipColumn';
import { heightId, TOOL_TIP_COMPONENTS } from './toolTipComponents';

/**
 * A row with the layout values of its item. Lengths stay in style units here and are converted in
 * each pass of drawItems.
 */
interface Entry {
  readonly component: RootContainer;
  readonly height: Pixel | undefined;
  readonly minWidth: Pixel | undefined;
  readonly align: string;
  readonly stretchToFullLength: boolean;
}

/**
 * Only null and undefined count as missing. A 0 becomes a real length of 0.
 */
const toPixel = (value: unknown) => (value == null ? undefined : new Pixel(String(value)));

/**
 * Tooltip with rows in a box with a pointer. Its size fits the rows. Raises "action", "resize", and "close"
 * when no row is visible.
 */
export class ToolTip extends ComplexQVComponent implements IPopoutComponent {
  static readonly SKIN_BACKGROUND = 'Bg';
  /** Item fields that are not set on the component. */
  static readonly PARAMS_EXCLUDED = [
    'create',
    'type',
    'textStyle',
    'valueStyle',
    'labelStyle',
    'minWidth',
    'maxWidth',
  ];

  skin = '';
  format = '';
  /** The outer width. If 0, it fits the rows. */
  size = 0;

  private readonly _background = new PopoutBackground();
  private readonly _container = Object.assign(new Content(), { name: 'content' });
  private readonly _itemWatches = new Subscriptions(this);
  private _items: readonly ToolTipItem[] | undefined;
  /**
   * The tooltip owns these components, and clearItems destroys them.
   */
  private _content: Entry[] = [];
  /**
   * Index in _content of the row highlighted by the keyboard, or -1 for none.
   */
  private _keyboardFocus = -1;
  private _popout: PopoutPlace | undefined;

  override destructor(): void {
    this.clearItems();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    this._background.skin = this.skin + ToolTip.SKIN_BACKGROUND;
    // The background is added first, so it lies below the rows.
    this.addChild(this._background, this._container);
    this.visible = false;
    this.addEvent(KeyboardCall.HOTKEY, this.eventListenerHotkey, this);
  }

  get configured(): boolean {
    return this._configured;
  }

  set configured(value: boolean) {
    this._configured = value;
  }

  get hasContent(): boolean {
    return this._content.some(entry => entry.component.visible);
  }

  /** Creates the rows. If the list of items is the same as before, only updates the layout. */
  prepare(items: readonly ToolTipItem[]): void {
    if (!this._configured) return;
    // Compares the array itself, not its contents. Items changed inside the same array don't lead
    // to new rows.
    if (items !== this._items) {
      this.clearItems();
      this._items = items;
      // An item of an unknown type gives undefined and is left out, while the other rows are still
      // created.
      this._content = items.flatMap(item => this.createEntry(item) ?? []);
      this._background.skin = this.skin + ToolTip.SKIN_BACKGROUND;
      this.clickable = this._content.some(entry => Interfaces.check(entry.component, 'IActionElement'));
    }
    this.drawItems();
  }

  clearItems(): void {
    // The order matters: the focus is reset while its row still exists, and the watches end before
    // the rows are destroyed, so that their events can't start a new layout.
    this.clearKeyboardFocus();
    this._itemWatches.clear();
    // Forgets the list, so that preparing the same array again creates its rows anew.
    this._items = undefined;
    for (const { component } of this._content.splice(0)) {
      component.removeFromParent();
      component.destructor();
    }
  }

  getOutsidePadding(): PixelPadding {
    return this._configurator?.padding(Style.OUTSIDE_PADDING) ?? PixelPadding.ZERO;
  }

  setPopoutDirection(place: PopoutPlace): void {
    this._popout = place;
    // The background draws the skin for the new side first, because drawLayout then reads its
    // pointer size.
    this._background.setPopoutDirection(place);
    if (this._configured) this.drawLayout();
  }

  getLabelFormat(textStyle: unknown): string {
    // A format counts only if the theme has a style of that name. With skin "Hint" and no format
    // or text style the result is "HintText.text". With a known format "Alert" and text style
    // "title" it is "Alert.title".
    const own = this.format && QVStyleSheet.hasStyle(this.theme, this.format);
    return `${own ? this.format : `${this.skin}Text`}.${textStyle ?? 'text'}`;
  }

  clearKeyboardFocus(): void {
    this.moveFocus(-1);
  }

  override eventListenerRemovedFromStage(event?: unknown): void {
    super.eventListenerRemovedFromStage(event);
    this.clearKeyboardFocus();
  }

  override drawVisibility(visible: boolean): void {
    super.drawVisibility(visible);
    if (!visible) this.clearKeyboardFocus();
  }

  override drawLayout(): void {
    const { _container: container, _popout: place, _width, _height } = this;
    // The container is hidden when no row is visible, and the box then keeps its last size.
    if (!this._content.length || !container.visible) return;
    const { top, left, right, bottom } = withPointer(
      this.insidePadding,
      place,
      this._background.getPointerSize(),
    );
    container.setPosition(left, top);
    // With 12 on the left and right and a column of 200, the box is 224 wide. The padding on the
    // side of the pointer already includes the pointer.
    this.renderSize(Math.round(left + container.width + right), Math.round(top + container.height + bottom));
    this._background.setSize(this.width, this.height);
    this._background.redraw();
    super.drawLayout();
    // The pivot comes from a separate style value for each direction, so it can only be set once
    // the place is known.
    if (place) this.processPivot(this._configurator!.point(`pivot${capitalized(place.direction)}`));
    // Compares with the size from before renderSize, so listeners hear only of real changes.
    if (_width !== this.width || _height !== this.height) this.callEvent(SimpleCall.RESIZE);
  }

  private get insidePadding(): Padding {
    const style = this._configurator!;
    // Uses the general padding if the style has no inside padding, and zero if it has neither.
    const padding = style.padding('insidePadding') ?? style.padding(Style.PADDING, PixelPadding.ZERO);
    return padding.convert(this.conv, this).clone();
  }

  private createEntry(item: ToolTipItem): Entry | undefined {
    const component = TOOL_TIP_COMPONENTS[item.type]?.(item, this);
    if (!component) return void QVLog.error(`Unknown tooltip item type '${item.type}'`, this);
    if (Interfaces.check(component, 'IDataRoot')) this.applyDataRoots(component);
    if (Interfaces.check(component, 'IActionElement'))
      component.addEvent(SimpleCall.ACTION, this.eventListenerAction, this);
    // The remaining fields are assigned to the component under their own names, so a new item
    // field that is only meant for the layout must be added to PARAMS_EXCLUDED.
    const fields = Object.entries(item).filter(([key]) => !ToolTip.PARAMS_EXCLUDED.includes(key));
    Object.assign(component, Object.fromEntries(fields));
    this._container.addChild(component);
    // Set the theme again, because the container has replaced it with its own.
    if (item['theme']) Object.assign(component, { theme: item['theme'] });
    const id = heightId(item, component);
    // The height of the item goes before the style value. Without a height id it stays undefined,
    // and the row must then size itself.
    return {
      component,
      height: id ? (toPixel(item['height']) ?? this._configurator!.pixel(`height${id}`)) : undefined,
      minWidth: toPixel(item['minWidth']),
      align: String(item['align'] ?? 'left'),
      stretchToFullLength: !!item['stretchToFullLength'],
    };
  }

  private drawItems(): void {
    const style = this._configurator!;
    const { left, right, gap } = this.insidePadding;
    // The style limits apply to the whole box, but the column needs the inner width: 300 with
    // padding 12 and 12 leaves 276. The result is never below 0.
    const inner = (key: string) => Math.max(0, this.conv(style.pixel(key)) - left - right);
    // Stops the watches before any row is changed, because a resize caused by this pass would
    // otherwise call drawItems again from within.
    this._itemWatches.clear();
    for (const entry of this._content) this.drawHeight(entry);
    const rows = this._content
      .filter(entry => entry.component.visible)
      .map(entry => ({ ...entry, minWidth: this.conv(entry.minWidth) }));
    const column =
      this.size > 0
        ? fitToColumn(rows, this.size - left - right)
        : followRows(rows, inner('minWidth'), inner('maxWidth'));
    const separators = style.padding('separatorPadding')?.convert(this.conv, this);
    // The stacking runs while the arguments are evaluated. It gives the height for the container.
    this._container.setSize(Math.round(column), stackRows(rows, column, gap, separators));
    // Watches hidden rows too, because a row that becomes visible needs a new layout. Resize is
    // watched only on rows that size themselves.
    for (const { component } of this._content) {
      this._itemWatches.on(component, { [SimpleCall.ENABLER]: this.drawItems });
      if (selfSizing(component)) this._itemWatches.on(component, { [SimpleCall.RESIZE]: this.drawItems });
    }
    // With no visible row the background is hidden as well, and the close event replaces the
    // layout.
    this._container.visible = this._background.visible = rows.length > 0;
    if (rows.length) this.drawLayout();
    else this.callEvent(SimpleCall.CLOSE, true);
  }

  private drawHeight({ component, height }: Entry): void {
    const sizing = selfSizing(component);
    // Resets the minimum widths, so that values from an earlier pass don't affect the new
    // measurement.
    if (component instanceof ValueLabelH) component.labelMinWidth = component.valueMinWidth = 0;
    // Equal minimum and maximum heights pin a row that sizes itself. Other rows take the height
    // directly, and without one they are reported as an error.
    if (height && sizing) sizing.minHeight = sizing.maxHeight = this.conv(height);
    else if (height) component.height = this.conv(height);
    else if (!sizing) QVLog.error('Set height for not autosize element..', this);
  }

  private moveFocus(index: number): void {
    const at = (place: number) => Interfaces.cast(this._content[place]?.component, 'IPermanentState');
    const [before, next] = [at(this._keyboardFocus), at(index)];
    this._keyboardFocus = index;
    // Clears the old row before marking the new one, so that focusing the same row again leaves it
    // highlighted. Index -1 finds no component and only clears.
    if (before) before.permanentState = '';
    if (next) next.permanentState = ButtonState.OVER;
  }

  private eventListenerHotkey(_type: string, _target: unknown, data: HotkeyData): void {
    const focus = this._keyboardFocus;
    const focused: unknown = this._content[focus]?.component;
    const takes = (index: number) => {
      const component: unknown = this._content[index]!.component;
      return Interfaces.check(component, 'IActionElement') && Interfaces.check(component, 'IPermanentState');
    };
    // With action rows at 1 and 3, DOWN goes from -1 to 1, then to 3, and stays there, since the
    // search doesn't wrap. UP without a focus starts at the last such row.
    let next = -1;
    if (data.action === HotkeyCoreAction.DOWN)
      next = this._content.findIndex((_, i) => i > focus && takes(i));
    else if (data.action === HotkeyCoreAction.UP) {
      next = this._content.findLastIndex((_, i) => (focus < 0 || i < focus) && takes(i));
    } else if (data.action !== HotkeyCoreAction.MAIN_ACTION || !focused) return;
    data.stopPropagation?.();
    data.preventDefault?.();
    if (next >= 0) this.moveFocus(next);
    if (data.action !== HotkeyCoreAction.MAIN_ACTION || !Interfaces.check(focused, 'IActionElement')) return;
    // The focused row was read earlier, so it can still be used after the highlight is gone.
    this.clearKeyboardFocus();
    if (Interfaces.cast(focused, 'IToggle')?.toggle && Interfaces.check(focused, 'ISelectable')) {
      // Switches a toggle before the action is created from it, so the action is made from the new
      // state.
      focused.selected = !focused.selected;
    }
    // A row without an action can still be toggled, but raises no event.
    if (focused.action)
      this.callEvent(SimpleCall.ACTION, ActionSupport.createAction(focused.action, focused));
  }

  private eventListenerAction(_type: string, item: RootContainer, data: ActionData): void {
    // Passes the action on with its row, so listeners only need to watch the tooltip.
    this.callEvent(SimpleCall.ACTION, ActionSupport.recallAction(data, item));
  }
}

Interfaces.mark(ToolTip, 'IFocusTarget', 'IFormated', 'IPopoutComponent', 'IToolTip', 'ISkinned');
