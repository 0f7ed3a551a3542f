/*
 * Carries a table view from configuration over building and joining to its end, and lets it change
 * theme or session on the way. A build creates the elements, then the handler maps, then the
 * listeners, so nothing arrives before there is something to receive it. Session items pass
 * through the feed, and what the player does comes in through listeners on elements, seats, panels
 * and distributors. Listeners are kept in separate groups because session, seats and theme end at
 * different moments. A theme change destroys and rebuilds the elements under a paused session,
 * while a session change keeps them and refits the seats.
 */
import type { Container } from 'pixi.js';
import { ResourceManager } from '../../assets/packs/ResourceManager';
import { UrlNavigator } from '../../core/addresses/UrlNavigator';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import type { INode } from '../../core/xml/INode';
import { SimpleShape } from '../../display/objects/SimpleShape';
import type { BaseContainer } from '../../display/renderer/base';
import { Await } from '../../display/stage/Await';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import type { LayoutNode } from '../../framework/layout/LayoutNode';
import { NetworkCall } from '../../net/connection/NetworkCall';
import type { IExternal } from '../../net/dialogs/IExternal';
import { NetworkServices } from '../../services/NetworkServices';
import type { ITableSession } from '../../sessions/table/ITableSession';
import { ActionsConstants } from '../../sessions/table/state/ActionsConstants';
import type { TableLayout } from '../scene/TableLayout';
import type { TableSeatMobile } from '../seats/TableSeatMobile';
import { FadeState } from '../widgets/FadeState';
import { tableSkins } from './facilities';
import { funcShowTableClosedMessage } from './subjects/closing';
import { setDependents, updateComplexData, updateDependents } from './subjects/dependents';
import { showAnnonymMessage } from './subjects/joining';
import { listenToHost, listenToPanels, listenToSession } from './subjects/listeners';
import {
  showConnectionLost,
  showConnectionGivenUp,
  showConnectionReplaced,
  showPasswordDialog,
  showReseatingMessage,
} from './subjects/messages';
import { parseProfileSettings } from './subjects/players';
import { showUnseenResult } from './subjects/results';
import { handleNotificationAction } from './subjects/routing';
import { fullScreenEventHandler } from './subjects/screen';
import { TableFeed } from './TableFeed';
import { TableHandlers } from './TableHandlers';
import { WindowTitle } from './WindowTitle';

const TITLE = '{windowTitleTable|$$details|$$status}';

/**
 * The part of a settings control that the table itself needs. A control lives as long as one
 * build: `initControls` creates it and `destructorTheme` destroys it.
 */
interface SettingsControl {
  refreshSettings(): void;
  destructor(): void;
}

/**
 * Base class of table controllers. Builds the elements of a table in its theme and connects them to one
 * session at a time, live or replayed. Raises "complete" after a state is shown, and "action" for tasks of
 * the page.
 */
export abstract class TableGame<Seat extends TableSeatMobile = TableSeatMobile> extends TableHandlers<Seat> {
  private readonly feed = new TableFeed(this);
  /**
   * Listeners on the current session alone, so that `switchNetwork` can replace them while
   * `gameEvents` stay in place.
   */
  private readonly networkEvents = new Subscriptions(this);
  /**
   * Kept apart from `gameEvents` because `rebind` has to renew the seat listeners without touching
   * those of the other elements.
   */
  private readonly seatEvents = new Subscriptions(this);
  private readonly historyFade = new FadeState(0.4, 0.3, 0);
  private title: WindowTitle | undefined;
  private _settings: SettingsControl | undefined;
  /**
   * The pending wait of `tableCompleted`. It is undefined when no "complete" event is due.
   */
  private completion: Await | undefined;

  // ---------------------------------------------------------------- hooks for the kinds of games

  abstract getThemeSettingId(): string;
  abstract getBuildId(): string;
  /**
   * Called once per build. The result is kept for later rebuilds and destroyed with the theme, so
   * each call has to return a new layout.
   */
  abstract getTableLayout(): TableLayout;
  /**
   * Called near the end of `initControls`, when elements, layout and seats exist. It has to return
   * a new control each time, because the previous one was destroyed with its theme.
   */
  abstract getSettingsControl(): SettingsControl;

  getTableSkinAppend(): string {
    return PokerSettings.TABLE_SKIN_POSTFIX_DEFAULT;
  }

