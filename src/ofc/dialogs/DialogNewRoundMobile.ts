/*
 * Fills the dialog according to whether the stack and the balance together cover the cap. If they
 * do, the accept button plays. If not, the same button leads to the deposit, or is hidden for play
 * money. Notes on the time bank and the disconnection protection follow in both cases.
 */
import { BigMath } from '../../core/math/BigMath';
import { DialogNewRound, type NewRoundRecord } from './DialogNewRound';

const warning = (text: string) => `{format|${text}|messageColored}`;

/** Texts of the dialog for a new round: the source of the cap, and the missing amount. */
export class DialogNewRoundMobile extends DialogNewRound {
  coinsFormat = '';
  errorFormat = '';

  static getColored(value: string, format: string): string {
    return format ? `{format|${value}|${format}}` : value;
  }

  /**
   * Colours every amount with `coinsFormat` unless the caller gives another format. With neither,
   * the text stays plain.
   */
  override currencyReal(value: number, pocket = '', customFormat = ''): string {
    return DialogNewRoundMobile.getColored(
      super.currencyReal(value, pocket),
      customFormat || this.coinsFormat,
    );
  }

  protected setNewRound({
    balance,
    roundInfo = {},
    inGameBalance: stack = 0,
    autoStart,
  }: NewRoundRecord): void {
    const { cap = 0, mode, disconnectionProtection } = this._details ?? {};
    // With a cap of 10, a stack of 4 and a balance of 8, the sum of 12 is enough, and the text
    // names 4 from the stack and 6 from the balance. A stack of 10 or more pays alone.
    if (BigMath.sum(stack, balance?.total) >= cap) {
      const rest = this.currencyReal(BigMath.sum(cap, -stack));
      const source =
        stack < cap
          ? `{locale|STR_DLG_STACK} ${this.currencyReal(stack)} + {locale|STR_DLG_BALANCE} ${rest}`
          : '{locale|STR_DLG_TAKES_FROM_STACK}';
      this.say('nameTitle', '{locale|STR_DLG_NEW_ROUND_CAPTION}');
      this.say('nameValue', `{locale|STR_CAP} ${this.currencyReal(cap)} (${source})`);
      // Both branches set the action, because a deposit can turn the button from one use to the
      // other while the dialog is open.
      this.say(
        'buttonAccept',
        `{locale|STR_CTRL_GAMECONTROL_PLAY} ${this.currencyReal(cap, '', 'buttonCoins')}`,
        { action: 'play' },
      );
    } else {
      const short = mode === 'PLAYMONEY' ? 'STR_DLG_BUYCHIPS_TXT_NOTENOUGHT' : 'STR_DLG_NEW_ROUND_NOT_ENOUGH';
      this.say('nameTitle', DialogNewRoundMobile.getColored(`{locale|${short}}`, this.errorFormat));
      this.say('nameValue', '');
      this.say('buttonAccept', mode === 'PLAYMONEY' ? '' : '{locale|STR_DEPOSIT_SHORT}', {
        action: 'redirect|deposit',
      });
    }

    const bank = this.timeBankText(roundInfo.timeBank);
    // Only an exact 0 gives the warning. A missing count does not.
    const unprotected = !!disconnectionProtection && roundInfo.disconnectionProtections === 0;
    this.say('timeBankTitle', bank);
    this.say('dpTitle', unprotected ? warning('{locale|STR_DLG_DP_PART1}') : '');
    this.set('buttonInfo', { visible: false });
    this.set('separatorTwo', { visible: !!bank || unprotected });
    this.set('remember', { selected: !!autoStart });
  }

  private timeBankText(left = NaN): string {
    const seconds = Math.round(left / 1000);
    // NaN stands for a missing value and fails the comparison, so there is no text. Neither is
    // there one for a full bank: of an initial 30000, a rest of 30000 gives '', and 12400 gives 12
    // seconds.
    if (!(left < (this._details?.initialTimeBank ?? -1) && seconds >= 0)) return '';
    if (!left) return `${warning('{locale|STR_DLG_TIME_BANK_PART1}')} {locale|STR_DLG_TIME_BANK_PART2}`;
    return `${warning(`${seconds} {locale|{numString|STR_SECONDS_LONG|${seconds}}}`)} {locale|STR_DLG_TIME_BANK_TITLE}`;
  }

  /** Sets the text of an element. Hides it if the text is empty. */
  private say(name: string, labelFormat: string, more = {}): void {
    this.set(name, { labelFormat, visible: !!labelFormat, ...more });
  }

  /**
   * If the layout lacks the element, the properties go to a temporary object and are lost without
   * an error.
   */
  private set(name: string, properties: object): void {
    Object.assign(this._elements.get(name) ?? {}, properties);
  }
}
