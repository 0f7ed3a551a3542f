import { pick } from '../../../core/utils/pick';
import { ComplexFormat } from '../../../format/ComplexFormat';
import type { Parsed } from '../../../net/parsers/fields';
import type {
  ContestDetails,
  parseMyLotteryTickets,
} from '../../../net/parsers/lobby/PromotionsDataParser.contests';
import { ContestRegStatus } from '../../../net/vocabulary/lobby/ContestRegStatus';
import { ContestType } from '../../../net/vocabulary/lobby/ContestType';
import { dropText, resultsText, wonPrizes, type Drop } from './contestTexts';

export type LotteryTickets = Parsed<typeof parseMyLotteryTickets>;

export interface PayoutRow {
  readonly drop: string;
  readonly dropDate: string;
}

function describe(details: ContestDetails, tickets: LotteryTickets | undefined, runtimeOffset: number) {
  const { type, registrationStatus, myResults, players = [] } = details;
  const isLottery = type === ContestType.LOTTERY;
  const number = tickets?.lotteryTicket?.find(ticket => ticket.number)?.number;
  return {
    ...pick(details, 'name', 'type', 'status', 'registrationStatus', 'endDate', 'drawDate'),
    ...pick(details, 'nextDrop', 'prizePool', 'prizePaid', 'prizeWallet'),
    ...pick(details, 'activeMissions', 'completedMissions'),
    isLottery,
    contestId: details.id,
    /** Contains markup. */
    contestDescription: details.description,
    topListSize: details.topListSize || 0,
    nextDropWallet: details.nextDropWallet ?? '',
    isCashdrop: type === ContestType.CASH_DROP,
    isCashdropV2: type === ContestType.CASH_DROP_V2,
    isMissionBased: type === ContestType.MISSION_BASED,
    hideLeaderboard: !!details.hideLeaderboard,
    registrationAvailable: registrationStatus === ContestRegStatus.REGISTRATION_AVAILABLE,
    myTicketsList:
      tickets &&
      (tickets.lotteryTicket ?? []).map(ticket => ({
        number: ticket.number,
        drawDate: ticket.drawDate || 0,
        issueDate: ticket.issueDate || 0,
        won: !!ticket.won,
      })),
    lotteryPrefix: number && `#${number.slice(0, number.indexOf('-') + 1)}`,
    lotteryWinners: (isLottery ? players : []).flatMap(player =>
      (player.prizes?.offlinePrize ?? []).map(prize => ({
        ...pick(player, 'nickname', 'me', 'place', 'points'),
        ticket: prize.ticket,
        drawDate: prize.drawDate,
        comment: prize.comment,
      })),
    ),
    winners: isLottery ? [] : players,
    hidePrizes: !isLottery && !players.some(({ prizes = {} }) => Object.keys(prizes).length),
    historyPayout: [] as PayoutRow[],
    myResults: resultsText(details),
    myCombination:
      type === ContestType.HHB && myResults?.place
        ? { nickname: '', place: myResults.place, points: myResults.points, hhbCards: myResults.hhbCards }
        : undefined,
    myPrizes: myResults ? wonPrizes(myResults.paidPrizes, myResults.unpaidPrizes ?? {}, runtimeOffset) : [],
  };
}

// oxlint-disable-next-line typescript/no-unsafe-declaration-merging
export interface ContestInfo extends ReturnType<typeof describe> {}

/** The data of one contest for its screen. `describe` returns the fields. */
// oxlint-disable-next-line typescript/no-unsafe-declaration-merging
export class ContestInfo {
  constructor(details: ContestDetails, tickets: LotteryTickets | undefined, runtimeOffset: number) {
    Object.assign(this, describe(details, tickets, runtimeOffset));
    this.fillGridHistoryPayout(details.history?.dropHistory ?? [], this.historyPayout);
  }

  /** Fills the rows of paid drops. The first drop in the list is the latest one. */
  fillGridHistoryPayout(drops: readonly Drop[], rows: PayoutRow[]): void {
    rows.length = 0;
    drops.forEach((drop, index) =>
      rows.push({
        drop: dropText(drop, drops.length - index),
        dropDate: ComplexFormat.getLabel(`{date|DF_dayTime|${drop.date}}  `),
      }),
    );
  }
}
