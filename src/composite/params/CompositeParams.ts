import { EventCaller } from '../../core/events/EventCaller';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import '../../core/lists/IComplexData';
import { QVLog } from '../../core/log/QVLog';
import { ObjectUtils } from '../../core/utils/ObjectUtils';
import { toJson } from '../../core/utils/toJson';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { DataWatcher } from '../../data/DataWatcher';
import { SimpleDataRootMixin, type IDataRoot } from '../../display/binding/SimpleDataRootMixin';
import { DataMethod } from './DataMethod';
import { ParamBindings } from './ParamBindings';
import { ParamWatches } from './ParamWatches';
import { expand } from './templates';
import { ARRAY_OF, convertTyped, extractArrayData, extractData, fitsType } from './values';
import {
  CompositeKeys as Keys,
  CompositeSimpleTypes,
  CompositeStructure,
  EXCLUDED_OWNER_PARAMS,
  PLAIN,
  readBinding,
  typeIn,
  TYPES_BUILT_IN,
  type ConstructionData,
  type TypeTable,
} from './vocabulary';

/** Component that owns params. */
export interface ParamsOwner extends IDataRoot {
  readonly component: string;
  readonly theme: string;
}

/** Data of the "switch" event. */
export interface ParamSwitch {
  readonly previous: unknown;
  readonly current: unknown;
  readonly paramKey: string;
}

type Styles = ReadonlyMap<string, unknown>;

const ABSENT: Readonly<Record<string, unknown>> = { boolean: false, string: '' };

const coreType = (type: string | undefined) =>
  type && CompositeSimpleTypes.includes(type) ? type : 'object';

/**
 * Typed values of a component. Each one is a property of this object. A change is first passed on to all
 * elements and nested components that follow the param. After that, "change" is raised with the names of the
 * params, first here and then in the nested components.
 * "switch" is raised when the value of a param is replaced by another object with events.
 */
export class CompositeParams extends SimpleDataRootMixin(EventCaller) {
  [param: string]: any;

  private readonly _initData = new Map<string, unknown>();
  private readonly _initParams: readonly INode[];
  /** Params, styles (with the prefix "@") and the items of collections. */
  private readonly _data: Record<string, unknown> = Object.create(null);
  private _types: Record<string, string> = {};
  private readonly _modifiers = new Map<string, string>();
  private readonly _watches = new ParamWatches(this._data, this);
  private readonly _bindings = new ParamBindings(this, (name, value) => this.assign(name, value));
  private _changes = new Set<string>();
  private _locked = false;
  private _ownerData: ConstructionData = {};

  /** Throws an error if the data doesn't match the description. */
  constructor(
    source: INode,
    ownerData: ConstructionData | null | undefined,
    ownerStyles: Styles,
    private readonly _owner: ParamsOwner,
  ) {
    super();
    _owner.applyDataRoots(this);
    this._initParams = XPath.getChildren(XPath.node(source, CompositeStructure.PARAMS));
    try {
      for (const entry of XPath.getChildren(XPath.node(source, CompositeStructure.DATA))) {
        this._initData.set(XPath.nodeName(entry), extractData(entry, _owner.theme));
      }
      this.prepareParams(ownerData, ownerStyles, false);
    } catch (error) {
      // Remove all bindings. Otherwise they would still call the failed component.
      this.destructor();
      throw error;
    }
  }

  override toString(): string {
    return `[CompositeParams of ${this._owner.component}]`;
  }

  override destructor(): void {
    super.destructor();
    this._types = {};
    this._watches.clear();
    this._ownerData = {};
    this.clearParams();
  }

  /** Sets all params again. Elements that follow them are updated. */
  overrideParams(ownerData: ConstructionData | null | undefined, ownerStyles: Styles): void {
    this.clearParams();
    this._types = {};
    this.prepareParams(ownerData, ownerStyles, true);
  }

  override drawDataRoot(value: string, identifier: string): void {
    this._bindings.setDataRoot(value, identifier);
  }

  get types(): TypeTable {
    return this._types;
  }

  /** The construction data with the data entries of the description. */
  get ownerData(): Readonly<ConstructionData> {
    return this._ownerData;
  }

  /** Values for expanding templates. */
  get templateValues(): Readonly<Record<string, unknown>> {
    return this._data;
  }

