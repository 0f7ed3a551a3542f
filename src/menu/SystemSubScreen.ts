import type { Container } from 'pixi.js';
import { TextInput } from '../controls/inputs/TextInput';
import { UrlNavigator } from '../core/addresses/UrlNavigator';
import { Interfaces } from '../core/events/Interfaces';
import { SimpleCall } from '../core/events/SimpleCall';
import { Subscriptions } from '../core/events/Subscriptions';
import type { ArrayCollection } from '../core/lists/ArrayCollection';
import { QVLog } from '../core/log/QVLog';
import { AppSettings } from '../core/settings/AppSettings';
import { PokerSettings } from '../core/settings/PokerSettings';
import { RootIdentifiers } from '../data/dataRoots';
import { DataService } from '../data/DataService';
import type { DataWatcher } from '../data/DataWatcher';
import { SimpleDataRootMixin } from '../display/binding/SimpleDataRootMixin';
import type { ActionData } from '../display/objects/ActionSupport';
import { InteractiveContainer } from '../display/objects/InteractiveContainer';
import { NotificationPriority } from '../net/connection/NotificationPriority';
import { NodeUtils } from '../net/parsers/NodeUtils';
import { NotificationState } from '../net/vocabulary/views/NotificationState';
import { UiReferrer } from '../net/vocabulary/views/UiReferrer';
import { NetworkServices } from '../services/NetworkServices';
import type { LobbyNetwork } from '../sessions/lobby/LobbyNetwork';
import { LobbyNetworkCall } from '../sessions/lobby/LobbyNetworkCall';
import { refusalOf } from '../sessions/lobby/replies';
import { refusalText } from '../sessions/refusalText';
import type { IApplication } from '../shell/pages/IApplication';
import { elementsOf } from './elementsOf';
import type { IMenu } from './IMenu';
import type { ScreenContent } from './ScreenContent';
import { dependsOn, indexOfStored, settingsOf, type SettingItem } from './settingItems';
import { trackAction } from './trackAction';

interface LinkData {
  readonly url: string;
  readonly target?: string | undefined;
  readonly sourceReferrer?: string | undefined;
}

const REDIRECT = 'redirect';
/** Links to content that the menu would cover. */
const TABLE_LINK = /go\/(?:table|boost|tournament|jackpot|windfall)\?/;

/**
 * Controls one content of the side menu, from `show` to `hide`. It is created once and never destroyed. An
 * element whose name begins with "setting" shows and stores the setting in its action.
 */
export class SystemSubScreen extends SimpleDataRootMixin(Object) {
  static readonly ACTION_SETTING_CHANGED = 'SETTING_CHANGED';
  static readonly SETTING = 'setting';

  /** True until the end of the first `show`. */
  protected _initialization = true;
  protected _active = false;
  protected _screen: ScreenContent | undefined;
  protected _owner: IMenu | undefined;
  protected _application!: IApplication;
  protected _screenData: unknown;
  protected _lobby!: LobbyNetwork;
  protected readonly _settingsElements = new Map<string, InteractiveContainer>();
  /** Listeners that are removed by `hide`. */
  protected readonly _whileShown = new Subscriptions(this);

  override toString(): string {
    return `[- ${this.constructor.name} -]`;
  }

  destructor(): void {
    QVLog.error('[component] Never destroy', this);
  }

  show(content: ScreenContent, owner: IMenu, application: IApplication, data?: unknown): void {
    if (this._active) return;
    this._active = content.clickable = true;
    this._whileShown.on(NetworkServices.networks, {
      [LobbyNetworkCall.NEW_LOBBY_NETWORK]: this.eventListenerNewLobbyNetwork,
    });
    this.eventListenerNewLobbyNetwork();
    this._screen = content;
    this._owner = owner;
    this._application = application;
    this._screenData = data;
    this.prepareElements(content);
    if (this._settingsElements.size)
      this._whileShown.on(AppSettings.status, { [SimpleCall.REFRESH]: this.eventSettingChanged });
    void this.prepareForShow();
    this._initialization = false;
  }

