import { TButton } from '../../controls/buttons/TButton';
import { TextInput } from '../../controls/inputs/TextInput';
import { UrlNavigator } from '../../core/addresses/UrlNavigator';
import { LaunchType } from '../../core/container/CrossData';
import { VersionUtils } from '../../core/container/VersionUtils';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { QVLog } from '../../core/log/QVLog';
import { Delay } from '../../core/time/Delay';
import { EventsUtils } from '../../display/input/EventsUtils';
import { HotkeyCoreAction } from '../../display/input/HotkeyCore';
import { type HotkeyData, Hotkeys } from '../../display/input/Hotkeys';
import { KeyboardCall } from '../../display/input/KeyboardCall';
import { Resolution } from '../../display/stage/Resolution';
import { PokerInteraction } from '../../net/dialogs/PokerInteraction';
import { MessageState } from '../../net/vocabulary/views/MessageState';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { TIME_LONG } from '../../net/vocabulary/views/toastTimes';
import { PokerWebLinks } from '../../net/vocabulary/web/PokerWebLinks';
import { WebSessionTask } from '../../net/vocabulary/web/WebSessionTask';
import { phoneContainer } from '../../services/containers';
import { NetworkServices } from '../../services/NetworkServices';
import type { SessionResult, SessionTaskData } from '../../services/session/SessionResult';
import { WebSessionAction } from '../../services/session/WebSessionAction';
import { WebSessionError } from '../../services/session/WebSessionError';
import { MobileScreens } from '../../shell/pages/MobileScreens';
import { PokerMobileScreen } from '../../shell/pages/PokerMobileScreen';
import type { DialogAction, DialogActionsMap } from '../../shell/pages/ShellView';
import { SwitchPageType } from '../../shell/pages/SwitchPageType';
import type { ViewParams } from '../../shell/pages/SwitchRequest';
import { WaitingType } from '../../shell/pages/WaitingType';
import { FullscreenWebView } from '../../shell/web/FullscreenWebView';
import { WebViewSwitch, type WebViewRecord } from '../../shell/web/WebViewRecord';
import { fingerprintToken } from '../startup/loadFingerprint';
import { showNews } from './showNews';
import { containerUpdate, reloadForUpdate } from './updates';
import { WebLogin } from './WebLogin';

const { DIALOG_CAPTCHA } = PokerInteraction;
const MESSAGE_TRYING = WebSessionError.C1023;

/** The base of the login form and its next steps. Shows the right screen for each answer of the session. */
export abstract class LoginScreen extends PokerMobileScreen {
  static readonly ACTION_CLOSE_TRYING_MESSAGE = 'closeTryingMessage';

  canAutoLogin = false;
  private readonly _web = new WebLogin(this);
  /** The message of the last error. The next attempt hides it. */
  private _errorId = '';
  private _tryingToLoginDelay: Delay | undefined;

  override start(): void {
    this._whileStarted.on(NetworkServices.session, { [SimpleCall.ACTION]: this.eventListenerSession });
    this._whileStarted.on(Hotkeys.status, { [KeyboardCall.HOTKEY]: this.eventListenerHotkey });
    super.start();
    this.initializeComplete();
  }

  override stop(clean = false): void {
    this.endRetryLock();
    super.stop(clean);
    this._web.clear();
  }

  override resume(): void {
    super.resume();
    this.focusInput();
  }

  actionLogin(otp?: string, username = '', password = ''): void {
    this.waitForAnswer(true, 'Wait to login');
    void NetworkServices.session.login({
      bbToken: fingerprintToken(),
      ...(otp ? { otp } : { username, password }),
    });
  }

  actionCaptcha(answer: string, hash: string): void {
    this.waitForAnswer(true, 'Captcha reqest');
    void NetworkServices.session.reCaptcha(answer, hash);
  }

  /** Opens an operator's page that can log the player in. */
  protected actionSpecialWebLink(link: string): Promise<boolean> {
    return this._web.open(link);
  }

  /** Opens one of the next steps. The form always stays below it, so that "back" leads to the form. */
  protected switch(id: MobileScreens, params?: ViewParams): void {
    if (this._owner.size > 1) this._owner.swap(id, params);
    else this._owner.add(id, params);
  }

  protected waitForAnswer(on: boolean, reason: string): void {
    if (on) this.interaction?.hideMessage(this._errorId);
    this._owner.setWaiting(WaitingType.WAITING_TYPE_FOR_ANSWER, on, true, reason);
  }