  /**
   * Makes the properties of a target follow the params in its data. If `assignParams` is true, also sets them
   * now.
   */
  watch(
    target: object,
    params: ConstructionData,
    assignParams: boolean,
    assignExclude: readonly string[] = [],
    specificDataSource?: string,
  ): void {
    this._watches.watch(target, params, assignParams, assignExclude, specificDataSource);
  }

  unwatch(target: object): void {
    this._watches.unwatch(target);
  }

  extractLocalKey(value: string, specificDataSource?: string): string | undefined {
    return this._watches.extractLocalKey(value, specificDataSource);
  }

  extractLocalData(path: string): unknown {
    return this._watches.extractLocalData(path);
  }

  assignData(key: string, data: unknown, dataType = 'object'): void {
    if (this.destroyed) return;
    if (key.includes('.')) {
      QVLog.error(`[composite][data] Assign incorrect path '${key}', remove '.' from path`, this);
      return;
    }
    let value = this.modify(key, data);
    if (!(key in this._data)) this.defineParam(key, undefined, dataType);
    const current = this._data[key];
    if (value === current || Object.is(value, current)) return;
    const either = (marker: 'IComplexData' | 'IEventCaller') =>
      Interfaces.check(value, marker) || Interfaces.check(current, marker);
    if (either('IComplexData')) {
      this.follow(value);
    } else if (either('IEventCaller')) {
      this.callEvent(SimpleCall.SWITCH, {
        previous: current,
        current: value,
        paramKey: key,
      } satisfies ParamSwitch);
    } else if (dataType === 'object') {
      if (ObjectUtils.isEqual(current, value)) return;
      if (!DataWatcher.checkComplexData(value)) value = ObjectUtils.deepCloneObject(value);
      // oxlint-disable-next-line eqeqeq
    } else if (value == current) return;
    if (value != null && typeof value !== dataType) {
      QVLog.error(
        `[composite][data] Assign incorrect data '${key}' type ${typeof value}!=${dataType}, `,
        this,
      );
    }
    this._data[key] = value;
    // Another param may contain the same list.
    if (Interfaces.check(current, 'IComplexData') && this.keyOf(current) === undefined)
      this.unfollow(current);
    this.release(key, true);
  }

  /**
   * Delays the "change" events, also those of nested components. Returns false if they are already delayed.
   */
  lock(): boolean {
    if (this._locked) return false;
    this._locked = true;
    for (const { params } of this._watches.nested) params?.lock();
    return true;
  }

  unlock(): boolean {
    if (!this._locked) return false;
    this._locked = false;
    for (const { params } of this._watches.nested) params?.unlock();
    this.release();
    return true;
  }

  /**
   * Raises "change" for all collected changes. `param` is added to them. If `assign` is true, first updates
   * the elements that follow this param.
   */
  release(param?: string, assign = false): void {
    const took = param !== undefined && this.lock();
    try {
      if (param !== undefined) {
        if (assign) this._watches.applyAll(param);
        this._changes.add(param);
      }
      if (!this._changes.size || (this._locked && !took)) return;
      const changes = this._changes;
      this._changes = new Set();
      this.callEvent(SimpleCall.CHANGE, changes);
    } finally {
      // Always unlock. Otherwise, after an error in a listener, the component would never raise an event
      // again.
      if (took) this.unlock();
    }
  }

  private prepareParams(
    given: ConstructionData | null | undefined,
    styles: Styles,
    overrided: boolean,
  ): void {
    const plain = new Set(given?.[PLAIN]);
    const data: ConstructionData = (this._ownerData = { ...given, [PLAIN]: plain });
    for (const [key, value] of this._initData) {
      if (data[key]) continue;
      data[key] = value;
      plain.delete(key);
    }
    for (const [id, style] of styles) this[`@${id}`] = this._data[`@${id}`] = style;
    this._changes.clear();
    this._locked = false;
    for (const node of this._initParams) this.prepareParam(node, overrided);
    for (const [key, value] of Object.entries(data)) {
      if (EXCLUDED_OWNER_PARAMS.includes(key) || this._initParams.some(node => XPath.nodeName(node) === key))
        continue;
      const type = typeIn(TYPES_BUILT_IN, key);
      if (type) Reflect.set(this._owner, key, convertTyped(type, value));
      else
        QVLog.warn(`[composite][data] Try to assign '${key}', you should define it in <params .../>`, this);
    }
    this._bindings.listen();
    this.release();
  }

