import type { Site } from '../Site';
import type { TableState } from '../table/TableState';
import type { Clock } from './Clock';
import type { Entry } from './Entry';
import type { Field } from './Field';
import type { TournamentSettings } from './TournamentSettings';

export type Status = 'REGISTERING' | 'SEATING' | 'LATE_REG' | 'RUNNING' | 'DEALING' | 'COMPLETED';

/** A tournament, as far as it is told about. */
export interface TournamentState {
  readonly site: Site;
  readonly settings: TournamentSettings;
  readonly field: Field;
  readonly clock: Clock;
  readonly status: Status;
  /** When it started or is going to, where that is known. */
  readonly start: number | undefined;
  readonly end: number | undefined;
  /** From the start to the first hand. */
  readonly seating: number;
  readonly tables: readonly TableState[];
  readonly rebuysOpen: boolean;
  readonly rebuys: { isOpenTo(entry: Entry | undefined): boolean };
  /** The break for add-ons is still to come, or is now. */
  readonly addonAhead: boolean;
  /** The players may ask for a deal. */
  readonly mayDeal: boolean;
}
