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

/** A screen that returns within this time finds the clan's data fresh enough. */
const REFRESH_PAUSE = 4000;
const TOLD_ERRORS = ['064', '065'];
const DELETE = 'DELETE';

/**
 * A screen of one clan. It works on the clan's connection from start to stop, and leads to the list of clans when that
 * has ended: the clan is deleted, or the player is no member any more.
 */
export abstract class ClanScreen extends ClansAreaScreen {
  /** When it last stopped; 0 when it has kept nothing. */
  stopTime = 0;
  protected _network: ClanNetwork | undefined;
  protected readonly _answers: Handlers<INode> = { Error: item => this.responseError(item) };
  private _clanId = '';

  /** Takes what the screen needs of the connection, until it stops. */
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

  /** The connection may have ended during the slide that led here, or under another screen. */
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

  /** Shows the clan's details and what the player's role allows. Runs at the start and after every answer. */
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

  /** What the player waits for, such as a transfer, would pass for done without a word. */
  protected responseError(item: INode): void {
    const { held } = this._opening;
    const error = this.takeError(item);
    if (held || TOLD_ERRORS.includes(error.code))
      this.toast(error.code, MessageState.ERROR, refusalText(error, held), TIME_LONG);
  }

  /** Asks before a director deletes the clan, or anybody else leaves it. */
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
      // The role may have changed since the question was asked.
      if (what === DELETE) this._network?.requestDeleteClan();
      else this._network?.requestLeaveClan();
    }
    super.eventDialogMessage(answer);
  }

  private leave(): void {
    const reason = this._network?.closeReason;
    // The screen that arrives will see to it.
    if (this._owner.switching) return this.complete();
    this._owner.setWaiting(WaitingType.WAITING_TYPE_ALL, false, true, `Clan closed '${this.id}'`);
    this.interaction?.hideDialog(PokerInteraction.DIALOG_MESSAGE, this.id);
    this._owner.backTo(MobileScreens.CLANS_LIST);
    if (reason) this.toast('clanClosed', MessageState.WARNING, reason, TIME_LONG);
  }
}
