/*
 * Ties one shared bar of clipboard buttons to the input that has the focus. The static methods
 * keep at most one ClipboardBinding at a time, and that binding receives a function which creates
 * the bar on its first call. On the bar, changes of the offered actions or the direction only
 * invalidate it. drawProperties then turns the flags into rows, and drawLayout derives the size
 * from the number of rows.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Direction } from '../../core/geometry/Direction';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { QVLog } from '../../core/log/QVLog';
import type { ActionData } from '../../display/objects/ActionSupport';
import { Background } from '../../framework/components/Background';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { ButtonsBar } from '../selectors/ButtonsBar';
import { ClipboardAction, ClipboardBinding, type ClipboardOwner } from './ClipboardBinding';
import './inputMarkers';
import type { QVTextEditor } from './QVTextEditor';

const row = (key: string, action: string) => ({ labelFormat: `{locale|STR_CLIPBOARD_${key}}`, action });

/**
 * Bar with paste, copy, cut and select all. Phones show it next to the focused input. All inputs share one
 * bar.
 */
export class InputClipboard extends ComplexQVComponent {
  static readonly STYLE = 'clipboard';
  static readonly SKIN_ROOT = 'clipboard';
  private static _clipboard: InputClipboard | undefined;
  private static _focused: ClipboardBinding | undefined;

  /** The name of the current input. It keeps the keyboard when the bar is pressed. */
  inputs = '';

  private _direction: string = Direction.TOP;
  private _canCopy = true;
  private _canSelect = true;
  private readonly _provider = new ArrayCollection<ReturnType<typeof row>>();
  private readonly _bg = new Background();
  private readonly _buttons = new ButtonsBar();

  /** Called by an input when its editor gets the focus. */
  static focus(owner: ClipboardOwner, editor: QVTextEditor): void {
    if (!AppInfo.clipboardInputSupported()) return;
    InputClipboard.clear();
    QVLog.info(`[input] Focus clipboard input from '${owner.name}'`, owner);
    // Builds the bar on the first call and returns the same one afterwards, so focusing an input
    // creates nothing by itself.
    const popout = () => (InputClipboard._clipboard ??= new InputClipboard());
    InputClipboard._focused = new ClipboardBinding(owner, editor, popout);
  }

  static blur(owner: ClipboardOwner): void {
    // Ignores a blur from an input that no longer owns the binding. Otherwise a late blur of the
    // previous input would end the binding of the next one.
    if (InputClipboard._focused?.owner !== owner) return;
    QVLog.info(`[input] Blur clipboard input from '${owner.name}'`, owner);
    InputClipboard.clear();
  }

  /**
   * Ends the binding but keeps the bar in `_clipboard` for the next input. Without a binding it
   * does nothing.
   */
  static clear(): void {
    InputClipboard._focused?.destructor();
    InputClipboard._focused = undefined;
  }

  override configurate(): void {
    const { _buttons: buttons } = this;
    this.style = buttons.style = InputClipboard.STYLE;
    buttons.skin = `${InputClipboard.SKIN_ROOT}Button`;
    buttons.dataProvider = this._provider;
    buttons.addEvent(SimpleCall.ACTION, this.eventListenerAction, this);
    super.configurate();
    // The rows must exist before the layout, because drawLayout multiplies the button width by
    // their number.
    this.drawProperties();
    this.drawLayout();
    this.addChild(this._bg, buttons);
  }

  /** "top" means above the input. */
  get direction(): string {
    return this._direction;
  }

  set direction(value: string) {
    this._direction = value;
    this.invalidateSize();
  }

  /** Shows either copy and cut, or select all. */
  offer(canCopy: boolean, canSelect: boolean): void {
    if (canCopy === this._canCopy && canSelect === this._canSelect) return;
    this._canCopy = canCopy;
    this._canSelect = canSelect;
    // Both are needed, because the number of rows sets the width: three with copy and cut, two
    // with select all, one with paste alone.
    this.invalidateProperties();
    this.invalidateSize();
  }

  eventListenerAction(type: string, _bar: unknown, data: ActionData): void {
    this.callEvent(type, data);
  }

  override drawProperties(): void {
    const rows = [row('PASTE', ClipboardAction.PASTE)];
    // If both flags are true, copy and cut win and select all is left out.
    if (this._canCopy) rows.push(row('COPY', ClipboardAction.COPY), row('CUT', ClipboardAction.CUT));
    else if (this._canSelect) rows.push(row('SELECT_ALL', ClipboardAction.ALL));
    const provider = this._provider;
    provider.lock();
    provider.removeAll();
    for (const item of rows) provider.addItem(item);
    provider.unlock();
  }

  override drawLayout(): void {
    const length = (key: string) => this._configurator?.number(key) ?? 0;
    const below = this._direction === Direction.BOTTOM;
    const width = this._provider.length * length('buttonWidth');
    // Compared before renderSize, while `width` still holds the previous value.
    const resized = width !== this.width;
    this.renderSize(width, length('mainHeight') + length('arrowSize'));
    this._buttons.setSize(width, length('mainHeight'));
    // Below the input, the arrow is at the top, so the buttons move down by its size. The
    // background covers both heights.
    this._buttons.y = below ? length('arrowSize') : 0;
    this._bg.skin = InputClipboard.SKIN_ROOT + (below ? 'BgDownSide' : 'BgUpSide');
    this._bg.setSize(width, this.height);
    // Raised last, when all parts have their new size. A change of direction alone keeps the width
    // and doesn't raise it.
    if (resized) this.callEvent(SimpleCall.RESIZE);
  }
}

// OutsidePresses finds `inputs` through this mark, so a press on the bar keeps the focus of the
// named input.
Interfaces.mark(InputClipboard, 'IInputFocusHolder');
