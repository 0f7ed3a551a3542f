/*
 * Shows a table's bad-beat jackpot as a currency label. setJackpotValue turns the raw amount into
 * label parameters and stores a key made from the jackpot's name. drawProperties later uses that
 * key to pick a skin and a matching text format.
 */
import { Direction } from '../../core/geometry/Direction';
import { QVStyleSheet } from '../../display/style/QVStyleSheet';
import { ClientCurrency } from '../../format/money/ClientCurrency';
import { GroundLabel } from '../../framework/components/GroundLabel';
import { badBeatKey } from './jackpotKeys';

/** Bad-beat jackpot of a table. Its skin depends on the jackpot's name. Hidden if there is none. */
export class JackpotIndicatorMobile extends GroundLabel {
  static readonly SKIN = 'skin';

  /** True to show only whole amounts. */
  compact = false;
  private _jackpotName = '';

  constructor() {
    super();
    this.visible = this.clickable = false;
  }

  override configurate(): void {
    this.align = Direction.LEFT;
    super.configurate();
  }

  get lock(): boolean {
    return false;
  }

  set lock(_value: boolean) {}

  setJackpotValue(wallet: string, amount: number | string, name: string): void {
    let value = Number(amount);
    // Zero, an empty string and text that is not a number all hide the label. The return below
    // then leaves the previous key and parameters as they were.
    this.visible = !!value;
    if (!value) return;
    const currency = ClientCurrency.instance;
    const face = currency.faceWallet?.code;
    if (wallet && face && !currency.isWalletExists(wallet)) {
      value = currency.convertWallet(value, wallet, face);
      wallet = face;
    }
    this._jackpotName = badBeatKey(name);
    this.labelParams = [this.compact ? Math.ceil(value) : value, wallet, this._jackpotName];
    this.labelFormat = '{currency|%0|%1}';
  }

  override drawProperties(): void {
    super.drawProperties();
    if (!this._jackpotName) return;
    const skin = JackpotIndicatorMobile.SKIN + this._jackpotName;
    if (this.hasSource(skin)) this.skin = skin;
    // Keeps the part before the first dot, so a repeated pass turns "big.skinA" into "big.skinB"
    // instead of adding a second suffix.
    const [style = ''] = this.format.split('.');
    if (this.label && QVStyleSheet.hasFormat(this.theme, style, this.skin))
      this.format = `${style}.${this.skin}`;
  }
}
