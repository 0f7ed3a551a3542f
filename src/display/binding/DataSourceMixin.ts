/*
 * Writes values from the data tree into properties of a component. A pooled DataSource parses the
 * source text and watches the paths, and its "change" event names the properties that
 * eventListenerDataSource then assigns. The DataSource exists only while the source text is not
 * empty, and it gets the data roots of the component at the start and on each later change.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { StringUtils } from '../../core/utils/StringUtils';
import { toText } from '../../format/templateValue';
import { ComponentsPool } from './ComponentsPool';
import { DataSource } from './DataSource';
import type { DataOwner } from './DataVisibleMixin';
import type { Constructor } from './SimpleDataRootMixin';

/**
 * Concerns types only. The marker itself is set on the class by the call of Interfaces.mark below.
 */
declare module '../../core/events/Interfaces' {
  interface Markers {
    IDataSource: { dataSource: string };
  }
}

/** Mixin for properties that follow the data tree. */
export function DataSourceMixin<T extends Constructor<DataOwner>>(Base: T) {
  class DataSourceMixin extends Base {
    private _dataSource: DataSource | undefined;

    override destructor(): void {
      super.destructor();
      // Uses the setter, so the DataSource returns to the pool without touching the properties.
      this.dataSource = '';
    }

    override drawDataRoot(value: string, identifier: string): void {
      super.drawDataRoot(value, identifier);
      this._dataSource?.setDataRoot(value, identifier);
    }

    get dataSource(): string {
      return this._dataSource?.source ?? '';
    }

    /** If the source is removed, the properties keep their values. */
    set dataSource(value: string | null | undefined) {
      if (value) {
        if (!this._dataSource) {
          this._dataSource = ComponentsPool.get(DataSource);
          this.applyDataRoots(this._dataSource);
          // The listener must be added before the source is set, because the initial values arrive
          // through the first "change" event.
          this._dataSource.addEvent(SimpleCall.CHANGE, this.eventListenerDataSource, this);
        }
        this._dataSource.source = value;
      } else if (this._dataSource) {
        const source = this._dataSource;
        // Cleared before storing, so the getter already returns an empty text.
        this._dataSource = undefined;
        ComponentsPool.store(source);
      }
    }

    eventListenerDataSource(_type: string, source: DataSource, names: ReadonlySet<string>): void {
      for (const name of names) {
        // Setting the previous property may have closed the component or changed its source.
        if (!source.value.has(name)) continue;
        const value = source.value.get(name);
        try {
          // The names come from the source text, so the compiler can't check them. An error in one
          // setter is logged with its value and path, and the remaining properties are still set.
          (this as unknown as Record<string, unknown>)[name] = value;
        } catch (error) {
          const lines = [
            `[data] Error while trying to set '${name}':`,
            `  value = '${toText(value)}'`,
            `  source = '${source.schemes.get(name)}'`,
            StringUtils.extractError(error),
          ];
          QVLog.error(lines.join('\n'), this);
        }
      }
    }
  }

  Interfaces.mark(DataSourceMixin, 'IDataSource');
  return DataSourceMixin;
}
