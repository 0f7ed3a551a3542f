/*
 * Wraps a text editor in a control with a frame, icons and a placeholder. The control keeps its
 * own copy of the text and the settings, because the editor exists only after configurate has
 * begun; setters store a value first and pass it on if there is an editor. Typed text comes back
 * through the editor's change event, is formatted, stored and written to the editor again. The
 * focus is recorded both here, for drawing, and in Resolution.stage.focus, which decides whether
 * losing it raises "cancel".
 */
import type { Container } from 'pixi.js';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Padding } from '../../core/geometry/Padding';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { PixelPoint } from '../../core/geometry/PixelPoint';
import { Rectangle } from '../../core/geometry/Rectangle';
import { QVLog } from '../../core/log/QVLog';
import { ActionSupport } from '../../display/objects/ActionSupport';
import { HitArea } from '../../display/objects/HitArea';
import type { SkinObject } from '../../display/skins/SkinObject';
import { Resolution } from '../../display/stage/Resolution';
import { QVStyleSheet } from '../../display/style/QVStyleSheet';
import { InputState } from '../contracts/InputState';
import { Style } from '../contracts/Style';
import { MouseStatesComponent } from '../states/MouseStatesComponent';
import { cutToLimit, filterText, finishedNumber, typedNumber } from './editorText';
import { InputClipboard } from './InputClipboard';
import { InputParts } from './InputParts';
import { QVTextEditor } from './QVTextEditor';

/**
 * Input for one line of text, with a frame that shows its state. Raises "focus", "change", "complete" (Enter)
 * and "cancel" (focus lost).
 * If `action` is set, also raises the last three as "action", with the name "<action>_<event>".
 */
export class TextInput extends MouseStatesComponent {
  static readonly DFT_PADDING_MOBILE = new PixelPadding('10', '10', '7', '10', '0');
  static readonly DFT_PADDING_FLASH = new PixelPadding('2', '4', '4', '2', '4');

  action = '';
  digitsOnly = false;

  /**
   * Undefined before configurate and after the destructor. Methods that can run at those times
   * must check it.
   */
  protected _editor: QVTextEditor | undefined;
  protected _multiline = false;
  protected _padding = PixelPadding.ZERO;
  private readonly _parts = new InputParts(this);
  private _skinEntity: SkinObject | undefined;
  private _text = '';
  private _maxChars = 0;
  private _restrict = '';
  private _inputMode = 'text';
  private _numeric = false;
  private _password = false;
  private _editable = true;
  private _enabled = true;
  private _error = false;
  private _success = false;
  /**
   * The focus as it is drawn. It is set by showFocus and is separate from the editor's own
   * `focused`.
   */
  private _hasFocus = false;
  /**
   * Remembers a focus() that came before the editor existed. drawProperties carries it out.
   */
  private _pendingFocus = false;

  override get lockInteraction(): boolean {
    return true;
  }

  override containDataElements(): boolean {
    return true;
  }

  override destructor(): void {
    InputClipboard.blur(this);
    super.destructor();
    // Setters and listeners that run later find no editor and leave the destroyed one alone.
    this._editor = undefined;
  }

  override configurate(): void {
    const editor = (this._editor = new QVTextEditor(this._password));
    editor.name = `${this.name}Editor`;
    editor.theme = this.theme;
    editor.multiline = this._multiline;
    if (this._defaultSkin && !this.hasSource(this._skin)) this._skin = this._defaultSkin;
    // Comes after the choice of the skin, since the name is derived from it: the skin "Input"
    // gives the format "InputText". The default format replaces it only if the theme has no such
    // style.
    this._format ||= `${this._skin}Text`;
    if (this._defaultFormat && !QVStyleSheet.hasStyle(this.theme, this._format))
      this._format = this._defaultFormat;
    super.configurate();
    this.editorParent.addChild(editor);
    editor.addEvent(SimpleCall.CHANGE, this.eventListenerInput, this);
    editor.addEvent(SimpleCall.COMPLETE, this.eventListenerEnter, this);
    editor.addEvent(SimpleCall.FOCUS, this.eventListenerFocusIn, this);
    editor.addEvent(SimpleCall.UNFOCUS, this.eventListenerFocusOut, this);
    // The listeners are connected by now, and the order matters: the styles set the text format,
    // the properties fill in the text and may give the focus, and the layout then places the
    // result.
    this.drawStyles();
    this.drawProperties();
    this.drawLayout();
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    const style = this._configurator!;
    const padding = AppInfo.mobile ? TextInput.DFT_PADDING_MOBILE : TextInput.DFT_PADDING_FLASH;
    this._padding = style.padding(Style.PADDING, padding);
    // The current value is the fallback here and in the lines below, so a setting that the style
    // doesn't name keeps what was set on the control.
    this._restrict = style.string('restrict', this._restrict);
    this._numeric = style.boolean('numeric', this._numeric);
    this.digitsOnly = style.boolean('digitsOnly', this.digitsOnly);
    this._maxChars = style.number('maxChars', this._maxChars);
    this.setUpEditor();
  }

