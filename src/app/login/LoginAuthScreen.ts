import { CheckBox } from '../../controls/buttons/CheckBox';
import { TextInput } from '../../controls/inputs/TextInput';
import { Label } from '../../controls/labels/Label';
import { UrlNavigator } from '../../core/addresses/UrlNavigator';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { Screening } from '../../core/xml/Screening';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Permissions } from '../../data/Permissions';
import type { ActionData } from '../../display/objects/ActionSupport';
import { CoreRestConfig } from '../../net/vocabulary/web/RestConfig';
import { MessageState } from '../../net/vocabulary/views/MessageState';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { PokerWebLinks } from '../../net/vocabulary/web/PokerWebLinks';
import { NetworkServices } from '../../services/NetworkServices';
import type { SessionResult } from '../../services/session/SessionResult';
import { CredentialStore } from '../../services/session/CredentialStore';
import { remembersPassword } from '../../services/session/remembered';
import { WebSessionAction } from '../../services/session/WebSessionAction';
import { WebSessionSetting } from '../../services/session/WebSessionSetting';
import { MobileScreens } from '../../shell/pages/MobileScreens';
import { LoginScreen } from './LoginScreen';

const logsInOnWeb = () => ClientPermissions.checkPermission(Permissions.SM_SETTINGS_AUTH_MODE_WEB);

/** The login form: name and password, or a button for the operator's own login page. */
export class LoginAuthScreen extends LoginScreen {
  get id(): string {
    return MobileScreens.LOGIN_AUTH;
  }

  override start(): void {
    const { cbRememberMe, inputAcc, inputPass } = this;
    if (ClientPermissions.checkPermission(Permissions.SM_SETTINGS_AUTH_MODE_OTP_ONLY)) {
      this.interaction?.showSimpleMessage(
        'otpError',
        MessageState.ERROR,
        '{locale|STR_LOGIN_AUTH_MODE_OTP_ONLY}',
      );
    }
    if (inputAcc) inputAcc.text ||= AppSettings.string(WebSessionSetting.USERNAME);
    if (cbRememberMe) cbRememberMe.selected = remembersPassword();
    this.drawServer();
    this._whileStarted.on(NetworkServices.connection, {
      [SimpleCall.CHANGE]: this.drawServer,
      [SimpleCall.VALID]: this.eventListenerValid,
    });
    for (const input of [inputAcc, inputPass])
      this._whileStarted.on(input, { [SimpleCall.COMPLETE]: this.eventListenerInputFieldEnter });
    super.start();
    if (!this.canAutoLogin || !logsInOnWeb()) return;
    this.canAutoLogin = false;
    void this.actionSpecialWebLink(PokerWebLinks.LOGIN);
  }

  override stop(clean = false): void {
    super.stop(clean);
    if (this.inputPass) this.inputPass.text = '';
    // Keep the name for a player who comes back from the next step.
    if (clean && this.inputAcc) this.inputAcc.text = '';
  }

  override actionLogin(otp?: string): void {
    const { inputAcc, inputPass } = this;
    // While the client checks another address, it sends all calls there. But the password is for the server
    // that the form shows.
    if (NetworkServices.connection.validating) {
      const message = '{locale|STR_CONNECTING_PLEASE_WAIT}';
      return this.processSessionError({ action: WebSessionAction.ERROR, code: 'connecting', message });
    }
    inputAcc?.unfocus();
    inputPass?.unfocus();
    // Phone keyboards add a space after a word that they complete.
    super.actionLogin(otp, inputAcc?.text.trim(), inputPass?.text);
  }

  protected override eventListenerAction(type: string, target: unknown, data: ActionData): void {
    super.eventListenerAction(type, target, data);
    switch (data.action) {
      case PokerActions.LOGIN:
        return logsInOnWeb() ? void this.actionSpecialWebLink(PokerWebLinks.LOGIN) : this.actionLogin();
      case 'rememberPassword':
        return this.rememberPassword(!!this.cbRememberMe?.selected);
      case 'forgotPassword':
        return void UrlNavigator.open(PokerWebLinks.FORGOTTENPASSWORD);
      case 'createAccount':
        return void this.actionSpecialWebLink(PokerWebLinks.REGISTER);
      case PokerActions.INSTALL:
        return this.callEvent(SimpleCall.ACTION, data);
    }
  }

  private get cbRememberMe(): CheckBox | undefined {
    return this.element('cbRememberMe', CheckBox);
  }

  private get inputAcc(): TextInput | undefined {
    return this.element('inputAcc', TextInput);
  }

  private get inputPass(): TextInput | undefined {
    return this.element('inputPass', TextInput);
  }

  /** Shows a server address that somebody has typed, and removes the password of the original server. */
  private drawServer(): void {
    const { cbRememberMe, inputPass } = this;
    const typed = !!CoreRestConfig.TYPED;
    const server = this.element('server', Label)!;
    server.labelFormat = `{locale|STR_LOGIN_SERVER|${Screening.convertRawString(NetworkServices.connection.url)}}`;
    server.visible = typed;
    this.element('slogan', Label)!.visible = !typed;
    if (cbRememberMe) cbRememberMe.visible = !typed;
    if (!inputPass) return;
    inputPass.text = '';
    if (cbRememberMe) void this.fillPassword(inputPass);
  }

  /**
   * Fills in the stored password, unless the player has typed one. Not while another address is checked: it
   * receives all calls.
   */
  private async fillPassword(input: TextInput): Promise<void> {
    const password = await CredentialStore.get(WebSessionSetting.PASSWORD);
    const own = !CoreRestConfig.TYPED && !NetworkServices.connection.validating;
    if (this._created && !input.text && own) input.text = password;
  }

  /**
   * After another check, the server may report an existing session. This logs the player in, because nobody
   * may start a second session as another player.
   */
  private eventListenerValid(type: string, connection: unknown, result: SessionResult): void {
    if (result.action === WebSessionAction.LOGGED_IN) this.eventListenerSession(type, connection, result);
  }

  private rememberPassword(on: boolean): void {
    AppSettings.setRecord(WebSessionSetting.REMEMBER_ME, on);
    if (!on) void CredentialStore.remove(WebSessionSetting.PASSWORD);
  }

  private eventListenerInputFieldEnter(_type: string, input: TextInput): void {
    QVLog.info(`[application][login] Press enter on input '${input.name}'`, this);
    if (input === this.inputAcc) this.inputPass?.focus();
    else this.actionLogin();
  }
}
