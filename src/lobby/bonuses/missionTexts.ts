// The texts of a mission's row, as label templates.
import { BigMath } from '../../core/math/BigMath';
import { prizeText } from '../../sessions/lobby/promotions/contestTexts';

const PRIZE_KINDS = ['money', 'ticket', 'randomPrize', 'cpLevel'] as const;

type MissionPrizes = Partial<Record<(typeof PRIZE_KINDS)[number], readonly object[] | undefined>>;

export interface Mission {
  readonly name?: string;
  readonly description?: string | undefined;
  readonly progressMax?: number | undefined;
  readonly progressValue?: number | undefined;
  readonly status?: string | undefined;
  readonly wallet?: string | null | undefined;
  readonly hitPrize?: number | undefined;
  readonly sumPoints?: number | undefined;
  readonly instantPrizes?: MissionPrizes | null | undefined;
  readonly paidInstantPrizes?: MissionPrizes | null | undefined;
}

export function progressText({ progressValue, progressMax, wallet }: Mission): string {
  const [value, most] = [BigMath.floor(progressValue || 0, 2), progressMax || 0];
  const text = wallet
    ? `{currencyStacks|${value} / ${most}| / |${wallet}|valueLarges= / large}`
    : `{currency|${value}} / {currency|${most}||large}`;
  return `{format|${text}|missionBasedContestCell.missionPointsProgressReceived}`;
}

/** Empty where the row shows none. */
export function pointsText({
  instantPrizes,
  paidInstantPrizes,
  hitPrize = 0,
  sumPoints = 0,
}: Mission): string {
  const prizes = instantPrizes ?? paidInstantPrizes ?? {};
  if (!(hitPrize > 0 || prizes.money?.length || prizes.ticket?.length || prizes.randomPrize?.length))
    return '';
  const points = instantPrizes ? hitPrize : sumPoints;
  return [
    ...(points > 0 ? [`{number|${points}} {locale|STR_LEADERBOARDS_LBP}`] : []),
    ...PRIZE_KINDS.flatMap(kind => (prizes[kind] ?? []).map(prize => prizeText(`${kind}Text`, prize, 0))),
  ].join(' + ');
}