  override store(): void {
    this._parts.store();
    this.releaseSkin();
    super.store();
  }

  override restore(): void {
    // store() gave the skins back, so they have to be fetched again.
    this.invalidateLook();
    super.restore();
  }

  invalidateComplexLabel(): void {
    this._parts.placeholder?.invalidateComplexLabel();
  }

  // Properties

  override get name(): string {
    return super.name;
  }

  override set name(value: string) {
    super.name = value;
    if (this._editor) this._editor.name = `${value}Editor`;
  }

  get text(): string {
    return this._text;
  }

  /**
   * Null and undefined become an empty text. Raises no "change"; that is left to the methods that
   * handle input by the player.
   */
  set text(value: string | number | null | undefined) {
    const text = cutToLimit(String(value ?? ''), this._maxChars);
    if (text === this._text) return;
    this._text = text;
    this.drawProperties();
    this.drawLayout();
  }

  /** In code units. 0 means no limit. */
  get maxChars(): number {
    return this._maxChars;
  }

  set maxChars(value: number) {
    this._maxChars = value;
    // Assigning the text to itself cuts it to the new limit, before the editor gets that limit.
    this.text = this._text;
    this.setUpEditor();
  }

  /** The allowed characters, written like the inside of a character class: "0-9.,". */
  get restrict(): string {
    return this._restrict;
  }

  set restrict(value: string) {
    // Null and undefined become an empty string, which allows all characters.
    this._restrict = String(value ?? '');
    this.setUpEditor();
  }

  /** The type of the on-screen keyboard. */
  get inputMode(): string {
    return this._inputMode;
  }

  set inputMode(value: string) {
    this._inputMode = value;
    this.setUpEditor();
  }

  get password(): boolean {
    return this._password;
  }

  set password(value: boolean) {
    this._password = value;
    this.setUpEditor();
  }

  get editable(): boolean {
    return this._editable;
  }

  set editable(value: boolean) {
    this._editable = value;
    this.setUpEditor();
  }

  override get enabled(): boolean {
    return this._enabled;
  }

  override set enabled(value: boolean) {
    this._enabled = value;
    // The editor is read-only if the input is disabled, even if `editable` is true.
    this.setUpEditor();
    this.updateState();
  }

  get error(): boolean {
    return this._error;
  }

  set error(value: boolean) {
    this._error = value;
    this.updateState();
  }

  get success(): boolean {
    return this._success;
  }

  set success(value: boolean) {
    this._success = value;
    this.updateState();
  }

  /** Label template for an empty input. It may follow the data tree. */
  get emptyLabel(): string {
    return this._parts.names.emptyLabel;
  }

  set emptyLabel(value: string) {
    this._parts.rename('emptyLabel', value);
  }

  /** Used if there is not enough space for `emptyLabel`. */
  get shortEmptyLabel(): string {
    return this._parts.names.shortEmptyLabel;
  }

  set shortEmptyLabel(value: string) {
    this._parts.rename('shortEmptyLabel', value);
  }

  get clearIconSkin(): string {
    return this._parts.names.clear;
  }

  set clearIconSkin(value: string) {
    this._parts.rename('clear', value);
  }

  get enterButtonSkin(): string {
    return this._parts.names.enter;
  }

  set enterButtonSkin(value: string) {
    this._parts.rename('enter', value);
  }

  get searchIconSkin(): string {
    return this._parts.names.search;
  }

  set searchIconSkin(value: string) {
    this._parts.rename('search', value);
  }

  /**
   * The first match wins. An input with an error that also has the focus is shown as ERROR, and
   * the mouse matters only if nothing else applies.
   */
  override getCurrentState(): string {
    if (this._permanentState) return this._permanentState;
    if (!this._enabled) return InputState.DISABLED;
    if (this._error) return InputState.ERROR;
    if (this._success) return InputState.SUCCESS;
    if (this._hasFocus) return InputState.FOCUSED;
    return this._overState ? InputState.OVER : InputState.EDIT;
  }

  // Focus

  /** True if the editor has the keyboard. */
  get focused(): boolean {
    return this._editor?.focused ?? false;
  }

