/*
 * Asks for a nickname and sends it to the session, keeping the field and the button locked until
 * an answer comes. `drawOpen` controls this lock: typing and session events open it, and sending
 * closes it. A refused name leaves the player here to try another, and other errors lead back.
 */
import { TButton } from '../../controls/buttons/TButton';
import { TextInput } from '../../controls/inputs/TextInput';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { ActionData } from '../../display/objects/ActionSupport';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { NetworkServices } from '../../services/NetworkServices';
import type { SessionResult } from '../../services/session/SessionResult';
import { WebSessionError } from '../../services/session/WebSessionError';
import { MobileScreens } from '../../shell/pages/MobileScreens';
import { LoginScreen } from './LoginScreen';

const { LOGIN } = PokerActions;
/**
 * Typed as unknown, so that `includes` accepts whatever type the result's code has.
 */
const REFUSED_NICKNAME: readonly unknown[] = [WebSessionError.C1019, WebSessionError.C1020];

/** Asks for the name that other players see at the tables. */
export class LoginNickScreen extends LoginScreen {
  get id(): string {
    return MobileScreens.LOGIN_NICK;
  }

  override start(): void {
    this.inputNick.text = '';
    this.drawOpen(true);
    super.start();
  }

  protected override eventListenerSession(type: string, session: unknown, result: SessionResult): void {
    // Unlocks before the base class handles the result, because that may show an error and leave
    // the player on this screen.
    this.drawOpen(true);
    super.eventListenerSession(type, session, result);
  }

  protected override processSessionError(result: SessionResult): void {
    super.processSessionError(result);
    if (!REFUSED_NICKNAME.includes(result.code)) this._owner.back();
  }

  protected override eventListenerAction(type: string, target: unknown, data: ActionData): void {
    super.eventListenerAction(type, target, data);
    if (data.action === `${LOGIN}_${SimpleCall.CHANGE}`) this.drawOpen(true);
    // The button and the Enter key take the same path.
    if (data.action !== LOGIN && data.action !== `${LOGIN}_${SimpleCall.COMPLETE}`) return;
    // Prevents a second request while the first is unanswered.
    this.drawOpen(false);
    this.waitForAnswer(true, 'Wait to re nickname');
    // Phone keyboards add a space after a word that they complete.
    void NetworkServices.session.reNickname(this.inputNick.text.trim());
  }

  private get inputNick(): TextInput {
    return this.element('inputNick', TextInput)!;
  }

  private drawOpen(open: boolean): void {
    this.inputNick.enabled = open;
    // An empty field keeps the button disabled even when the form is open.
    this.element('buttonSubmit', TButton)!.enabled = open && this.inputNick.text !== '';
  }
}
