import { FormatService } from '../../../format/FormatService';
import type { TableDetails } from '../../../net/parsers/table/TableDetailsDataParser';
import { TableTags } from '../../../net/vocabulary/tables/TableTags';
import { TableTypes } from '../../../net/vocabulary/tables/TableTypes';
import { required } from '../state/records';

/** The data of a hand that the lists show. */
interface HandSummary {
  readonly tableId: string;
  readonly handId: number;
  readonly mySeat: number;
  readonly myCards: readonly (string | string[])[];
  readonly winners: readonly string[];
  readonly meInWinners: boolean;
  readonly myValue: number;
  readonly totalWins: number;
  readonly folded: boolean;
  readonly mode: string;
}

export type HandInfo = ReturnType<typeof parseHandInfo>;
export type TableInfo = ReturnType<typeof parseTableInfo>;

const tableOf = (details: TableDetails) => required(details.singleTable ?? details.tournamentTable, 'table');

function tableTypeOf({ type, tournamentTable }: TableDetails): string {
  const kind = type === TableTypes.TOURNAMENT_TABLE && tournamentTable?.type;
  const sitAndGo = kind === TableTypes.SITANDGO_TOURNAMENT || kind === TableTypes.REMOTE_SITANDGO_TOURNAMENT;
  return sitAndGo ? TableTypes.SNG_TABLE : type;
}

export function parseHandInfo(hand: HandSummary, details: TableDetails) {
  const { tableId, handId, meInWinners, myValue, totalWins, folded, mode } = hand;
  return {
    tableId,
    handId,
    meInWinners,
    myValue,
    totalWins,
    folded,
    mode,
    cards: hand.myCards.length ? hand.myCards : '',
    winners: hand.winners.join(', '),
    observe: hand.mySeat < 0,
    pots: FormatService.format('currency', totalWins, mode),
    tableType: tableTypeOf(details),
    gameType: tableOf(details).game,
    commitTime: performance.now(),
  };
}

export function parseTableInfo(tableId: string, details: TableDetails) {
  const { singleTable: single, tournamentTable: tournament } = details;
  const { boostPoker, limit, game, mode, anonymous, seats, parameters } = tableOf(details);
  return {
    tableId,
    tableType: tableTypeOf(details),
    integerOnly: details.type === TableTypes.TOURNAMENT_TABLE,
    shareType: details.shareType,
    real: mode !== 'PLAYMONEY',
    boostPoker,
    limitMode: limit,
    gameType: game,
    mode,
    anonymous,
    seatsTotal: seats.seat.length || (seats.number ?? 0),
    ...(single && {
      jackpot: !!single.jackpot,
      straddle: single.straddle,
      stacksLow: parameters.stakesLow || 0,
      stacksHigh: parameters.stakesHigh || 0,
      actionTimeout: parameters.actionTimeout || 0,
      pointScore: parameters.pointScore || 0,
      cap: parameters.cap || 0,
      runItTwice: !!single.tableAttrs?.includes(TableTags.RUN_IT_TWICE),
      runItThreeTimes: !!single.tableAttrs?.includes(TableTags.RUN_IT_THREE_TIMES),
    }),
    ...(tournament && {
      tournamentName: tournament.tournamentName,
      knockoutType: tournament.knockoutType,
      buyIn: tournament.buyIn || 0,
      knockoutFee: tournament.knockoutFee || 0,
      fee: tournament.fee || 0,
      prizeFee: tournament.prizeFee || 0,
    }),
    name: tournament ? `${tournament.tournamentName}, ${details.name}` : details.name,
    totalHands: 0,
    myHands: 0,
    wonHands: 0,
    myValue: 0,
  };
}