  private prepareParam(node: INode, overrided: boolean): void {
    const name = XPath.nodeName(node);
    const type = XPath.string(node, Keys.TYPE).toLowerCase();
    const modify = XPath.node(node, Keys.MODIFY);
    if (modify) this._modifiers.set(name, XPath.string(modify, Keys.METHOD));
    let value = this._ownerData[name];
    const binding = this._ownerData[PLAIN]?.has(name) ? undefined : readBinding(value);
    if (binding?.kind === 'setting' && !CompositeSimpleTypes.includes(type)) {
      QVLog.error('[composite][data] Error The AppSetting works only with simple data types.', this);
      return;
    }
    if (binding) value = this._bindings.bind(name, type, binding.kind, binding.source, this._owner);
    value = convertTyped(type, value ?? this.readDefault(node, name, type));
    this._types[name] = type;
    if (value !== undefined && !fitsType(type, value)) {
      throw new Error(
        `[composite] Param='${name}' type '${type}' conflict with data type value:\n${toJson(value)}`,
      );
    }
    this.defineParam(name, this.modify(name, value ?? ABSENT[type]), coreType(type));

    const property = XPath.string(node, Keys.PROPERTY);
    if (property && !overrided) this.defineOwnerSetGet(name, property === 'true', value !== undefined);
    if (!overrided) return;
    if (property === 'true' && value !== undefined) Reflect.set(this._owner, name, value);
    this._watches.applyAll(name);
    this._changes.add(name);
  }

  private readDefault(node: INode, name: string, type: string): unknown {
    if (XPath.exists(node, Keys.DEFAULT)) {
      const text = expand(XPath.string(node, Keys.DEFAULT), this._ownerData, true);
      return type.startsWith(ARRAY_OF) ? extractArrayData(text, type) : text;
    }
    if (XPath.boolean(node, Keys.OPTIONAL) || this._ownerData[name]) return undefined;
    throw new Error(`[composite] Missed data for param='${name}'`);
  }

  private defineParam(key: string, value: unknown, dataType: string): void {
    if (typeof ObjectUtils.getPropertyDescriptor(CompositeParams.prototype, key)?.value === 'function') {
      throw new Error(`[composite] Param='${key}' has a reserved name`);
    }
    this.follow(value);
    this._data[key] = value;
    Object.defineProperty(this, key, {
      configurable: true,
      enumerable: true,
      get: () => this._data[key],
      set: (next: unknown) => {
        this.assignData(key, next, dataType);
      },
    });
  }

  /**
   * Defines a property on the component for a param. It replaces a property of the class with the same name.
   */
  private defineOwnerSetGet(key: string, writable: boolean, hasValue: boolean): void {
    const owner = this._owner;
    const { get, set } = ObjectUtils.getPropertyDescriptor(owner, key) ?? {};
    const write = (value: unknown) => {
      this[key] = value;
      set?.call(owner, value);
    };
    Object.defineProperty(owner, key, {
      configurable: true,
      get: get ?? (() => this._data[key]),
      ...(writable && { set: write }),
    });
    // Only set the value on the owner. The param already has it, and modifiers must not be applied twice.
    if (writable && hasValue) set?.call(owner, this._data[key]);
  }

  private assign(name: string, value: unknown): void {
    this.assignData(name, value, coreType(this._types[name]));
  }

  private modify(key: string, value: unknown): unknown {
    const source = this._modifiers.get(key);
    return source === undefined
      ? value
      : DataMethod.calculate(source, this._owner, this.getDataRoots(), value);
  }

  private clearParams(): void {
    this._bindings.clear();
    this._modifiers.clear();
    for (const key in this._data) {
      this.unfollow(this._data[key]);
      delete this._data[key];
    }
  }

  private keyOf(value: unknown): string | undefined {
    return Object.keys(this._data).find(key => this._data[key] === value);
  }

  private follow(value: unknown): void {
    Interfaces.cast(value, 'IComplexData')?.addEvent(
      SimpleCall.CHANGE,
      this.eventListenerComplexChange,
      this,
    );
  }

  private unfollow(value: unknown): void {
    Interfaces.cast(value, 'IComplexData')?.removeEvent(
      SimpleCall.CHANGE,
      this.eventListenerComplexChange,
      this,
    );
  }

  private eventListenerComplexChange(_type: string, target: unknown): void {
    const key = this.keyOf(target);
    if (key !== undefined) this.release(key, true);
  }
}

Interfaces.mark(CompositeParams, 'IComplexData');
