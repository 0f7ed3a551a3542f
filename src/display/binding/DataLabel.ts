import { EventCaller } from '../../core/events/EventCaller';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import { Screening } from '../../core/xml/Screening';
import { CoreFormatIds } from '../../format/CoreFormatIds';
import { formatUnit, parseTemplate, type Part } from '../../format/knownTemplate';
import { toText } from '../../format/templateValue';
import type { DataWatcher } from '../../data/DataWatcher';
import type { IStoreComponent } from './ComponentsPool';
import { keepPooled } from './keepPooled';
import { SimpleDataRootMixin } from './SimpleDataRootMixin';

/** Parameter that is a data path. */
interface Bound {
  readonly watcher: DataWatcher;
  readonly deny: boolean;
}

/**
 * Template unit as a list of its parameters. These are plain texts, data paths, or lists of parts that are
 * joined.
 */
type Unit = readonly (string | Bound | readonly Piece[])[];
type Piece = string | Unit;

/** Period of the shared timer, and minimum refresh period, in milliseconds. */
const DATA_UPDATE_DELAY = 1000;
const LABELS_TO_UPDATE = new Set<DataLabel>();
let updateTimer: UpdateTimer | undefined;

/** Label template whose parameters may be data paths. Raises "change" with the new text. Pooled. */
export class DataLabel extends SimpleDataRootMixin(EventCaller) implements IStoreComponent {
  static readonly DATA_UPDATE_DELAY = DATA_UPDATE_DELAY;

  private _label = '';
  private _formatStyle = '';
  private _template: readonly Piece[] = [];
  private _value = '';
  private _updateDelay = 0;
  private _updateDelayCounter = Number.MAX_VALUE;

  static unsubscribeTimer(label: DataLabel): void {
    if (!LABELS_TO_UPDATE.delete(label) || LABELS_TO_UPDATE.size) return;
    updateTimer?.destructor();
    updateTimer = undefined;
  }

  static eventListenerUpdate(): void {
    // Use a copy, because labels may be removed and added during the loop.
    for (const label of Array.from(LABELS_TO_UPDATE)) label.timerTick();
  }

  /** The original template. */
  get label(): string {
    return this._label;
  }

  set label(value: unknown) {
    const text = toText(value ?? '');
    if (text === this._label) return;
    this._label = text;
    this.parseLabel(this.parseSpecial(text));
    this.drawValue();
  }

  /** The text style for the unit "format". */
  get formatStyle(): string {
    return this._formatStyle;
  }

  set formatStyle(value: string) {
    if (value === this._formatStyle) return;
    this._formatStyle = value;
    this.drawValue();
  }

  get value(): string {
    return this._value;
  }

  /** Updates the text. For owners that know about other changes. */
  invalidate(): void {
    this.drawValue();
  }

  store(): void {
    this.removeEvents();
    this.stopUpdates();
    this.clearDataWatchers();
    this.clearDataRoots();
    this._label = this._formatStyle = this._value = '';
    this._template = [];
  }

  restore(): void {}

  override destructor(): void {
    keepPooled(this);
  }

  override eventWatcherData(_watcher: DataWatcher): void {
    this.drawValue();
  }

  timerTick(): void {
    this._updateDelayCounter -= DATA_UPDATE_DELAY;
    if (this._updateDelayCounter > 0) return;
    this._updateDelayCounter = this._updateDelay;
    this.drawValue();
  }

  /** Removes the refresh marker "%DU%" from the template. It contains the period in milliseconds. */
  private parseSpecial(text: string): string {
    if (!text.includes(Screening.DATA_UPDATE)) {
      this.stopUpdates();
      return text;
    }
    const [marker = '', period] = Screening.RXP_DATA_UPDATE.exec(text) ?? [];
    const delay = Number(period);
    if (!(delay >= DATA_UPDATE_DELAY)) {
      QVLog.error(`Delay for label update mast be more then 1000, current '${delay}'..`, this);
      this.stopUpdates();
      return text;
    }
    this._updateDelay = delay;
    this._updateDelayCounter = Math.min(this._updateDelayCounter, delay);
    LABELS_TO_UPDATE.add(this);
    if (!updateTimer) {
      updateTimer = new UpdateTimer(DATA_UPDATE_DELAY, 0, DataLabel.eventListenerUpdate, DataLabel);
      updateTimer.start();
    }
    return text.replace(marker, '');
  }

  private stopUpdates(): void {
    DataLabel.unsubscribeTimer(this);
    this._updateDelay = 0;
    this._updateDelayCounter = Number.MAX_VALUE;
  }

  private parseLabel(source: string): void {
    this.clearDataWatchers();
    this._template = this.bind(parseTemplate(source, 0, true)!);
  }

  private bind(parts: readonly Part[]): Piece[] {
    return parts.map(part => {
      if (typeof part !== 'object') return String(part);
      return part.fields.map(field =>
        typeof field === 'string' ? this.bindParameter(field) : this.bind(field),
      );
    });
  }

  private bindParameter(text: string): string | Bound {
    const deny = text.startsWith('!$');
    const watcher = this.startDataWatcher(deny ? text.slice(1) : text);
    return watcher ? { watcher, deny } : text;
  }

  private drawValue(): void {
    const value = Screening.convertToRawString(this.generateValue(this._template));
    if (value === this._value) return;
    this._value = value;
    this.callEvent(SimpleCall.CHANGE, value);
  }

  private generateValue(pieces: readonly Piece[]): string {
    let text = '';
    for (const piece of pieces) text += typeof piece === 'string' ? piece : this.processUnit(piece);
    return text;
  }

  /**
   * Returns the text of a unit. A single parameter is the text itself. Otherwise the first parameter is the
   * name of the formatter.
   */
  private processUnit(unit: Unit): string {
    const values = unit.map(field => {
      if (typeof field === 'string') return field;
      if (!('watcher' in field)) return this.generateValue(field);
      const value: unknown = field.watcher.release(true);
      return field.deny ? !value : value;
    });
    if (values.length === 1) return toText(values[0] ?? null);
    // The unit "format" has two parameters, followed by the text style.
    if (values[0] === CoreFormatIds.FORMAT) values.length = 3;
    return formatUnit(values as string[], this._formatStyle);
  }
}

Interfaces.mark(DataLabel, 'IStoreComponent');
