import { Delay } from '../core/time/Delay';
import type { INode } from '../core/xml/INode';
import { XPath } from '../core/xml/XPath';
import { Background } from '../framework/components/Background';
import { Network } from '../net/connection/Network';
import { NetworkCall } from '../net/connection/NetworkCall';
import { PokerInteraction } from '../net/dialogs/PokerInteraction';
import { ClanRole } from '../net/vocabulary/players/ClanRole';
import { DialogState } from '../net/vocabulary/views/DialogState';
import { MessageState } from '../net/vocabulary/views/MessageState';
import { TIME_LONG } from '../net/vocabulary/views/toastTimes';
import { NetworkServices } from '../services/NetworkServices';
import { ClanNetwork } from '../sessions/clan/ClanNetwork';
import { asTyped, manages, rawText } from '../sessions/clan/records';
import { refusalText } from '../sessions/refusalText';
import { MobileScreens } from '../shell/pages/MobileScreens';
import type { DialogAction } from '../shell/pages/ShellView';
import { WaitingType } from '../shell/pages/WaitingType';
import { ClansAreaScreen, type Handlers } from './ClansAreaScreen';
import { fillLabels, logoSkin } from './parts';

/** In milliseconds. A screen that opens again within this time doesn't request the clan's data. */
const REFRESH_PAUSE = 4000;
const TOLD_ERRORS = ['064', '065'];
const DELETE = 'DELETE';

/**
 * Base class for the screens of one clan. It uses the clan's connection from start to stop. If the connection
 * ends, it returns to the list of clans: then the clan was deleted, or the player is no longer a member.
 */
export abstract class ClanScreen extends ClansAreaScreen {
  /** Time of the last stop. 0 if the screen has kept no data. */
  stopTime = 0;
  protected _network: ClanNetwork | undefined;
  protected readonly _answers: Handlers<INode> = { Error: item => this.responseError(item) };
  private _clanId = '';

  /** Connects the screen's views to the clan's data. The views stay connected until the screen stops. */
  protected abstract connect(network: ClanNetwork): void;

  get clanId(): string {
    return this._clanId;
  }

  set clanId(value: string | number) {
    if (String(value) === this._clanId) return;
    this._clanId = String(value);
    this.stopTime = 0;
  }

  override start(): void {
    super.start();
    const network = (this._network = NetworkServices.networks.openClan(this._clanId));
    if (!network) return this.initializeFailed('no connection');
    this.listenTo(network);
    this._whileStarted.on(network, {
      [NetworkCall.OPEN]: this.onOpen,
      [NetworkCall.CLOSE]: this.leave,
    });
    network.addQueueHandler(this);
    this.setDataRoot(network.dataRoot);
    this.connect(network);
    this.refresh();
    if (this.stoppedLongerThan(REFRESH_PAUSE)) network.updateInfo();
    if (network.opened || network.closed) this.complete();
  }

  /** The connection may have ended during the slide to this screen, or while another screen was open. */
  override resume(): void {
    super.resume();
    if (!this._network?.closed) return;
    const wait = Delay.wait(0, this.leave, this);
    this._whileStarted.add(() => wait.destructor());
  }

  override stop(clean = false): void {
    super.stop(clean);
    this.stopTime = clean ? 0 : performance.now();
    this._network?.removeQueueHandler(this);
    this._network = undefined;
    if (!this._owner.hasScreen(MobileScreens.CLAN_LOBBY)) NetworkServices.networks.stopClan(this._clanId);
  }

  protected get manages(): boolean {
    return manages(this._network?.role);
  }

  protected stoppedLongerThan(milliseconds: number): boolean {
    return !this.stopTime || performance.now() - this.stopTime > milliseconds;
  }

  /** Opens another screen of this clan. */
  protected open(screen: MobileScreens): void {
    this._owner.add(screen, { clanId: this._clanId });
  }

  protected onOpen(): void {
    this.complete();
  }

  protected refresh(): void {
    if (this._network) this.drawClan(this._network);
  }

  /**
   * Shows the clan's details and the controls for the player's role. Called at the start and after every
   * answer.
   */
  protected drawClan({ details }: ClanNetwork): void {
    const logo = this.element('clanLogo', Background);
    if (logo) logo.skin = logoSkin(this._theme, XPath.string(details, '@logoId'));
    fillLabels(this, {
      clanName: asTyped(rawText(details, '@name')),
      clanIdLabel: asTyped(XPath.string(details, '@id') || this._clanId),
    });
  }

  protected override eventListenerNetData(type: string, network: Network, item: INode): void {
    if (this._network?.closed && XPath.nodeName(item) === 'ConnectionReplaced') this.leave();
    super.eventListenerNetData(type, network, item);
    if (!this._network || type !== NetworkCall.SYNCH_DATA) return;
    this.refresh();
    network.processQueue();
  }

  /**
   * Shows errors if the player waits for an answer. Otherwise, for example, a failed transfer would look
   * successful.
   */
  protected responseError(item: INode): void {
    const { held } = this._opening;
    const error = this.takeError(item);
    if (held || TOLD_ERRORS.includes(error.code))
      this.toast(error.code, MessageState.ERROR, refusalText(error, held), TIME_LONG);
  }

  /** Asks for confirmation. A director then deletes the clan, and any other member leaves it. */
  protected askToQuit(): void {
    const deletes = this._network?.role === ClanRole.DIRECTOR;
    const what = deletes ? DELETE : 'LEAVE';
    this.interaction?.showDialog(
      PokerInteraction.message(
        `${PokerInteraction.QUESTION_DELETE_CLAN}|${what}`,
        deletes ? '{locale|STR_CLANS_QUIT_QUESTION_DELETE}' : '{locale|STR_CLANS_QUIT_QUESTION}',
        `{locale|STR_CLANS_QUIT_TITLE_${what}}`,
        DialogState.WARNING,
        [
          {
            labelFormat: `{locale|STR_CLANS_QUIT_${what}}`,
            action: PokerInteraction.ACTION_OK,
            positive: true,
          },
          { labelFormat: '{locale|STR_CANCEL}', action: PokerInteraction.ACTION_CLOSE },
        ],
      ),
      this.id,
    );
  }

  protected override eventDialogMessage(answer: DialogAction): void {
    const [question, what] = String(answer['question']).split('|');
    if (question === PokerInteraction.QUESTION_DELETE_CLAN && answer.action === PokerInteraction.ACTION_OK) {
      this.interaction?.hideDialog(PokerInteraction.DIALOG_EDIT_CLAN);
      // The player's role may have changed since the question, so use the action in the question.
      if (what === DELETE) this._network?.requestDeleteClan();
      else this._network?.requestLeaveClan();
    }
    super.eventDialogMessage(answer);
  }

  private leave(): void {
    const reason = this._network?.closeReason;
    // The next screen will notice the closed connection.
    if (this._owner.switching) return this.complete();
    this._owner.setWaiting(WaitingType.WAITING_TYPE_ALL, false, true, `Clan closed '${this.id}'`);
    this.interaction?.hideDialog(PokerInteraction.DIALOG_MESSAGE, this.id);
    this._owner.backTo(MobileScreens.CLANS_LIST);
    if (reason) this.toast('clanClosed', MessageState.WARNING, reason, TIME_LONG);
  }
}
