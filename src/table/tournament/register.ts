import { BountyDistributor } from './BountyDistributor';
import { DialogChat } from './DialogChat';
import { DialogDealMaking } from './DialogDealMaking';
import { DialogRematch } from './DialogRematch';
import { DialogTournamentResult } from './DialogTournamentResult';
import { TournamentStatusLabel } from './TournamentStatusLabel';
import { WindfallStartScreen } from './WindfallStartScreen';

/** Classes that configurations create by name. */
export const tournamentTableClasses = {
  BountyDistributor,
  DialogChat,
  DialogDealMaking,
  DialogRematch,
  DialogTournamentResult,
  TournamentStatusLabel,
  WindfallStartScreen,
};
