/*
 * Turns an XML configuration into display rules and applies them to named elements when the
 * owner's data changes. The constructor reads the configuration into maps of items, groups and
 * formats, and collects the data keys that the rules use. setSource stores a value and, if a rule
 * uses its key, requests a pass from RenderManager, where redraw runs drawProperties. Groups
 * decide visibility first, the items' own rules can then only hide more, and _visibleMap carries
 * the result until it is applied at the end. The data is kept apart from the rules, so rebuild can
 * replace the rules without losing values.
 */
import { EventCaller } from '../../core/events/EventCaller';
import { Interfaces } from '../../core/events/Interfaces';
import { QVLog } from '../../core/log/QVLog';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import { StringUtils } from '../../core/utils/StringUtils';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { RenderManager } from '../../display/stage/RenderManager';
import { ClientPermissions } from '../../data/ClientPermissions';
import '../components/componentMarkers';
import '../groups/elementMarkers';
import type { TreeLayout } from '../layout/TreeLayout';
import type { IComplexInfo } from './infoMarkers';

/** Element with the rules that connect it to the data. */
interface Item {
  readonly element: unknown;
  /**
   * Data paths in the order of the label's parameters. Selectors and progress elements use just
   * the first one.
   */
  readonly params: readonly string[];
  /** Data paths. With "!" before a path, the element is hidden if the value is not zero. */
  readonly hideIfZero: readonly string[];
  /**
   * Comparison that hides the element when it is true. It is ignored if hideIfZero has entries.
   */
  readonly hideIf: readonly [path: string, operator: string, value: string] | undefined;
  /** Data paths that must all be true. Each entry may have alternatives. */
  readonly enabledIf: readonly string[];
  /**
   * Name of a permission. Without that permission the element is hidden, whatever the data says.
   * Empty means no check.
   */
  readonly permissions: string;
}

/** Shows its items and enables its layout node while the value of a path is in `values`. */
interface Group {
  /**
   * Compared without conversion, which is why the texts "true" and "false" are stored as booleans.
   */
  readonly values: readonly (string | boolean)[];
  readonly items: readonly string[];
  readonly layout: string;
}

/**
 * Separates alternatives inside one entry, after the list itself was split at "|". So "a[or]b|c"
 * means (a or b) and c.
 */
const OR = '[or]';
/**
 * A group with this value is shown for every value of its path, even while there is no data.
 */
const ANY_VALUE = 'all';
/**
 * Milliseconds between two refreshes. One timer serves all refreshed items, and the refreshTime of
 * an item does not change its period.
 */
const REFRESH_TIME = 1000;

/**
 * Empty text must give an empty list. A plain split would give one empty entry, and an item
 * without rules would then count as having one.
 */
const split = (text: string): string[] => (text ? text.split('|') : []);

const parseFlag = (text: string): string | boolean =>
  text === 'true' || text === 'false' ? text === 'true' : text;

/**
 * Missing data counts as zero, so a hideIfZero element stays hidden until its value arrives. Lists
 * count by length. Texts count by number: "0" and "0.00" are zero, while "abc" becomes NaN and is
 * not.
 */
function isZero(value: unknown): boolean {
  if (Array.isArray(value) || Interfaces.check(value, 'IList')) return value.length === 0;
  return !value || Number(value) === 0;
}

/**
 * Connects named elements to data, as a configuration describes. It decides what they show, whether they are
 * visible and enabled, and which layout nodes are active. The owner passes the data by key.
 */
