/*
 * Puts together the table that maps message names to handlers for one game. The common player and
 * dealer handlers come first and the game's own entries last, so an entry with the same name
 * replaces the common one. Names given to plainActions and actions get the prefix of player
 * actions, while the protocol constants are used as they are. A game without special entries gets
 * just the common handlers, because spreading undefined adds nothing.
 */
import { PokerProtocol as P } from '../../../../net/vocabulary/protocol/PokerProtocol';
import { GameTypes as G } from '../../../../net/vocabulary/tables/GameTypes';
import type { Handlers } from '../keeping';
import * as dealer from './cardsAndPots';
import * as players from './playerActions';
import { changeGameFlagsChange } from './seatOptions';

const { actions, plainActions } = players;

/**
 * Here a change of cards takes the old cards away at once, and the message with the changed cards
 * adds the new ones. Badugi uses the redraw handler instead, which leaves the old cards in place
 * until then.
 */
const DRAW: Handlers = {
  ...plainActions('Parole', 'PostOverBlind'),
  ...actions({ ChangeCards: players.changePlayerActionChangeCards }),
  [P.XML_CHANGED_CARDS]: dealer.changeChangedCards,
};
const STUD = plainActions('BringIn', 'DoubleBet', 'DoubleRaise');

/** Changes that only exist in certain games. */
const SPECIAL: Readonly<Record<string, Handlers>> = {
  [G.POKER32CARD]: DRAW,
  [G.DRAW5CARD]: DRAW,
  [G.MASTOURA]: DRAW,
  [G.STUD7CARD]: STUD,
  [G.STUD7CARD_HIGH_LOW]: STUD,
  [G.RAZZ]: STUD,
  [G.AMERICANA]: plainActions('BringIn'),
  [G.HOLDEM_BLACKJACK]: plainActions('Hit', 'Stand'),
  [G.STOPPA]: plainActions('PostBlind', 'Dismiss', 'Declare'),
  [G.BADUGI]: {
    ...actions({ ChangeCards: players.changePlayerActionRedraw }),
    [P.XML_NEW_ROUND]: dealer.changeNewRound,
    [P.XML_CHANGED_CARDS]: dealer.changeChangedCards,
  },
  [G.TURKISH]: { ...plainActions('Pass', 'Open'), [P.XML_END_ROUND]: dealer.changeEndRound },
  [G.TEEN_PATTI]: {
    ...plainActions(
      'Blind',
      'Chaal',
      'Boot',
      'SideShow',
      'SideShowWinner',
      'SideShowAccept',
      'SideShowReject',
    ),
    ...actions({ Pack: players.changePlayerActionFold, SeeCards: players.changePlayerActionSeeCards }),
  },
  [G.SEKA21]: {
    ...plainActions('PostBlind', 'SkipBlind', 'AcceptSeka', 'RejectSeka'),
    ...actions({ Open: players.changePlayerActionOpen }),
    [P.XML_DISCARD_ALL_CARDS]: dealer.changeDiscardAllCards,
    [P.XML_SHOW_CARDS]: dealer.changeShowCards,
    [P.XML_SEKA_ROUND]: ({ main }) => (main.status.isSeka = true),
  },
};

/** Returns the handlers for the changes of this game, without those that all tables share. */
export const gameChanges = (gameType: string): Handlers => ({
  ...players.PLAYER_ACTIONS,
  ...dealer.DEALER_CHANGES,
  [P.XML_GAME_FLAGS_CHANGE]: changeGameFlagsChange,
  ...SPECIAL[gameType],
});
