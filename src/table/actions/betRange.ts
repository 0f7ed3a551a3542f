// Calculations for the bet slider: range, step and presets.
import type { ForbiddenList } from '../../controls/sliders/SliderUtils';
import { BigMath } from '../../core/math/BigMath';
import { AppSettings } from '../../core/settings/AppSettings';
import { PokerSettings as S } from '../../core/settings/PokerSettings';
import { GameTypes } from '../../net/vocabulary/tables/GameTypes';
import { ActionsConstants } from '../../sessions/table/state/ActionsConstants';
import type { BetField, PokerBets } from '../../sessions/table/state/PokerBets';
import type { GameDetails } from '../contracts/tableInfo';
import { usesRaiseTo } from './ActionsInfo';
import type { OfferedAction } from './ActionsOwner';

/** Settings of the bet slider for one turn. */
export interface PokerSliderOptions {
  readonly actionName: string;
  readonly action: OfferedAction;
  /** Slot of the button that shows the amount. */
  readonly btnIndex: number;
  readonly min: number;
  readonly max: number;
  readonly forbidden: ForbiddenList;
  readonly step: number;
  /** Base for fractions of the pot. */
  readonly totalPot: number;
  readonly maxBet: number;
}

const LAST_PRESET = 6;

/**
 * Fields of the bets for each action. Several actions can be offered together, so each has its own amount.
 */
const CHOSEN_AMOUNTS: Readonly<Record<string, BetField>> = {
  Bet: 'bet',
  Raise: 'raise',
  BringIn: 'bringin',
  Open: 'open',
  Blind: 'blind',
  Chaal: 'chaal',
};

/** Stores the slider's value in the bets. */
export function chooseAmount(action: string, value: number, bets: PokerBets): void {
  const field = CHOSEN_AMOUNTS[action];
  if (field) bets[field] = BigMath.sum(value, -shownBet(action, bets));
}

/** Returns the difference between the slider's value and the amount that is sent. */
export const shownBet = (action: string, bets: PokerBets): number =>
  action === 'Raise' && usesRaiseTo() ? bets.myBet : 0;

/** Returns the slider's range, or undefined if there is only one possible amount. */
export function betRange(
  { name, min: least = 0, max: most = least }: OfferedAction,
  bets: PokerBets,
  gameType: string,
): (Pick<PokerSliderOptions, 'min' | 'max' | 'forbidden'> & { start: number }) | undefined {
  if (least >= most) return undefined;
  const shown = (amount: number) => BigMath.sum(amount, shownBet(name, bets));
  const [min, max] = [shown(least), shown(most)];
  const start = shown(bets[CHOSEN_AMOUNTS[name] ?? 'bet'] || least);
  // In Teen Patti, players can keep the stake or at least double it.
  const doubles = gameType === GameTypes.TEEN_PATTI && (name === 'Blind' || name === 'Chaal');
  const forbidden = doubles ? [[min, Math.min(BigMath.multiply(min, 2), max)]] : undefined;
  return { min, max, start, forbidden };
}

export function betStep(details: GameDetails): number {
  const small = AppSettings.boolean(S.TABLE_SLIDER_SB_INSTEAD_BB) && !details.buttonBlind;
  // As soon as a break is due, there is no current level, but the last hand continues.
  const level = details.tiCurrentLevel ?? details.tiNextLevel;
  if (details.isTournament) return level?.[small ? 'lowStake' : 'highStake'] ?? 0;
  return (small && details.gameType !== GameTypes.TEEN_PATTI ? details.stacksLow : details.stacksHigh) ?? 0;
}

/**
 * Returns the amount of the player's default preset for this street. 0 if there is none, or if it is outside
 * the range.
 */
export function autoBetValue(
  options: Pick<PokerSliderOptions, 'min' | 'max' | 'totalPot' | 'maxBet'>,
  details: GameDetails,
  street: string,
  myBet: number,
): number {
  const postFlop = !!street && street !== ActionsConstants.PRE_FLOP;
  const setting = (...ending: (string | number)[]) =>
    [
      S.BET_SLIDER_SETTING_PREFIX,
      details.isTournament ? S.BET_SLIDER_TOURNAMENT_SETTING_PREFIX : S.BET_SLIDER_CASH_GAMES_SETTING_PREFIX,
      postFlop ? S.BET_SLIDER_POST_FLOP_SETTING_PREFIX : S.BET_SLIDER_PRE_FLOP_SETTING_PREFIX,
      ...ending,
    ].join('_');
  const index = AppSettings.number(setting(S.BET_SLIDER_AUTO_BET_SETTING_PREFIX), -1);
  if (!(index >= 0 && index <= LAST_PRESET)) return 0;

  const factor = AppSettings.number(setting(S.BET_SLIDER_INPUT_SETTING_PREFIX, index));
  const times = (base: number | undefined) => BigMath.multiply(base, factor);
  const own = usesRaiseTo() ? myBet : 0;
  const ofPot = times(options.totalPot);
  const amounts = new Map([
    ['BIG_BLIND', times(details.isTournament ? details.tiCurrentLevel?.highStake : details.stacksHigh)],
    ['POT1_2', ofPot],
    ['POT2_3', ofPot],
    ['POT3_4', ofPot],
    ['MAX', options.max],
    ['MULTIPLIER', BigMath.sum(times(options.maxBet), own)],
    ['%POT', BigMath.sum(BigMath.divide(ofPot, 100), own)],
  ]);
  const exact = amounts.get(AppSettings.string(setting(S.BET_SLIDER_COMBO_BOX_SETTING_PREFIX, index))) ?? 0;
  const amount = details.isTournament ? BigMath.round(exact) : exact;
  return amount < options.min || amount > options.max ? 0 : amount;
}