export class ComplexDataManager extends EventCaller implements IComplexInfo {
  static readonly CONFIG_ITEMS = 'items';
  static readonly CONFIG_GROUPS = 'rules/groups';
  static readonly CONFIG_FORMATS = 'formats';
  static readonly CONFIG_NAME = 'name';
  static readonly CONFIG_FORMAT_LINK = 'formatLink';
  static readonly CONFIG_PARAMS = 'params';
  static readonly CONFIG_FORMAT = 'complexLabelFormat';
  static readonly CONFIG_ENABLED_IF = 'enabledIf';
  static readonly CONFIG_REFRESH_TIME = 'refreshTime';
  static readonly CONFIG_HIDE_IF_ZERO = 'hideIfZero';
  static readonly CONFIG_HIDE_IF = 'hideIf';
  static readonly CONFIG_PERMISSIONS = 'permissions';
  static readonly CONFIG_GROUPS_PARAM = 'param';
  /** Attributes of items that are rules, not properties of their elements. */
  static readonly CDM_PARAMS: readonly string[] = [
    ComplexDataManager.CONFIG_FORMAT_LINK,
    ComplexDataManager.CONFIG_PARAMS,
    ComplexDataManager.CONFIG_FORMAT,
    ComplexDataManager.CONFIG_ENABLED_IF,
    ComplexDataManager.CONFIG_HIDE_IF_ZERO,
    ComplexDataManager.CONFIG_PERMISSIONS,
    ComplexDataManager.CONFIG_REFRESH_TIME,
  ];

  /** Used only by owners, not by the manager. */
  styles: unknown;

  private _configured = false;
  private _isActive = true;
  /**
   * Survives rebuild, so new rules can be drawn from the values that were already passed.
   */
  private readonly _data = new Map<string, unknown>();
  private readonly _formats = new Map<string, string>();
  private readonly _items = new Map<string, Item>();
  /**
   * First steps of all paths in the rules. A key that is not in here never causes a draw.
   */
  private readonly _usedKeys = new Set<string>();
  /** Groups by the data path that selects one of them. */
  private readonly _groups = new Map<string, readonly Group[]>();
  /**
   * Layout nodes named by at least one group. Other nodes are left alone.
   */
  private readonly _groupsLayouts = new Set<string>();
  /**
   * Elements named by at least one group. They start each draw as hidden, and a matching group
   * shows them again.
   */
  private readonly _groupsElements = new Set<string>();
  /** Visibility of the items, as decided during the current draw. */
  private readonly _visibleMap = new Map<string, boolean>();
  private _refreshedItems: string[] = [];
  private _updateTimer: UpdateTimer | undefined;

  /**
   * Reads the configuration at once, so the elements must already be in the map. An item whose
   * element is not found gets no rules.
   */
  constructor(
    private _coreElements: ReadonlyMap<string, unknown>,
    private _config: INode | null,
    private _layout?: TreeLayout,
  ) {
    super();
    this.configurate();
  }

  override destructor(): void {
    super.destructor();
    this.clearRules();
    this._data.clear();
    this._coreElements = new Map();
    this._config = null;
    this._layout = undefined;
  }

  /** Reads the configuration. Later calls do nothing. */
  configurate(): void {
    if (this._configured) return;
    this._configured = true;
    // Formats must come before the items, because readItem looks up formatLink in them.
    for (const format of XPath.getChildren(XPath.node(this._config, ComplexDataManager.CONFIG_FORMATS))) {
      this._formats.set(XPath.nodeName(format), XPath.string(format, '@value'));
    }
    for (const item of XPath.getChildren(XPath.node(this._config, ComplexDataManager.CONFIG_ITEMS))) {
      this.readItem(item);
    }
    for (const groups of XPath.list(this._config, ComplexDataManager.CONFIG_GROUPS)) this.readGroups(groups);
    // The timer exists only if at least one item has a refreshTime.
    if (!this._refreshedItems.length) return;
    this._updateTimer = new UpdateTimer(REFRESH_TIME, 0, this.refreshLabels, this);
    this._updateTimer.start();
  }

  /** Reads the configuration again and keeps the data. */
  rebuild(): void {
    // This also resets _configured, without which configurate would return at once. No draw is
    // requested here, so items with hide rules stay hidden until the next one.
    this.clearRules();
    this.configurate();
  }

  /** Elements of the items, by name. */
  get elements(): ReadonlyMap<string, unknown> {
    // Built anew on each call, so changing the returned map does not affect the manager.
    return new Map(Array.from(this._items, ([name, { element }]) => [name, element]));
  }

  /** Named label templates. */
  get formats(): ReadonlyMap<string, string> {
    return this._formats;
  }