  hide(): void {
    if (!this._active) return;
    this._active = false;
    this.clearDataWatchers();
    this.prepareForHide();
    this.hideNotice();
    this._whileShown.clear();
    this._screen!.clickable = false;
    this._screen = this._owner = undefined;
  }

  override eventWatcherData(watcher: DataWatcher): void {
    this.updateData(watcher.path, watcher.release(true));
  }

  /** The caller doesn't wait for a returned promise. The sub-screen may be hidden before it resolves. */
  protected prepareForShow(): void | Promise<void> {}

  protected prepareForHide(): void {}

  /** Called when a watched value has changed. `path` begins with the value's root. */
  protected updateData(_path: string, _value: unknown): void {}

  protected prepareElements(container: Container): void {
    for (const element of elementsOf(container)) {
      if (element instanceof InteractiveContainer) this.prepareElement(element);
    }
  }

  protected prepareElement(element: InteractiveContainer): void {
    if (Interfaces.cast(element, 'IUIReferrerHolder'))
      element.addEvent(SimpleCall.LINK, this.eventListenerLink, this);
    const acting = Interfaces.cast(element, 'IActionElement');
    if (!acting) return;
    element.addEvent(SimpleCall.ACTION, this.eventListenerAction, this);
    if (!acting.action || !element.name.startsWith(SystemSubScreen.SETTING)) return;
    this._settingsElements.set(acting.action, element);
    this.updateSettings(acting.action);
  }

  protected clearElement(element: InteractiveContainer): void {
    element.removeEvent(SimpleCall.ACTION, this.eventListenerAction, this);
    element.removeEvent(SimpleCall.LINK, this.eventListenerLink, this);
  }

  /** Updates the element that belongs to a setting. */
  protected updateSettings(key: string): void {
    const element = this._settingsElements.get(key);
    if (!element) return;
    const selector = Interfaces.cast(element, 'IDataSelector');
    const selectable = Interfaces.cast(element, 'ISelectable');
    if (selector) {
      const items = this.getSettingProvider(key, element.name);
      // Find the index first. A selector with new data may select its first item, which would then be stored.
      const index = indexOfStored(key, items.toArray() as SettingItem[], name => AppSettings.string(name));
      selector.dataProvider = items;
      selector.selectedIndex = index;
    } else if (selectable) selectable.selected = AppSettings.string(key) === 'true';
    else if (element instanceof TextInput) element.text = AppSettings.string(key);
  }

  protected getSettingProvider(key: string, name: string): ArrayCollection {
    const items = NodeUtils.nodeToCollection(AppSettings.node(name));
    if (!items)
      throw new Error(`Set a special provider for <${key}> or add it to the config with id=${name}`);
    return items;
  }

  protected eventSettingChanged(_type: string, _target: unknown, changed: readonly string[]): void {
    for (const key of this._settingsElements.keys()) {
      if (changed.some(name => dependsOn(key, name))) this.updateSettings(key);
    }
  }

  protected eventListenerLink(_type: string, _target: unknown, link: LinkData): void {
    this.processRedirect(link.url, link.target, link.sourceReferrer);
  }

  protected eventListenerAction(_type: string, element: unknown, data: ActionData): void {
    const action =
      element instanceof TextInput ? data.action.replace('_change', '').replace('_cancel', '') : data.action;
    const id = this._screen?.name ?? '';
    QVLog.info(`System screen '${id}' action call « ${action} »`, this);
    trackAction(action, element, id);
    if (this._settingsElements.has(action)) return this.storeSetting(action, element);
    const [name, key = '', value] = action.split('|');
    if (name === SystemSubScreen.ACTION_SETTING_CHANGED) AppSettings.setRecord(key, value);
    if (name !== REDIRECT) return;
    const { url, target, sourceReferrer = UiReferrer.UNKNOWN } = data as Partial<LinkData>;
    this.processRedirect(url || data.action.slice(REDIRECT.length + 1), target, sourceReferrer);
  }

