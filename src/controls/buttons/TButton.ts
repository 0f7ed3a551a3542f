/*
 * Adds a selection and an icon to the text button and works out where icon and text go. The
 * selection turns a state name into its selected counterpart, which then picks the icon's look and
 * the offsets. An icon that draws its states itself is kept and told the new state; others are
 * stored and fetched again when the styles are drawn. The layout has two paths: with auto size the
 * content determines the button's size in `doAutoSize`, otherwise `drawLayoutIcon` fits the
 * content into the given size. Both ask `placedIcon` and `measureIcon`, so a subclass can supply
 * its own component.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Direction } from '../../core/geometry/Direction';
import type { Pixel } from '../../core/geometry/Pixel';
import type { PixelPoint } from '../../core/geometry/PixelPoint';
import type { PixelSize } from '../../core/geometry/PixelSize';
import { ButtonState } from '../../display/objects/ButtonState';
import type { ClickData } from '../../display/objects/ClickData';
import type { SkinObject } from '../../display/skins/SkinObject';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import type { QVComponent } from '../../framework/components/QVComponent';
import { Style } from '../contracts/Style';
import { Button, type StateOffsets } from './Button';
import { AUTO_SIZE_PLACES, placeIconWithText, placeLoneIcon, type IconFrame } from './iconLayout';

const SELECTED_STATES: Partial<Record<string, string>> = {
  [ButtonState.UP]: ButtonState.SELECTED_UP,
  [ButtonState.OVER]: ButtonState.SELECTED_OVER,
  [ButtonState.DOWN]: ButtonState.SELECTED_DOWN,
  [ButtonState.DISABLED]: ButtonState.SELECTED_DISABLED,
};

const ICON_OFFSETS = `${Style.OFFSET_ICON}_`;
/**
 * The plain key plus two for each table entry, one for the normal state and one for the selected
 * state, nine in all. A style with at least one of them has icon offsets of its own.
 */
const ICON_OFFSET_KEYS = [
  Style.OFFSET_ICON,
  ...Object.entries(SELECTED_STATES).flatMap(states => states.map(state => ICON_OFFSETS + state)),
];

/** A maximum of 0 means no limit. */
const limited = (length: number, min: number, max: number) =>
  Math.min(Math.max(length, min), max > 0 ? max : Infinity);

/**
 * Button with an icon that can be selected. If `toggle` is set, a click changes the selection and raises
 * "select".
 */
export class TButton extends Button {
  static readonly STATE_SELECTED = 'selected';
  static readonly CS_ICON_SCALE_CORE_SIZE = 'iconScaleCoreSize';
  static readonly ICON_DIR_LEFT = 'left';
  static readonly ICON_DIR_CL = 'centerLeft';
  static readonly ICON_DIR_CR = 'centerRight';
  static readonly ICON_DIR_BEHIND = 'behind';
  static readonly ICON_DIR_RIGHT = 'right';
  static readonly ICON_DIR_TOP = 'top';
  static readonly ICON_DIR_BOTTOM = 'bottom';

  protected _icon = '';
  protected _defaultIcon = '';
  protected _iconEntity: SkinObject | undefined;
  protected _iconVisible = true;
  protected _toggle = false;
  protected _selected = false;
  protected _iconSize: PixelSize | undefined;
  protected _iconScaleCoreSize = false;
  protected _iconDirection: string = TButton.ICON_DIR_CL;
  protected _iconAlign: string = Direction.CENTER;
  protected _offsetsIcon: StateOffsets = {};

  static getSelState(state: string): string {
    // A state without an entry in the table, including one that is already selected, keeps its
    // name.
    return SELECTED_STATES[state] ?? state;
  }

  override destructor(): void {
    super.destructor();
    this._iconEntity = this._iconSize = undefined;
    // Mirrors `configurate`: only a configured button on desktop has added this listener.
    if (AppInfo.desktop && this._configured) {
      Resolution.stage.removeEvent(ResolutionCall.SCALE, this.eventListenerResolutionScale, this);
    }
  }