  // ---------------------------------------------------------------- interface for the page

  override get net(): ITableSession | undefined {
    return this._net;
  }

  override set net(value: ITableSession | null | undefined) {
    // Null and undefined both mean "no session". Comparing after the conversion keeps a null from
    // starting a switch when there was no session anyway, and setting the same session again does
    // nothing.
    if ((value ?? undefined) !== this._net) this.switchNetwork(value ?? undefined);
  }

  override get external(): IExternal | undefined {
    return this._external;
  }

  override set external(value: IExternal | undefined) {
    this._external = value;
    // Before `configurate` there is no title yet. The title then takes the stored value in its
    // constructor.
    if (this.title) this.title.external = value;
  }

  /** True if the player sees this table. */
  get active(): boolean {
    return this.sounds.active;
  }

  set active(value: boolean) {
    // Has to be computed before the next line, because the getter reads the same flag that is
    // about to be written.
    const comes = value && !this.active;
    this.sounds.active = value;
    // A table that is still loading shows the result together with its state.
    if (comes && this.stateIsLoaded) showUnseenResult(this);
  }

  get settings(): SettingsControl | undefined {
    return this._settings;
  }

  /**
   * This class changes the theme through `super.theme` in `updateTheme`, since its own setter
   * below ignores the value.
   */
  override get theme(): string {
    return this._theme;
  }

  /** Ignores the theme of the page, because a table has its own theme. */
  override set theme(_value: string) {}

  externalAction(action: string, selected = false): void {
    this.parseAction(action, selected);
  }

  /** A table only counts as configured after `initialize`. */
  override configurate(): void {
    this._configured = false;
    // Created once. A repeated configuration keeps the existing title.
    this.title ??= new WindowTitle(
      this._external,
      AppSettings.string('windowTitle/@table', TITLE),
      this.getDataRoot(),
    );
  }

  /**
   * Needs a session in `net`, because the build reads its details and status. The table is marked
   * as configured first, so that theme changes from here on lead to a rebuild.
   */
  initialize(): void {
    Resolution.focus?.add(this);
    this._configured = true;
    this.build();
    if (!AppInfo.mobile) UrlNavigator.addInternalLinkHandler(this);
    this._settings?.refreshSettings();
    this.join();
  }

  /**
   * Rebuilds the table if the chosen theme differs from the current one or if `force` is set.
   * Otherwise it only stores the theme and, once configured, renews the skins. Before `initialize`
   * this is how the first build gets its theme. Example: with an unchanged theme and `force`
   * false, the last condition is !(false || false), which is true, so the method returns early.
   */
  updateTheme(force = false): void {
    const theme = this.chooseTheme();
    const net = this._net;
    if (!net || !this._configured || !(force || theme !== this._theme)) {
      if (this._configured) this.updateTableSkins();
      super.theme = theme;
      return;
    }
    // No queued change may reach the table while its elements are being replaced. The distributors
    // are cleared next because they are found through `_elements`, which `destructorTheme`
    // empties.
    net.pause();
    this.clearDistributors();
    this.destructorTheme();
    // Pause again: the session resumed when its last handler was removed.
    net.pause();
    super.theme = theme;
    this.build();
    fullScreenEventHandler(this);
    this.join();
    net.resume();
    // A replay has to announce its states and elements again, because the listeners and elements
    // that knew them were replaced.
    if (net.details.isHistory) {
      net.actionsStates.historyStatesChanged();
      net.actionsStates.historyElementsChanged();
    }
    // This is already the control of the new build. Called without keys, it brings the new
    // elements in line with the stored settings.
    this._settings?.refreshSettings();
  }

  /**
   * A second call does nothing. Distributors and theme go before `_net` is dropped, and the link
   * handler is only removed if `initialize` had added it.
   */
  override destructor(): void {
    if (this.destroyed) return;
    Resolution.focus?.remove(this);
    if (this._configured && !AppInfo.mobile) UrlNavigator.removeInternalLinkHandler(this);
    this.clearDistributors();
    this.closeFrame?.destructor();
    this.destructorTheme();
    this._net = this._external = undefined;
    this.sounds.destructor();
    this.title?.destructor();
    super.destructor();
  }

  override drawLayout(): void {
    this._tableLayout?.setSize(this.width, this.height);
  }