  /** While false, new data is stored but not shown. */
  get isActive(): boolean {
    return this._isActive;
  }

  set isActive(value: boolean) {
    this._isActive = value;
    // Shows whatever was stored while the manager was inactive.
    if (value) this.update();
  }

  /**
   * The value is stored in any case. A draw is requested only for a key that the rules use, and
   * several calls before the pass are all covered by the same full draw.
   */
  setSource(key: string, value: unknown): void {
    this._data.set(key, value);
    if (this._isActive && this.usesKey(key)) this.update();
  }

  clear(): void {
    for (const key of Array.from(this._data.keys())) {
      // Going through setSource requests a draw if the key is used. The entry is deleted
      // afterwards, and a missing entry reads as undefined just the same.
      this.setSource(key, undefined);
      this._data.delete(key);
    }
  }

  /** Draws everything in the next pass. */
  update(): void {
    RenderManager.render(this);
  }

  redraw(): void {
    // The manager may have been destroyed after the pass was requested, and its elements must not
    // be touched then.
    if (!this.destroyed) this.drawProperties();
  }

  usesKey(key: string): boolean {
    return this._usedKeys.has(key);
  }

  setLayout(layout: TreeLayout | undefined): void {
    this._layout = layout;
    // A new layout knows nothing of the groups, so its nodes are switched here at once. The
    // visibility that this also collects waits in _visibleMap for the next drawProperties, which
    // decides it again.
    this.drawGroups();
  }

  /**
   * Finds an element by its name or by a path from a named one. Path steps are fields or, with "@", display
   * children.
   */
  getCoreElementByName(name: string): unknown {
    if (this._coreElements.has(name) || !name.includes('.')) return this._coreElements.get(name);
    const [first = '', ...steps] = name.split('.');
    let found = this._coreElements.get(first);
    for (const step of steps) {
      if (found === undefined || found === null) return undefined;
      if (!step.startsWith('@')) found = (found as Record<string, unknown>)[step];
      else if (Interfaces.check(found, 'ICrossContainer')) found = found.getElementByName(step.slice(1));
      else throw new Error('Context must implements ICrossContainer');
    }
    return found ?? undefined;
  }

  /**
   * Returns the value of a path. A path starts with the key of the data, or asks for a permission:
   * "permissions.NAME".
   */
  getValueByPath(path: string): unknown {
    const [key = '', ...steps] = path.split('.');
    // Applies only to exactly two steps. A longer path, or the key alone, is read from the data
    // like any other.
    if (key === ComplexDataManager.CONFIG_PERMISSIONS && steps.length === 1) {
      return ClientPermissions.checkPermission(steps[0]!);
    }
    let value = this._data.get(key);
    for (const step of steps) {
      if (value === undefined || value === null) return undefined;
      // An XML node ends the walk: this step is read as text, and "true" or "false" becomes a
      // boolean so that it can match group values.
      if (Interfaces.check(value, '$INode')) return parseFlag(XPath.string(value, step));
      value = step.startsWith('@')
        ? XPath.string(value as INode, step)
        : (value as Record<string, unknown>)[step];
    }
    return value;
  }

  setItemVisible(element: unknown, visible: boolean): void {
    if (Interfaces.check(element, 'IVisible')) element.visible = visible;
  }

  /** Remembers the data keys at the start of these paths. */
  fillUsedKeys(paths: readonly string[]): void {
    // For "pot.size[or]user.vip" this adds "pot" and "user", because setSource knows data only by
    // its first step.
    for (const path of paths.flatMap(entry => entry.split(OR))) this._usedKeys.add(path.split('.')[0]!);
  }

