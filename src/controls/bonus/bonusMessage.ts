export interface BonusAnimation {
  readonly globalState?: string | undefined;
  /** The type of the event that brought the bonus. */
  readonly type?: string | undefined;
  readonly unseenCounter?: number | undefined;
  readonly maximum?: number | undefined;
  readonly value?: number | undefined;
  /** The start of the progress animation. */
  readonly oldValue?: number | undefined;
}

const LOCALES_MAP = new Map([
  ['CONTEST_INSTANT_CASH_DROP', 'STR_BONUS_MESSAGE_CASHDROP'],
  ['CONTEST_FINAL', 'STR_BONUS_MESSAGE_FINAL_PRIZE'],
  ['CONTEST_INSTANT_MB', 'STR_BONUS_MESSAGE_INSTANT_PRIZE_MB'],
  ['CONTEST_INSTANT_SCL', 'STR_BONUS_MESSAGE_INSTANT_PRIZE_SCL'],
  ['GAME_BONUS_RELEASED', 'STR_BONUS_MESSAGE_GAME_BONUS_RELEASED'],
]);

/** Returns the locale key of the button's message. */
export function bonusMessage({ type, globalState }: BonusAnimation): string {
  if (type) return LOCALES_MAP.get(type) ?? 'STR_BONUS_MESSAGE_OTHER';
  return globalState === 'random' ? 'STR_BONUS_MESSAGE_RANDOM' : 'STR_BONUS_MESSAGE_LOCKED_BONUS';
}
