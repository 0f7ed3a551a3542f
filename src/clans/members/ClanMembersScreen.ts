/*
 * Shows a clan's members or its join requests in one list, with a tooltip of actions for the
 * tapped row. A tap stores the row and opens the tooltip. A button in it closes the tooltip first,
 * then sends a network request or opens a dialog, whose answer comes back through the dialogs map.
 * The stored row also serves as the flag that the tooltip is open. A redraw looks the row up again
 * by its id, and closes the tooltip if the shown list no longer has it.
 */
import { List } from '../../controls/lists/List';
import { SimpleSwitcher } from '../../controls/selectors/SimpleSwitcher';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { XPath } from '../../core/xml/XPath';
import type { ActionData } from '../../display/objects/ActionSupport';
import { MouseCall } from '../../display/objects/MouseCall';
import { PopoutController } from '../../display/popout/PopoutController';
import { Resolution } from '../../display/stage/Resolution';
import { ControlsConfigurator } from '../../display/style/ControlsConfigurator';
import { Background } from '../../framework/components/Background';
import { Content } from '../../framework/components/Content';
import { showElements } from '../../framework/components/showElements';
import { PokerInteraction } from '../../net/dialogs/PokerInteraction';
import { Countries } from '../../net/vocabulary/players/Countries';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { ClanNetwork } from '../../sessions/clan/ClanNetwork';
import { asTyped, linesAsTyped, rawText, type MemberRow } from '../../sessions/clan/records';
import { MobileScreens } from '../../shell/pages/MobileScreens';
import type { DialogActionsMap } from '../../shell/pages/ShellView';
import { SeatConstants } from '../../table/contracts/SeatConstants';
import type { Handlers } from '../ClansAreaScreen';
import { ClanScreen } from '../ClanScreen';
import { createTabs, fillLabels } from '../parts';
import { SeatToolTip } from './SeatToolTip';
import { APPLICANT_ACTIONS, memberActions } from './tooltipActions';

const { DIALOG_PLAYER_NOTE, DIALOG_CLAN_ROLE, ACTION_OK, ACTION_DELETE } = PokerInteraction;
const TOOLTIP_WIDTH = 250;

/**
 * The raw text goes through linesAsTyped() because the tooltip uses the result as a label
 * template. An empty result hides the tooltip's note.
 */
const noteOf = ({ _source }: MemberRow) => linesAsTyped(rawText(_source, 'PlayerNotes'));

/**
 * Members of a clan, and players who ask to join it. A tap on one shows the actions for the viewer's role.
 */
export class ClanMembersScreen extends ClanScreen {
  /**
   * Index 0 shows the members, index 1 the requests.
   */
  private _tabs: SimpleSwitcher | undefined;
  private _popout: PopoutController | undefined;
  private readonly _toolTip = Object.assign(new SeatToolTip(), {
    name: 'memberToolTip',
    skin: 'toolTip',
    style: 'tooltip',
    size: TOOLTIP_WIDTH,
  });
  /** The row of the open tooltip. A refresh may move the rows. */
  private _row: MemberRow | undefined;

  protected readonly _actions: Handlers<ActionData> = {
    [PokerActions.LOBBY_SELECT_CLAN_MEMBER]: () => this.showPlayerToolTip(),
    [PokerActions.LOBBY_CLAN_ACCEPT_ALL]: () => {
      // Runs over a reversed copy, so requests that leave the collection meanwhile can't disturb
      // the loop. Requests A, B, C are approved as C, B, A.
      for (const { id } of this._network?.joinRequests.toArray().toReversed() ?? [])
        this._network?.requestApproveRequest(id);
    },
    [PokerActions.LOBBY_CLANS_FIND_MEMBER]: () => {},
  };

