// Texts for a mission's row, as label templates.
import { BigMath } from '../../core/math/BigMath';
import type { Prizes } from '../../net/parsers/lobby/PromotionsDataParser.prizes';
import { FormatIds } from '../../net/vocabulary/keys/FormatIds';
import { type PrizeFormats, prizeTexts } from '../../sessions/lobby/promotions/contestTexts';

const PRIZE_FORMATS: PrizeFormats = {
  money: FormatIds.MONEY_TEXT,
  ticket: FormatIds.TICKET_TEXT,
  randomPrize: FormatIds.RANDOM_PRIZE_TEXT,
  cpLevel: FormatIds.CP_LEVEL_TEXT,
  offlinePrize: '',
  flatAmount: '',
  upgradeCpLevel: '',
};

export interface Mission {
  readonly name?: string;
  readonly description?: string | undefined;
  readonly progressMax?: number | undefined;
  readonly progressValue?: number | undefined;
  readonly status?: string | undefined;
  readonly wallet?: string | null | undefined;
  readonly hitPrize?: number | undefined;
  readonly sumPoints?: number | undefined;
  readonly instantPrizes?: Prizes | null | undefined;
  readonly paidInstantPrizes?: Prizes | null | undefined;
}

export function progressText({ progressValue, progressMax, wallet }: Mission): string {
  // Rounds down to two decimals, so the row doesn't show more progress than was made: 12.349
  // becomes 12.34. Missing numbers count as 0.
  const [value, most] = [BigMath.floor(progressValue || 0, 2), progressMax || 0];
  // With a wallet, both amounts share one template, which gives "12.34 / 2K €" for 12.349 of 2000
  // euros. Without one, each amount has its own.
  const text = wallet
    ? `{currencyStacks|${value} / ${most}| / |${wallet}|valueLarges= / large}`
    : `{currency|${value}} / {currency|${most}||large}`;
  return `{format|${text}|missionBasedContestCell.missionPointsProgressReceived}`;
}

/** Returns an empty string if the row shows no points. */
export function pointsText({
  instantPrizes,
  paidInstantPrizes,
  hitPrize = 0,
  sumPoints = 0,
}: Mission): string {
  // Instant prizes win over paid ones even if they are an empty object.
  const prizes = instantPrizes ?? paidInstantPrizes ?? {};
  // A level or an offline prize alone doesn't make the row show points.
  if (!(hitPrize > 0 || prizes.money?.length || prizes.ticket?.length || prizes.randomPrize?.length))
    return '';
  // `hitPrize` counts only together with instant prizes. With `{}`, a `hitPrize` of 3 and
  // `sumPoints` of 5, the row shows 3.
  const points = instantPrizes ? hitPrize : sumPoints;
  return [
    ...(points > 0 ? [`{number|${points}} {locale|STR_LEADERBOARDS_LBP}`] : []),
    ...prizeTexts(prizes, PRIZE_FORMATS, 0),
  ].join(' + ');
}
