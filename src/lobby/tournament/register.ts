import { TournamentRegistrationBar } from './TournamentRegistrationBar';
import { TournamentResultCell } from './TournamentResultCell';
import { TourneyStatusIcon } from './TourneyStatusIcon';

/** What configurations make by name. */
export const tournamentClasses = { TournamentRegistrationBar, TournamentResultCell, TourneyStatusIcon };
