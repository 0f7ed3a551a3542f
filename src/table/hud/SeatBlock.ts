import { RootIdentifiers } from '../../data/dataRoots';
import { HudPart } from './HudPart';

export const NO_SEAT = -1;

/** Block of the statistics panel. Watches one entry in the data of a seat, except while it is stored. */
export abstract class SeatBlock<Entry> extends HudPart {
  /** Path of the entry in the data of a seat. */
  protected abstract readonly path: string;
  private _seatIndex = NO_SEAT;
  private _stored = false;

  get seatIndex(): number {
    return this._seatIndex;
  }

  set seatIndex(value: number) {
    if (value === this._seatIndex) return;
    this._seatIndex = value;
    this.follow();
  }

  override store(): void {
    this._stored = true;
    this._seatIndex = NO_SEAT;
    super.store();
  }

  override restore(): void {
    if (!this._stored) return;
    this._stored = false;
    super.restore();
    this.follow();
  }

  protected get entry(): Entry | undefined {
    const asleep = this._stored || this._seatIndex === NO_SEAT;
    return asleep ? undefined : this.getServiceData(`${this._seatIndex}.${this.path}`);
  }

  /** Starts to watch the current seat. */
  protected follow(): void {
    if (!this._configured || this._stored) return;
    this.clearDataWatchers();
    if (this._seatIndex !== NO_SEAT)
      this.startDataWatcher(`${this._seatIndex}.${this.path}`, RootIdentifiers.NETWORK)?.release(true);
    this.drawSeat();
  }

  override eventWatcherData(): void {
    this.drawSeat();
  }

  /** Called if the seat or its entry has changed. */
  protected drawSeat(): void {
    this.invalidateProperties();
    this.invalidateSize();
  }
}
