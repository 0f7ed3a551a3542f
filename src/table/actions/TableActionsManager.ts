/*
 * Keeps the shared elements of a table in step with its session. `renew` links the manager to the
 * session of `owner`, draws the game settings and menu buttons and subscribes to action changes;
 * later, `eventListenerActionsChanged` redraws the part that an event names. Elements are found by
 * id and tested for an interface before its properties are set. Visibility is passed under
 * separate keys: 'table' for replay or play, 'player' for `playerActionsActive`, 'state' for the
 * element's own state. `setWaitingList` and `setWaitingPlayer` only store data, which
 * `setWaitingListButtons` draws.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { PokerConfigs } from '../../core/settings/PokerConfigs';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Permissions } from '../../data/Permissions';
import type { ActionData } from '../../display/objects/ActionSupport';
import { TableTags } from '../../net/vocabulary/tables/TableTags';
import { PokerActions as A } from '../../net/vocabulary/views/PokerActions';
import { HistoryNetwork } from '../../sessions/table/history/HistoryNetwork';
import type { ITableSession } from '../../sessions/table/ITableSession';
import { ActionsConstants as C } from '../../sessions/table/state/ActionsConstants';
import { required, type Change } from '../../sessions/table/state/records';
import type { IActionsManager, WaitingList as WaitingListRecord } from '../contracts/IActionsManager';
import { hideBy, showBy, type ActionsOwner, type OfferedAction } from './ActionsOwner';
import { drawReplayControls } from './drawReplayControls';
import { WaitingList } from './WaitingList';

/** Value of `hint` and `icon` that keeps the current one. */
const UNCHANGED = 'empty';
/** Actions for players without a seat. */
const OBSERVER_ACTIONS = ['JoinGame', 'Register', 'Unregister', 'LGWL', 'JWL', 'LWL', 'LAWL'];
/**
 * Two alternative places for the number of waiting players. `drawWaitingCount` tries the link
 * first and uses the button only if there is no link.
 */
const WAITING_LINK = 'waitListLink';
const WAITING_BUTTON = 'buttonWaitingList';

/**
 * Controls the elements that all tables have: options, menu buttons, replay controls and buttons to join.
 * Each element is optional. Subclasses call `renew` at the end of their constructor.
 */
export abstract class TableActionsManager implements IActionsManager {
  /**
   * Neither `renew` nor `destructor` empties this list; its content changes only through
   * `setWaitingList` and `setWaitingPlayer`.
   */
  readonly waitingList = new WaitingList();
  /** Actions of the visible buttons, in their order. */
  protected _activeActions: string[] = [];
  protected _walletMode = '';
  protected _walletDisplay = '';
  private readonly _states = new Subscriptions(this);

  /**
   * Leaves the call of `renew` to subclasses, because their fields are not initialised until this
   * constructor returns. The session is read from `owner` at each use, but the subscription stays
   * with the old session until `renew` runs again.
   */
  constructor(protected readonly owner: ActionsOwner) {}

  /** Without actions, hides the buttons. */
  abstract setButtons(actions?: OfferedAction[]): void;

  /**
   * Goes further than `clear`: it also forgets the active actions, so `canGameAction` is false for
   * every name afterwards.
   */
  destructor(): void {
    this.clear();
    this._activeActions = [];
  }

  /**
   * Both values are stored before the hook runs, so an override of `invalidateComplexLabel`
   * already sees the new ones. Leaving out `display` resets it to an empty string.
   */
  setMode(mode: string, display = ''): void {
    if (mode === this._walletMode && display === this._walletDisplay) return;
    this._walletMode = mode;
    this._walletDisplay = display;
    this.invalidateComplexLabel();
  }

  /**
   * Hook for subclasses whose labels depend on the wallet mode. Does nothing here.
   */
  invalidateComplexLabel(): void {}

  clear(): void {
    this._states.clear();
  }

  /** Connects to the current session of the owner. */
  renew(): void {
    // Drops the earlier subscription first, so that repeated calls don't leave several listeners.
    // This happens even without a session, where the method then stops.
    this.clear();
    if (!this.owner.net) return;
    const { actionsStates: states, details } = this.net;
    this.swapToHistory(details.isHistory);
    this._states.on(states, { [SimpleCall.ACTION]: this.eventListenerActionsChanged });
    for (const id of states.getGameSettings()) this.drawGameSetting(id);
    for (const id of states.getMenuButtons()) this.drawMenuButton(id);
    Interfaces.cast(this.getButton('gameSettings'), 'IGameSettings')?.setActionsStates(states);
    this.refreshDealMakingState();
  }

