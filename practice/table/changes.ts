// Turns the events of a hand into changes for a viewer. `me` is the viewer's seat, or -1 without a seat.
import { type Cents, toAmount } from '../money';
import { BACK, type Card } from '../rules/cards';
import type { Choice, Deed, HandEvent, Placed, Player, Vote } from '../rules/events';
import type { Hand } from '../rules/Hand';
import { xml } from '../xml';
import type { TableState, Turn } from './TableState';

/**
 * Goes out as the `animationTimeout` of the bomb pot change in `handChange`.
 */
export const BOMB_TIME = 3000;

/** Returns the amount, or `undefined` for 0. */
export const anyAmount = (cents: Cents | undefined) => (cents ? toAmount(cents) : undefined);

/** Returns the cards as elements. `first` is the index of the first one. */
export const cardList = (cards: readonly Card[], first = 0): string[] =>
  cards.map((card, at) => xml('Card', { id: first + at }, card));

/**
 * `first` matters when cards join a board that already has some: the ids must continue there
 * instead of starting at 0 again.
 */
export const cardsXml = (cards: readonly Card[], first = 0): string =>
  xml('Cards', {}, cardList(cards, first));

/**
 * Each card keeps the id of its place in the hand. Viewers who may not see the cards get backs
 * with the same ids, so they still learn which places changed.
 */
export const placedXml = (cards: readonly Placed[], open: boolean) =>
  xml(
    'Cards',
    {},
    cards.map(({ id, card }) => xml('Card', { id }, open ? card : BACK)),
  );

/**
 * Shown cards are visible to everybody, even to viewers without a seat. Otherwise only the owner
 * sees them, and not while the player is still blind. Because -1 matches no seat, a spectator sees
 * only shown hands.
 */
export const sees = (me: number, { seat, shown, blind }: Player): boolean => shown || (seat === me && !blind);

/**
 * Hidden cards become backs one by one, so the number of cards stays visible to all.
 */
export const visibleCards = (player: Player, me: number): string =>
  cardsXml(sees(me, player) ? player.cards : player.cards.map(() => BACK));

export const playerAction = (seat: number, me: number, action: string): string =>
  xml('PlayerAction', { seat, me: seat === me || undefined }, action);

/** Returns a player's action with its amounts. */
export const deed = ({ name, amount, dead, other: seat, boards, accept }: Deed): string =>
  xml(name, { amount: anyAmount(amount), dead: anyAmount(dead), seat, boards, accept });

/** Returns an action that also shows the player's cards. */
function opening(hand: Hand, seat: number, name: string, amount = 0): string {
  // This does not check who is watching. Callers must first make sure that the viewer may see
  // these cards. The seat must be in the hand, but a low hand may be missing.
  const names = { combination: hand.made(seat).name, lowCombination: hand.low(seat)?.name };
  return xml(name, { amount: anyAmount(amount), ...names }, cardsXml(hand.player(seat)!.cards));
}

export const activeSeats = (hand: Hand): string =>
  xml(
    'ActiveSeats',
    {},
    hand.alive.map(({ seat }) => xml('Seat', { id: seat })),
  );

/** Returns the names of a player's high and low hands on a board, as parts of the seat or as changes. */
export function combinations(hand: Hand, seat: number, board: number, change: boolean): string {
  // Compared with `undefined` below, because odds of 0 are a real value and have to be sent as 0.
  // Odds of 0.376 become 38.
  const odds = hand.odds.get(seat);
  const about = {
    seat: change ? seat : undefined,
    board: hand.boards.length > 1 ? board : undefined,
    winProbability: odds === undefined ? undefined : Math.round(odds * 100),
  };
  // The board must exist. Callers pass 0 or the index of a board in this hand.
  const cards = hand.boards[board]!;
  // As a change, the element is called `CombinationChange` and names its seat. As part of the
  // state it is just `Combination`, because it already sits inside its seat. Without a low hand,
  // that part is an empty string.
  return Object.entries({ Combination: hand.made(seat, cards), LowCombination: hand.low(seat, cards) })
    .map(([name, made]) =>
      made ? xml(change ? `${name}Change` : name, { ...about, strength: made.name }) : '',
    )
    .join('');
}

