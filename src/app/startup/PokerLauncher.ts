/*
 * Keeps the launcher's state and progress in its params, turns states into locale texts, and shows
 * errors and debug dialogs through its interaction element. The hotkey handler reads the same
 * state that setState writes. Its listener is added in configurate and removed in both hide and
 * destructor. The launcher destroys itself at the end of hide, so it can't be used after that.
 */
import { gsap } from 'gsap';
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { CompositeComponent } from '../../composite/component/CompositeComponent';
import { ActionMixin, type ActionResult } from '../../composite/mixins/ActionMixin';
import { SimpleCall } from '../../core/events/SimpleCall';
import { InteractionNode } from '../../dialogs/layer/InteractionNode';
import { KeyboardCall } from '../../display/input/KeyboardCall';
import { Hotkeys, type HotkeyData } from '../../display/input/Hotkeys';
import type { ActionData } from '../../display/objects/ActionSupport';
import { Await } from '../../display/stage/Await';
import { PokerInteraction } from '../../net/dialogs/PokerInteraction';
import { MessageState } from '../../net/vocabulary/views/MessageState';
import { TIME_LONG, TIME_SHORT } from '../../net/vocabulary/views/toastTimes';
import type { SessionResult } from '../../services/session/SessionResult';
import { HotkeyPokerAction } from '../../shell/tools/HotkeyPokerAction';
import { PokerLauncherState } from './PokerLauncherState';

const { ACTION_CLOSE, DIALOG_COMMAND, DIALOG_CUSTOM_LOGIN_URL, DIALOG_DEBUG, MESSAGE_ANY } = PokerInteraction;

/**
 * The loose key type lets getStatusInfo look up any string, while satisfies makes the compiler
 * demand a text for each launcher state.
 */
const STATUS: Partial<Record<string, string>> = {
  LOADING: 'STR_LOADING_PLEASE_WAIT',
  FAIL_LOADING: 'STR_LOADING_FAILED_TRY_LATER',
  CONNECTION: 'STR_CONNECTING_PLEASE_WAIT',
  RECONNECT: 'STR_CONNECTING_PLEASE_WAIT',
  FAIL_CONNECTION: 'STR_CONNECTING_FAILED',
  APPLICATION: 'STR_CONNECTING_PLEASE_WAIT',
  FAILED: 'STR_INIT_FAILED',
} satisfies Record<PokerLauncherState, string>;

/** The splash screen while the client loads and connects. */
export class PokerLauncher extends ActionMixin(CompositeComponent) {
  get interaction(): InteractionNode | undefined {
    return this.element('interaction', InteractionNode);
  }

  override configurate(): void {
    super.configurate();
    Hotkeys.status.addEvent(KeyboardCall.HOTKEY, this.eventListenerHotkey, this);
  }

  override destructor(): void {
    Hotkeys.status.removeEvent(KeyboardCall.HOTKEY, this.eventListenerHotkey, this);
    super.destructor();
  }

  setState(state: PokerLauncherState): void {
    this.params['state'] = state;
  }

  setProgress(loaded: number, total: number): void {
    Object.assign(this.params, { total, loaded });
  }

  /**
   * 'FAILED' gives '{locale|STR_INIT_FAILED}'; a state without an entry gives an empty string.
   */
  getStatusInfo(state: string): string {
    return STATUS[state] ? `{locale|${STATUS[state]}}` : '';
  }

  /**
   * 'logo' with locale 'de' becomes 'logoDE' if the theme has that source, and stays 'logo'
   * otherwise.
   */
  getLogoSkin(skin: string, locale: string): string {
    const localized = skin + locale.toUpperCase();
    return SkinsManager.hasSource(this.theme, localized) ? localized : skin;
  }

  /**
   * The code is tested first, so INPUT_SERVER_URL opens its dialog even if the message contains a
   * link. Other messages with a link get an error dialog, and the rest a simple message.
   */
  failToConnect({ code = '', message = '', title }: SessionResult): void {
    const { interaction } = this;
    if (code === 'INPUT_SERVER_URL') interaction?.showDialog(DIALOG_CUSTOM_LOGIN_URL);
    else if (message.includes('href=')) {
      interaction?.showDialog({
        ...PokerInteraction.error(PokerInteraction.QUESTION_ERROR_LOGIN, message, title),
      });
    } else interaction?.showSimpleMessage(code, MessageState.ERROR, message, TIME_LONG, ACTION_CLOSE);
  }

  async hide(): Promise<void> {
    // Removed before the fade, so that the hotkey can't open a dialog on a screen that is going
    // away.
    Hotkeys.status.removeEvent(KeyboardCall.HOTKEY, this.eventListenerHotkey, this);
    await Await.stop();
    await gsap.to(this, { alpha: 0, duration: 0.24, ease: 'sine.inOut' });
    this.parent?.removeChild(this);
    this.destructor();
  }

  /**
   * Returns 'internal' for actions that end here. RETRY closes the dialogs but still returns
   * 'global', as unknown actions do.
   */
  override async processActionData({ action, state, message }: ActionData): Promise<ActionResult> {
    const { interaction } = this;
    if (action === SimpleCall.MESSAGE) {
      interaction?.showSimpleMessage(MESSAGE_ANY, String(state), String(message), TIME_SHORT, ACTION_CLOSE);
      return 'internal';
    }
    if (action === SimpleCall.DEBUG) {
      interaction?.showDialog(DIALOG_DEBUG);
      return 'internal';
    }
    if (action === SimpleCall.RETRY) interaction?.hideDialogs();
    return 'global';
  }

  private eventListenerHotkey(_type: string, _target: unknown, { action }: HotkeyData): void {
    if (
      action !== HotkeyPokerAction.DEBUG_OPEN_CONSOLE ||
      this.params['state'] === PokerLauncherState.LOADING
    )
      return;
    // Works as a toggle: the dialog opens only if hideDialog had none to close.
    if (!this.interaction?.hideDialog(DIALOG_COMMAND)) this.interaction?.showDialog(DIALOG_COMMAND);
  }
}