  canGameAction(action: string): boolean {
    return this._activeActions.includes(action);
  }

  /**
   * Shows one set of elements and hides the other. Elements in neither set are left alone, and
   * without a configuration only the built-in names count.
   */
  swapToHistory(isHistory: boolean): void {
    const listed = (key: string) => this.owner.config?.array(key) ?? [];
    const inGame = AppInfo.mobile ? C.SWAP_TO_GAME_MOBILE : ['bgGameSettings', 'scoresGrid'];
    for (const name of [...listed(PokerConfigs.TABLE_IN_HISTORY_ELEMENTS), ...C.SWAP_TO_HISTORY])
      showBy(this.getButton(name), 'table', isHistory);
    for (const name of [...listed(PokerConfigs.TABLE_IN_GAME_ELEMENTS), ...inGame])
      showBy(this.getButton(name), 'table', !isHistory);
  }

  // ---------------------------------------------------------------- joining and waiting lists

  setWaitingList(list: WaitingListRecord): void {
    this.waitingList.replace(list);
  }

  setWaitingPlayer(change: Change<'getNewWaitingPlayer'>): void {
    this.waitingList.apply(change);
  }

  /** `thisTableActionsEnabled` is false while a request for this table's waiting list is pending. */
  setWaitingListButtons(
    isAnySeatAvailable: boolean,
    buyChipsOpened: boolean,
    thisTableActionsEnabled = true,
  ): void {
    // Tournaments, and tables whose details have not been loaded, keep their buttons untouched.
    const { details, status, trySitInWhenTableOpened } = this.net;
    if (!details.tableDetails || details.isTournament) return;
    if (status.mySeat > -1 || details.isHistory) {
      // `setButtons` without actions hides all buttons, so it is called only if one for observers
      // is visible. Otherwise, each update of the list would take away the buttons of a seated
      // player, such as Fold.
      if (OBSERVER_ACTIONS.some(action => this.canGameAction(action))) this.setButtons();
      for (const name of [WAITING_LINK, WAITING_BUTTON]) hideBy(this.getButton(name), 'state');
      return;
    }
    // The last free seat may have been taken since the button was drawn.
    if (!isAnySeatAvailable && this.canGameAction('JoinGame')) this.setButtons();

    // With the group view, joining a table that is not private depends on the player's entries in
    // the group and not on free seats. The table's own list is offered only without the group view
    // and when there is no room.
    const groups = ClientPermissions.checkPermission(Permissions.ORVANE_FEATURES_CLIENT_TABLE_GROUP_VIEW);
    const lists = ClientPermissions.checkPermission(Permissions.ORVANE_FEATURES_CLIENT_WAITING_LIST);
    const hasRoom = isAnySeatAvailable || !!details.boostPoker;
    const waitsInGroup = details.groupMyWaitingListEntries > 0;
    const mayJoin = groups && !details.hasTag(TableTags.PRIVATE) ? !waitsInGroup : hasRoom;
    const tableList = lists && !groups && !hasRoom;
    // Hide the count, because it is not updated while a seat is free.
    if (!tableList) hideBy(this.getButton(WAITING_LINK), 'state');
    const waitingInfo = tableList ? this.drawWaitingCount() : '';
    // `myPlace` counts only while the table's list is in use, so a stored position has no effect
    // as soon as a seat is free.
    const waitsHere = tableList && this.waitingList.myPlace > 0;
    const enabled = thisTableActionsEnabled;

    // Example: with lists permitted, no group view, no room and no group entries, a player at
    // position 0 is offered JWL, and at position 3 LWL. If `groupMyWaitingListEntries` is above 0,
    // position 3 gives LAWL instead, one button in place of two.
    const offered: OfferedAction[] = [];
    if (mayJoin && !trySitInWhenTableOpened && !buyChipsOpened) offered.push({ name: 'JoinGame' });
    if (tableList && !waitsHere && !details.groupWaitingListEntries)
      offered.push({ name: 'JWL', waitingInfo, enabled });
    if (waitsHere) offered.push(waitsInGroup ? { name: 'LAWL' } : { name: 'LWL', enabled });
    else if (lists && waitsInGroup) offered.push({ name: 'LGWL' });
    // An empty offer leaves the current buttons as they are.
    if (offered.length) this.setButtons(offered);
  }