  /**
   * While there is no layout, before the first build or between two themes, nodes count as
   * enabled.
   */
  override isLayoutEnabled(node?: LayoutNode): boolean {
    return this._tableLayout?.isLayoutEnabled(node) ?? true;
  }

  /** Elements that are added later get the same objects as those of the build. */
  override addElement(element: Container): void {
    if (this._tableLayout) setDependents(this, element);
    super.addElement(element);
  }

  override addElementAt(element: Container, index: number): void {
    if (this._tableLayout) setDependents(this, element);
    super.addElementAt(element, index);
  }

  // ---------------------------------------------------------------- building

  initControls(): void {
    const { details, status } = this.session;
    // A fresh list for each build, so that no element of the previous theme stays in it.
    this.walletDependents = [];
    ObjectBuilder.build(this, this._theme, this.getBuildId());
    this.walkChildren();
    const elements: Map<string, unknown> = this._elements;
    // Fills in objects that the theme may leave out. The check comes after the elements were
    // collected, so an element that the theme defines itself wins.
    if (!elements.has('shuffler')) elements.set('shuffler', new SimpleShape());
    if (!elements.has('audioPlayer')) elements.set('audioPlayer', this.audioPlayer);
    // Keeps the elements that implement the interface, in reverse order. Example: of the elements
    // A, B and C, where B lacks the interface, the result is C, A.
    this._complexManagers = [...elements.values()]
      .flatMap(each => Interfaces.cast(each, 'IComplexInfo') ?? [])
      .toReversed();
    // From this assignment on, `addElement` passes the dependents to new elements itself. Those
    // added earlier by the builder get them from `updateDependents` below.
    const layout = (this._tableLayout = this.getTableLayout());
    layout.create();
    this.seats.build(details, status, layout, this.audioPlayer, status.seatDiv);
    this.updateTableSkins();
    updateDependents(this);
    this._settings = this.getSettingsControl();
    if (!AppInfo.mobile && this.notification)
      Object.assign(this.notification, { maxNotificationsCount: 1, position: 'topCenter' });
    this.invalidateSize();
  }

  /**
   * Has to run before `addGameEvents` connects the session, because the feed and the dialogs look
   * up their handlers in these maps. The maps are made anew for each build and emptied in
   * `destructorTheme`.
   */
  initData(): void {
    updateComplexData(this);
    this.changes = this.createNetSyncMap();
    this.feed.answers = this.createNetAsyncMap();
    this.dialogHandlers = this.createActionsDialogsMap();
  }

  destructorTheme(): void {
    this.destroyMetronome();
    this.cancelCompletion();
    this.walletDependents = undefined;
    this._complexManagers = [];
    this.historyFade.destructor();
    this.removeGameEvents();
    this._settings?.destructor();
    this._tableLayout?.destructor();
    // These two may have no parent.
    const loose = [this.optional<BaseContainer>('shuffler'), this.hudPanel];
    // Detached first, so that the `removeChildren` call below can't return them as well and they
    // are destroyed just once.
    for (const element of loose) element?.removeFromParent();
    for (const child of [...this.removeChildren(), ...loose])
      Interfaces.cast(child, 'IDestructor')?.destructor();
    this._elements.clear();
    this._settings = this._tableLayout = this.feed.answers = undefined;
    this.changes = {};
    this.dialogHandlers = {};
    QVLog.info('[table] TableGame Theme destructed', this);
  }

  updateTableSkins(): void {
    if (this._net)
      tableSkins.optional?.(this._theme, this._net.details, this._elements, this.getTableSkinAppend());
  }

  private build(): void {
    this.initControls();
    this.initData();
    this.addGameEvents();
    if (this.session.details.isHistory) this.historyFade.applyEndState(this.historyMask, true);
  }

  /** Falls back to the default theme if the stored one doesn't exist. */
  private chooseTheme(): string {
    // A function rather than a value, because removing the record below changes what it returns.
    // The extra id is appended to the stored setting, and the whole name is looked up among the
    // loaded themes.
    const stored = () => AppSettings.string(this.getThemeSettingId()) + this.getThemeExtraId();
    const isLoaded = () => ResourceManager.getThemes().includes(stored());
    if (!isLoaded()) AppSettings.removeRecord(this.getThemeSettingId());
    // Reached if the name is still missing after the record was removed. The error is only logged,
    // and the name is returned all the same.
    if (!isLoaded()) QVLog.error(`Theme does not exist! ${stored()}`, this);
    return stored();
  }

