/*
 * Runs the login step that takes a second-factor code from the keyboard, the number pad or the
 * clipboard. All three ways end in `takeCode`, which sends the code as soon as it is complete. The
 * type from the server picks the texts and decides whether a resend button with a countdown
 * appears. Answers arrive through the session listener of the base class: a new code task redraws
 * this step, a wrong code empties the input, and other errors lead back.
 */
import { TButton } from '../../controls/buttons/TButton';
import { TextInput } from '../../controls/inputs/TextInput';
import { Label } from '../../controls/labels/Label';
import { AppInfo } from '../../core/environment/AppInfo';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Timer } from '../../core/time/Timer';
import type { ActionData } from '../../display/objects/ActionSupport';
import { ServerTask2FA } from '../../net/vocabulary/web/ServerTask2FA';
import { WebSessionTask } from '../../net/vocabulary/web/WebSessionTask';
import { NetworkServices } from '../../services/NetworkServices';
import type { SessionResult } from '../../services/session/SessionResult';
import { WebSessionError } from '../../services/session/WebSessionError';
import { MobileScreens } from '../../shell/pages/MobileScreens';
import { LoginScreen } from './LoginScreen';

const RESEND_SECONDS = 60;
/** Codes of these types are sent by the server, so the player can ask for another one. */
const SENT: readonly string[] = [ServerTask2FA.SMS, ServerTask2FA.EMAIL];
const { C3003, C3006, C3007, C3127 } = WebSessionError;
/**
 * After one of these errors the player stays here and can try again. The element type is `unknown`
 * so that `includes` accepts a plain string.
 */
const WRONG_CODE: readonly unknown[] = [C3003, C3006, C3007, C3127];

/** Asks for the second factor's code, with its own number pad. */
export class LoginSmsScreen extends LoginScreen {
  static readonly CODE_MAX_CHARS = 6;

  type: ServerTask2FA = ServerTask2FA.CODE;
  private readonly _resendTimer = new Timer(1000, RESEND_SECONDS);

  get id(): string {
    return MobileScreens.LOGIN_SMS;
  }

  override start(): void {
    const { inputCode } = this;
    // On a phone, the keyboard would cover the number pad.
    inputCode.editable = !AppInfo.handheld;
    this._whileStarted.on(inputCode, { [SimpleCall.CHANGE]: () => this.takeCode(inputCode.text) });
    this._whileStarted.on(this._resendTimer, { [SimpleCall.TIMER]: this.drawResend });
    // The step is drawn for its type before the base class subscribes to the session and reports
    // that the screen is complete.
    this.configurateState();
    super.start();
  }

  override stop(clean = false): void {
    // The countdown must not outlive the step.
    this._resendTimer.reset();
    super.stop(clean);
  }

  protected override processSessionTask(result: SessionResult): void {
    // For a code task, the base class would open this step again. Here the current one is redrawn
    // instead, with an empty input and a new countdown.
    if (result.task !== WebSessionTask.TWO_FA_CODE) return super.processSessionTask(result);
    this.waitForAnswer(false, 'Reenter 2fa');
    this.type = result.data as ServerTask2FA;
    this.configurateState();
  }

  protected override processSessionError(result: SessionResult): void {
    super.processSessionError(result);
    const { code = '' } = result;
    // The base class has already shown the message. It isn't registered for hiding on this path,
    // so the player can still read it on the form.
    if (!WRONG_CODE.includes(code)) return void this._owner.back();
    // After an error, the base class focuses the first empty input, so on a desktop the next code
    // can be typed at once.
    this.inputCode.text = '';
    // The error doesn't matter on the next screen.
    this._whileStarted.add(() => this.interaction?.hideMessage(code));
  }

  protected override eventListenerAction(type: string, target: unknown, data: ActionData): void {
    super.eventListenerAction(type, target, data);
    // An action such as `numpad|7` carries its key after the bar. With '123' in the input,
    // `numpad|7` gives '1237' and `numpad|x` gives '12'.
    const [action, key = ''] = data.action.split('|');
    if (action === 'resendSms') {
      this.waitForAnswer(true, 'Resend 2fa');
      void NetworkServices.session.re2fa();
      // The countdown restarts without waiting for the answer, so the button can't ask for a
      // second code right away.
      this.refreshResendStatus();
    } else if (action === 'numpad') {
      const code = this.inputCode.text;
      if (key === 'paste') void this.paste();
      else this.takeCode(key === 'x' ? code.slice(0, -1) : code + key);
    }
  }

  private get inputCode(): TextInput {
    return this.element('inputCode', TextInput)!;
  }

  private get buttonResend(): TButton {
    return this.element('buttonResend', TButton)!;
  }

  private configurateState(): void {
    // The type comes from the server, and becomes part of a template. So only allow known ones.
    const kind = Object.hasOwn(ServerTask2FA, this.type) ? this.type : ServerTask2FA.CODE;
    this.inputCode.text = '';
    this.element('info', Label)!.labelFormat =
      `{locale|STR_2FA_DESCRIPTION_${kind}}. {locale|STR_2FA_MESSAGE_${kind}}`;
    // Browsers leave out `navigator.clipboard` on pages without a secure context, and then the
    // button would do nothing.
    this.element('buttonNumPaste', TButton)!.visible = !!navigator.clipboard?.readText;
    this.refreshResendStatus();
  }

  private refreshResendStatus(): void {
    this._resendTimer.reset();
    this.buttonResend.visible = SENT.includes(this.type);
    if (!this.buttonResend.visible) return;
    this._resendTimer.start();
    // The first tick comes a second after the start, so the full count has to be drawn here.
    this.drawResend();
  }

  /**
   * After 15 ticks the button is disabled and shows (45). After 60 ticks nothing is left, so it is
   * enabled and the number disappears.
   */
  private drawResend(): void {
    const left = RESEND_SECONDS - this._resendTimer.currentCount;
    this.buttonResend.enabled = left === 0;
    this.buttonResend.labelFormat = `{locale|STR_2FA_RESEND}${left ? ` (${left})` : ''}`;
  }

  private async paste(): Promise<void> {
    // `readText` rejects if the player denies access, which then counts as an empty clipboard.
    const text = await navigator.clipboard.readText().catch(() => '');
    // The screen may be gone by the time the clipboard answers. '123 456' becomes '123456' and is
    // sent at once, while a text without digits empties the input.
    if (text && this._created) this.takeCode(text.replace(/\D/g, ''));
  }

  private takeCode(digits: string): void {
    // The shortened code is also written back to the input, so '1234567' is shown and sent as
    // '123456'.
    const code = (this.inputCode.text = digits.slice(0, LoginSmsScreen.CODE_MAX_CHARS));
    if (code.length < LoginSmsScreen.CODE_MAX_CHARS) return;
    this.inputCode.unfocus();
    this.waitForAnswer(true, 'Send sms');
    void NetworkServices.session.re2fa(code);
  }
}
