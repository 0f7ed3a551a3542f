import { BonusesListCell } from './BonusesListCell';

/** Classes that configurations create by name. */
export const bonusClasses = { BonusesListCell };