  /**
   * Returns an empty string if nobody waits. For 5 players with the user in position 2, the short
   * form is `{locale|STR_WAITING_COUNT_OF|2|5}`; without a position it is
   * `{locale|STR_WAITING_COUNT}: 5`. The long form is a link, with the position on a second line.
   */
  getWaitingInfo(total = 0, myPlace = 0, short = false): string {
    if (!total && !myPlace) return '';
    if (short) {
      return myPlace > 0
        ? `{locale|STR_WAITING_COUNT_OF|${myPlace}|${total}}`
        : `{locale|STR_WAITING_COUNT}: ${total}`;
    }
    const link = `<a href='event:'>{locale|STR_CTRL_GAMECONTROL_PLAYERS_IN_WAITING_LIST} ${total}</a>`;
    return myPlace > 0 ? `${link}\n{locale|STR_CTRL_GAMECONTROL_YOUR_POSITION} ${myPlace}` : link;
  }

  /** Shows what the table waits for. Doesn't replace the text `ignoreIfTextEquals`. */
  setWaitingTableInfo(labelFormat = '', ignoreIfTextEquals?: string): void {
    // Called without arguments, this empties the line.
    const line = Interfaces.cast(this.getButton('shiftTableInfo'), 'IComplexLabel');
    if (line && line.labelFormat !== ignoreIfTextEquals) line.labelFormat = labelFormat;
  }

  // ---------------------------------------------------------------- options and buttons

  /** `state`: -1 hidden, 0 off, 1 on, 2 on and flashing. */
  setGameSettingElement(id: string, state: number, labelFormat = '', labelParams?: readonly unknown[]): void {
    // Each property is set only if the element supports it, and an empty format or missing
    // parameters keep the current ones. State 2 gives selected and flashing, 0 gives neither but
    // stays visible, and -1 hides the element.
    const element = this.getButton(id);
    if (Interfaces.check(element, 'IComplexLabel')) {
      if (labelFormat) element.labelFormat = labelFormat;
      if (labelParams) element.labelParams = labelParams;
    }
    if (Interfaces.check(element, 'ISelectable')) element.selected = state > 0;
    if (Interfaces.check(element, 'IFlashElement')) element.flash = state === 2;
    showBy(element, 'player', this.net.actionsStates.playerActionsActive);
    showBy(element, 'state', state > -1);
  }

  /** `state`: -1 hidden, 0 disabled, 1 enabled. */
  setTableActionButton(
    id: string,
    state: number,
    labelFormat = '',
    action = '',
    clampAction = '',
    hint = UNCHANGED,
    icon = UNCHANGED,
    selected = false,
  ): void {
    const element = this.getButton(id);
    const button = Interfaces.cast(element, 'IButton');
    // Anything that is not a button is left entirely alone, including its visibility.
    if (!button) return;
    button.enabled = state > 0;
    // An element with both kinds of label gets only `dataLabel`.
    if (labelFormat) {
      if (Interfaces.check(element, 'IDataLabel')) element.dataLabel = labelFormat;
      else if (Interfaces.check(element, 'IComplexLabel')) element.labelFormat = labelFormat;
    }
    if (action) button.action = action;
    // Unlike `action`, an omitted `clampAction` is written as an empty string, so an earlier value
    // doesn't survive. `selected` is likewise reset to false.
    if (Interfaces.check(element, 'IClampElement')) Object.assign(element, { clampAction });
    // The marker is needed because an empty string is a real value here: it removes the icon or
    // the hint.
    if (icon !== UNCHANGED && Interfaces.check(element, 'IIconElement')) element.icon = icon;
    if (hint !== UNCHANGED && Interfaces.check(element, 'IHinted')) element.hint = hint;
    if (Interfaces.check(element, 'ISelectable')) element.selected = selected;
    showBy(element, 'state', state > -1);
  }