  /** True if the input is shown as focused. */
  get hasFocus(): boolean {
    return this._hasFocus;
  }

  get caretIndex(): number {
    return 0;
  }

  /** If the input hasn't been on the stage yet, it gets the focus as soon as it is. */
  focus(): void {
    this._pendingFocus = !this._editor;
    if (!this._editor) return;
    QVLog.info(`[input] Editor ${this.visible ? 'focus' : 'unfocus'} ## on TextInput focus`, this);
    // A hidden input must not hold the keyboard, so asking for the focus removes it instead.
    if (!this.visible) return this._editor.unfocus(false, false);
    // The editor is told not to raise its own event, so the focus state is applied directly in the
    // next line.
    this._editor.focus(false, false);
    this.applyFocusState();
  }

  unfocus(): void {
    this._pendingFocus = false;
    this._editor?.unfocus(false, false);
    this.clearFocusState();
  }

  applyFocusState(): void {
    this.callEvent(SimpleCall.FOCUS);
    if (!this._editor) return;
    // clearFocusState compares against this value to decide whether there is a focus to cancel.
    Resolution.stage.focus = this._editor;
    this.showFocus(true);
    InputClipboard.focus(this, this._editor);
  }

  clearFocusState(): void {
    InputClipboard.blur(this);
    // Needs the old value of _hasFocus, so it must run before showFocus(false). It turns "1234.5"
    // into "1,234.50", or keeps the text if the restriction or the limit doesn't allow the result.
    if (this._numeric && this._hasFocus && this._text)
      this.text = this.ifAllowed(finishedNumber(this._text)) ?? this._text;
    this.showFocus(false);
    if (!this._editor || Resolution.stage.focus !== this._editor) return;
    // Cleared before the event is raised. If a listener calls unfocus() again, the check above
    // ends that call and "cancel" isn't raised twice.
    Resolution.stage.focus = null;
    this.report(SimpleCall.CANCEL);
  }

  setSelection(start: number, end: number): void {
    this._editor?.selectRange(start, end);
  }

  // Input by the player

  eventListenerInput(): void {
    const editor = this._editor;
    if (!editor) return;
    const previous = this._text;
    let text = editor.value;
    // Formats only a text that differs from the stored one: "1234.5" becomes "1,234.5". If the
    // formatted number isn't allowed, the typed text is used as it is.
    if (this._numeric && text !== previous) text = this.ifAllowed(typedNumber(text)) ?? text;
    else if (this.digitsOnly) text = text.replace(/\D/g, '');
    // The editor may report the filtered text again. Store the text first, so that this second report has no
    // effect.
    editor.value = this._text = cutToLimit(text, this._maxChars);
    this.drawParts();
    // A character that was filtered out leaves the text equal to the previous one, so nothing is
    // reported.
    if (this._text !== previous) this.report(SimpleCall.CHANGE);
  }

  eventListenerClear(): void {
    if (!this._text) return;
    this.text = '';
    // The setter above raises no event, so it is done here. An input that was already empty raises
    // none.
    this.callEvent(SimpleCall.CHANGE);
  }

  /** The enter button removes the focus, but the Enter key doesn't. */
  eventListenerEnter(_type?: string, source?: unknown): void {
    // The Enter key arrives as an event of the editor, with the editor as source. Anything else,
    // even a call without arguments, counts as the button.
    const byButton = source !== this._editor;
    // Reported before the focus is removed, so "complete" comes before the "cancel" that unfocus()
    // can raise.
    this.report(SimpleCall.COMPLETE);
    if (byButton) this.unfocus();
  }

  eventListenerFocusIn(): void {
    this.applyFocusState();
  }

  eventListenerFocusOut(): void {
    this.clearFocusState();
  }

  // Drawing

  override drawStyles(): void {
    if (!this._editor) return;
    this.releaseSkin();
    this._skinEntity = this._skin ? this.getSkin(this._skin, this._state) : undefined;
    // Index 0 puts the frame behind the editor and the other children.
    if (this._skinEntity) this.addChildAt(this._skinEntity, 0);
    // A format with a point already names its state and is kept. Otherwise the state is added:
    // "InputText" in the state "edit" gives "InputText.edit".
    this._editor.format = this._format.includes('.') ? this._format : `${this._format}.${this._state}`;
    this._parts.drawStyles();
    this.drawParts();
  }

  override drawProperties(): void {
    if (!this._editor) return;
    this._editor.value = this._text;
    // Runs after the editor has received the text. focus() resets the flag itself, because the
    // editor now exists.
    if (this._pendingFocus) this.focus();
    this.drawParts();
  }

