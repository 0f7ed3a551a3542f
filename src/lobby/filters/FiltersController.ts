/*
 * Turns the choices in a screen's filter controls into a server request and two maps, one local
 * and one pseudo. The work has three steps that depend on each other in this order: bind lists and
 * listeners to controls, load stored values while deciding what is visible, and build requests
 * from the controls that count. A change by the player is saved first and then repeats the later
 * steps, while new list data repeats all three. The settings are the source of the values, so
 * whatever isn't saved is lost on the next reload. Events follow only if a request or the mode
 * differs from before.
 */
import { EventCaller } from '../../core/events/EventCaller';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import type { ArrayCollection } from '../../core/lists/ArrayCollection';
import { AppSettings } from '../../core/settings/AppSettings';
import { InGameSettings } from '../../core/settings/InGameSettings';
import { PokerConfigs } from '../../core/settings/PokerConfigs';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { ClientPermissions } from '../../data/ClientPermissions';
import { DataWatchType, type DataWatcher } from '../../data/DataWatcher';
import { RootIdentifiers } from '../../data/dataRoots';
import { SimpleDataRootMixin } from '../../display/binding/SimpleDataRootMixin';
import { Filtration } from '../../sessions/games/Filtration';
import { itemsOf, type FilterItem } from '../../sessions/games/Filtration.providers';
import type { PokerMobileScreen } from '../../shell/pages/PokerMobileScreen';
import {
  checkActivated,
  chosenItem,
  fieldOf,
  inputOf,
  isDefault,
  selectorOf,
  type Elements,
  type FilterControl,
  type Selector,
} from './filterControls';
import { FilterLists } from './FilterLists';
import { localRequest, pseudoRequest, serverRequest, type Feeder } from './filterRequests';
import { FiltersCall } from './FiltersCall';
import { createSpecials } from './filterSpecials';
import { extendGroup, readTree, type FilterNode } from './filterTree';
import type { RequestMap } from './rowTest';

/** The part of a screen's layout that the filters switch on and off. */
export interface FiltersLayout {
  getLayoutNode(id: string): { enabled: boolean } | undefined;
}

/** Name of the element that selects the lobby's mode. */
export const MODE_TABS = 'filterTabsBar';

const { NETWORK, LOCAL } = RootIdentifiers;
const granted = ({ permission }: FilterNode) => !permission || ClientPermissions.checkPermission(permission);
/**
 * Compares the JSON text, so the order of keys matters: two maps with the same entries in a
 * different order count as different.
 */
const differ = (a: unknown, b: unknown) => JSON.stringify(a) !== JSON.stringify(b);

/**
 * Controls the filters of a screen. It connects lists to selectors, and shows the selectors for the current
 * mode. It keeps their values in the settings, and creates requests from them. Controllers with the same
 * `saveRoot` share only those settings.
 */
export class FiltersController extends SimpleDataRootMixin(EventCaller) {
  /**
   * Put directly before a save way without a separator, so it has to end with one. Set it before
   * `initialize`, which already loads values through it.
   */
  saveRoot: string = InGameSettings.LOBBY_FILTERS;
  readonly checkActivated = checkActivated;

  private readonly _listeners = new Subscriptions(this);
  /**
   * While this is true, binding, showing and building requests return at once, so the last
   * requests stay in place until `unlock`.
   */
  private _locked = false;
  private _elements: Elements = new Map();
  private _layout: FiltersLayout | undefined;
  private _lists = new FilterLists();
  /**
   * Controls created from the configuration. This controller owns them and destroys them in
   * `clear`, unlike the elements, which come from the screen.
   */
  private _specials = new Map<string, FilterControl>();
  private _tree: readonly FilterNode[] = [];
  /** Nodes for which the player has the permission, in the order of the tree. */
  private _nodes: FilterNode[] = [];
  /**
   * Bound controls by node id. Entries survive `fillTree` and go with `clear`, which lets
   * `refreshContent` hide the control of a node whose permission has been withdrawn.
   */
  private readonly _filters = new Map<string, FilterControl>();
  /**
   * Ids of the layout nodes that the tree can use, gathered while binding. `refreshContent`
   * enables the active ones and disables the rest.
   */
  private _layouts: string[] = [];
  /**
   * Setting paths below `saveRoot` by control name, rebuilt by `refreshContent` for the layout
   * that is shown.
   */
  private readonly _saveWays = new Map<string, string>();
  /**
   * Names of filters that count while they are hidden: because their node says so, or because they have only
   * one choice.
   */
  private readonly _countWhenHidden = new Set<string>();
  /**
   * Names of controls that are hidden just because their list has a single item.
   */
  private readonly _withoutChoice = new Set<string>();
  /** Data path that each managing element has selected. */
  private readonly _dependentPaths = new Map<string, string>();
  private _mode = '';
  private _subMode = '';
  private _request: INode | undefined;
  private _requestPseudo: RequestMap | undefined;
  private _requestLocal: RequestMap | undefined;