  override configurate(): void {
    // The fallback is chosen before the base configuration runs, and only once. An icon name set
    // later isn't checked against its source.
    if (this._defaultIcon && !this.hasSource(this.icon)) this.icon = this._defaultIcon;
    super.configurate();
    if (AppInfo.desktop)
      Resolution.stage.addEvent(ResolutionCall.SCALE, this.eventListenerResolutionScale, this);
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    const configurator = this._configurator!;
    this._iconSize = configurator.size(Style.ICON_SIZE);
    this._iconScaleCoreSize = configurator.boolean(TButton.CS_ICON_SCALE_CORE_SIZE);
    // One style value can hold both parts: `top|left` puts the icon on top with the alignment
    // `left`. With `top` alone, or with nothing after the bar, the alignment is centre.
    const [direction = '', align] = configurator.string('iconDirection', TButton.ICON_DIR_CL).split('|');
    this._iconDirection = direction;
    this._iconAlign = align || Direction.CENTER;
    const { up = Button.DFT_UP_OFFSET, down = Button.DFT_DOWN_OFFSET } = this._offsetsText;
    const ownOffsets = ICON_OFFSET_KEYS.some(key => configurator.exist(key));
    // Without icon offsets in the style, the icon shares the offsets object of the text, so both
    // shift together. Otherwise the text's offsets are the defaults for what the style leaves out.
    this._offsetsIcon = ownOffsets ? this.getOffsets(ICON_OFFSETS, up, down) : this._offsetsText;
  }

  /** A selected button has the offsets of a pressed one, unless its style sets others. */
  override getOffsets(prefix: string, defaultUp: PixelPoint, defaultDown: PixelPoint): StateOffsets {
    const offsets = super.getOffsets(prefix, defaultUp, defaultDown);
    const read = (state: string, byDefault: PixelPoint) =>
      this._configurator!.point(prefix + state, byDefault);
    // Defaults form a chain: the selected normal state falls back to the pressed offset, and the
    // other selected states fall back to the selected normal one. A style that sets just the
    // selected normal offset therefore applies it to all four selected states.
    const selected = read(ButtonState.SELECTED_UP, offsets['down'] ?? defaultDown);
    for (const state of Object.values(SELECTED_STATES)) offsets[state!] = read(state!, selected);
    return offsets;
  }

  override store(): void {
    this.storeIcon(false);
    super.store();
  }

  override getCurrentState(): string {
    const state = super.getCurrentState();
    // A permanent state wins over the selection and is returned without the mapping.
    return this._selected && !this._permanentState ? TButton.getSelState(state) : state;
  }

  get toggle(): boolean {
    return this._toggle;
  }

  set toggle(value: boolean) {
    if (value === this._toggle) return;
    this._toggle = value;
    this.updateState();
  }

  get selected(): boolean {
    return this._selected;
  }

  set selected(value: boolean) {
    if (value === this._selected) return;
    this._selected = value;
    this.updateState();
  }

  get icon(): string {
    return this._icon;
  }

  set icon(value: string | null | undefined) {
    // Null and undefined count as an empty name, so clearing an icon that is already empty doesn't
    // cause a redraw.
    if ((value ?? '') === this._icon) return;
    this._icon = value ?? '';
    this.invalidateLook();
  }

  get iconVisible(): boolean {
    return this._iconVisible;
  }

  set iconVisible(value: boolean) {
    if (value === this._iconVisible) return;
    this._iconVisible = value;
    this.invalidateLook();
  }

  /** Used if the icon doesn't exist. */
  get defaultIcon(): string {
    return this._defaultIcon;
  }

  set defaultIcon(value: string) {
    // The default is read once, in `configurate`, so a later value would have no effect. The error
    // makes the wrong order of calls visible.
    if (this._configured) throw new Error('Set default icon before configure component');
    this._defaultIcon = value;
  }

  eventListenerResolutionScale(): void {
    // The natural icon size can depend on `Resolution.constrainScale`, so a new scale needs a new
    // layout.
    this.invalidateSize();
  }

  override eventListenerActionClick(type?: string, target?: unknown, data?: ClickData): void {
    if (this._toggle && this.responsive) {
      // The selection changes first, then the event is raised and the base class handles the
      // click, so the listeners of both read the new value.
      this.selected = !this._selected;
      this.callEvent(SimpleCall.SELECT);
    }
    super.eventListenerActionClick(type, target, data);
  }

  // Drawing

