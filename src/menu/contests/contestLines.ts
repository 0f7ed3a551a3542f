// The lines at the head of a contest's details, as label templates.
import { Screening } from '../../core/xml/Screening';
import { ContestStatus } from '../../net/vocabulary/lobby/ContestStatus';
import { ContestInfo } from '../../sessions/lobby/promotions/ContestInfo';

const styled = (text: string, format: string) => `{format|${text}|contestsInfo.${format}}`;
const value = (text: string) => styled(text, 'contestEndsValue');

/** Texts draw a card where its rank is written as a capital. */
export const cardsText = (codes = ''): string =>
  Screening.convertRawString(codes.replace(/\b[a-z]/g, rank => rank.toUpperCase()));

/** A time of this year is written without the year; `yearOf` tells by which time that is judged. */
export function dateText(time: number, yearOf = time): string {
  const thisYear = new Date(yearOf).getFullYear() === new Date().getFullYear();
  return `{date|${thisYear ? 'DF_dayTime' : 'DF_dayTimeFull'}|${time}}`;
}

export function endLine(
  { status, isLottery, isCashdrop, endDate, drawDate }: ContestInfo,
  offset: number,
): string {
  const dated = (key: string, time: number) => `{locale|${key}} ${value(dateText(time, endDate))}`;
  if (status !== ContestStatus.COMPLETED && (isLottery || isCashdrop))
    return dated(
      isLottery || drawDate ? 'STR_CONTEST_DRAW_ON' : 'STR_CONTEST_DRAW_AFTER',
      drawDate || endDate,
    );
  if (status !== ContestStatus.ACTIVE) return dated('STR_CONTEST_ENDED', endDate);
  const left = `{timeDiv|${endDate}|${offset}|showSeconds|allShort|hideMinutes|usePrefix}`;
  return `%DU%1000%{locale|STR_CONTEST_ENDS} ${value(left)}`;
}

/** Each is empty when there is nothing to tell. */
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

/** In each line what is paid stands before a "+", what is not yet after it. */
export const myPrizesLines = (prizes: string): string =>
  prizes
    .split('\n')
    .map(line => {
      const [paid = '', unpaid = ''] = line.split('+');
      return (
        (paid && styled(paid, 'contestResultsValue')) +
        (unpaid && styled((paid && ' + ') + unpaid, 'contestResultsValueUnpaid'))
      );
    })
    .join('\n');