  eventListenerActionsChanged(_type: string, _target: unknown, { action }: ActionData): void {
    // `action` has the form "kind|id". Kinds that concern the whole table come without an id,
    // which is then an empty string.
    const [kind, id = ''] = action.split('|');
    const { net } = this;
    switch (kind) {
      case A.AS_HISTORY_STATES: {
        const bar = Interfaces.cast(this.getButton(C.HISTORY_STATES_BAR), 'IDataSelector');
        // Only a replay has states to select from; null clears the bar while there are none.
        if (bar && net instanceof HistoryNetwork) bar.dataProvider = net.states ?? null;
        break;
      }
      case A.AS_HISTORY_ELEMENTS:
        return this.drawHistoryElements();
      case A.AS_GAME_SETTINGS:
        return this.drawGameSetting(id);
      case A.AS_MENU_BUTTONS:
        return this.drawMenuButton(id);
      case A.AS_PLAYER_ACTIONS_STATE:
        // Only the visibility under 'player' changes, so labels and selection need no redraw.
        for (const setting of net.actionsStates.getGameSettings())
          showBy(this.getButton(setting), 'player', net.actionsStates.playerActionsActive);
        break;
      case A.AS_DEALMAKING_STATES:
        net.details.callEvent(SimpleCall.CHANGE);
        this.refreshDealMakingState();
    }
  }

  refreshDealMakingState(): void {
    const { details, actionsStates } = this.net;
    // Seats with id -1 don't count. Seat ids 3, -1 and 7 with one ready player give the label
    // parameters [1, 2]. The empty format passed below keeps the label's text.
    const engaged = details.seats?.filter(seat => seat.id !== -1).length ?? 0;
    const state = actionsStates.getGameSetting(C.GS_DEAL_MAKING);
    this.setGameSettingElement(C.GS_DEAL_MAKING, state, '', [details.dealMakingReadyPlayers, engaged]);
  }

  drawHistoryElements(): void {
    // Does nothing in a live session, so the event may arrive at any table.
    if (this.net instanceof HistoryNetwork) drawReplayControls(this.owner.elements, this.net);
  }

  drawGameSetting(id: string): void {
    const states = this.net.actionsStates;
    this.setGameSettingElement(id, states.getGameSetting(id), states.getLabelFormat(id));
  }

  /**
   * Updates a menu button. If several ids "element#action" use the same element, the first available one is
   * shown.
   */
  drawMenuButton(given: string): void {
    const states = this.net.actionsStates;
    // Suppose "menu#a" has state -1 and "menu#b" has state 1. An update of "menu#a" then finds
    // "menu#b", and the element "menu" gets its state, label and action "b". If no id is
    // available, the given one is used and its -1 hides the element. An id without "#" passes no
    // action, so the button keeps its own.
    const [name = given] = given.split('#');
    const isOffered = (other: string) => other.startsWith(name) && states.getMenuButton(other) > -1;
    const id = (name !== given && states.getMenuButtons().find(isOffered)) || given;
    this.setTableActionButton(name, states.getMenuButton(id), states.getLabelFormat(id), id.split('#')[1]);
  }

  getButton(id: string): unknown {
    return this.owner.elements.get(id);
  }

  protected get net(): ITableSession {
    // `renew` tests `owner.net` itself, because a missing session is normal there; the methods
    // that use this getter need one.
    return required(this.owner.net, 'table network');
  }

  /**
   * Shows the number of waiting players. Returns the text for the join button if there is no other element
   * for it.
   */
  private drawWaitingCount(): string {
    // The link is shown even when its text is empty, whereas the button disappears if nobody
    // waits. An empty result means that one of the two has taken the count.
    const { myPlace, entries } = this.waitingList;
    const link = Interfaces.cast(this.getButton(WAITING_LINK), 'IComplexLabel');
    const button = Interfaces.cast(this.getButton(WAITING_BUTTON), 'IComplexLabel');
    if (link) {
      link.labelFormat = this.getWaitingInfo(entries.length, myPlace);
      showBy(link, 'state', true);
    } else if (button) {
      button.labelParams = [myPlace, entries.length];
      showBy(button, 'state', entries.length > 0 || myPlace > 0);
    } else return this.getWaitingInfo(entries.length, myPlace, true);
    return '';
  }
}

// TypeScript interfaces don't exist at run time, so the names have to be recorded for lookups by
// name.
Interfaces.mark(TableActionsManager, 'IComplexLabelContainer', 'ICurrencyComponent', 'IDestructor');
