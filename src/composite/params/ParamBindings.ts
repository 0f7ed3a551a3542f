/*
 * Connects params to the data tree, to computed expressions and to settings, and writes later
 * changes back through the callback given to the constructor. A call of bind creates the
 * connection and returns the first value directly. After listen, changes arrive in the three event
 * handlers, which all end in write. The pooled objects belong to this class until clear detaches
 * and returns them.
 */
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { StringUtils } from '../../core/utils/StringUtils';
import { ComponentsPool } from '../../display/binding/ComponentsPool';
import { DataCondition } from '../../display/binding/DataCondition';
import { DataLabel } from '../../display/binding/DataLabel';
import { DataSource } from '../../display/binding/DataSource';
import type { IDataRoot } from '../../display/binding/SimpleDataRootMixin';
import { toText } from '../../format/templateValue';
import { DataMethod } from './DataMethod';
import { convertTyped } from './values';
import type { BindingKind } from './vocabulary';

type Computed = DataCondition | DataLabel | DataMethod;

/** Updates params when the data tree or the player's settings change. Uses pooled objects for this. */
export class ParamBindings {
  /** All params that follow a data path share one source. */
  private _sources: DataSource | undefined;
  /**
   * Lets a change event find its binding and lets clear return it to the pool. Kind and source
   * serve only the error messages.
   */
  private readonly _computed = new Map<Computed, { kind: string; source: string }>();
  /**
   * Keyed by param, because several params can follow the same setting.
   */
  private readonly _settings = new Map<string, { key: string; type: string }>();

  constructor(
    private readonly _params: IDataRoot,
    private readonly _write: (name: string, value: unknown) => void,
  ) {}

  /** Binds a param and returns its current value. `context` is the object whose methods are called. */
  bind(name: string, type: string, kind: BindingKind, source: string, context: object): unknown {
    switch (kind) {
      case 'source':
        return this.bindSource(name, source);
      case 'setting':
        // The first value is returned as read. The type is kept for later changes, which
        // eventListenerSettingChange converts.
        this._settings.set(name, { key: source, type });
        return AppSettings.string(source, null);
      case 'condition': {
        // The data roots are applied in keep, so it has to run before the source is set and
        // evaluated.
        const condition = this.keep(ComponentsPool.get(DataCondition), name, kind, source);
        condition.source = source;
        return condition.value;
      }
      case 'label': {
        const label = this.keep(ComponentsPool.get(DataLabel), name, 'dataLabel', source);
        label.label = source;
        return label.value;
      }
      case 'method': {
        const method = this.keep(ComponentsPool.get(DataMethod), name, kind, source);
        // The context comes first: while there is no source, setting it calls nothing, so the
        // function runs once. In the other order a converter would run twice.
        method.context = context;
        method.source = source;
        return method.value;
      }
    }
  }

  /** Must be called after all params exist. */
  listen(): void {
    this._sources?.addEvent(SimpleCall.CHANGE, this.eventListenerSourcesChange, this);
    for (const binding of this._computed.keys()) {
      binding.addEvent(SimpleCall.CHANGE, this.eventListenerComputedChange, this);
    }
    // The status object is shared, so clear has to remove this listener under the same condition.
    if (this._settings.size)
      AppSettings.status.addEvent(SimpleCall.REFRESH, this.eventListenerSettingChange, this);
  }

  setDataRoot(value: string, identifier: string): void {
    this._sources?.setDataRoot(value, identifier);
    for (const binding of this._computed.keys()) binding.setDataRoot(value, identifier);
  }

  clear(): void {
    // Has to be checked before the map is emptied, otherwise the listener would stay attached.
    if (this._settings.size)
      AppSettings.status.removeEvent(SimpleCall.REFRESH, this.eventListenerSettingChange, this);
    this._settings.clear();
    if (this._sources) ComponentsPool.store(this._sources);
    this._sources = undefined;
    for (const binding of this._computed.keys()) ComponentsPool.store(binding);
    this._computed.clear();
  }

  private keep<T extends Computed>(binding: T, name: string, kind: string, source: string): T {
    // Registered before the source is set, so that clear also returns a binding whose source
    // causes an error.
    this._computed.set(binding, { kind, source });
    binding.name = name;
    this._params.applyDataRoots(binding);
    return binding;
  }

  private bindSource(name: string, path: string): unknown {
    // Created with the first data path. Later paths join the same object, which already has its
    // roots.
    if (!this._sources) this._params.applyDataRoots((this._sources = ComponentsPool.get(DataSource)));
    this._sources.addScheme(name, path);
    // Without a scheme the param would never be updated, so binding it fails.
    if (!this._sources.schemes.has(name))
      throw new Error(`[composite] Param='${name}' has no data path: "${path}"`);
    return this._sources.value.get(name);
  }

  private eventListenerSourcesChange(_type: string, sources: DataSource, names: ReadonlySet<string>): void {
    for (const name of names) {
      // Setting the previous param may have removed the bindings.
      if (sources !== this._sources) return;
      this.write(name, sources.value.get(name), 'source', sources.schemes.get(name));
    }
  }

  private eventListenerComputedChange(_type: string, binding: Computed, value: unknown): void {
    // Nothing is found if the bindings were cleared while the change was being reported. The value
    // is then dropped.
    const known = this._computed.get(binding);
    if (known) this.write(binding.name, value, known.kind, known.source);
  }

  private eventListenerSettingChange(_type: string, _target: unknown, keys: readonly string[]): void {
    // If a write clears the bindings, the map becomes empty and the loop ends.
    for (const [name, { key, type }] of this._settings) {
      if (keys.includes(key)) this.write(name, convertTyped(type, AppSettings.string(key)), 'setting', key);
    }
  }

  /** Logs errors, because an exception would reach the code that changed the data. */
  private write(name: string, value: unknown, kind: string, source = ''): void {
    // Because the error is caught for each param, the remaining params of the same change are
    // still updated.
    try {
      this._write(name, value);
    } catch (error) {
      const lines = [
        `[composite][data] Error while trying to set '${name}' by ${kind}:`,
        `  value = '${toText(value)}'`,
        `  source = '${source}'`,
        StringUtils.extractError(error),
      ];
      QVLog.error(lines.join('\n'), this._params);
    }
  }
}
