import { LevelProgressAnimation } from './LevelProgressAnimation';
import { LevelProgressBar } from './LevelProgressBar';
import { LevelProgressPrizeCell } from './LevelProgressPrizeCell';

/** Classes that configurations create by name. */
export const levelClasses = { LevelProgressAnimation, LevelProgressBar, LevelProgressPrizeCell };