  protected processRedirect(url: string, target?: string, sourceReferrer?: string): void {
    if (TABLE_LINK.test(url)) this._owner?.hide(true);
    void UrlNavigator.open(url, { ...(target && { target }), ...(sourceReferrer && { sourceReferrer }) });
  }

  /** Returns data of the lobby. */
  protected getData<T>(key: string): T | undefined {
    const root = NetworkServices.networks.lobby?.dataRoot;
    return root ? DataService.getData(`${root}.${key}`) : undefined;
  }

  /** Returns the element at a path of names with dots, if it has the given class. */
  protected getElementFromScreen<T>(path: string, type: abstract new (...args: any[]) => T): T | undefined {
    let element: unknown = this._screen;
    for (const name of path.split('.'))
      element = element instanceof InteractiveContainer ? element.getElementByName(name) : undefined;
    return element instanceof type ? element : undefined;
  }

  /** Returns an element that must exist anywhere in the build. */
  protected element<T>(name: string, type: abstract new (...args: any[]) => T): T {
    const element = this._screen?.elements.get(name);
    if (element instanceof type) return element;
    throw new Error(`${this.toString()} has no ${type.name} '${name}'`);
  }

  /** Ignores elements that the build doesn't have. */
  protected setVisible(visible: boolean, ...names: string[]): void {
    for (const name of names) {
      const element = name && this._screen?.elements.get(name);
      if (element) element.visible = visible;
    }
  }

  /** Calls `updateData` for changes of these keys until `hide`. */
  protected watch(...keys: string[]): void {
    for (const key of keys) this.startDataWatcher(key, RootIdentifiers.NETWORK);
  }

  /** Returns true if there is a connection. Otherwise tells the player. */
  protected canAsk(): boolean {
    const { connected } = this._lobby;
    if (!connected) this.notify(NotificationState.ERROR, '{locale|STR_NETWORK_ERROR}');
    return connected;
  }

  /** Shows a notice, which replaces the sub-screen's last one. */
  protected notify(state: string, message: string, id = this._screen!.name): void {
    this._application.notification.showNotification(id, state, NotificationPriority.LOW, message);
  }

  /** Shows why the server refused a request, if the sub-screen is still open. */
  protected tellRefusal(reason: unknown): void {
    const refusal = refusalOf(reason);
    if (this._active && refusal) this.notify(NotificationState.ERROR, refusalText(refusal));
  }

  protected hideNotice(): void {
    this._application.notification.hideNotification(this._screen!.name);
  }

  /** Opens another page and closes the menu. */
  protected leaveFor(request: { readonly page: string; readonly tourney?: object }): void {
    const owner = this._owner;
    owner?.callEvent(SimpleCall.SWITCH, request);
    owner?.hide(true);
  }

  private eventListenerNewLobbyNetwork(): void {
    this._lobby = NetworkServices.networks.lobby ?? this._lobby;
  }

  private storeSetting(key: string, element: unknown): void {
    const selector = Interfaces.cast(element, 'IDataSelector');
    const selectable = Interfaces.cast(element, 'ISelectable');
    if (selector) {
      const item = selector.selectedItem as SettingItem | null;
      for (const [name, value] of item ? settingsOf(key, item) : [])
        // When a sub-screen opens, it selects the stored value. Don't store that again, because open tables
        // would see a change.
        if (value !== undefined && value !== AppSettings.string(name)) AppSettings.setRecord(name, value);
    } else if (selectable) {
      AppSettings.setRecord(key, selectable.selected);
      if (key === PokerSettings.HIDE_BALANCE) this._lobby.refreshBalance();
    } else if (element instanceof TextInput) AppSettings.setRecord(key, element.text);
  }
}
