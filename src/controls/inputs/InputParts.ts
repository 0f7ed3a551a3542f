/*
 * Creates, shows and places the optional parts around the text of an input. The work has three
 * steps that build on each other: drawStyles decides from the names and available skins which
 * parts exist, drawProperties sets their visibility from text and focus, and drawLayout takes
 * space from the edges inwards for them. The parts are children of the input, which also handles
 * the presses on the clear icon and the enter button.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Direction } from '../../core/geometry/Direction';
import type { Padding } from '../../core/geometry/Padding';
import { Pixel } from '../../core/geometry/Pixel';
import { PixelPoint } from '../../core/geometry/PixelPoint';
import type { RootContainer } from '../../display/objects/RootContainer';
import { ControlsConfigurator } from '../../display/style/ControlsConfigurator';
import { Background } from '../../framework/components/Background';
import { QVTextField } from '../../text/field/QVTextField';
import { TButton } from '../buttons/TButton';
import type { StatesQVComponent } from '../states/StatesQVComponent';
import { VariableIcon } from '../states/VariableIcon';

/**
 * Both widths are defaults for styles that don't set their own, and count only on mobile.
 * Elsewhere drawLayout passes a width of 0.
 */
const ENTER_BUTTON_WIDTH = new Pixel('100');
const ENTER_SEPARATOR_WIDTH = new Pixel('3');
/** Extends the clickable area, because the icon is smaller than a finger. */
const CLEAR_REACH = '20|20|20|20';

interface Input extends StatesQVComponent {
  eventListenerClear(): void;
  eventListenerEnter(type: string, source: unknown): void;
}

/** Optional parts of a text input: placeholder, search icon, clear icon and enter button. */
export class InputParts {
  /** Templates for the placeholder and skins for the other parts. A part with an empty name doesn't exist. */
  readonly names = { emptyLabel: '', shortEmptyLabel: '', search: '', clear: '', enter: '' };
  placeholder: QVTextField | undefined;

  private _search: VariableIcon | undefined;
  private _clear: TButton | undefined;
  private _enter: TButton | undefined;
  private _separator: Background | undefined;

  constructor(private readonly _input: Input) {}

  /**
   * Null and undefined become an empty name, so the next drawStyles destroys the part.
   */
  rename(part: keyof InputParts['names'], value: string | null | undefined): void {
    this.names[part] = value ?? '';
    this._input.invalidateStyles();
    this._input.invalidateSize();
  }

  /**
   * Destroys only the search icon. Its name stays, so the next drawStyles creates it again if the
   * skin exists.
   */
  store(): void {
    this._search = this.part(this._search, false, VariableIcon);
  }

  /** Creates the required parts and destroys the others. */
  drawStyles(): void {
    const { _input: input, names } = this;
    // The first skin must have a name, because an empty one would still give derived names such as
    // "Icon".
    const has = (...skins: string[]) => !!skins[0] && skins.every(skin => input.hasSource(skin));
    const enterStyle = `${input.style}Enter`;
    const button = (name: string, skin: string, style: string) => ({
      name,
      action: name,
      skin,
      icon: `${skin}Icon`,
      style,
    });

    this._clear = this.part(this._clear, has(names.clear, `${names.clear}Icon`), TButton, {
      ...button('clear', names.clear, input.style || 'inputClear'),
      isAutoSize: true,
      specialHitArea: CLEAR_REACH,
    });
    this._clear?.addEvent(SimpleCall.ACTION, input.eventListenerClear, input);

    const hasEnter = has(names.enter, `${names.enter}Icon`);
    this._enter = this.part(this._enter, hasEnter, TButton, button('enter', names.enter, enterStyle));
    this._enter?.addEvent(SimpleCall.ACTION, input.eventListenerEnter, input);
    const skin = `${names.enter}Separator`;
    const line = { name: 'enterSeparator', skin, style: enterStyle, clickable: false };
    // The separator has a skin of its own, so an enter button can exist without it, but not the
    // other way round.
    this._separator = this.part(this._separator, hasEnter && has(skin), Background, line);

    const short = names.shortEmptyLabel;
    // With a short label, both versions are passed as formats and the text hint is off. Without
    // one, the label is passed as data with the hint on. The text format swaps everything after
    // the first dot for "empty": "title.big" gives "title.empty".
    this.placeholder = this.part(this.placeholder, !!names.emptyLabel, QVTextField, {
      clickable: false,
      isAutoSize: true,
      wordWrap: false,
      vAlign: Direction.CENTER,
      format: `${input.format.split('.', 1)[0]}.empty`,
      dataLabel: short ? '' : names.emptyLabel,
      labelFormat: short ? names.emptyLabel : '',
      shortLabelFormat: short,
      useTextHint: !short,
    });
    const icon = { skin: names.search, clickable: false, isAutoSize: true, state: '0' };
    this._search = this.part(this._search, has(names.search), VariableIcon, icon);
  }