  override toString(): string {
    return '[- FiltersController -]';
  }

  override destructor(): void {
    this.clear();
    super.destructor();
  }

  /** Initializes the filters for a screen, from the screen's configuration. */
  attach({ id, elements, config }: PokerMobileScreen, layout: FiltersLayout | undefined): void {
    this.initialize(elements, config?.node(id + PokerConfigs.CONFIG_FILTERS), layout);
  }

  initialize(elements: Elements, config: INode | null | undefined, layout: FiltersLayout | undefined): void {
    // Has to come first, because it resets the fields assigned below and destroys the specials of
    // an earlier configuration.
    this.clear();
    this._elements = elements;
    this._layout = layout;
    this._lists = new FilterLists(XPath.node(config, 'filtersData'));
    this._specials = createSpecials(XPath.node(config, 'filtersSpecials'), elements);
    this._tree = readTree(XPath.node(config, 'filtersTree'));
    // Visibility depends on the length of the bound lists, and requests depend on visibility and
    // loaded values, hence this order. `true` marks the first run: values with `dropEverySession`
    // are removed, and no request events are raised.
    this.fillTree();
    this.refreshContent(true);
    this.refreshData(true);
  }

  clear(): void {
    this.clearDataWatchers();
    this._listeners.clear();
    for (const special of this._specials.values()) Interfaces.cast(special, 'IDestructor')?.destructor();
    for (const kept of [
      this._specials,
      this._filters,
      this._saveWays,
      this._countWhenHidden,
      this._withoutChoice,
    ])
      kept.clear();
    // Replaced rather than emptied, because the old map was handed in by the caller.
    this._elements = new Map();
    this._lists = new FilterLists();
    this._tree = this._nodes = [];
    this._layout = this._request = this._requestPseudo = this._requestLocal = undefined;
  }

  setLayout(layout: FiltersLayout | undefined): void {
    this._layout = layout;
    this.refreshContent();
  }

  /** Reads all stored values again. Never raises "changeMode". */
  refreshTree(): void {
    // Comes before `fillTree`, which hands these lists to the selectors.
    this._lists.refresh();
    this.fillTree();
    this.refreshContent();
    this.refreshData();
  }

  /**
   * Locks don't nest: one `unlock` ends any number of calls.
   */
  lock(): void {
    this._locked = true;
  }

  unlock(): void {
    if (!this._locked) return;
    this._locked = false;
    // Goes through `watchingMode`, so unlike a plain `refreshTree` this can raise `changeMode` if
    // the stored tab changed during the lock.
    this.watchingMode(() => this.refreshTree());
  }

  get mode(): string {
    return this._mode;
  }

  get subMode(): string {
    return this._subMode;
  }

  get request(): INode | undefined {
    return this._request;
  }

  get requestPseudo(): RequestMap | undefined {
    return this._requestPseudo;
  }

  get requestLocal(): RequestMap | undefined {
    return this._requestLocal;
  }

  get ignoreActivityIds(): string[] {
    // The same id can occur in several branches of the tree, so duplicates are removed.
    return [...new Set(this._nodes.flatMap(({ id, ignoreActivity }) => (ignoreActivity ? id : [])))];
  }

  get anyFiltrationIsActive(): boolean {
    const ignored = this.ignoreActivityIds;
    return [...this._specials].some(
      ([id, special]) => this.counts(special) && !ignored.includes(id) && checkActivated(special, true),
    );
  }

  /**
   * Looks at visible selectors with a `localProtocol`. One that is hidden because it has a single
   * item doesn't make the filtration active, even though its value still counts in the requests.
   */
  get localFiltrationIsActive(): boolean {
    const ignored = this.ignoreActivityIds;
    return this._nodes.some(({ id, localProtocol }) => {
      const selector = localProtocol && !ignored.includes(id) ? this.selector(id) : undefined;
      return selector?.visible && checkActivated(selector);
    });
  }

