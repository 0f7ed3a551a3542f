/*
 * Shows the register, unregister and open-tables buttons that fit the player's standing in a
 * tournament, and passes their actions on as its own. The prefixes for skin, format and style must
 * be set before `configurate`, which hands them to the buttons. Afterwards, each update sets the
 * visibility and look of the buttons, then shows or hides the bar, raises the enabler event and
 * places the buttons. Placing depends on the number of visible buttons and is skipped until the
 * bar has a configuration and a size.
 */
import { TButton } from '../../controls/buttons/TButton';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Pixel } from '../../core/geometry/Pixel';
import { QVLog } from '../../core/log/QVLog';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { hasEntryLeft, visibleButtons, type Standing } from './barButtons';

const UNREGISTER = '{locale|STR_TLOBBY_BTN_UNREGISTER}';
const JOIN = '{locale|{numString|STR_TLOBBY_BTN_JOIN|%0}}';

const button = (name: string, action: string, labelFormat = '') =>
  Object.assign(new TButton(), { name, action, labelFormat, visible: false });

/**
 * Buttons below the lobby of a tournament or a windfall. Raises their actions. The bar is hidden if it has no
 * button.
 */
export class TournamentRegistrationBar extends ComplexQVComponent {
  static readonly STYLE_LEFT_SMALL_BUTTON_WIDTH = 'leftSmallButtonWidth';
  static readonly DFT_LEFT_SMALL_BUTTON_WIDTH = new Pixel('100');

  private readonly _register = button('buttonRegister', 'register', '{locale|STR_TLOBBY_BTN_REGISTER}');
  private readonly _unregister = button('buttonUnregister', 'unregister', UNREGISTER);
  private readonly _tables = button('buttonOpenMyTables', 'openMyTables');
  private _skin = '';
  private _format = '';

  constructor() {
    super();
    // Hidden until an update finds a button to show.
    this.visible = false;
  }

  override configurate(): void {
    super.configurate();
    const { skin, style, format } = this;
    // Joins the bar's prefixes with the button's own endings. With the skin prefix "bar", the
    // tables button gets the skin "barMyTable", while its style ends in "MyTables", so it needs
    // the fourth argument.
    const dress = (part: TButton, ownFormat: string, ownSkin: string, ownStyle = ownSkin) => {
      Object.assign(part, {
        defaultFormat: format,
        format: format + ownFormat,
        skin: skin + ownSkin,
        style: style + ownStyle,
      });
      part.addEvent(SimpleCall.ACTION, (type, _button, data) => this.callEvent(type, data));
      this.addElement(part);
    };
    this._tables.isAutoSize = true;
    dress(this._register, 'Register', 'Register');
    dress(this._unregister, 'Unregister', 'Unregister');
    dress(this._tables, 'Mytable', 'MyTable', 'MyTables');
  }

  get action(): string {
    return 'tournamentRegistrationBar';
  }

  /**
   * The action is fixed. Without this empty setter, assigning one would throw, because the
   * property would have only a getter.
   */
  set action(_value: string) {}

  /** First parts of the buttons' skins, formats and styles. */
  get skin(): string {
    return this._skin;
  }

  set skin(value: string) {
    this._skin = this.early('skin', value);
  }

  get format(): string {
    return this._format;
  }

  set format(value: string) {
    this._format = this.early('format', value);
  }

  /**
   * Repeats the inherited getter, because overriding only the setter would make `style` read as
   * undefined.
   */
  override get style(): string {
    return super.style;
  }

  override set style(value: string) {
    super.style = this.early('style', value);
  }

  anyButtonsVisible(): boolean {
    return this.buttons.some(({ visible }) => visible);
  }