/** Returns the viewer's own hand and all hands that have been shown. */
const strengths = (hand: Hand, me: number, board = 0): string =>
  hand.alive.map(player => (sees(me, player) ? combinations(hand, player.seat, board, true) : '')).join('');

/**
 * Needs both a hand and a result, so call it only after the wins are known. A low win names its
 * hand in `lowCombination` instead of `combination`, and a win without a made hand carries no
 * cards. Insurance payments are always listed under pot 0.
 */
export function winners({ dealer: { hand, result } }: TableState): string {
  return xml(
    'Winners',
    { parole: result!.parole || undefined },
    result!.wins.map(({ seat, amount, pot, board, made, low }) =>
      xml(
        'Winner',
        { seat, amount: toAmount(amount), pot, board, [low ? 'lowCombination' : 'combination']: made?.name },
        made && cardsXml(made.cards),
      ),
    ),
    [...hand!.insured].map(([seat, amount]) => xml('Insurance', { seat, amount: toAmount(amount), pot: 0 })),
  );
}

/**
 * The chosen number and the voting seats go out only when `boards` is above 0. With 0, the spread
 * adds nothing and the message only asks the chooser.
 */
export const voteXml = (table: TableState, { chooser, boards, voters }: Vote): string =>
  xml('ChooseMultiBoards', {
    time: table.turnTime,
    startTime: Date.now(),
    chooser,
    maxBoards: table.settings.boards,
    ...(boards > 0 && { chosenNumberOfBoards: boards, votingSeats: voters.join() }),
  });

/** Returns the change for an event, except for turns: `turnsChange` handles them. */
export function handChange(table: TableState, event: HandEvent, me: number): string {
  // Every event needs the dealer's hand, so changes have to be made while the dealer still holds
  // it.
  const hand = table.dealer.hand!;
  const by = (seat: number, action: string) => playerAction(seat, me, action);
  // Refreshes the strengths only for the player whose cards the event concerns. Other viewers get
  // nothing extra.
  const own = (seat: number) => (seat === me ? strengths(hand, me) : '');
  switch (event.kind) {
    case 'post':
    case 'act':
      // With `shows`, the cards go to all viewers along with the action.
      return by(event.seat, event.shows ? opening(hand, event.seat, event.name, event.amount) : deed(event));
    case 'bomb':
      return xml('BombPotChange', { amount: event.blinds, animationTimeout: BOMB_TIME });
    case 'cards': {
      // Seats are listed in the order that `behind` gives from the button. Each viewer gets a
      // different version, with backs for the hands that they may not see.
      const seats = hand
        .behind(hand.setup.button)
        .map(each => xml('Seat', { id: each.seat }, visibleCards(each, me)));
      return xml('DealingCards', {}, seats) + strengths(hand, me);
    }
    case 'uncalled':
      return by(event.seat, xml('UncalledBet', { amount: toAmount(event.amount) }));
    case 'pots':
      return xml(
        'PotsChange',
        {},
        event.moves.map(({ pot, seat, amount }) => xml('Pot', { pot, change: toAmount(amount), seat })),
      );
    case 'board': {
      const { street, cards, board } = event;
      // The board already contains the new cards, so their first id is its length minus their
      // number. Three cards on an empty board start at 3 - 3 = 0, and a fourth one gets 4 - 1 = 3.
      const list = cardsXml(cards, hand.boards[board]!.length - cards.length);
      return (
        xml(`Dealing${street}`, hand.boards.length > 1 ? { board } : {}, list) + strengths(hand, me, board)
      );
    }
    case 'discard': {
      const action = by(event.seat, xml(event.name, {}, placedXml(event.cards, event.seat === me)));
      // Only a `Discard` refreshes the owner's strength. Actions with another name leave it as it
      // was.
      return action + (event.name === 'Discard' ? own(event.seat) : '');
    }
    case 'drawn':
      return (
        xml('ChangedCards', { seat: event.seat }, placedXml(event.cards, event.seat === me)) + own(event.seat)
      );
    case 'round':
      return xml('NewRound', { round: event.number });
    case 'look':
      // Without a seat, the event is for all players at once: each viewer gets their own cards,
      // and viewers without cards get nothing.
      if (event.seat === undefined)
        return hand.player(me)?.cards.length ? opening(hand, me, 'ShowCards') : '';
      // The others learn that the player looked, but not what they saw.
      return (
        by(event.seat, event.seat === me ? opening(hand, me, 'SeeCards') : xml('SeeCards')) + own(event.seat)
      );
    case 'show':
      return by(event.seat, opening(hand, event.seat, 'Show'));
    case 'muck':
      // Only the player who mucks gets the cards and their names; the others get an empty element.
      return by(event.seat, event.seat === me ? opening(hand, me, 'Muck') : xml('Muck'));
    case 'odds':
      return strengths(hand, me);
    case 'vote':
      return voteXml(table, event);
    case 'boards': {
      const split = event.count > 1 ? xml('BoardsNumberChanged', { number: event.count }) : '';
      return xml('MultiBoardsChosen', { boards: event.count }) + split;
    }
    case 'seka':
      return `<SekaRound/><DiscardAllCards/>${activeSeats(hand)}`;
    case 'rake':
      // The index of a part is the number of its pot, so empty parts must be skipped here and not
      // filtered out earlier. Parts of 50, 0 and 20 give changes for pots 0 and 2.
      return xml(
        'RakeChange',
        {},
        event.parts.map((part, pot) => part > 0 && xml('Rake', { pot, change: toAmount(part) })),
      );
    case 'fee':
      return xml('JackpotFeeChange', {}, xml('JackpotFee', { pot: 0, change: toAmount(event.amount) }));
    case 'win':
      return winners(table);
    default:
      return '';
  }
}