  // ---------------------------------------------------------------- session

  switchNetwork(net: ITableSession | undefined): void {
    // A wait left over from the old session would otherwise raise "complete" for the new one.
    this.cancelCompletion();
    this.stateIsLoaded = false;
    this.actionsManager?.clear();
    this.actionsManager?.setWaitingTableInfo();
    this.actionsManager?.setButtons();
    const old = this._net;
    // Read from the old session before it is replaced and handed on below, so the player's choice
    // outlasts the switch. The value -1 means there is nothing to hand on.
    const inBlinds = old?.actionsStates.getGameSetting(ActionsConstants.GS_DISPLAY_BB) ?? -1;
    this.removeNetworkEvents();
    this._net = net;
    const replay = !!net?.details.isHistory;
    // The mask changes only when the kind of session does. Going from one replay to another leaves
    // it as it is.
    if (replay && !old?.details.isHistory) this.historyFade.applyEndState(this.historyMask);
    else if (!replay && old?.details.isHistory) this.historyFade.applyStartState(this.historyMask);
    this.setDataRoot(net?.dataRoot ?? '');
    if (!net) return;
    // During a replay the title stays with the data of the last live session.
    if (!replay) this.title?.setDataRoot(net.dataRoot);
    if (inBlinds !== -1) net.actionsStates.setGameSetting(ActionsConstants.GS_DISPLAY_BB, inBlinds);
    // Before the table is built, the session continues alone. `initialize` will request its state.
    if (!this._tableLayout) return;

    this.addNetworkEvents();
    // A closed session gets no new seats. The old state and data are wiped, and `join` then shows
    // the message.
    if (net.closed) {
      this.stateCleaner();
      this.dataCleaner();
    } else this.rebind(net, this._tableLayout);
    this.actionsManager?.renew();
    // An open replay isn't joined here, unlike a live session. A closed one goes through `join` in
    // either case, for its message.
    if (net.closed || !replay) this.join();
  }

  /**
   * Fits the existing elements to a session. The seat listeners are removed before the layout and
   * seats change and are added again once `seats.all` holds the new set. Dependents and complex
   * data follow the seats, so that they reach the rebuilt ones.
   */
  private rebind({ details, status }: ITableSession, layout: TableLayout): void {
    this.seatEvents.clear();
    this.interaction.hideMessages();
    this.interaction.clearTemporary();
    layout.rebuild();
    this.seats.reBuild(details, status, layout, this.audioPlayer, this.cardsDistributor, status.seatDiv);
    updateDependents(this);
    updateComplexData(this);
    this.addSeatEvents();
    parseProfileSettings(this, details.profileSettings);
  }

  /** Updates the layout if a tournament moved the player to a table with another number of seats. */
  fitSeats(): void {
    if (this._net && this._tableLayout?.outdated) this.rebind(this._net, this._tableLayout);
  }

  /** Requests the state, or shows why the table can't be joined. */
  private join(): void {
    const net = this.session;
    // The first matching reason wins. A table that is both closed and password protected shows
    // only the closed message.
    if (net.closed) funcShowTableClosedMessage(this);
    else if (net.connectionReplaced) showConnectionReplaced(this);
    else if (net.interrupted) showConnectionGivenUp(this);
    else if (net.passwordProtected) showPasswordDialog(this);
    else {
      if (net.reseating) showReseatingMessage(this, false);
      // The connection failed while the table showed a replay or no session.
      else if (net.inited && !net.connected && !net.requiredDisconnect) showConnectionLost(this);
      // Returns without `tableCompleted`, because the table is complete only after the requested
      // state was shown. The blocked cases above get no state, so they complete below and the page
      // still receives its event.
      return net.fastJoinTable();
    }
    this.tableCompleted();
  }