  /**
   * Returns the name of a filter's setting, or an empty string if the current layout doesn't have the filter.
   */
  getSaveWay(name: string): string {
    const way = this._saveWays.get(name);
    return way ? this.saveRoot + way : '';
  }

  isInvisibleByOneElementRule(control: FilterControl): boolean {
    return !control.visible && this._withoutChoice.has(control.name);
  }

  getDataProvider(id: string): ArrayCollection | null {
    return this._lists.get(id);
  }

  checkDataProvider(id: string): boolean {
    return this._lists.has(id);
  }

  /**
   * Stores the list and passes it to the last granted, non-abstract node whose `simpleData` names
   * it. The receiver is looked up among the screen's elements, not among the specials.
   */
  setDataProvider(id: string, list: ArrayCollection | null, selectByDefault = ''): void {
    this._lists.set(id, list, selectByDefault);
    const receiver = this._nodes.findLast(node => !node.abstract && node.simpleData === id);
    const selector = receiver && selectorOf(this._elements.get(receiver.id));
    if (selector) selector.dataProvider = list;
  }

  getDataProviderFormats(
    id: string,
    offered: readonly { readonly name: string }[],
  ): ArrayCollection<FilterItem> {
    return this._lists.formats(id, offered);
  }

  /**
   * Does nothing if there are no tabs or none of their items has the mode. Otherwise it takes the
   * same path as a tap on the tab, including saving and events.
   */
  selectMode(mode: string): void {
    const tabs = this.selector(MODE_TABS);
    const index = itemsOf(tabs?.dataProvider).findIndex(item => item['filterMode'] === mode);
    if (!tabs || index < 0) return;
    tabs.selectedIndex = index;
    this.eventListenerSwitcher(SimpleCall.SELECT, tabs);
  }

  override eventWatcherData(watcher: DataWatcher): void {
    // `startDataWatcher` serves as a lookup here: the comparison relies on getting back the
    // watcher that already runs for the key.
    const isList =
      this._lists.offers.includes(watcher.key) ||
      this._nodes.some(({ dataKey }) => dataKey && this.startDataWatcher(dataKey, NETWORK) === watcher);
    // A list that arrives or changes may now contain a stored key that wasn't found before, so
    // everything is bound and loaded again. Data behind a dependent path needs just the dependent
    // lists.
    if (isList) this.refreshTree();
    else this.refreshDependentData();
  }

  // Binding

  private selector(id: string): Selector | undefined {
    return selectorOf(this._specials.get(id)) ?? selectorOf(this._elements.get(id));
  }

  private fillTree(): void {
    if (this._locked) return;
    // Old watchers and listeners go first, since `bind` registers them anew and a change would
    // otherwise be handled twice. The dependent paths describe those watchers, so they go too.
    this.clearDataWatchers();
    this._dependentPaths.clear();
    this._listeners.clear();
    this._nodes = [];
    this._layouts = [];
    this.bind(this._tree, '');
    for (const path of this._lists.offers) this.startDataWatcher(path, LOCAL, true, DataWatchType.WATCH);
  }

  /**
   * Binds every granted branch, not just the shown one, so that switching the layout later needs
   * no new binding. A node without permission takes its whole subtree with it, and an abstract
   * node adds its group but has no control to bind.
   */
  private bind(nodes: readonly FilterNode[], coreGroup: string): void {
    for (const node of nodes.filter(granted)) {
      const { id, data, dataKey, children } = node;
      this._nodes.push(node);
      Filtration.contactLayout(coreGroup, node.group, this._layouts);
      if (node.abstract) continue;
      if (dataKey) this.startDataWatcher(dataKey, NETWORK);
      const selector = this.selector(id);
      const control = selector ?? inputOf(this._specials.get(id));
      if (control) this._filters.set(id, control);
      if (!selector) {
        this._listeners.on(control, { [SimpleCall.CHANGE]: this.eventListenerInput });
        continue;
      }
      // A choice in a selector with children changes which filters are shown, so it needs
      // `refreshContent`. Without children, new requests are enough.
      this._listeners.on(selector, {
        [SimpleCall.SELECT]: children.length ? this.eventListenerSwitcher : this.eventListenerSelect,
      });
      if (dataKey || data) {
        const defaults = dataKey ? '' : this._lists.defaultsOf(data);
        if (defaults && Interfaces.check(selector, 'ISelectorWithDefaults'))
          selector.selectByDefault = defaults;
        // A `dataKey` wins over `data`. If its data hasn't arrived, the selector gets null for
        // now, and the watcher started above brings a `refreshTree` later.
        const list: ArrayCollection | null = dataKey
          ? (this.getServiceData(dataKey) ?? null)
          : this._lists.get(data);
        Filtration.checkPermissions(list);
        selector.dataProvider = list;
      }
      this.bind(children, extendGroup(coreGroup, node));
    }
  }

