import { TourneyStatusIcon } from './TourneyStatusIcon';

/** What configurations make by name. */
export const tournamentClasses = { TourneyStatusIcon };
