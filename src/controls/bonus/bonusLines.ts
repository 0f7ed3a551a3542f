/** A bonus as its cell reads it; the texts are label templates. */
export interface BonusRow {
  readonly name: string;
  readonly bonus?: string;
  readonly description?: string;
  readonly isGameBonus?: boolean;
  readonly isActive?: boolean;
  /** From 0 to 1. */
  readonly percentage?: number;
  /** 0 is none. */
  readonly expirationDate?: number;
  /** The part that has been paid. */
  readonly unlocked?: string;
  readonly action?: string;
}

/** The template of the last lines, whose "%0" is what has been paid; an active bonus has its values highlighted. */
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
