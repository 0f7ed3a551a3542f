import { LevelProgressAnimation } from './LevelProgressAnimation';
import { LevelProgressBar } from './LevelProgressBar';
import { LevelProgressPrizeCell } from './LevelProgressPrizeCell';

/** What configurations make by name. */
export const levelClasses = { LevelProgressAnimation, LevelProgressBar, LevelProgressPrizeCell };
