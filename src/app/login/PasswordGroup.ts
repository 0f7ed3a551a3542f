import { TextInput } from '../../controls/inputs/TextInput';
import { Label } from '../../controls/labels/Label';
import { VariableIcon } from '../../controls/states/VariableIcon';
import type { BuilderQVComponent } from '../../framework/components/BuilderQVComponent';

export interface Verdict {
  readonly passed: boolean;
  /** A label template. */
  readonly reason?: string | undefined;
}

/** A password input with its icon, its hint and an optional title. Their names have the same beginning. */
export class PasswordGroup {
  readonly value: TextInput;
  readonly hint: Label;
  private readonly _icon: VariableIcon;
  private readonly _title: Label | undefined;

  constructor(screen: BuilderQVComponent, name: string) {
    this.value = screen.element(`${name}Input`, TextInput)!;
    this.hint = screen.element(`${name}Hint`, Label)!;
    this._icon = screen.element(`${name}Icon`, VariableIcon)!;
    this._title = screen.element(`${name}IconTitle`, Label);
  }

  set visible(visible: boolean) {
    for (const element of [this.value, this._icon, this._title]) if (element) element.visible = visible;
  }

  /** Shows a verdict. Without one, the group looks as if nothing was typed. */
  draw(verdict?: Verdict): void {
    const failed = verdict?.passed === false;
    this.hint.visible = this.value.error = failed;
    this.hint.labelFormat = (failed && verdict.reason) || '';
    this.value.success = !!verdict?.passed;
    this._icon.state = failed ? 'error' : verdict ? 'success' : 'title';
  }
}
