/*
 * Gives the chat log its line makers for dealing, betting and winning. The base class looks a
 * maker up by the element name of a change and calls it with the writer and the parsed record. The
 * makers keep no state of their own: what the record lacks, such as the player's cards or the
 * board, they read from the table, which must already include the change. A falsy result means no
 * line.
 */
import { FormatService } from '../../../format/FormatService';
import { Lang } from '../../../format/locale/Lang';
import { GameTypes } from '../../../net/vocabulary/tables/GameTypes';
import type { Change } from '../state/records';
import { ACTION_LINES, secret } from './actionLines';
import { ChatMessageLevel, fill, formatPot, getCards, unit, type NewLine } from './chatTexts';
import type { ChatWriter, LineMakers } from './ChatWriter';
import { TableChatMessages } from './TableChatMessages';

type Winners = Change<'getWinners'>;

const BOARDS = ['FIRST', 'SECOND', 'THIRD'];
const NEW_STAKES = 'STR_TABLE_INFO_TOURNAMENT_LIMITS_CHANGE';

/** The chat log of every game with betting rounds: deals, actions and winners. */
export class PokerChatMessages extends TableChatMessages {
  protected override createMainParsersMap(): LineMakers {
    // The later maps win where element names are equal, so a dealer line would replace an action
    // line or one of the base class.
    return { ...super.createMainParsersMap(), ...ACTION_LINES, ...DEALER_LINES };
  }

  /**
   * Returns an empty string while the level lacks the figure that the game needs. Stakes of 10 and
   * 20 read "10/20", or just "20" with a button blind.
   */
  protected override getStackLevelChangeMessage(): string {
    const { tiCurrentLevel, gameType, buttonBlind } = this._writer.table.details;
    const { lowStake, highStake, ante, boot } = tiCurrentLevel ?? {};
    if (gameType === GameTypes.SEKA21)
      return ante ? unit('locale', `${NEW_STAKES}_SEKA_WITH_ANTE`, ante) : '';
    if (gameType === GameTypes.TEEN_PATTI)
      return boot ? unit('locale', `${NEW_STAKES}_BOOT_AMOUNT`, boot) : '';
    if (!lowStake) return '';
    const stakes = buttonBlind ? `${highStake}` : `${lowStake}/${highStake}`;
    return ante
      ? unit('locale', `${NEW_STAKES}_WITH_ANTE`, stakes, ante)
      : unit('locale', NEW_STAKES, stakes);
  }
}

function ownCards(writer: ChatWriter): NewLine | false {
  const seat = writer.seat(writer.table.status.mySeat);
  // The cards come from the game state and not from the change, so this serves several kinds of
  // change. Without a seat there is no line.
  return !!seat && secret(writer.say('STR_CHAT_DEALING_CARDS_PLAYER', getCards(seat.cards)));
}

function dealPlayerCards(writer: ChatWriter, { seats }: Change<'getDealingCards'>): NewLine[] {
  const dealt = seats.seat.find(({ id }) => writer.isMine(id))?.cards;
  // One card whose value has no "xx" is enough to show the player's hand. If all are hidden, or he
  // was dealt none, only the general line is written.
  const own = !!dealt?.some(({ value }) => !/xx/i.test(value)) && ownCards(writer);
  return [secret(writer.say('STR_CHAT_DEALING_CARDS')), ...(own ? [own] : [])];
}

const dealCards =
  (street: string) =>
  (writer: ChatWriter, { board = 0 }: Change<'getDealingBoard'>) => {
    const cards = getCards(writer.table.gameState?.board?.[board]?.card);
    // A change without a board number means the first board. That one goes unnamed only if the
    // table has a single board: with two, both are numbered.
    if (!board && writer.table.status.boards === 1) return writer.say(`STR_CHAT_DEALING_${street}`, cards);
    return writer.say(
      `STR_CHAT_DEALING_${street}_NUMBERED`,
      Lang.lang(`STR_CHAT_${BOARDS[board]}_BOARD`),
      cards,
    );
  };

