import { MissionBasedContestsGroup } from './MissionBasedContestsGroup';
import { MobileBonusButton } from './MobileBonusButton';

/** What configurations make by name. */
export const lobbyBonusClasses = { MissionBasedContestsGroup, MobileBonusButton };