  // Showing

  private refreshContent(isNewSession = false): void {
    if (this._locked) return;
    // Decide for all controls first. Then show each one once, so that the layout doesn't change in between.
    const shown = new Map<FilterControl, boolean>();
    // Bound controls start as hidden, so those that the walk doesn't reach, such as filters of
    // another layout, end up hidden. `ignoreVisible` exempts a control from this.
    for (const [id, control] of this._filters) {
      if (!this._nodes.some(node => node.id === id && node.ignoreVisible)) shown.set(control, false);
    }
    const active: string[] = [];
    this._saveWays.clear();

    // `chosen` is the layout of the parent's chosen item and decides which children show.
    // `coreGroup` gathers the groups on the way down.
    const walk = (nodes: readonly FilterNode[], coreGroup: string, chosen: string) => {
      for (const node of nodes) {
        const control =
          this._specials.get(node.id) ?? (this._elements.get(node.id) as FilterControl | undefined);
        if (node.abstract || !control || !granted(node)) continue;
        const selector = selectorOf(control);
        const count = selector?.dataProvider?.length;
        let visible = node.ignoreVisible ? control.visible : Filtration.checkVisible(chosen, node.group);
        // A hidden filter with `filtersWhenInvisible` still needs its stored value, because it
        // takes part in the requests.
        if (visible || node.filtersWhenInvisible) {
          if (inputOf(control) || (selector && (node.data || node.dataKey))) {
            if (!control.name) continue;
            this.load(node, control, chosen, isNewSession);
          }
          if (selector && node.protocol && !count && !node.showIfEmptyData) visible = false;
        }
        if (selector && node.protocol) {
          // Must run before `visible` is cleared below: the name is kept only if the filter would
          // have been shown. A list with just `USD` thus hides its control but still sends `USD`,
          // while the same control in another layout sends nothing.
          this._withoutChoice[visible && count === 1 ? 'add' : 'delete'](control.name);
          if (count === 1) visible = false;
        }
        // The parent's value has been loaded by now, so `layoutOf` sees the stored choice and not
        // the previous one.
        if (visible && node.children.length) {
          const [group, layout] = [extendGroup(coreGroup, node), layoutOf(selector)];
          Filtration.contactLayout(group, layout, active);
          walk(node.children, group, layout);
        }
        // Zero items hide the control. An undefined count, as for a text input or a selector
        // without a list, doesn't.
        shown.set(control, visible && (count !== 0 || node.showIfEmptyData));
      }
    };
    walk(this._tree, '', '');

    for (const [control, visible] of shown) control.visible = visible;
    for (const id of this._layouts) {
      const node = this._layout?.getLayoutNode(id);
      if (node) node.enabled = active.includes(id);
    }
  }

  private load(node: FilterNode, control: FilterControl, layout: string, isNewSession: boolean): void {
    const { name } = control;
    if (node.filtersWhenInvisible) this._countWhenHidden.add(name);
    // The first node that names the control in this pass decides the path. In the layout `cash`, a
    // control `limits` gets `cash/limits`; at the top of the tree the name stands alone. A node's
    // own `saveWay` replaces both.
    if (!this._saveWays.has(name))
      this._saveWays.set(name, node.saveWay || (layout ? `${layout}/${name}` : name));
    const record = this.getSaveWay(name);
    // Has to precede loading, or the value of the last session would be taken over once more.
    if (isNewSession && node.dropEverySession) AppSettings.removeRecord(record);
    Filtration.loadFilterValue(control, record);
    this.takeMode(chosenItem(selectorOf(control)));
  }

  private takeMode(item: FilterItem | undefined): void {
    const mode = fieldOf(item, Filtration.PROVIDER_FILTER_MODE);
    // A new mode clears the sub mode, which belonged to the old one. An item that names neither
    // leaves both as they are.
    if (mode && mode !== this._mode) [this._mode, this._subMode] = [mode, ''];
    this._subMode = fieldOf(item, Filtration.PROVIDER_FILTER_SUB_MODE) || this._subMode;
  }