  updateTournament(standing: Standing | undefined): void {
    // Without a standing, the bar keeps its previous buttons and raises no event.
    if (!standing) return QVLog.error('Arrived empty TournamentNetwork!', this);
    const { skin, style } = this;
    const { details, entriesNumber, playerTables } = standing;
    const { register, unregister, tables } = visibleButtons(standing);
    const middle = unregister || tables ? 'RegisterMiddle' : 'Register';
    // Decides whether the unregister button shows the number of entries. With 2 of 3 entries in an
    // active multi-entry registration, its label starts with "2 x" and its skin is the small one.
    const counted = details.isMultiEntry && details.registrationActive && hasEntryLeft(standing);
    // Next to the register button, the tables button shrinks to an icon without a label. Alone, it
    // shows the number of the player's tables.
    const small = register ? 'Small' : '';
    Object.assign(this._register, {
      visible: register,
      enabled: register,
      skin: skin + middle,
      style: style + middle,
    });
    Object.assign(this._unregister, {
      visible: unregister,
      skin: skin + (counted ? 'UnregisterSmall' : 'Unregister'),
      labelFormat: counted ? `${entriesNumber} x ${UNREGISTER}` : UNREGISTER,
    });
    Object.assign(this._tables, {
      visible: tables,
      skin: `${skin}MyTable${small}`,
      style: `${style}MyTables${small}`,
      icon: small && `${skin}MyTableIcon`,
      labelParams: small ? null : [playerTables.length],
      labelFormat: small ? '' : JOIN,
    });
    this.drawButtons();
  }

  updateWindfall(registrationActive: boolean): void {
    this._unregister.visible = this._tables.visible = false;
    this._register.visible = this._register.enabled = registrationActive;
    // Goes back to the plain style, because `updateTournament` may have left the one for a button
    // in the middle.
    this._register.style = `${this.style}Register`;
    this.drawButtons();
  }

  override drawLayout(): void {
    const {
      width,
      _configurator: style,
      _register: register,
      _unregister: unregister,
      _tables: tables,
    } = this;
    const count = this.buttons.filter(({ visible }) => visible).length;
    if (!style || !width || !this.height || !count) return;
    const { top, left, right, bottom, gap } = this.paddingOf();
    const { STYLE_LEFT_SMALL_BUTTON_WIDTH: key, DFT_LEFT_SMALL_BUTTON_WIDTH: byDefault } =
      TournamentRegistrationBar;
    const small = this.conv(style.pixel(key, byDefault));
    const room = width - left - right - gap;
    const height = Math.floor(this.height - top - bottom);
    // One button takes two thirds of the room, two take half each. For a room of 656, that is 437
    // or 328.
    const wide = Math.floor(room / (count === 1 ? 1.5 : 2));
    const centred = (length: number) => Math.floor((width - length) / 2);
    register.setSize(wide, height);
    unregister.setSize(wide, height);
    // A lone tables button may grow with its label from `wide` up to the whole room. Beside
    // another button, both limits are the small width.
    const [minWidth, maxWidth] = count === 1 ? [wide, room] : [small, small];
    Object.assign(tables, { minHeight: height, maxHeight: height, minWidth, maxWidth });
    // Redraw with the new limits before `tables.width` is read for centring.
    tables.redraw();
    if (count === 1) {
      register.x = unregister.x = centred(wide);
      tables.x = centred(tables.width);
    } else {
      unregister.x = left;
      tables.x = centred(wide + small + gap);
      // The register button stands to the right of its neighbour, which is the unregister button
      // if visible, otherwise the tables button.
      register.x = gap + (unregister.visible ? left + wide : tables.x + small);
    }
  }

  private get buttons(): TButton[] {
    return [this._register, this._unregister, this._tables];
  }

  /** Raise the event for a hidden bar, too. Otherwise the layout would keep its space. */
  private drawButtons(): void {
    // Set this before the event, because listeners read `visible` from the bar.
    this.visible = this.anyButtonsVisible();
    this.callEvent(SimpleCall.ENABLER, this.visible);
    this.drawLayout();
  }

  private early(what: string, value: string): string {
    // `configurate` has already copied the prefixes to the buttons, so a later change would not
    // reach all of them.
    if (this._configured) throw new Error(`Set default ${what} before configure component`);
    return value;
  }
}

Interfaces.mark(TournamentRegistrationBar, 'IActionElement', 'IFormated');
