import { SimpleCall } from '../../core/events/SimpleCall';
import { Rectangle } from '../../core/geometry/Rectangle';
import { HitArea } from '../../display/objects/HitArea';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { cutToLimit, filterText } from './editorText';
import { EditorView } from './EditorView';
import { HiddenInput, type HiddenInputListeners } from './HiddenInput';

/**
 * Text and selection of an editor. The page's input holds both. After a change they are read from it,
 * filtered and drawn.
 * Positions in the drawn text are in symbols, those in the page's input are in code units. Raises "change"
 * and "select".
 */
export abstract class TextEditing extends InteractiveContainer {
  /** The allowed characters, written like the inside of a character class. If empty, all are allowed. */
  restrict = '';
  /** Additional space below the control that stays visible above the keyboard of a phone. */
  keyboardInputOffset = 0;

  protected readonly _view = this.addChild(new EditorView());
  protected _hiddenInput: HiddenInput;
  protected _focused = false;
  protected _value = '';
  protected _selectionStartIndex = 0;
  protected _selectionEndIndex = 0;
  private _maxChars = 0;
  private readonly _area = new HitArea(0, 0, 1, 1);

  constructor(private _password = false) {
    super();
    this.hitArea = this._area;
    this._hiddenInput = this.createHiddenInput();
  }

  override destructor(): void {
    super.destructor();
    this._hiddenInput.destructor();
  }

  abstract focus(fromTab?: boolean, callEvent?: boolean): void;

  protected abstract get inputListeners(): HiddenInputListeners;

  override get name(): string {
    return super.name;
  }

  override set name(value: string) {
    super.name = value;
    this._hiddenInput.element.name = `${value}HiddenInput`;
  }

  get value(): string {
    return this._value;
  }

  /** Raises "change" only if the filter changes the text, or for passwords. */
  set value(value: string) {
    const text = cutToLimit(String(value ?? ''), this._maxChars);
    if (text === this._value) return;
    this._value = this._hiddenInput.text = text;
    this._hiddenInput.select(text.length);
    this._view.text.label = this.drawnText;
    this.updateTextState();
  }

  get password(): boolean {
    return this._password;
  }

  set password(value: boolean) {
    if (value === this._password) return;
    this._password = value;
    this._view.text.label = this.drawnText;
    const { inputMode } = this;
    this._hiddenInput.destructor();
    const input = (this._hiddenInput = this.createHiddenInput());
    input.element.inputMode = inputMode;
    input.inPage = this.isOnStage();
    input.shown = this._focused;
    this.updateTextState(false);
    if (this._focused) input.focus();
  }

  /** In code units. 0 means no limit. */
  get maxChars(): number {
    return this._maxChars;
  }

  set maxChars(value: number) {
    if (value === this._maxChars) return;
    this._maxChars = this._hiddenInput.maxChars = value;
    this.value = this._value;
  }

  get multiline(): boolean {
    return this._view.multiline;
  }

  set multiline(value: boolean) {
    this._view.multiline = value;
  }

  /** The type of the on-screen keyboard. */
  get inputMode(): string {
    return this._hiddenInput.element.inputMode;
  }

  set inputMode(value: string) {
    this._hiddenInput.element.inputMode = value;
  }

  get focused(): boolean {
    return this._focused;
  }

  // Sizes

  get textHeight(): number {
    return this._view.text.height;
  }

  get lineHeight(): number {
    return this._view.text.getBaseLineHeight();
  }

  get realLineHeight(): number {
    return this._view.text.getLineHeight();
  }

  get linesCount(): number {
    return this._view.text.getLinesCount();
  }

  /** The position of the text. Width and height are always 0. */
  get textRect(): Rectangle {
    return new Rectangle(this._view.text.x, this._view.text.y, 0, 0);
  }

  override drawSize(horizontal: boolean, vertical: boolean): void {
    this._view.setSize(this.width, this.height);
    this.drawLayout();
    super.drawSize(horizontal, vertical);
  }