  /** Stores the icon, unless it draws its states itself. */
  storeIcon(drawsStates: boolean): void {
    const entity = this._iconEntity;
    // An icon marked as `IStoreComponent` stays in place too, even when the caller says that it
    // doesn't draw its states.
    if (!entity || drawsStates || Interfaces.check(entity, 'IStoreComponent')) return;
    this.storeSkin(entity);
    // A size that the style doesn't set may belong to the icon being stored, so it is dropped and
    // the next icon is measured by its natural size.
    if (!this._configurator?.exist(Style.ICON_SIZE)) this._iconSize = undefined;
    this._iconEntity = undefined;
  }

  override drawStyles(): void {
    this.storeIcon(Interfaces.check(this._iconEntity, 'IStateElement'));
    super.drawStyles();
    this.drawStylesIcon();
  }

  drawStylesIcon(): void {
    const shown = !!this._icon && this._iconVisible;
    if (Interfaces.check(this._iconEntity, 'IStateElement')) {
      // A kept icon is hidden rather than removed. Its state isn't updated while it is hidden, but
      // is set again in the same step that shows it.
      this._iconEntity.visible = shown;
      if (shown) this._iconEntity.state = this.getStateToDraw();
      return;
    }
    if (!shown) return;
    const entity = (this._iconEntity = this.getSkin(this._icon, this.getStateToDraw()));
    if (!entity) return;
    entity.clickable = false;
    const container = this._container;
    const text = this._iconDirection === TButton.ICON_DIR_BEHIND ? this._textEntity : undefined;
    // An icon behind the text takes the text's index, which moves the text above it. Otherwise it
    // goes to index 1, right after the first element; in an empty container the limit below turns
    // that into 0.
    const index = text?.parent === container ? container.getElementIndex(text) : 1;
    container.addElementAt(entity, Math.min(index, container.numElements));
  }

  override drawLayout(): void {
    // Auto size is tested first because such a button may still have a size of 0, which would end
    // the layout in the next branch. If `_layout` exists, it gets the size and the icon isn't
    // placed here.
    if (this.isAutoSize) super.drawLayout();
    else if (this.width <= 0 || this.height <= 0) return;
    else if (this._layout) this._layout.setSize(this.width, this.height);
    else {
      super.drawLayout();
      this.drawLayoutIcon();
    }
  }

  override doAutoSize(
    top: number,
    left: number,
    right: number,
    bottom: number,
    gap: number,
    offsetX: number,
    offsetY: number,
    _minInnerWidth = 0,
    _minInnerHeight = 0,
  ): void {
    const icon = this.placedIcon;
    const { width = 0, height = 0 } = this.measureIcon() ?? {};
    // Without visible text the direction has no meaning, so the icon is handled as if it were
    // behind the text.
    const place = AUTO_SIZE_PLACES[this.visibleText ? this._iconDirection : TButton.ICON_DIR_BEHIND];
    if (!place) {
      throw new Error(`A TButton with iconDirection='${this._iconDirection}' cannot size itself!`);
    }
    // Both values are shares of the free space: 0 is left or top, 0.5 the centre, and 1 right or
    // bottom.
    const [across, down] = place;
    if (this.visibleText) {
      // Room for the icon is added to the padding on its side, and the base class then sizes the
      // button around the text. An icon 20 wide on the left with a gap of 5 raises a left padding
      // of 10 to 35. Without an icon the gap is dropped as well. On an axis where the icon is
      // centred, its length is passed as the minimum inner length instead.
      const [wide, high] = icon ? [width + gap, height + gap] : [0, 0];
      super.doAutoSize(
        top + (down === 0 ? high : 0),
        left + (across === 0 ? wide : 0),
        right + (across === 1 ? wide : 0),
        bottom + (down === 1 ? high : 0),
        gap,
        offsetX,
        offsetY,
        across === 0.5 ? width : 0,
        down === 0.5 ? height : 0,
      );
    } else {
      // The icon and the paddings alone make up the size. An icon 30 wide with paddings of 5 gives
      // 40, which a minimum width of 50 raises to 50. If the minimum is above a set maximum, the
      // maximum wins.
      this.renderSize(
        limited(width + left + right, this.minWidth, this.maxWidth),
        limited(height + top + bottom, this.minHeight, this.maxHeight),
      );
    }
    if (!icon) return;
    this.layoutWithOutside(icon, width, height);
    const offset = this.offsetIn(this._offsetsIcon);
    // Uses the size set above and the original paddings, without the room reserved for the icon.
    // With a width of 120, paddings of 10, an icon 20 wide and a share of 1, x is 10 + 80 = 90, so
    // the icon ends at the right padding.
    icon.setPosition(
      Math.round(left + (this.width - left - right - icon.width) * across + offset.x),
      Math.round(top + (this.height - top - bottom - icon.height) * down + offset.y),
    );
  }

