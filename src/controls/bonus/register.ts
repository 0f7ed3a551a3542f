import { BonusesListCell } from './BonusesListCell';

/** What configurations make by name. */
export const bonusClasses = { BonusesListCell };
