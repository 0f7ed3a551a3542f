/*
 * Lets the player choose a new password and opens the submit button only after the server has
 * accepted it. Each change of the first field starts a check in `validatePassword`, which keeps
 * the running request in `_working` and the verdict in `_isPasswordValid`. `refreshSubmitState`
 * derives the button and the mismatch hint from these two, the retry timer and the second field.
 * After saving, a refusal of the password empties the form for another try, and other errors lead
 * back to the previous screen.
 */
import { CheckBox } from '../../controls/buttons/CheckBox';
import { TButton } from '../../controls/buttons/TButton';
import { Label } from '../../controls/labels/Label';
import { VariableIcon } from '../../controls/states/VariableIcon';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import type { ActionData } from '../../display/objects/ActionSupport';
import { CoreRestConfig } from '../../net/vocabulary/web/RestConfig';
import { NetworkServices } from '../../services/NetworkServices';
import type { CancelableRequest } from '../../services/rest/CancelableRequest';
import { clientCaller, ValidatorService } from '../../services/rest/clientServices';
import { networkFailure } from '../../services/session/failures';
import type { SessionResult } from '../../services/session/SessionResult';
import { WebSessionError } from '../../services/session/WebSessionError';
import { MobileScreens } from '../../shell/pages/MobileScreens';
import { LoginScreen } from './LoginScreen';
import { PasswordGenerator } from './PasswordGenerator';
import { PasswordGroup, type Verdict } from './PasswordGroup';

const MISMATCH = '{locale|STR_DLG_REGISTERWD_PASSWORDS_DONOT_MATCH}';
const LIMIT_MS = 10_000;

/** Asks for a new password. The server checks it while the player types. */
export class LoginChangePasswordScreen extends LoginScreen {
  static readonly ACTION_SHOW_PASSWORD = 'showPassword';
  static readonly ACTION_PASSWORD_SAVE = 'saveNewPassword';

  /**
   * The last verdict received. It may belong to an older text while a new check runs, so it counts
   * only together with `_working` and the timer.
   */
  private _isPasswordValid = false;
  /**
   * The check under way. An answer is used only if its request is still the one stored here.
   */
  private _working: CancelableRequest<Verdict> | undefined;
  /**
   * Repeats a check that got no answer.
   */
  private readonly _validating = new UpdateTimer(1000, 1, this.validatePassword, this);
  /**
   * Both groups are set by `configurate`, which has to run before `start`, because `clear` uses
   * them.
   */
  private _passMain!: PasswordGroup;
  private _passConfirm!: PasswordGroup;

  get id(): string {
    return MobileScreens.LOGIN_CHANGE_PASSWORD;
  }

  override configurate(): void {
    super.configurate();
    this._passMain = new PasswordGroup(this, 'newPassword');
    this._passConfirm = new PasswordGroup(this, 'passwordConfirm');
  }

  override start(): void {
    this.clear();
    super.start();
  }

  override stop(clean = false): void {
    super.stop(clean);
    // Done on every stop, whatever `clean` says, so that no typed password stays in the fields.
    this.clear();
  }

  override invalidateComplexLabel(): void {
    super.invalidateComplexLabel();
    // Asks the server again, because it sends the reason as a text in the player's language.
    if (this._created && this._passMain.hint.visible) void this.validatePassword();
  }

  protected override processSessionError(result: SessionResult): void {
    super.processSessionError(result);
    if (result.code !== WebSessionError.FIELD_VALIDATION) return void this._owner.back();
    this.clear();
  }

  protected override processSessionTask(): void {
    QVLog.error('[screen][session] Why session generate task on change password?', this);
    // No further login step can be handled here, so it is treated like a failed connection.
    this.processSessionError({ ...networkFailure(), title: '' });
  }