  protected eventListenerSession(_type: string, _session: unknown, result: SessionResult): void {
    const { action, task } = result;
    const { delivered } = this._web;
    if (delivered) {
      if (action !== WebSessionAction.LOGGED_IN) {
        this.waitForAnswer(false, 'Remove webview on login');
        return this._web.closeView(() => this.eventListenerSession(SimpleCall.ACTION, _session, result));
      }
      this._web.dropView();
    }
    if (task !== WebSessionTask.CAPTCHA && this.interaction?.isDialogOpened(DIALOG_CAPTCHA)) {
      this.waitForAnswer(false, 'Session action');
      this.interaction.hideDialog(DIALOG_CAPTCHA);
    }
    if (action === WebSessionAction.TASK) this.processSessionTask(result);
    else if (action === WebSessionAction.ERROR) {
      this.processSessionError(result);
      this.focusInput();
    } else if (action === WebSessionAction.LOGGED_IN) void this.processSessionLoggedIn(result, delivered);
    else if (action === WebSessionAction.LOGGED_OUT) this.waitForAnswer(false, 'Session logged out');
  }

  protected processSessionTask({ task, data }: SessionResult): void {
    this.waitForAnswer(false, 'Session task');
    switch (task) {
      case WebSessionTask.CHANGE_PASSWORD:
        return this.switch(MobileScreens.LOGIN_CHANGE_PASSWORD);
      case WebSessionTask.CHANGE_NICKNAME:
        return this.switch(MobileScreens.LOGIN_NICK);
      case WebSessionTask.TWO_FA_CODE:
        return this.switch(MobileScreens.LOGIN_SMS, { type: data });
      case WebSessionTask.RETRY_LATER:
        return this.startRetryLock(data as SessionTaskData[typeof task]);
      case WebSessionTask.WEB_CAPTCHA:
        return void this.actionSpecialWebLink(PokerWebLinks.CAPTCHA);
      case WebSessionTask.CAPTCHA:
        if (this.interaction?.isDialogOpened(DIALOG_CAPTCHA))
          this.interaction.updateDialog(DIALOG_CAPTCHA, data);
        else this.interaction?.showDialog({ id: DIALOG_CAPTCHA, captcha: data });
    }
  }

  protected processSessionError({ code = '', message = '', title }: SessionResult): void {
    this.waitForAnswer(false, 'Session error');
    this._errorId = code;
    const { QUESTION_ERROR_LOGIN } = PokerInteraction;
    // A toast would disappear before the player can tap its link.
    if (message.includes('href='))
      this.interaction?.showDialog(PokerInteraction.error(QUESTION_ERROR_LOGIN, message, title));
    else this.interaction?.showSimpleMessage(code, MessageState.ERROR, message, TIME_LONG, SimpleCall.CLOSE);
  }

  protected override createActionsDialogsMap(): DialogActionsMap {
    return { ...super.createActionsDialogsMap(), [DIALOG_CAPTCHA]: this.eventDialogCaptcha };
  }

  protected override eventListenerInteraction(type: string, target: unknown, data: DialogAction): void {
    super.eventListenerInteraction(type, target, data);
    if (data.action === LoginScreen.ACTION_CLOSE_TRYING_MESSAGE) this.endRetryLock();
  }

  /**
   * Handles Enter and Tab, if no focused input uses them. The form also receives them while another step
   * covers it.
   */
  private eventListenerHotkey(_type: string, _keys: unknown, hotkey: HotkeyData): void {
    const isEnter = hotkey.action === HotkeyCoreAction.MAIN_ACTION;
    if (!(isEnter || hotkey.action === HotkeyCoreAction.TAB) || !this.parent) return;
    const { application, switching } = this._owner;
    // The operator's page above the form has its own inputs.
    if (application.covered) return;
    if (!isEnter) hotkey.preventDefault?.();
    // Enter must not log in twice, or again while the next page slides in.
    if (application.waiting || application.switching || switching) return;
    if (isEnter) this.pressMain(hotkey);
    else this.focusInput();
  }

  /**
   * Focuses the first empty input, or the last one, so that Enter logs in. It selects the text, which may be
   * a refused password.
   */
  private focusInput(): void {
    // On a phone, the keyboard would cover the form. With an open dialog, Enter would confirm both.
    if (AppInfo.handheld || this._owner.switching || this.interaction?.isDialogOpened()) return;
    const inputs = Array.from(this._elements.values()).filter(element => element instanceof TextInput);
    const shown = inputs.filter(({ enabled, visible }) => enabled && visible);
    const input = shown.find(({ text }) => !text) ?? shown.at(-1);
    input?.focus();
    input?.setSelection(0, input.text.length);
  }