const choicesXml = (choices: readonly Choice[]): string =>
  xml(
    'Actions',
    {},
    choices.map(({ name, amount, min, max, dead, fee, ...rest }) => {
      // Amounts of 0 become `undefined`. All other fields of a choice pass through unchanged as
      // attributes.
      const amounts = Object.entries({ amount, min, max, dead, fee }).map(([key, each]) => [
        key,
        anyAmount(each),
      ]);
      return xml(name, { ...Object.fromEntries(amounts), ...rest });
    }),
  );

/**
 * Returns the viewer's actions in this turn. While another player bets, these are actions to choose in
 * advance.
 */
export function offers(
  { dealer: { hand }, settings, seats }: TableState,
  turn: Turn,
  me: number,
): string | false {
  // The fast fold is not among the hand's own choices, so it is added both to a player's turn and
  // to the actions in advance.
  const fast = settings.fastFold && hand?.betting ? [{ name: 'FastFold' }] : [];
  if (turn.seat === me) return choicesXml([...turn.choices, ...fast]);
  const player = hand?.betting && hand.player(me);
  // Nothing can be chosen in advance by viewers outside the hand, or by players who have folded,
  // have no chips left or sit out.
  if (!player || player.folded || player.stack <= 0 || seats[me]?.out) return false;
  // Clients show the lowest amount of an action in advance, so always include `min`.
  return choicesXml([
    ...hand.choices(me).map(each => (each.amount ? { min: each.amount, ...each } : each)),
    ...fast,
  ]);
}

export function turnAttributes(table: TableState, { seat, time, started, onBank }: Turn) {
  // The seat must be occupied while it has a turn.
  const { bank, account } = table.seats[seat]!;
  // On the time bank, `timeBank` is the time of this turn. Before that, it is what the player has
  // left, but only while the hand is in a betting phase. `absent` can only apply to seats with an
  // account.
  return {
    seat,
    time,
    startTime: started,
    elapsed: Date.now() - started,
    timeBank: onBank ? time : (table.dealer.hand?.betting && bank) || undefined,
    useTimeBank: onBank || undefined,
    absent: (account && !table.isPresent(account)) || undefined,
  };
}

/** Returns the players who have to act now, with their choices. */
export function turnsChange(table: TableState, me: number): string {
  const { turn: single, turns } = table.dealer;
  const each = [...turns.values()].map(turn =>
    xml('ActiveChange', turnAttributes(table, turn), offers(table, turn, me)),
  );
  // Simultaneous turns are wrapped in one element. A single turn goes out bare, and without turns
  // the result is an empty string.
  return single || turns.size === 0 ? each.join('') : xml('SynchronousActions', {}, each);
}