  /**
   * The order matters. Groups set their elements first, then each item is filled, then its own
   * rules may turn true into false but never false into true. An item in an unselected group
   * therefore stays hidden even if its own rules would show it.
   */
  drawProperties(): void {
    this.drawGroups();
    for (const [name, item] of this._items) {
      const ruled = item.hideIfZero.length > 0 || !!item.hideIf || !!item.permissions;
      // An item outside the groups starts as visible in each draw. Otherwise it could never come
      // back after its rule stopped hiding it.
      if (ruled && !this._groupsElements.has(name)) this._visibleMap.set(name, true);
      this.fill(item);
      if (ruled && this._visibleMap.get(name)) this._visibleMap.set(name, !this.isHidden(item));
      // Every entry must hold, and an entry holds if one of its alternatives does.
      if (item.enabledIf.length && Interfaces.check(item.element, 'IEnableElement')) {
        item.element.enabled = item.enabledIf.every(entry => entry.split(OR).some(this.holds, this));
      }
    }
    // Applied once at the end, so an element does not flicker between the steps. Elements with
    // neither a group nor a hide rule are not in the map and keep their visibility.
    for (const [name, visible] of this._visibleMap) {
      this.setItemVisible(this._items.get(name)?.element ?? this._coreElements.get(name), visible);
    }
    this._visibleMap.clear();
  }

  /**
   * Hides all group elements first and then shows those of the matching groups. An element or node
   * that several groups share is therefore active if at least one of them matches, whatever their
   * order.
   */
  drawGroups(): void {
    for (const name of this._groupsElements) {
      if (this._coreElements.has(name) || this._items.has(name)) this._visibleMap.set(name, false);
    }
    const layouts = new Set<string>();
    for (const [path, groups] of this._groups) {
      const value = this.getValueByPath(path) as string | boolean;
      for (const { values, items, layout } of groups) {
        if (!values.includes(value) && !values.includes(ANY_VALUE)) continue;
        layouts.add(layout);
        for (const name of items) this._visibleMap.set(name, true);
      }
    }
    for (const id of this._groupsLayouts) {
      const node = this._layout?.getLayoutNode(id);
      // Covers the nodes of unselected groups too, which are switched off here.
      if (node) node.enabled = layouts.has(id);
    }
  }

  // Reading

  private readItem(config: INode): void {
    const read = (name: string) => XPath.string(config, `@${name}`);
    const name = read(ComplexDataManager.CONFIG_NAME);
    const refreshTime = read(ComplexDataManager.CONFIG_REFRESH_TIME);
    if (refreshTime) {
      // A smaller number is only reported. The item is still refreshed, at the common period.
      if (Number(refreshTime) < REFRESH_TIME) {
        QVLog.warn('The minimum data update time is 1000 milliseconds!', this);
      }
      this._refreshedItems.push(name);
    }
    const element = this.findItem(name);
    if (!element) return;
    // Written as "path|operator|value". Missing parts become empty texts.
    const hideIf = split(read(ComplexDataManager.CONFIG_HIDE_IF));
    const item: Item = {
      element,
      params: split(read(ComplexDataManager.CONFIG_PARAMS)),
      hideIfZero: split(read(ComplexDataManager.CONFIG_HIDE_IF_ZERO)),
      hideIf: hideIf.length ? [hideIf[0]!, hideIf[1] ?? '', hideIf[2] ?? ''] : undefined,
      enabledIf: Interfaces.check(element, 'IEnableElement')
        ? split(read(ComplexDataManager.CONFIG_ENABLED_IF))
        : [],
      permissions: read(ComplexDataManager.CONFIG_PERMISSIONS),
    };
    if (Interfaces.check(element, 'IComplexLabel')) {
      // One empty text for each parameter, so that the label has the right number of values before
      // data arrives.
      element.labelParams = item.params.map(() => '');
      // The item's own format wins over a linked one. If neither exists, the label keeps the
      // format it has.
      const format =
        read(ComplexDataManager.CONFIG_FORMAT) ||
        this._formats.get(read(ComplexDataManager.CONFIG_FORMAT_LINK));
      if (format) element.labelFormat = format;
    }
    this.fillUsedKeys(item.params);
    // Without removing the "!", the key of "!pot" would be stored with it, and new data for "pot"
    // would not cause a draw.
    this.fillUsedKeys(item.hideIfZero.map(entry => entry.replaceAll('!', '')));
    // Only the first part is a path. The operator and the value must not be taken for data keys.
    this.fillUsedKeys(hideIf.slice(0, 1));
    this.fillUsedKeys(item.enabledIf);
    this._items.set(name, item);
    // Hide it until the first data arrives.
    if (item.hideIfZero.length || item.hideIf || item.permissions) this.setItemVisible(element, false);
  }