  /** Enter sends the form wherever the player clicked last, unless a list or a dialog uses the key. */
  private pressMain(hotkey: HotkeyData): void {
    if (hotkey.key.repeat || EventsUtils.propagationStopped(hotkey) || !Resolution.focus.reaches(this))
      return;
    const button = this.element('buttonLogin', TButton) ?? this.element('buttonSubmit', TButton);
    if (button?.enabled && !this.interaction?.isDialogOpened())
      this.eventListenerAction(SimpleCall.ACTION, button, { action: button.action });
  }

  private eventDialogCaptcha({ action, answer, hash }: DialogAction): void {
    if (action === PokerActions.CAPTCHA_ANSWER) this.actionCaptcha(String(answer), String(hash));
    else if (action === PokerActions.CAPTCHA_REFRESH) void NetworkServices.session.generateCaptcha();
    else if (action === SimpleCall.CANCEL) this.interaction?.hideDialog(DIALOG_CAPTCHA);
  }

  private async processSessionLoggedIn(
    { update, popUpNews }: SessionResult,
    delivered: WebViewRecord | undefined,
  ): Promise<void> {
    const { session } = NetworkServices;
    const container = phoneContainer();
    if (update && container) {
      const needed = await containerUpdate(container, update);
      if (needed) {
        void session.logout(true, undefined, 'container update');
        Interfaces.cast(Resolution.web, 'IWebView')?.close();
        if (VersionUtils.processExternal(container.clientType, needed)) return;
        return this.switch(MobileScreens.LOGIN_UPDATE, {
          launch: LaunchType.CONTAINER_UPDATE,
          update: needed,
        });
      }
    } else if (update && reloadForUpdate(update)) return;
    container?.appsFlyerManager?.setShortUserId(session.playerShortId);
    // Messages from the last session are not for the next player.
    this.notification.hideNotifications();
    const news = popUpNews ? await this.openNews() : undefined;
    // Opening the news needs a token. If the session has none, the player was logged out in the meantime.
    if (!session.loggedIn || session.logouting)
      Interfaces.cast(Resolution.web, 'IWebView')?.close(WebViewSwitch.INSTANTLY);
    else if (news) {
      showNews(news, this._owner.application);
      this.goToLobby(SwitchPageType.MANUAL);
    } else this.goToLobby(this.leaveWebPage(delivered));
    this.waitForAnswer(false, 'Session logged in');
  }

  private async openNews(): Promise<FullscreenWebView | undefined> {
    QVLog.info('[application][web] Show light-box webview on login', this);
    const opened = await UrlNavigator.open(PokerWebLinks.LIGHT_BOX);
    return opened instanceof FullscreenWebView ? opened : undefined;
  }

  /** A web page that covers the form stays until the lobby is ready behind it. */
  private leaveWebPage(delivered?: WebViewRecord): SwitchPageType | undefined {
    const web = Interfaces.cast(Resolution.web, 'IWebView');
    // A page that already knows the player can log them in while it slides in.
    const page = delivered ?? (web?.opened ? web.active : undefined);
    if (!web?.active || !page) return undefined;
    const once = new Subscriptions();
    once.on(this._owner.application, {
      [SimpleCall.CHANGE]: () => {
        once.clear();
        // Another page may be open now, from a link that waited for the login.
        if (web.active === page) web.close(WebViewSwitch.FRONT);
      },
    });
    return SwitchPageType.INSTANTLY;
  }

  private startRetryLock({ nextRetry, message }: SessionTaskData['RETRY_LATER']): void {
    // At least one second, so that the client doesn't retry all the time.
    const lock = (nextRetry || 1) * 1000;
    this.interaction?.showTimeMessage(
      MESSAGE_TRYING,
      MessageState.WARNING,
      message.replace(message.includes('{0}') ? '{0}' : '0', '%time%'),
      '',
      performance.now() + lock,
      0,
      LoginScreen.ACTION_CLOSE_TRYING_MESSAGE,
      '{time|^@s|%time%}',
    );
    this.drawEnabled(false);
    this._tryingToLoginDelay?.destructor();
    this._tryingToLoginDelay = Delay.wait(lock, () => {
      if (!this.endRetryLock()) return;
      this.waitForAnswer(true, 'Login again');
      void NetworkServices.session.reLogin();
    });
  }

  /** Returns true if the countdown was still visible. */
  private endRetryLock(): boolean {
    if (!this._tryingToLoginDelay) return false;
    this._tryingToLoginDelay.destructor();
    this._tryingToLoginDelay = undefined;
    this.drawEnabled(true);
    return !!this.interaction?.hideMessage(MESSAGE_TRYING);
  }

  private drawEnabled(enabled: boolean): void {
    for (const element of this._elements.values()) {
      if (Interfaces.check(element, 'IEnableElement')) element.enabled = enabled;
    }
  }
}
