import { TournamentRegistrationBar } from './TournamentRegistrationBar';
import { TournamentResultCell } from './TournamentResultCell';
import { TourneyStatusIcon } from './TourneyStatusIcon';

/** Classes that configurations create by name. */
export const tournamentClasses = { TournamentRegistrationBar, TournamentResultCell, TourneyStatusIcon };