  addNetworkEvents(): void {
    const net = this.session;
    const events = this.networkEvents;
    QVLog.info(`[table] Add network events to ${net.tableId}`, this);
    net.addQueueHandler(this);
    events.on(net, {
      // Paced items go through the queue one after another, the asynchronous ones below are
      // handled at once. Null items are ignored.
      [NetworkCall.SYNCH_DATA]: (_type, _net, item: INode | null) => item && this.feed.paced(item),
      [NetworkCall.ASYNCH_DATA]: (_type, _net, item: INode | null) => item && this.feed.immediate(item),
      [NetworkCall.DESTROYED]: () => {
        this.removeGameEvents();
        this.clearDistributors();
      },
    });
    events.on(net.actionTimer, {
      action: this.eventListenerActionTimer,
      // The metronome is started by ticks of the timer, so it has to end when the timer stops.
      change: () => net.actionTimer.running || this.destroyMetronome(),
    });
    listenToSession(this, events);
    // Runs when `networkEvents` is cleared. It uses the captured `net`, so the handler leaves the
    // session it was added to, whatever `_net` holds by then.
    events.add(() => {
      QVLog.info(`[table] Remove network events from ${net.tableId}`, this);
      net.removeQueueHandler(this);
    });
  }

  removeNetworkEvents(): void {
    this.pacing.drop();
    this.networkEvents.clear();
    this.clearDataWatchers();
  }

  /**
   * Expects finished elements, seats and handler maps. `removeGameEvents` is its counterpart and
   * also clears the seat and network listeners.
   */
  addGameEvents(): void {
    const events = this.gameEvents;
    listenToHost(this);
    this.addNetworkEvents();
    for (const element of this._elements.values()) {
      events.on(Interfaces.cast(element, 'IActionElement'), { action: this.eventListenerTableAction });
    }
    this.addSeatEvents();
    listenToPanels(this);
    this.sounds.listen(events);
    events.on(this, {
      hotkey: (type, target, hotkey) => {
        // Ignore hotkeys while one table slides away for another.
        if (!this.clickable || this.x) return;
        // A key that is still held down belongs to an earlier moment.
        if (hotkey.key?.repeat) hotkey.preventDefault?.();
        else this.eventListenerHotkey(type, target, hotkey);
      },
    });
    events.on(this.hudPanel, { action: this.eventListenerSeat });
    events.on(this.interaction, { action: this.eventListenerInteraction });
    events.on(this.cardsDistributor, { action: this.eventListenerCardDistributor });
    events.on(this.chipsDistributor, { action: this.eventListenerChipDistributor });
    events.on(this.bountyDistributor, { action: this.eventListenerChangeDistributor });
    // A failed animation releases the queue too, otherwise the changes behind it would be held up.
    for (const distributor of [this.cardsDistributor, this.chipsDistributor, this.bountyDistributor])
      events.on(distributor, { failed: this.releaseQueue });
    if (AppInfo.mobile) return;
    events.on(this.notification, { action: (_type, _panel, record) => handleNotificationAction(record) });
    events.on(Resolution.stage, { [ResolutionCall.FULL_SCREEN]: () => fullScreenEventHandler(this) });
    // Not run now but when `gameEvents` is cleared, so notifications of this table don't outlive
    // its listeners.
    events.add(() => NetworkServices.notifications?.removeAllNotifications());
  }

  removeGameEvents(): void {
    this.gameEvents.clear();
    this.registration.clear();
    this.seatEvents.clear();
    this.removeNetworkEvents();
  }

  private addSeatEvents(): void {
    for (const seat of this.seats.all) this.seatEvents.on(seat, { action: this.eventListenerSeat });
  }

  /** Raises "complete" once, as soon as the frame rate is stable. */
  tableCompleted(): void {
    // Replaces a wait that is still running, so several calls in a row lead to one event.
    this.cancelCompletion();
    this.completion = Await.wait(() => {
      // Forgotten first, because a finished wait must not be destroyed by a later
      // `cancelCompletion`. `stateIsLoaded` is set before the event, so listeners already find the
      // table loaded.
      this.completion = undefined;
      showAnnonymMessage(this);
      this.stateIsLoaded = true;
      this.callEvent(SimpleCall.COMPLETE);
    });
  }

  private cancelCompletion(): void {
    this.completion?.destructor();
    this.completion = undefined;
  }

  /** Stops all animations and timers without releasing their changes. */
  clearDistributors(): void {
    QVLog.info('[table] Clear distributors', this);
    this.pacing.cancelWaits();
    this.destroyMetronome();
    for (const element of this._elements.values()) Interfaces.cast(element, 'IDistributor')?.clear();
  }
}

Interfaces.mark(TableGame, 'IFocusTarget', 'ITableGame');
