import { EventCaller } from '../../core/events/EventCaller';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { StringUtils } from '../../core/utils/StringUtils';
import { ConditionCalculator } from '../../data/ConditionCalculator';
import { DataService, type DataRoots } from '../../data/DataService';
import { DataWatchType, type DataWatcher } from '../../data/DataWatcher';
import type { IStoreComponent } from './ComponentsPool';
import { keepPooled } from './keepPooled';
import { SimpleDataRootMixin } from './SimpleDataRootMixin';

/** Condition whose operands may be data paths. Raises "change" with the new value. Pooled. */
export class DataCondition extends SimpleDataRootMixin(EventCaller) implements IStoreComponent {
  private _source = '';
  private _value = true;
  /** By operand. Undefined if the operand isn't a data path. */
  private readonly _data = new Map<string, DataWatcher | undefined>();

  /** Returns the current value of a condition with the given data roots. */
  static check(expression: string, roots: DataRoots): boolean {
    return ConditionCalculator.calculate(expression, operand => {
      const parsed = DataService.extractDataPath(operand, '', roots);
      return parsed ? ConditionCalculator.castToSimpleData(DataService.getData(parsed.path)) : operand;
    });
  }

  get source(): string {
    return this._source;
  }

  set source(value: string) {
    if (value === this._source) return;
    this._source = value;
    this.clearData();
    this.drawValue();
  }

  get value(): boolean {
    return this._value;
  }

  store(): void {
    this.removeEvents();
    this.clearData();
    this.clearDataRoots();
    this._source = '';
    this._value = true;
  }

  restore(): void {}

  override destructor(): void {
    keepPooled(this);
  }

  override eventWatcherData(_watcher: DataWatcher): void {
    this.drawValue();
  }

  clearData(): void {
    this._data.clear();
    this.clearDataWatchers();
  }

  readonly keyConvertor = (operand: string): unknown => {
    if (!this._data.has(operand)) {
      this._data.set(operand, this.startDataWatcher(operand, '', true, DataWatchType.CONDITION));
    }
    const watcher = this._data.get(operand);
    return watcher ? watcher.release(true) : operand;
  };

  /**
   * If the condition can't be calculated, logs an error and keeps the value. An exception would reach the
   * code that wrote the data.
   */
  drawValue(): void {
    if (!this._source) return;
    let value: boolean;
    try {
      value = ConditionCalculator.calculate(this._source, this.keyConvertor);
    } catch (error) {
      const reason = StringUtils.extractError(error);
      QVLog.error(`[data] Condition '${this._source}' can't be calculated: ${reason}`, this);
      return;
    }
    if (value === this._value) return;
    this._value = value;
    this.callEvent(SimpleCall.CHANGE, value);
  }
}

Interfaces.mark(DataCondition, 'IStoreComponent');