  override drawLayout(): void {
    const { width, height, _configurator: style } = this;
    if (!this._editor || !style || !width || !height) return;
    this.hitArea = new HitArea(0, 0, width, height, this.clickable);
    this.layoutIt(this._skinEntity, width, height);
    // The parts are placed first and return the edges of the space left for the text. Edges of 30
    // and 170 give a field 140 wide.
    const { left, right } = this._parts.drawLayout(style, this.getActualPadding());
    this.drawLayoutFields(left, 0, right - left, height);
  }

  drawLayoutFields(x: number, y: number, width: number, height: number): void {
    const editor = this._editor!;
    const field = this.getFieldRect(x, y, width, height, this.getActualPadding());
    editor.setPosition(field.x, field.y);
    editor.setSize(field.width, field.height);
    const { placeholder } = this._parts;
    if (!placeholder) return;
    // The placeholder may have its own padding. Without one in the style it uses that of the text.
    const padding = this.getActualPadding(this._configurator!.padding('paddingPlaceHolder', this._padding));
    const rect = this.getFieldRect(x, y, width, height, padding);
    // Adds the position of the text within the editor, so the label stands at the height of the
    // typed text. The editor must have its size by then.
    placeholder.setPosition(rect.x, rect.y + editor.textRect.y);
    placeholder.maxWidth = rect.width;
    placeholder.maxHeight = rect.height;
  }

  /** Returns the area of the text inside the given area. */
  getFieldRect(x: number, y: number, width: number, height: number, padding: Padding): Rectangle {
    const style = this._configurator!;
    const offset = style.point(Style.OFFSET_TEXT, PixelPoint.ZERO);
    // The position is rounded down, the size isn't: a left padding of 10.6 and an offset of 2 give
    // x = 12. A width of 200 with paddings of 10 on both sides and 30 reserved for the clear icon
    // leaves 150.
    return new Rectangle(
      Math.floor(x + padding.left + this.conv(offset.x)),
      Math.floor(y + padding.top + this.conv(offset.y)),
      width - padding.left - padding.right - this._parts.clearReserve(style, padding),
      height - padding.top - padding.bottom,
    );
  }

  /** In whole scene units. */
  getActualPadding(padding: PixelPadding = this._padding): Padding {
    // Returns a new object on each call, so a caller may change it. TextArea adds its scroll bars
    // to the result.
    return Object.assign(new Padding(), padding.convert(this.conv, this));
  }

  protected get editorParent(): Container {
    return this;
  }

  private setUpEditor(): void {
    const editor = this._editor;
    if (!editor) return;
    editor.readonly = !(this._editable && this._enabled);
    editor.restrict = this._restrict;
    editor.maxChars = this._maxChars;
    editor.inputMode = this._inputMode;
    // The editor replaces its page input if this value changes, and keeps the text and the focus.
    editor.password = this._password;
    editor.keyboardInputOffset = this._configurator?.number('keyboardInputOffset') ?? 0;
    // A read-only editor doesn't need the keyboard.
    if (editor.readonly && editor.focused) editor.unfocus();
  }

  /**
   * Returns undefined if the editor would filter or cut the formatted number. It would then be another
   * number.
   */
  private ifAllowed(text: string): string | undefined {
    // With the restriction "0-9.", "1,234.5" would be filtered to "1234.5", which differs, so the
    // result is undefined. A limit of 6 also rejects it, as it has 7 characters.
    return cutToLimit(filterText(text, this._multiline, this._restrict), this._maxChars) === text
      ? text
      : undefined;
  }

  private showFocus(hasFocus: boolean): void {
    // Must be set before updateState(), because getCurrentState reads it.
    this._hasFocus = hasFocus;
    this.updateState();
    this.drawParts();
  }

  private drawParts(): void {
    if (this._parts.drawProperties(this._text !== '', this._hasFocus)) this.invalidateSize();
  }

  private report(type: string): void {
    this.callEvent(type);
    if (this.action) this.callEvent(SimpleCall.ACTION, ActionSupport.createAction(`${this.action}_${type}`));
  }

  private releaseSkin(): void {
    this.storeSkin(this._skinEntity);
    // Forgetting the skin keeps it from being given back twice, for example by store() and a later
    // drawStyles.
    this._skinEntity = undefined;
  }
}

// TypeScript interfaces don't exist at run time, so the class is registered under their names.
Interfaces.mark(TextInput, 'ITextInput', 'IStageFocus', 'IActionElement', 'IComplexLabelContainer');
