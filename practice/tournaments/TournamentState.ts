import type { Site } from '../Site';
import type { TableState } from '../table/TableState';
import type { Clock } from './Clock';
import type { Entry } from './Entry';
import type { Field } from './Field';
import type { TournamentSettings } from './TournamentSettings';

export type Status = 'REGISTERING' | 'SEATING' | 'LATE_REG' | 'RUNNING' | 'DEALING' | 'COMPLETED';

/** The parts of a tournament that its messages need. */
export interface TournamentState {
  readonly site: Site;
  readonly settings: TournamentSettings;
  readonly field: Field;
  readonly clock: Clock;
  readonly status: Status;
  /** The start time, if it is known. */
  readonly start: number | undefined;
  readonly end: number | undefined;
  /** The time from the start to the first hand. */
  readonly seating: number;
  readonly tables: readonly TableState[];
  readonly rebuysOpen: boolean;
  readonly rebuys: { isOpenTo(entry: Entry | undefined): boolean };
  /** True until the end of the add-on break. */
  readonly addonAhead: boolean;
  /** True if the players may negotiate a deal. */
  readonly mayDeal: boolean;
}
