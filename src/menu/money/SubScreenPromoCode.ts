/*
 * Sends a promotional code, typed or taken from a link, to the lobby and shows the verdict in the
 * same sub-screen. The submit button and the input's COMPLETE event both lead to `use`, which
 * disables the button and remembers the code. The verdict arrives later as DIALOG_DATA and ends in
 * the success view or in `fail`. `fail` starts the error timer, whose ticks draw the countdown and
 * finally enable the button again. The badge's visibility and the input's text together decide
 * whether the player may try again.
 */
import { CountButton } from '../../controls/buttons/CountButton';
import { TButton } from '../../controls/buttons/TButton';
import { TextInput } from '../../controls/inputs/TextInput';
import { Label } from '../../controls/labels/Label';
import { List } from '../../controls/lists/List';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { Timer } from '../../core/time/Timer';
import { Screening } from '../../core/xml/Screening';
import type { ActionData } from '../../display/objects/ActionSupport';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { PokerInteraction } from '../../net/dialogs/PokerInteraction';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import type { RequestError } from '../../sessions/lobby/serverErrors';
import { SystemSubScreen } from '../SystemSubScreen';
import { startRandomBonus } from './startRandomBonus';

interface Verdict {
  readonly id: string;
  readonly code?: string;
  readonly statusCode: string;
  readonly bonuses: object[];
  readonly randomBonuses: object[];
}

const STATUS_CODE_SUCCESS = '1';
const STATUS_ERROR_CODES = new Map([
  ['2', 'STR_PROMOTIONAL_CODE_INACTIVE'],
  ['3', 'STR_PROMOTIONAL_CODE_INVALID_USAGE'],
  ['4', 'STR_PROMOTIONAL_CODE_EXPIRATION_DATE'],
  ['5', 'STR_PROMOTIONAL_CODE_MAX_USAGE_NUMBER'],
  ['6', 'STR_PROMOTIONAL_CODE_MAX_USAGE_PER_USER'],
  ['22', 'STR_PROMOTIONAL_CODE_UNKNOWN_PROMOCODE'],
]);
const REQUEST_FAILED = '073';
const SUCCESS = ['promoCodeSuccessIcon', 'enterNewPromoCodeSuccess'];
const LISTS = ['bonusesList', 'randomBonusesList'] as const;

/**
 * Returns the code that the server repeats, or the one that was typed or came in a link. Escapes it, because
 * it must not become markup.
 */
export const codeText = (echo: string | undefined, typed: string): string =>
  Screening.convertRawString(
    Screening.encodeXMLSymbols((Screening.decodeXMLSymbols(echo) || typed).toUpperCase()),
  );

/**
 * Lets the player use a promotional code, and shows the result. After an error, the player must wait before
 * the next try.
 */
export class SubScreenPromoCode extends SystemSubScreen {
  static readonly ERROR_SECONDS = 10;

  private readonly _errorTimer = new Timer(1000, SubScreenPromoCode.ERROR_SECONDS);
  /**
   * The trimmed code of the last request. The verdict may come without a code, and the input may
   * have changed since, so the result text falls back to this one.
   */
  private _lastCode = '';

  protected override prepareForShow(): void {
    const { input } = this;
    for (const name of LISTS) this.element(name, List).selectedIndex = -1;
    this.setVisible(true, 'enterNewPromoCode');
    this.setVisible(false, ...SUCCESS, ...LISTS, 'errorPromoCode');
    input.text = (this._screenData as { code?: string } | undefined)?.code ?? '';
    // A code from a link counts for one showing. Kept longer, it would fill the input again at the
    // next opening.
    this._screenData = undefined;
    // Enabled even while the input is empty, because `use` then just moves the focus there.
    this.submit.enabled = true;
    // `drawSubmit` reads the badge's visibility, so a badge left over from an earlier showing
    // would keep the button disabled.
    this.drawCountdown(0);
    this._whileShown.on(input, {
      [SimpleCall.CHANGE]: this.refreshSubmitButton,
      // COMPLETE comes from the input and not from the button, so the button's state has to be
      // checked here. It covers both a request under way and a countdown.
      [SimpleCall.COMPLETE]: () => void (this.submit.enabled && this.use()),
    });
    // After a lost connection the verdict may not come, so `drawSubmit` releases the button that
    // `use` disabled, unless a countdown is visible or the input is empty.
    this._whileShown.on(this._lobby, {
      [NetworkCall.DIALOG_DATA]: this.eventListenerVerdict,
      [NetworkCall.REQUEST_ERROR]: this.eventListenerError,
      [NetworkCall.CONNECTION_LOST]: this.drawSubmit,
    });
    this._whileShown.on(this._errorTimer, { [SimpleCall.TIMER]: this.eventListenerTimer });
  }

