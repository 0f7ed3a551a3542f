/*
 * Shows the player's clans and lets the player open, find, join or create one. Requests leave
 * through one `ClanRequests` object, which is bound to the lobby network from start to stop.
 * Answers come back by name through `_answers`, user actions go through `_actions`, and dialog
 * results go through the dialog map. The rows are read from the lobby's service data, so the
 * `MyClans` answer serves as the signal to draw again. A timer repeats the request while the
 * screen is started.
 */
import { List } from '../../controls/lists/List';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import type { ActionData } from '../../display/objects/ActionSupport';
import { BuilderQVComponent } from '../../framework/components/BuilderQVComponent';
import { showElements } from '../../framework/components/showElements';
import { PokerInteraction } from '../../net/dialogs/PokerInteraction';
import { ProtocolData } from '../../net/vocabulary/protocol/ProtocolData';
import { MessageState } from '../../net/vocabulary/views/MessageState';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { NetworkServices } from '../../services/NetworkServices';
import { ClanRequests } from '../../sessions/clan/ClanRequests';
import { rawText } from '../../sessions/clan/records';
import { refusalText } from '../../sessions/refusalText';
import { MobileScreens } from '../../shell/pages/MobileScreens';
import type { DialogAction, DialogActionsMap } from '../../shell/pages/ShellView';
import { WaitingType } from '../../shell/pages/WaitingType';
import { ClansAreaScreen, type Handlers } from '../ClansAreaScreen';
import type { ClanRecord } from './DialogEditClan';

const { DIALOG_FIND, DIALOG_EDIT_CLAN, ADD_CLAN, JOIN_CLAN } = PokerInteraction;
const UPDATE_INTERVAL = 30_000;
const DENIED = '030';
/**
 * Errors with these codes raise a toast. Other codes still pass through `takeError` and can
 * complete the screen, but they show no toast here.
 */
const TOLD_ERRORS = [DENIED, '061', '062', '063', '064'];

/**
 * List of the player's clans. The player can also find or create a clan here. It uses the connection of the
 * main lobby.
 */
export class ClansListScreen extends ClansAreaScreen {
  private readonly _requests = new ClanRequests();
  private readonly _clans = new ArrayCollection();
  /** Refreshes the list, because the server doesn't tell when a clan accepts the player. */
  private readonly _timer = new UpdateTimer(UPDATE_INTERVAL, 0, () => this._requests.getMyClans());

  protected readonly _answers: Handlers<INode> = {
    LobbyInfo: () => this._requests.getMyClans(),
    MyClans: () => this.drawClans(),
    ClanFound: answer => this.showFound(XPath.node(answer, 'Clan')),
    // Ends the lock that was taken when the create request was sent, and closes the dialog, which
    // stayed open until now. The list is requested again before the new clan opens, so that it can
    // include that clan when the player comes back.
    ClanCreated: answer => {
      this._opening.unlock();
      this.interaction?.hideDialog(DIALOG_EDIT_CLAN);
      this._requests.getMyClans();
      this.openClan(XPath.string(answer, 'Clan/@id'));
    },
    ClanJoinRequestSent: () => {
      this.toast(
        PokerInteraction.MESSAGE_CLAN_REQUEST_SENT,
        MessageState.SUCCESS,
        '{locale|STR_CLANS_REQUEST_SENT}',
      );
      this._requests.getMyClans();
    },
    Error: item => {
      const error = this.takeError(item);
      const message = refusalText(error, error.code === DENIED);
      if (TOLD_ERRORS.includes(error.code)) this.toast(error.code, MessageState.WARNING, message);
      // If the server refused the list, no other answer will complete the screen.
      if (NetworkServices.networks.lobby?.active) this.complete();
    },
  };

  protected readonly _actions: Handlers<ActionData> = {
    [PokerActions.LOBBY_SELECT_CLAN_ENTITY]: () => {
      // Without a selected row the action does nothing.
      const clan = this.list?.selectedItem;
      if (clan) this.openClan(String(clan.id));
    },
    [PokerActions.LOBBY_CLANS_FIND_CLAN]: () =>
      this.interaction?.showDialog(
        PokerInteraction.find('{locale|STR_CLANS_FIND_TITLE}', '{locale|STR_CLANS_FIND_PLACEHOLDER}'),
      ),
    [PokerActions.LOBBY_CLANS_ADD_CLAN]: () => this.showClan({ action: ADD_CLAN }),
  };