  protected override eventListenerAction(type: string, target: unknown, data: ActionData): void {
    super.eventListenerAction(type, target, data);
    const { action } = data;
    // Only the first field is sent to the server. A change of the second one just falls through to
    // `refreshSubmitState` at the end.
    if (action === `${this._passMain.value.action}_${SimpleCall.CHANGE}`) {
      this.refreshPasswordStrength();
      return void this.validatePassword();
    }
    if (action === LoginChangePasswordScreen.ACTION_SHOW_PASSWORD) this.drawPasswordState();
    // Enter in a field works only while the button is enabled, so it can't get past the server's
    // check or a mismatch.
    const entered = action.endsWith(`_${SimpleCall.COMPLETE}`) && this.buttonSubmit.enabled;
    if (entered || action === LoginChangePasswordScreen.ACTION_PASSWORD_SAVE) {
      for (const { value } of [this._passMain, this._passConfirm]) value.unfocus();
      this.waitForAnswer(true, 'Wait to change the password');
      void NetworkServices.session.rePassword(this._passMain.value.text);
    }
    this.refreshSubmitState();
  }

  private get showPassword(): CheckBox {
    return this.element('showPassword', CheckBox)!;
  }

  private get buttonSubmit(): TButton {
    return this.element('buttonSubmit', TButton)!;
  }

  private clear(): void {
    // Comes first, so that a late answer can't mark the emptied field as valid.
    this.stopValidating();
    this._isPasswordValid = this.showPassword.selected = false;
    this._passMain.value.text = this._passConfirm.value.text = '';
    this._passMain.draw();
    this.drawPasswordState();
    this.refreshPasswordStrength();
    this.refreshSubmitState();
  }

  private stopValidating(): void {
    this._validating.stop();
    this._working?.cancel();
    this._working = undefined;
  }

  private async validatePassword(): Promise<void> {
    this.stopValidating();
    this.buttonSubmit.enabled = false;
    const field = { value: this._passMain.value.text, field: 'NEW_PASSWORD' };
    const request = ValidatorService.validateField(...clientCaller(), field).setTimeout(LIMIT_MS);
    this._working = request;
    // A failure, a timeout and a cancellation all become undefined, so one path handles them.
    const answer = await request.catch(() => undefined);
    // If the player types `ab` and then `abc`, the request for `ab` is no longer the stored one
    // and its answer is dropped.
    if (request !== this._working) return;
    // Has to be cleared before `refreshSubmitState`, which would otherwise still see a running
    // check and keep the button disabled.
    this._working = undefined;
    // The button stays disabled until a repeated check brings a verdict.
    if (!answer) return this._validating.reset();
    const verdict = { passed: !!answer.passed, reason: answer.reason };
    QVLog.info(`[web][validate] Validate ${JSON.stringify(verdict)} '${CoreRestConfig.BASE}'`, this);
    this._isPasswordValid = verdict.passed;
    this._passMain.draw(verdict);
    this.refreshSubmitState();
  }

  /** A password that is visible doesn't need to be typed twice. */
  private drawPasswordState(): void {
    const shown = this.showPassword.selected;
    this._passMain.value.password = this._passConfirm.visible = !shown;
    // Emptied, so that hiding the password again asks for a fresh confirmation.
    if (shown) this._passConfirm.value.text = '';
  }

  private refreshPasswordStrength(): void {
    // The level selects the label's format, its text and the icon's state, so a new level needs
    // all three.
    const level = PasswordGenerator.checkStrength(this._passMain.value.text);
    const label = this.element('labelPasswordStrength', Label)!;
    label.format = `login.${level}PasswordStrength`;
    label.labelFormat = `{locale|STR_USER_DATA_REGISTRATION_TXT_${level}}`;
    this.element('passwordStrength', VariableIcon)!.state = level;
  }

  private refreshSubmitState(): void {
    // The second field matters only for an accepted password that is hidden. With `abc` accepted
    // and `ab` repeated, the hint appears and the button stays disabled. If the password is shown,
    // `confirmed` is true without a comparison.
    const asked = this._isPasswordValid && !this.showPassword.selected;
    const confirmed = !asked || this._passConfirm.value.text === this._passMain.value.text;
    this._passConfirm.draw(asked ? { passed: confirmed, reason: MISMATCH } : undefined);
    const busy = this._working || this._validating.running;
    this.buttonSubmit.enabled = !busy && this._isPasswordValid && confirmed;
  }
}