  protected override prepareForHide(): void {
    this.fillList('randomBonusesList', []);
  }

  protected override eventListenerAction(type: string, element: unknown, data: ActionData): void {
    super.eventListenerAction(type, element, data);
    if (data.action === PokerActions.START_RANDOM_BONUS && this.canAsk())
      void startRandomBonus(this._lobby, element, reason => this.tellRefusal(reason));
    if (data.action === PokerInteraction.ACTION_OK) this.use();
  }

  private get input(): TextInput {
    return this.element('promoCodeInput', TextInput);
  }

  private get submit(): TButton {
    return this.element('promoCodeSubmit', TButton);
  }

  private get countdown(): CountButton {
    return this.element('errorIconTimer', CountButton);
  }

  private use(): void {
    if (!this.canAsk()) return;
    // Pasted codes, and suggestions of a phone's keyboard, often end with a space.
    const code = this.input.text.trim();
    // A text of spaces is empty after the trim. It sends nothing and leaves the button enabled.
    if (!code) return this.input.focus();
    this.submit.enabled = false;
    this.setVisible(false, 'errorPromoCode');
    this._lobby.requests.usePromoCode((this._lastCode = code));
  }

  private eventListenerVerdict(_type: string, _lobby: unknown, verdict: Verdict | null): void {
    if (verdict?.id !== PokerInteraction.DIALOG_PROMOTIONAL_CODES) return;
    const { statusCode, bonuses, randomBonuses } = verdict;
    const code = codeText(verdict.code, this._lastCode);
    // Status "4" gives the text about the expiration date. A status that the map doesn't contain
    // gives STR_PROMOTIONAL_CODE_NOT_ALLOWED.
    if (statusCode !== STATUS_CODE_SUCCESS)
      return this.fail(
        `{locale|${STATUS_ERROR_CODES.get(statusCode) ?? 'STR_PROMOTIONAL_CODE_NOT_ALLOWED'}|${code}}`,
      );
    const received =
      bonuses.length || randomBonuses.length ? '\n{locale|STR_PROMOTIONAL_CODE_BONUSES_RECEIVED}' : '';
    this.element('enterNewPromoCodeSuccess', Label).labelFormat =
      `{locale|STR_PROMOTIONAL_CODE_SUCCESS|${code}}${received}`;
    // A CHANGE event of the input shows the form again, so clear the text before the form is
    // hidden, not after.
    this.input.text = '';
    this.setVisible(false, 'errorPromoCode', 'enterNewPromoCode');
    this.setVisible(true, ...SUCCESS);
    this.fillList('bonusesList', bonuses);
    this.fillList('randomBonusesList', randomBonuses);
  }

  private eventListenerError(_type: string, _lobby: unknown, error: RequestError | null): void {
    if (error?.code === REQUEST_FAILED && error.description) this.fail(error.description);
  }

  private fail(text: string): void {
    this.element('errorPromoCode', Label).labelFormat = text;
    this.setVisible(true, 'enterNewPromoCode', 'errorPromoCode');
    this.setVisible(false, ...SUCCESS);
    this.fillList('bonusesList', []);
    // The reset makes a second error wait the full 10 seconds, not just the rest of the first
    // wait.
    this._errorTimer.reset();
    this._errorTimer.start();
  }

  private fillList(name: (typeof LISTS)[number], rows: object[]): void {
    this.element(name, List).dataProvider = new ArrayCollection(rows);
    this.setVisible(rows.length > 0, name);
  }

  private eventListenerTimer(): void {
    // After 3 ticks, 10 - 3 = 7 seconds are left. At the tenth tick nothing is left, so the badge
    // disappears and the button is enabled if the input has text.
    const left = SubScreenPromoCode.ERROR_SECONDS - this._errorTimer.currentCount;
    this.drawCountdown(left);
    if (!left) this.submit.enabled = !!this.input.text;
  }

  /**
   * The visibility is also the sign of a running wait for `drawSubmit`, so both properties must
   * change together.
   */
  private drawCountdown(seconds: number): void {
    Object.assign(this.countdown, { data: seconds, visible: seconds > 0 });
  }

  private refreshSubmitButton(): void {
    this.setVisible(true, 'enterNewPromoCode');
    this.setVisible(false, 'promoCodeSuccessIcon', 'errorPromoCode');
    this.drawSubmit();
  }

  private drawSubmit(): void {
    // Don't read the badge's number: it keeps the last one while it shrinks.
    this.submit.enabled = !this.countdown.visible && !!this.input.text;
  }
}
