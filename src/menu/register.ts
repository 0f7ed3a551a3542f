import { CustomAvatarsSelector } from './avatars/CustomAvatarsSelector';
import { ContestLeaderboardList } from './contests/ContestLeaderboardList';
import { ContestListCell } from './contests/ContestListCell';
import { CPExchangeCell } from './money/CPExchangeCell';

/** Classes that configurations create by name. */
export const menuClasses = { ContestLeaderboardList, ContestListCell, CPExchangeCell, CustomAvatarsSelector };