  // Requests

  private counts({ visible, name }: FilterControl): boolean {
    return visible || this._withoutChoice.has(name) || this._countWhenHidden.has(name);
  }

  private refreshData(isFirst = false): void {
    if (this._locked) return;
    const bound = this._nodes.flatMap((node): Feeder[] => {
      const control = this._filters.get(node.id);
      return control ? [{ node, control }] : [];
    });
    const feeders = bound.filter(({ control }) => this.counts(control));
    const naming = bound.filter(({ node }) =>
      node.protocol.split('|').includes(Filtration.PROVIDER_CUSTOM_PROTOCOL),
    );
    // The control, not the node, must be unique: one control in two nodes still qualifies, while
    // two different controls give a size of 2 and no custom feeder. The control also has to count
    // at the moment.
    const isAlone = new Set(naming.map(({ control }) => control)).size === 1;
    const custom = isAlone ? naming.find(feeder => feeders.includes(feeder)) : undefined;

    const [server, ...maps] = [this._request, this._requestPseudo, this._requestLocal];
    this._request = serverRequest(this._mode, feeders, custom);
    this._requestPseudo = pseudoRequest(this._mode, feeders);
    if (!isFirst && differ(server, this._request)) this.callEvent(FiltersCall.CHANGE_SERVER);
    this._requestLocal = localRequest(this._mode, feeders);
    if (!isFirst && differ(maps, [this._requestPseudo, this._requestLocal]))
      this.callEvent(FiltersCall.CHANGE_LOCAL);
    this.refreshDependentData();
  }

  /** Updates the lists that depend on the choices in other elements. */
  private refreshDependentData(): void {
    const named = (id: string) => fieldOf(chosenItem(selectorOf(this._elements.get(id))), 'dependentData');
    const managers = this._nodes.filter(({ id }) => this._filters.has(id) && this._elements.has(id));
    for (const { id, dependentDataKey } of managers) {
      if (!dependentDataKey) continue;
      const [before, path] = [this._dependentPaths.get(id), named(id)];
      // Stops the old watcher only if the choice now points to another path, so an unchanged path
      // keeps its subscription. An empty path gives the dependent selector a null list.
      if (before && before !== path) this.stopDataWatcher(before, NETWORK);
      this._dependentPaths.set(id, path);
      this.setDataProvider(dependentDataKey, (path && this.getWatcherData(path, NETWORK, true)) || null);
    }
    for (const { id, dependentData } of managers) {
      if (dependentData) this.setDataProvider(dependentData, this._lists.get(named(id)));
    }
  }

  // The player's changes

  private save(control: FilterControl): void {
    const record = this.getSaveWay(control.name);
    // A control without a save way in the current layout has no record, so its value isn't stored.
    if (record) Filtration.saveFilterValue(control, record);
  }

  /**
   * Compares the mode after the whole change, so `changeMode` comes once at most and after the
   * request events.
   */
  private watchingMode(change: () => void): void {
    const before = this._mode;
    change();
    if (this._mode !== before) this.callEvent(FiltersCall.CHANGE_MODE);
  }

  private eventListenerSelect(_type: string, selector: Selector): void {
    this.watchingMode(() => {
      // A hidden selector can't change the mode, but its value is still saved. Dependent lists are
      // updated before `refreshData`, so that the requests are built from selectors with their new
      // lists.
      if (selector.visible) {
        this.takeMode(chosenItem(selector));
        this.refreshDependentData();
      }
      this.save(selector);
      this.refreshData();
    });
  }

  private eventListenerSwitcher(_type: string, selector: Selector): void {
    this.watchingMode(() => {
      // Saving must come first, because `refreshContent` loads the selector from its setting and
      // would bring back the old choice.
      this.save(selector);
      this.refreshContent();
      this.refreshData();
    });
  }

  private eventListenerInput(_type: string, input: FilterControl): void {
    this.save(input);
    this.refreshData();
  }
}

/** Returns the group of children that a switcher shows. */
function layoutOf(selector: Selector | undefined): string {
  const items = itemsOf(selector?.dataProvider);
  const layout = (item: FilterItem | undefined) => fieldOf(item, Filtration.PROVIDER_LAYOUT);
  // Falls back from the chosen item to the default one and then to the first, so children can be
  // shown before anything is chosen.
  return layout(chosenItem(selector)) || layout(items.find(isDefault) ?? items[0]);
}
