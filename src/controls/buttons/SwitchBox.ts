/*
 * Toggles on a click and shows its state with a sliding switch in place of the base class's icon.
 * Skin, style, state and format are handed on to the switch, and `placedIcon` lets the inherited
 * layout size and position it. A state change starts the slide, so the setters of `selected` and
 * `enabled` call `rewind` afterwards to jump to its end, while a click goes through `superSelect`
 * and lets it run.
 */
import { SimpleCall } from '../../core/events/SimpleCall';
import { PixelPoint } from '../../core/geometry/PixelPoint';
import { ActionSupport } from '../../display/objects/ActionSupport';
import type { StateOffsets } from './Button';
import { SwitchIcon } from './SwitchIcon';
import { TButton } from './TButton';

/** Toggle with a sliding switch as its icon. The style must have "iconSize". Only clicks are animated. */
export class SwitchBox extends TButton {
  protected override _toggle = true;
  protected _switch: SwitchIcon | undefined;
  private _onLabel = '';
  private _offLabel = '';

  override destructor(): void {
    super.destructor();
    this._switch = undefined;
  }

  override configurate(): void {
    const icon = (this._switch = new SwitchIcon());
    Object.assign(icon, { skin: this._skin, style: this.style, theme: this.theme, clickable: false });
    super.configurate();
    // The switch starts at the position of the current state, so a box that is already selected
    // doesn't slide when it first appears.
    icon.state = this._state;
    icon.rewind();
    this.addElement(icon);
  }

  override getOffsets(prefix: string): StateOffsets {
    // With zero as both defaults, a press doesn't shift the content unless the style sets offsets.
    return super.getOffsets(prefix, PixelPoint.ZERO, PixelPoint.ZERO);
  }

  override get style(): string {
    return super.style;
  }

  override set style(value: string) {
    super.style = value;
    if (this._switch) this._switch.style = value;
  }

  override get skin(): string {
    return super.skin;
  }

  override set skin(value: string) {
    super.skin = value;
    // Hands on `_skin` and not `value`, so the switch gets what the base setter has stored.
    if (this._switch) this._switch.skin = this._skin;
  }

  override get enabled(): boolean {
    return super.enabled;
  }

  override set enabled(value: boolean) {
    if (value === this._enabledState) return;
    this.superEnabled(value);
    this.rewind();
  }

  override get selected(): boolean {
    return super.selected;
  }

  override set selected(value: boolean) {
    // This check also protects a running slide: a listener of the select event that assigns the
    // same value again doesn't reach `rewind`.
    if (value === this._selected) return;
    this.superSelect(value);
    this.rewind();
  }

  get onLabel(): string {
    return this._onLabel;
  }

  set onLabel(value: string) {
    this._onLabel = value;
    this.invalidateProperties();
  }

  get offLabel(): string {
    return this._offLabel;
  }

  set offLabel(value: string) {
    this._offLabel = value;
    this.invalidateProperties();
  }

  /** Selects the button and animates the switch. */
  superSelect(value: boolean): void {
    super.selected = value;
  }

  superEnabled(value: boolean): void {
    super.enabled = value;
  }

  rewind(): void {
    this._switch?.rewind();
  }

  override eventListenerActionClick(): void {
    // The handler of `TButton` isn't called, because it assigns `selected`, whose setter here
    // would end the slide at once. The selection changes before the event, so listeners read the
    // new value.
    if (!this.responsive) return;
    if (this._toggle) {
      this.superSelect(!this._selected);
      this.callEvent(SimpleCall.SELECT);
    }
    if (this._action) this.callEvent(SimpleCall.ACTION, ActionSupport.createAction(this._action));
  }

  override updateState(): void {
    super.updateState();
    if (this._switch) this._switch.state = this._state;
  }

  override drawStylesIcon(): void {
    if (this._switch) this._switch.format = this._format;
  }

  override drawProperties(): void {
    super.drawProperties();
    if (this._switch) Object.assign(this._switch, { onLabel: this._onLabel, offLabel: this._offLabel });
  }

  protected override get placedIcon(): SwitchIcon | undefined {
    return this._switch;
  }
}
