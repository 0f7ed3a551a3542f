// Texts at the top of a contest's details, as label templates.
import { Screening } from '../../core/xml/Screening';
import { ContestStatus } from '../../net/vocabulary/lobby/ContestStatus';
import { ContestInfo } from '../../sessions/lobby/promotions/ContestInfo';
import { endText, type WonPrize } from '../../sessions/lobby/promotions/contestTexts';

const styled = (text: string, format: string) => `{format|${text}|contestsInfo.${format}}`;
const value = (text: string) => styled(text, 'contestEndsValue');

/** Makes the ranks of cards uppercase, because texts draw only those as cards. */
export const cardsText = (codes = ''): string =>
  Screening.convertRawString(codes.replace(/\b[a-z]/g, rank => rank.toUpperCase()));

export const endLine = (info: ContestInfo, offset: number): string => endText(info, offset, value);

/** Returns texts about the prizes. A text is empty if there is no amount. */
export function prizeLines(info: ContestInfo): { pool: string; paid: string } {
  const money = (amount?: number, wallet?: string) =>
    amount && wallet ? `{currency|${amount}|${wallet}}` : '';
  const [pool, drop] = [money(info.prizePool, info.prizeWallet), money(info.nextDrop, info.nextDropWallet)];
  if (info.isCashdropV2 && info.status !== ContestStatus.COMPLETED) {
    return {
      pool: drop && styled(`{locale|STR_CONTEST_NEXT_DROP} ${drop}`, 'contestNextDropValue'),
      paid: pool && `${styled('{locale|STR_CONTEST_TOTAL_PAID}', 'contestEnds')} ${value(pool)}`,
    };
  }
  const key = info.isCashdropV2 ? 'STR_CONTEST_TOTAL_PAID' : 'STR_CONTEST_PRIZE_POOL';
  return { pool: pool && `{locale|${key}} ${value(pool)}`, paid: '' };
}

/** In each line, prizes that are not paid yet come after the paid ones. */
export const myPrizesLines = (prizes: readonly WonPrize[]): string =>
  prizes
    .map(
      ({ paid, unpaid }) =>
        (paid && styled(paid, 'contestResultsValue')) +
        (unpaid.length ? styled((paid && ' + ') + unpaid.join(' + '), 'contestResultsValueUnpaid') : ''),
    )
    .join('\n');