  private readGroups(config: INode): void {
    const path = XPath.string(config, `@${ComplexDataManager.CONFIG_GROUPS_PARAM}`);
    const groups = XPath.getChildren(config).map(group => ({
      values: XPath.string(group, '@values').split('|').map(parseFlag),
      items: split(XPath.string(group, '@items')),
      layout: XPath.string(group, '@layout'),
    }));
    this.fillUsedKeys([path]);
    this._groups.set(path, groups);
    for (const { items, layout } of groups) {
      // A group may have no layout, and an empty id must not be looked up as a node.
      if (layout) this._groupsLayouts.add(layout);
      for (const name of items) this._groupsElements.add(name);
    }
  }

  private findItem(name: string): unknown {
    const element = this.getCoreElementByName(name);
    if (!element) QVLog.warn(`Missing item '${name}'`, this);
    return element;
  }

  /**
   * Drops all that configurate created, the timer included, so that it can run again. Data, core
   * elements, layout and the active flag stay.
   */
  private clearRules(): void {
    this._updateTimer?.destructor();
    this._updateTimer = undefined;
    this._refreshedItems = [];
    this._configured = false;
    this._formats.clear();
    this._items.clear();
    this._usedKeys.clear();
    this._groups.clear();
    this._groupsLayouts.clear();
    this._groupsElements.clear();
    this._visibleMap.clear();
  }

  // Drawing

  /** Passes the data to the element in the first form that it supports. */
  private fill({ element, params }: Item): void {
    // The order of the checks decides for an element that supports several forms. A data element
    // receives every value in turn through the same setter, and a progress element gets 0 for
    // missing or non-numeric data.
    const [first] = params;
    if (first === undefined) return;
    if (Interfaces.check(element, 'IDataSelector')) {
      element.dataProvider = Interfaces.cast(this.getValueByPath(first), 'IList');
    } else if (Interfaces.check(element, 'IDataElement')) {
      for (const path of params) element.data = this.getValueByPath(path);
    } else if (Interfaces.check(element, 'IProgress')) {
      element.value = Number(this.getValueByPath(first)) || 0;
    } else if (Interfaces.check(element, 'IComplexLabel')) {
      element.labelParams = params.map(this.getValueByPath, this);
    }
  }

  /**
   * With hideIfZero "pot|!closed" the element is hidden if pot is zero or if closed is not: one
   * reason is enough. A missing permission is a further reason on top of the data rules.
   */
  private isHidden({ hideIfZero, hideIf, permissions }: Item): boolean {
    const isReason = (entry: string) =>
      entry.startsWith('!')
        ? !isZero(this.getValueByPath(entry.slice(1)))
        : isZero(this.getValueByPath(entry));
    // The zero tests replace the comparison.
    const isHiddenByData = hideIfZero.length
      ? hideIfZero.some(isReason)
      : !!hideIf && StringUtils.compare(this.getValueByPath(hideIf[0]), hideIf[1], hideIf[2]);
    return isHiddenByData || (!!permissions && !ClientPermissions.checkPermission(permissions));
  }

  /**
   * Strict on purpose of the rule: the number 1 or another non-empty text does not enable an
   * element.
   */
  private holds(path: string): boolean {
    const value = this.getValueByPath(path);
    return value === true || value === 'true';
  }

  private refreshLabels(): void {
    for (const name of this._refreshedItems) {
      // Looked up again each time, because a path may lead to another object than it did before.
      const element = this.findItem(name);
      if (Interfaces.check(element, 'IComplexLabel')) element.invalidateComplexLabel();
    }
  }
}

// TypeScript interfaces do not exist at run time, so Interfaces.check can recognise the class only
// through this mark.
Interfaces.mark(ComplexDataManager, 'IQVRender', 'IComplexInfo');