/** If the winner is insured, the house gets the winnings. */
function winnerLine(writer: ChatWriter, change: Winners, winner: Winners['winners'][number]): NewLine {
  const { seat, amount, pot, combination, lowCombination } = winner;
  const kind = pot ? 'SIDE' : 'MAIN';
  const prize = [writer.chips(amount), ...(pot ? [formatPot(pot)] : [])];
  // A win of 0 stays with the insured player and gets his normal line.
  if (amount > 0 && change.insurances.some(insured => insured.seat === seat)) {
    return writer.say(`STR_CHAT_WINNER_CASINO_WINS_${kind}`, ...prize);
  }
  let key = change.parole ? `GETS_${kind}` : `WINS_${kind}${combination ? '_WITH' : ''}`;
  // A low hand overrides both keys above: with a side pot the key ends in WINS_SIDE_WITH_FORLOW,
  // even if the pot was given by parole.
  if (lowCombination) key = `WINS_${kind}_WITH_FORLOW`;
  const hand = writer.combination(lowCombination || combination);
  const text = fill(`STR_CHAT_WINNER_${key}`, writer.name(seat), ...prize, hand);
  return writer.line(text + (lowCombination ? ' ' : '') + getCards(winner.card));
}

function winners(writer: ChatWriter, change: Winners): NewLine[] {
  // The last winner alone decides whether boards are named, and board 0 counts as named too.
  const several = change.winners.at(-1)?.board !== undefined;
  return BOARDS.flatMap((name, index) => {
    // Boards beyond the third are listed under the third, so no winner is lost.
    const here = change.winners.filter(({ board = 0 }) => Math.min(board, 2) === index);
    const lines = here.map(winner => winnerLine(writer, change, winner));
    // With several boards the first gets its heading even if nobody won there; the others get one
    // only with winners.
    if (index ? !lines.length : !several) return lines;
    return [writer.line(Lang.lang(`STR_CHAT_${name}_BOARD_WINNERS`), ChatMessageLevel.SUMMARY), ...lines];
  });
}

function choseMultiBoard(writer: ChatWriter, vote: Change<'getChooseMultiBoards'>): NewLine | false {
  const { chosenNumberOfBoards: chosen = 0, chooser = -1 } = vote;
  // A player's vote for a single board isn't told. His vote for two asks for
  // STR_PLAYER_REQUESTING_2_BOARDS, and one without a number for the general text.
  if (chooser >= 0 && chosen === 1) return false;
  const asked = chooser >= 0 && !chosen ? 'MULTI_BOARD' : `${chosen}_BOARDS`;
  const key = `STR_PLAYER_REQUESTING_${asked}`;
  // A number of boards that has no text makes no line. Without a chooser the name is empty, and
  // the dealer speaks instead.
  return Lang.exist(key) && writer.say(key, writer.name(chooser) || Lang.lang('STR_CHAT_DEALER'));
}

const DEALER_LINES: LineMakers = {
  DealingCards: dealPlayerCards,
  DealingFlop: dealCards('FLOP'),
  DealingTurn: dealCards('TURN'),
  DealingRiver: dealCards('RIVER'),
  ShowCards: ownCards,
  ChangedCards: (writer, { seat }: Change<'getChangedCards'>) => writer.isMine(seat) && ownCards(writer),
  NewRound: (writer, { round }: Change<'getNewRound'>) =>
    !!round &&
    (writer.table.details.gameType === GameTypes.TURKISH
      ? writer.say('STR_CHAT_OFC_NEW_ROUND')
      : writer.say('STR_CHAT_NEW_DISCARD_ROUND', Lang.lang(`STR_ROUND_${round}`))),
  Winners: winners,
  ChooseMultiBoards: choseMultiBoard,
  MultiBoardsChosen: (writer, { boards }: Change<'getMultiBoardsChosen'>) =>
    boards >= 1 && writer.say(`STR_CHAT_DEALING_${boards}_BOARDS`),
  // The text is already produced at the dealer's level; only the level of the finished line is
  // changed.
  BombPotChange: (writer, { amount }: Change<'getBombPotChange'>) => ({
    ...writer.say('STR_CHAT_BOMB_POT', `${FormatService.format('number', amount)} ${Lang.lang('STR_BB')}`),
    level: ChatMessageLevel.INFO,
  }),
  SekaRound: writer => writer.say('STR_CHAT_SEKA'),
  SynchronousActions: writer =>
    writer.table.details.gameType === GameTypes.SEKA21 && writer.say('STR_REQUESTING_SEKA'),
};
