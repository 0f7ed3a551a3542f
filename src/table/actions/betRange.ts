// The arithmetic of the bet slider: its range, its step and the player's presets.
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

/** The bet slider of one decision. */
export interface PokerSliderOptions {
  readonly actionName: string;
  readonly action: OfferedAction;
  /** The slot of the button that shows the amount. */
  readonly btnIndex: number;
  readonly min: number;
  readonly max: number;
  readonly forbidden: ForbiddenList;
  readonly step: number;
  /** What fractions of the pot are taken of. */
  readonly totalPot: number;
  readonly maxBet: number;
}

const LAST_PRESET = 6;

/** Several of them may be offered at once, each with an amount of its own. */
const CHOSEN_AMOUNTS: Readonly<Record<string, BetField>> = {
  Bet: 'bet',
  Raise: 'raise',
  BringIn: 'bringin',
  Open: 'open',
  Blind: 'blind',
  Chaal: 'chaal',
};

/** Takes what the slider shows for an action into its amount. */
export function chooseAmount(action: string, value: number, bets: PokerBets): void {
  const field = CHOSEN_AMOUNTS[action];
  if (field) bets[field] = BigMath.sum(value, -shownBet(action, bets));
}

/** What the slider shows on top of the amount that is sent. */
export const shownBet = (action: string, bets: PokerBets): number =>
  action === 'Raise' && usesRaiseTo() ? bets.myBet : 0;

/** Nothing where there is no amount to choose. */
export function betRange(
  { name, min: least = 0, max: most = least }: OfferedAction,
  bets: PokerBets,
  gameType: string,
): (Pick<PokerSliderOptions, 'min' | 'max' | 'forbidden'> & { start: number }) | undefined {
  if (least >= most) return undefined;
  const shown = (amount: number) => BigMath.sum(amount, shownBet(name, bets));
  const [min, max] = [shown(least), shown(most)];
  const start = shown(bets[CHOSEN_AMOUNTS[name] ?? 'bet'] || least);
  // There one stays with the stake, or at least doubles it.
  const doubles = gameType === GameTypes.TEEN_PATTI && (name === 'Blind' || name === 'Chaal');
  const forbidden = doubles ? [[min, Math.min(BigMath.multiply(min, 2), max)]] : undefined;
  return { min, max, start, forbidden };
}

export function betStep(details: GameDetails): number {
  const small = AppSettings.boolean(S.TABLE_SLIDER_SB_INSTEAD_BB) && !details.buttonBlind;
  // Once a break is due no level is current, while the last hand before it goes on.
  const level = details.tiCurrentLevel ?? details.tiNextLevel;
  if (details.isTournament) return level?.[small ? 'lowStake' : 'highStake'] ?? 0;
  return (small && details.gameType !== GameTypes.TEEN_PATTI ? details.stacksLow : details.stacksHigh) ?? 0;
}

/** The amount of the preset that the player bets by default on this street; 0 without one, or outside the range. */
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
