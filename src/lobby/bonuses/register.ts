import { MissionBasedContestsGroup } from './MissionBasedContestsGroup';
import { MobileBonusButton } from './MobileBonusButton';

/** Classes that configurations create by name. */
export const lobbyBonusClasses = { MissionBasedContestsGroup, MobileBonusButton };
