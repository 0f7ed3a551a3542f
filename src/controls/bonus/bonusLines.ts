/** Data of a bonus row. The texts are label templates. */
export interface BonusRow {
  readonly name: string;
  readonly bonus?: string;
  readonly description?: string;
  readonly isGameBonus?: boolean;
  readonly isActive?: boolean;
  /** From 0 to 1. */
  readonly percentage?: number;
  /** 0 if the bonus doesn't expire. */
  readonly expirationDate?: number;
  /** The amount that has been paid. */
  readonly unlocked?: string;
  readonly action?: string;
}

/**
 * Returns the template of the last lines. "%0" is the paid amount. The values of an active bonus are
 * highlighted.
 */
export function bonusDetails({ isGameBonus, isActive, expirationDate, unlocked }: BonusRow): string {
  const line = (key: string, value: string) =>
    `{locale|${key}} ${isActive ? `{format|${value}|detailsValue}` : value}`;
  const until = isGameBonus ? 'STR_BONUSES_USE_UNTIL' : 'STR_BONUSES_EXPIRE_ON';
  return [
    !isGameBonus && unlocked && line('STR_BONUSES_PAID', '%0'),
    expirationDate && line(until, `{date|DF_lockedBonuses|${expirationDate}}`),
  ]
    .filter(Boolean)
    .join('<br/>');
}