  get id(): string {
    return MobileScreens.CLANS_LIST;
  }

  override start(): void {
    super.start();
    // The order matters from here on. The requests need their network and the screen must be
    // listening before `enter`, because the `LobbyInfo` answer is what triggers the first request
    // for clans.
    const lobby = NetworkServices.networks.openLobby();
    // If the site offers only clans, this is the first screen and has no back button.
    showElements(this, {
      buttonBack: this._owner.size > 1,
      buttonMenu: this._owner.size <= 1,
      listEmpty: false,
    });
    this.setDataRoot(lobby.dataRoot);
    this._requests.setNetwork(lobby);
    this.listenTo(lobby);
    // On a connection that is already open the list is requested at once. Otherwise the request
    // waits for `LobbyInfo`.
    if (lobby.opened) this._requests.getMyClans();
    else lobby.enter();
    this._timer.reset();
    // Wait only for the first connection. Later, the list fills when the connection is back.
    if (lobby.inited) this.complete();
  }

  override stop(clean = false): void {
    // The timer stops before the network is taken away, so no tick can send a request without one.
    // The list gets the empty provider, and `drawClans` binds the rows again after the next start.
    this._timer.stop();
    if (this.list) this.list.dataProvider = BuilderQVComponent.EMPTY_PROVIDER;
    this._requests.setNetwork(undefined);
    super.stop(clean);
  }

  override destructor(): void {
    if (this.destroyed) return;
    super.destructor();
    this._timer.destructor();
  }

  /** The list of clans completes the screen, not the settled stage. */
  protected override initializeComplete(): void {}

  protected override createActionsDialogsMap(): DialogActionsMap {
    return {
      ...super.createActionsDialogsMap(),
      [DIALOG_FIND]: ({ action, find }) => {
        // The text is trimmed before the search, and the dialog closes for OK and for other
        // actions alike. The result arrives later as `ClanFound`.
        if (action === PokerInteraction.ACTION_OK) this._requests.findClan(String(find).trim());
        this.interaction?.hideDialog(DIALOG_FIND);
      },
      [DIALOG_EDIT_CLAN]: this.eventDialogEditClan,
    };
  }

  private get list(): List | undefined {
    return this.element('clansList', List);
  }

  private drawClans(): void {
    // Missing service data counts as an empty list, which shows `listEmpty`. The array is copied,
    // so the collection doesn't share it with the service data.
    const clans: unknown[] = this.getServiceData(ProtocolData.MY_CLANS)?.clan ?? [];
    this._clans.source = [...clans];
    if (this.list) this.list.dataProvider = this._clans;
    showElements(this, { listEmpty: !clans.length });
    this.complete();
  }

  private openClan(clanId: string): void {
    this._owner.add(MobileScreens.CLAN_LOBBY, { clanId });
  }

  /**
   * A `myRole` attribute means that the player already belongs to the clan, so its lobby opens
   * directly. Otherwise the edit dialog opens in join mode with the clan's details.
   */
  private showFound(clan: INode | null): void {
    const clanId = XPath.string(clan, '@id');
    if (XPath.exists(clan, '@myRole')) return this.openClan(clanId);
    this.showClan({
      action: JOIN_CLAN,
      clanId,
      title: rawText(clan, '@name'),
      description: rawText(clan, 'Description'),
      logoId: XPath.string(clan, '@logoId'),
    });
  }

  /**
   * The id stands after the spread, so a record can't replace it.
   */
  private showClan(record: Partial<ClanRecord>): void {
    this.interaction?.showDialog({ ...record, id: DIALOG_EDIT_CLAN });
  }

  /**
   * Creating keeps the dialog open until `ClanCreated` arrives, so the typed text is still there
   * if the server refuses. An input error also leaves it open. Joining closes it at once, and the
   * outcome is reported by a toast.
   */
  private eventDialogEditClan(answer: DialogAction): void {
    const { action, name, description, logo, clanId } = answer;
    if (action === ADD_CLAN) {
      // The lock stops taps, but not the Enter key, which would create a second clan.
      if (this._opening.held) return;
      this._opening.lock(WaitingType.WAITING_TYPE_FOR_ANSWER, 'Create a clan');
      this._requests.createClan(String(name), String(description), String(logo));
    } else if (action === 'error') this.showInputError(answer);
    else if (action === JOIN_CLAN) {
      this.interaction?.hideDialog(DIALOG_EDIT_CLAN);
      this._requests.joinClan(String(clanId));
    }
  }
}
