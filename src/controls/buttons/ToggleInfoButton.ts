/*
 * Draws one of two texts, depending on whether the toggle button is selected. The setters store
 * their value and invalidate the label, and drawLabel picks the template and its parameters and
 * lets ComplexFormat build the text.
 */
import { ComplexFormat } from '../../format/ComplexFormat';
import { TButton } from './TButton';

export interface ShownWallet {
  readonly available?: number | undefined;
  readonly wallet?: string | undefined;
}

/**
 * Shows the balance of the preferred wallet ("%0" and "%1" in the template), or another text while it is
 * selected.
 */
export class ToggleInfoButton extends TButton {
  private _prefWallet: ShownWallet | undefined;
  private _toggleFormat = '';
  private _toggleParams: readonly unknown[] | null = null;

  override configurate(): void {
    // Set before the base configuration runs, so that it already finds a toggle.
    this.toggle = true;
    super.configurate();
  }

  get prefWallet(): ShownWallet | undefined {
    return this._prefWallet;
  }

  set prefWallet(value: ShownWallet | undefined) {
    // Compares by identity: to show a changed balance, pass a new object, because the same one is
    // ignored.
    if (value === this._prefWallet) return;
    this._prefWallet = value;
    this.invalidateComplexLabel();
  }

  get toggleFormat(): string {
    return this._toggleFormat;
  }

  set toggleFormat(value: string | null | undefined) {
    this._toggleFormat = String(value ?? '');
    this.invalidateComplexLabel();
  }

  get toggleParams(): readonly unknown[] | null {
    return this._toggleParams;
  }

  set toggleParams(value: readonly unknown[] | null) {
    this._toggleParams = value;
    this.invalidateComplexLabel();
  }

  override drawLabel(): void {
    const wallet = this._prefWallet;
    this._labelParams = wallet ? [wallet.available, wallet.wallet] : null;
    // Show no amount until the wallet is known.
    if (!this._selected)
      this._label = wallet ? ComplexFormat.getLabel(this._labelFormat, this._labelParams, this._format) : '';
    else this._label = ComplexFormat.getLabel(this._toggleFormat, this._toggleParams, this._format);
  }

  override updateState(): void {
    // The selected state decides which text is drawn, so a change of state makes the current label
    // outdated.
    this.invalidateComplexLabel();
    super.updateState();
  }
}