  /**
   * Keyed by the action of the tooltip's button. The handlers get the row that was stored when the
   * tooltip opened, not the list's current selection.
   */
  private readonly _toolTipActions: Handlers<MemberRow> = {
    [SeatConstants.ACTION_MEMBER_LEAVE]: () => this._network?.requestLeaveClan(),
    [SeatConstants.ACTION_MEMBER_KICK]: ({ id }) => this._network?.requestExcludeMember(id),
    [SeatConstants.ACTION_MEMBER_ADD]: ({ id }) => this._network?.requestApproveRequest(id),
    [SeatConstants.ACTION_MEMBER_REMOVE]: ({ id }) => this._network?.requestDeclineRequest(id),
    [SeatConstants.ACTION_MEMBER_SET_ROLE]: ({ nickname = '', id, role = '' }) =>
      this.interaction?.showDialog(PokerInteraction.clanRole(nickname, id, role)),
    [SeatConstants.ACTION_PLAYER_NOTE]: row => {
      const mark = XPath.string(row._source, 'PlayerNotes/@mark');
      this.interaction?.showDialog(
        PokerInteraction.playerNote(asTyped(row.nickname), row.uuid, noteOf(row), mark),
      );
    },
  };

  get id(): string {
    return MobileScreens.CLAN_MEMBERS;
  }

  override configurate(): void {
    super.configurate();
    this._tabs = createTabs(this, 'buttonMembers', 'buttonRequests');
    const style = ControlsConfigurator.link('SeatToolTip', 'tooltip', this._theme).popout('popout');
    this._popout = new PopoutController(this._toolTip, style);
  }

  /**
   * Only a clean stop goes back to the members. Otherwise the chosen tab is still there at the
   * next start.
   */
  override stop(clean = false): void {
    this.removePlayerToolTip();
    if (clean && this._tabs) this._tabs.selectedIndex = 0;
    super.stop(clean);
  }

  /**
   * The tooltip joins the display tree when it is first shown, so one that was never opened has no
   * parent here and must be destroyed explicitly.
   */
  override destructor(): void {
    if (this.destroyed) return;
    super.destructor();
    for (const part of [this._tabs, this._popout, this._toolTip]) part?.destructor();
  }

  protected connect(): void {
    this._whileStarted.on(this._tabs, {
      [SimpleCall.SELECT]: () => {
        // The open tooltip belongs to a row of the tab just left, so it closes before the list
        // gets other rows.
        this.removePlayerToolTip();
        this.refresh();
      },
    });
    this._whileStarted.on(this._toolTip, {
      [SimpleCall.ACTION]: this.eventListenerToolTipAction,
      [SimpleCall.CANCEL]: this.removePlayerToolTip,
    });
    this._whileStarted.on(this.element('tipsShield', Background), {
      [MouseCall.UP]: this.removePlayerToolTip,
    });
  }

  protected override drawClan(network: ClanNetwork): void {
    super.drawClan(network);
    const { _tabs: tabs, list, manages } = this;
    if (!tabs || !list) return;
    // Must come before showsRequests is read. A viewer who loses the manager's rights while on the
    // requests returns to the members, as the tab buttons are hidden for them.
    if (!manages) tabs.selectedIndex = 0;
    const waiting = network.joinRequests.length;
    list.dataProvider = this.showsRequests ? network.joinRequests : network.membersList;
    // Searches the provider assigned just above, so the order matters. If the row moved from index
    // 4 to 2, index 2 is selected. Without an open tooltip nothing is selected.
    list.selectedIndex = this._row ? ClanNetwork.searchItemIndex(list.dataProvider, 'id', this._row.id) : -1;
    if (list.selectedIndex < 0) this.removePlayerToolTip();
    fillLabels(this, { requestsBadge: waiting });
    // With 3 requests a manager sees the badge on both tabs, but the button to accept all just on
    // the requests' tab. With none, the badge is hidden and that tab shows the empty hint.
    showElements(this, {
      'buttonMembers|buttonRequests': manages,
      requestsBadge: manages && waiting > 0,
      'buttonAcceptAll|actionBar': this.showsRequests && waiting > 0,
      listEmpty: this.showsRequests && !waiting,
    });
  }