  drawLayoutIcon(): void {
    const entity = this.placedIcon;
    const size = this.measureIcon();
    // An icon of unknown size is neither resized nor moved, and the text isn't placed here either.
    if (!entity || !size) return;
    this.layoutIt(entity, size.width, size.height);
    const frame: IconFrame = {
      width: this.width,
      height: this.height,
      padding: this._padding.convert(this.conv, this),
      direction: this._iconDirection,
      iconAlign: this._iconAlign,
      textAlign: this.textAlign,
      iconOffset: this.offsetIn(this._offsetsIcon),
      textOffset: this.offsetIn(this._offsetsText),
    };
    // The placing steps work on this plain record, so the real icon moves once, at the end, to
    // whole pixels.
    const icon = { x: entity.x, y: entity.y, ...size };
    const text = this.visibleText;
    if (text) {
      const margins = placeIconWithText(frame, icon, text);
      if (margins) {
        // Kept from before the text is laid out again in the narrower area. If wrapping makes it
        // grow from 20 to 40, the text moves up by 10, half of the growth.
        const { height } = text;
        this.drawLayoutFieldInArea(...margins, frame.textOffset.x);
        // The text may need more lines beside the icon.
        text.y -= (text.height - height) / 2;
        // The wrapped text may be narrow enough to centre icon and text.
        const { gap } = frame.padding;
        // The left edge of icon, gap and text centred as one block. With a width of 200, an icon
        // of 30, a gap of 10 and a text of 80 it is 40, which puts the text at 80. It is applied
        // only if it moves the icon to the right, so a wide text can't push the icon out over the
        // left padding.
        const start = (this.width - icon.width - gap - text.width) / 2;
        if (
          frame.direction === TButton.ICON_DIR_CL &&
          frame.textAlign === Direction.CENTER &&
          start > icon.x
        ) {
          icon.x = start;
          text.x = start + icon.width + gap;
        }
      }
      text.setPosition(Math.round(text.x), Math.round(text.y));
    } else placeLoneIcon(frame, icon);
    entity.setPosition(Math.round(icon.x), Math.round(icon.y));
  }

  /** The icon to place. Subclasses may return a component of their own. */
  protected get placedIcon(): SkinObject | QVComponent | undefined {
    return this._iconEntity;
  }

  /**
   * Returns the icon size of the style. A length of 0 means the natural length. Undefined if neither size is
   * known.
   */
  protected measureIcon(): { width: number; height: number } | undefined {
    const entity = this.placedIcon;
    if (!entity) return undefined;
    const scale = this._iconScaleCoreSize ? Resolution.constrainScale : undefined;
    // Only an icon marked as `ICoreSize` can report a natural size; for others the style has to
    // set one.
    const natural = Interfaces.check(entity, 'ICoreSize') ? entity.getCoreSize(scale) : undefined;
    const size = this._iconSize;
    if (!size) return natural && { width: natural.width, height: natural.height };
    // A length of 0 is replaced by the natural one, converted with the measure of the style value.
    // A style size of 24 by 0 thus fixes the width and takes the height from the icon, or 0 if the
    // icon can't report it.
    const length = (pixel: Pixel, own = 0) =>
      pixel.value ? this.conv(pixel) : this.convertPixelValue(own, pixel.valueMeasure);
    return { width: length(size.width, natural?.width), height: length(size.height, natural?.height) };
  }
}

// TypeScript interfaces don't exist at run time, so their names are registered here for checks by
// name, like those made on icons above.
Interfaces.mark(TButton, 'IToggle', 'ITButton', 'IIconElement', 'ISelectable');