  drawLayout(): void {
    this._view.drawLayout();
    this._area.setTo(0, 0, this.width, this._view.drawnHeight);
    if (this._focused) this.drawNativeInputPosition();
  }

  drawNativeInputPosition(): void {
    this._hiddenInput.place(this.parent, this.keyboardInputOffset);
  }

  // Selection

  /** In symbols. */
  get selectionStartIndex(): number {
    return this._selectionStartIndex;
  }

  get selectionEndIndex(): number {
    return this._selectionEndIndex;
  }

  /** Selects a range, in symbols. The caret is at `to`. */
  selectRange(from: number, to: number): void {
    const { text } = this._view;
    this._hiddenInput.select(
      text.getNativeCursorIndex(Math.max(0, Math.min(from, to))),
      text.getNativeCursorIndex(Math.max(0, from, to)),
      to < from,
    );
    this.readSelection();
    this.updateSelectionState();
  }

  /** Selects a range, in code units. Without arguments, selects everything. */
  select(start = -1, end = -1): void {
    this.focus(false, false);
    this._hiddenInput.select(Math.max(start, 0), end < 0 ? this._value.length : end, false);
    this.readBack();
  }

  /** Replaces the selection with a text. */
  paste(text: string): void {
    const input = this._hiddenInput;
    const { start, end, text: before } = input;
    const inserted = filterText(text, this.multiline, this.restrict);
    input.text = cutToLimit(before.slice(0, start) + inserted + before.slice(end), this._maxChars);
    input.select(start + inserted.length);
    this.readBack();
    this.focus(false, false);
  }

  /** Replaces the text as if the player had typed it. */
  replaceText(text: string): void {
    this._hiddenInput.text = text;
    this.readBack();
  }

  copy(cut = false): string {
    const { start, end, text } = this._hiddenInput;
    if (cut) this.paste('');
    return text.slice(start, end);
  }

  /** Reads the text from the page's input, then filters and draws it. */
  updateTextState(tellsChange = true): void {
    const input = this._hiddenInput;
    const filter = (text: string) => filterText(text, this.multiline, this.restrict);
    const { text: typed, end } = input;
    const previous = this._value;
    this._value = filter(typed);
    if (this._value !== typed) {
      input.text = this._value;
      input.select(filter(typed.slice(0, end)).length);
    }
    const { text } = this._view;
    // The stars of a password may stay the same although the text has changed.
    const changed = this.drawnText !== text.label || this._value !== previous || this._password;
    text.label = this.drawnText;
    this.readSelection();
    if (changed && tellsChange) this.callEvent(SimpleCall.CHANGE, text.label);
  }

  /** Highlights the selection and raises "select" with the position of the caret. */
  updateSelectionState(): void {
    if (this.destroyed) return;
    this.drawHighlight();
    this.callEvent(SimpleCall.SELECT, this._view.caretRect);
  }

  protected readBack(): void {
    this.updateTextState();
    this.updateSelectionState();
  }

  protected readSelection(): void {
    const { _hiddenInput: input, _view: view } = this;
    const start = (this._selectionStartIndex = view.text.getCorrectCursorIndex(input.start));
    const end = (this._selectionEndIndex = view.text.getCorrectCursorIndex(input.end));
    view.caretIndex = input.backward ? start : end;
    view.caretVisible = this._focused && start === end;
    this.drawLayout();
  }

  protected drawHighlight(): void {
    this._view.highlight(this._selectionStartIndex, this._selectionEndIndex);
  }

  private get drawnText(): string {
    return this._password ? '*'.repeat(this._value.length) : this._value;
  }

  private createHiddenInput(): HiddenInput {
    const input = new HiddenInput(this._password, this.inputListeners);
    input.element.name = `${this.name}HiddenInput`;
    input.maxChars = this._maxChars;
    input.text = this._value;
    return input;
  }
}
