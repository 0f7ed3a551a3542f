import { List } from '../../controls/lists/List';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { DataService } from '../../data/DataService';
import type { ActionData } from '../../display/objects/ActionSupport';
import { DataKeyLobby } from '../../net/vocabulary/keys/DataKeyLobby';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { SystemSubScreens } from '../../net/vocabulary/views/SystemSubScreens';
import type { ContestRow } from '../../sessions/lobby/promotions/contestRow';
import { ContestsSubScreen } from './ContestsSubScreen';

/** List of the available contests. The details of one open when the lobby has received them. */
export class SubScreenContests extends ContestsSubScreen {
  /**
   * True if the player has selected a contest. Details may also arrive for a page that the player has just
   * left.
   */
  private _opening = false;
  /**
   * The lobby creates a new list for each refresh. This one stays the same, so that the view keeps its scroll
   * position.
   */
  private readonly _rows = new ArrayCollection<ContestRow>();

  protected override prepareForShow(): void {
    super.prepareForShow();
    this._opening = false;
    this.draw();
    const wanted = (this._screenData as { contestId?: string } | undefined)?.contestId;
    const rows = this._rows.toArray();
    const index = (this.list.selectedIndex = rows.findIndex(({ id }) => id === wanted));
    if (rows[index]) this.open(rows[index].id, rows[index].isLottery);
  }

  protected override updateData(path: string, value: unknown): void {
    if (!path.endsWith(`.${DataKeyLobby.CONTEST_DETAILS}`)) super.updateData(path, value);
    else if (value && this._opening) this._owner?.show(SystemSubScreens.CONTEST_INFO, true);
  }

  protected override eventListenerAction(type: string, element: unknown, data: ActionData): void {
    super.eventListenerAction(type, element, data);
    const id = String(data['contestId']);
    if (data.action === PokerActions.OPEN_CONTEST) this.open(id, !!data['isLottery']);
    if (data.action === PokerActions.CONTEST_REGISTER && this.canAsk()) this._lobby.registerInContest(id);
  }

  protected override draw(): void {
    this._rows.source = this._lobby.contestsProvider?.toArray() ?? [];
    this.list.dataProvider = this._rows;
    this.setVisible(!!this._rows.length, 'contestsList');
    this.setVisible(!this._rows.length, 'labelEmpty');
    this._owner?.fixInteractivity();
  }

  private get list(): List {
    return this.element('contestsList', List);
  }

  /**
   * Requests the details of a contest. Clears the old ones first, so that an equal answer also counts as a
   * change.
   */
  private open(id: string, isLottery: boolean): void {
    if (!this.canAsk()) return;
    this._opening = true;
    const lobby = this._lobby;
    DataService.clearData(`${lobby.dataRoot}.${DataKeyLobby.CONTEST_DETAILS}`);
    lobby.getContestDetails(id, isLottery).catch(reason => this.tellRefusal(reason));
  }
}