  /**
   * The tooltip was placed for the old width and height, so it closes instead of moving.
   */
  protected override eventListenerOrientation(): void {
    this.removePlayerToolTip();
    super.eventListenerOrientation();
  }

  protected override createActionsDialogsMap(): DialogActionsMap {
    return {
      ...super.createActionsDialogsMap(),
      // Deleting sends the uuid alone, while OK adds the icon and the text. Any other action just
      // closes the dialog.
      [DIALOG_PLAYER_NOTE]: ({ action, uuid, icon, note }) => {
        if (action === ACTION_DELETE) this._network?.requestSetPlayerNotes(String(uuid));
        if (action === ACTION_OK)
          this._network?.requestSetPlayerNotes(String(uuid), String(icon), String(note));
        this.interaction?.hideDialog(DIALOG_PLAYER_NOTE);
      },
      [DIALOG_CLAN_ROLE]: ({ action, memberId, role }) => {
        if (action === ACTION_OK) this._network?.requestAppointToRole(String(memberId), String(role));
        this.interaction?.hideDialog(DIALOG_CLAN_ROLE);
      },
    };
  }

  private get list(): List | undefined {
    return this.element('membersList', List);
  }

  private get showsRequests(): boolean {
    return this._tabs?.selectedIndex === 1;
  }

  /**
   * Opens the tooltip for the selected row, or closes it if one is open, so a second tap works as
   * a toggle.
   */
  private showPlayerToolTip(): void {
    if (this._row) return this.removePlayerToolTip();
    const { list, _network: network, _popout: popout, _toolTip: toolTip } = this;
    const container = this.element('tipsContainer', Content);
    const row: MemberRow | null = list?.selectedItem;
    // Nothing has changed up to here. The row is stored only once all parts exist, so a stored row
    // means that the tooltip is being shown.
    if (!list || !row || !network || !popout || !container) return;
    this._row = row;
    // memberActions() compares this uuid with the row's to recognise the viewer's own row.
    const viewer = { uuid: XPath.string(network.memberInfo, '@uuid'), role: network.role };
    const country = Countries.instance.getCountryNameByCode(XPath.string(row._source, 'Location/@countryId'));
    // The name, then the country on a second line. An empty country name leaves out the line break
    // too.
    const info = `{format|${asTyped(row.nickname)}|info}${country && `\n{format|{locale|${country}}|country}`}`;
    container.visible = true;
    container.addChild(toolTip);
    // Sets the texts and buttons and lays them out, so the tooltip has its final size before the
    // popout places it.
    toolTip.prepare(noteOf(row), info, this.showsRequests ? APPLICANT_ACTIONS : memberActions(viewer, row));
    popout.setRoot(container);
    popout.setArea({ x: 0, y: 0, width: this.width, height: this.height });
    popout.setAround(list.getSelectedCell());
    popout.show('top|left');
    Resolution.back.add(toolTip);
  }

  /**
   * Can be called at any time: without a stored row it does nothing. The row is cleared first, so
   * a nested call from one of the later steps returns at once.
   */
  private removePlayerToolTip(): void {
    if (!this._row) return;
    this._row = undefined;
    Resolution.back.remove(this._toolTip);
    if (this.list) this.list.selectedIndex = -1;
    showElements(this, { tipsContainer: false });
    this._popout?.hide(true);
    this._popout?.setAround(null);
  }

  private eventListenerToolTipAction(_type: string, _toolTip: unknown, { action }: ActionData): void {
    // Kept in a local variable, because closing the tooltip clears the field. Closing comes first,
    // so that a dialog opened by the action doesn't meet an open tooltip.
    const row = this._row;
    this.removePlayerToolTip();
    QVLog.info(`Clan tooltip action call « ${action} »`, this);
    if (row) this._toolTipActions[action]?.(row);
  }
}