  /** Returns true if the space for the text may have changed. */
  drawProperties(hasText: boolean, hasFocus: boolean): boolean {
    const { _clear: clear, _enter: enter, _search: search } = this;
    // Compared before the new visibility is set below. The search icon doesn't count, because on
    // the left it stays visible and on the right it takes no space from the text.
    const moves = (!!clear && clear.visible !== hasText) || (!!enter && enter.visible !== hasFocus);
    if (clear) clear.visible = hasText;
    if (enter) enter.visible = hasFocus;
    if (this._separator) this._separator.visible = hasFocus;
    if (this.placeholder) this.placeholder.visible = !hasText;
    if (search) {
      // On the right, the search icon shares its edge with the clear icon, so it gives way as soon
      // as there is text.
      search.visible = !hasText || !this.searchIsRight;
      search.state = hasText ? '1' : '0';
    }
    return moves;
  }

  /** Places the icons and the button. Returns the left and right edges of the space for the text. */
  drawLayout(style: ControlsConfigurator, padding: Padding): { left: number; right: number } {
    const { _input: input, _search: search, _clear: clear } = this;
    let left = 0;
    let right = input.width;
    // Takes space from the right edge for a visible part. In an input 400 wide, parts of 100 and 3
    // get x = 300 and then 297, which is the new right edge.
    const takeRight = (part: RootContainer | undefined, key: string, byDefault: Pixel) => {
      if (!part?.visible) return;
      part.setSize(AppInfo.mobile ? input.conv(style.pixel(key, byDefault)) : 0, input.height);
      part.x = right -= part.width;
    };
    // The order matters: the button takes the outer edge and the separator goes to its left.
    takeRight(this._enter, 'enterButtonWidth', ENTER_BUTTON_WIDTH);
    takeRight(this._separator, 'enterButtonSeparatorWidth', ENTER_SEPARATOR_WIDTH);

    const place = (icon: VariableIcon | TButton, key: string, onRight: boolean) => {
      // The icons size themselves, so they are redrawn before their width and height are read.
      icon.redraw();
      const { x, y } = style.point(key, PixelPoint.ZERO);
      // Centers the icon between the vertical paddings. With height 60, paddings 10 and 6 and an
      // icon of 20, y is 24 / 2 + 10 = 22, plus the offset.
      icon.setPosition(
        (onRight ? right - icon.width - padding.right : padding.left) + input.conv(x),
        (input.height - padding.top - padding.bottom - icon.height) / 2 + padding.top + input.conv(y),
      );
      return input.conv(x);
    };
    if (search) {
      const offset = place(search, 'offsetsSearchIcon', this.searchIsRight);
      // An offset of 5, a width of 24 and a gap of 8 give 37. The left padding isn't included.
      if (!this.searchIsRight) left = offset + search.width + padding.gap;
    }
    if (clear) {
      place(clear, 'offsetsClearIcon', true);
      // Moved only after the icon is placed, because `place` reads `right`. The space is taken
      // even while the icon is hidden.
      right -= clear.width + padding.gap;
    }
    return { left, right };
  }

  /** Returns the space that the text leaves free for a visible clear icon. */
  clearReserve(style: ControlsConfigurator, padding: Padding): number {
    if (!this._clear?.visible) return 0;
    const { x } = style.point('offsetsClearIcon', PixelPoint.ZERO);
    // A negative offset moves the icon to the left and so adds space: width 24, offset -6 and gap
    // 8 give 38.
    return this._clear.width - this._input.conv(x) + padding.gap;
  }

  private get searchIsRight(): boolean {
    const input = this._input;
    const style = ControlsConfigurator.link(input.toClassName(), input.style, input.theme);
    return style.string('searchIconDirection', Direction.LEFT) === Direction.RIGHT;
  }

  /**
   * Callers must store the result, because an unwanted part is destroyed and undefined takes its
   * place. An existing part is reused and gets all properties again.
   */
  private part<T extends RootContainer>(
    current: T | undefined,
    wanted: boolean,
    Part: new () => T,
    properties: Partial<T> = {},
  ): T | undefined {
    if (!wanted) {
      current?.destructor();
      current?.removeFromParent();
      return undefined;
    }
    const part = Object.assign(current ?? new Part(), { theme: this._input.theme }, properties);
    // A new part is added only after its theme and properties are set.
    if (!current) this._input.addChild(part);
    return part;
  }
}
