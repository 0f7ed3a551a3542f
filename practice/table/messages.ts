import type { Account, Profile } from '../accounts/Account';
import { toAmount, type Cents } from '../money';
import { BACK, type Card } from '../rules/cards';
import type { Choice, HandEvent, Player } from '../rules/PokerHand';
import { escape, xml } from '../xml';
import type { Seated } from './Seated';
import type { Table } from './Table';

/** What a table says, as one of those who watch it hears it. `me` is the seat of the viewer, -1 without one. */

export const message = (changes: string, ...more: string[]): string =>
  xml('Message', {}, xml('Changes', {}, changes), more);

/** `first` is the number of the first card, where others lie before it. */
const cardList = (cards: readonly Card[], first = 0) =>
  cards.map((card, at) => xml('Card', { id: first + at }, card));

const cardsXml = (cards: readonly Card[]) => xml('Cards', {}, cardList(cards));

/** A player as the viewer sees one, with the viewer's own notes. */
export function profileXml(profile: Profile, viewer: Account, chips?: { stack: Cents; bet: Cents }): string {
  const { uuid, nickname, avatar, level, country, city } = profile;
  const note = viewer.notes.get(uuid);
  return xml(
    'PlayerInfo',
    {
      uuid,
      nickname,
      avatar: avatar || undefined,
      level,
      buddy: viewer.buddies.has(uuid) || undefined,
      muted: viewer.muted.has(uuid) || undefined,
    },
    chips &&
      xml('Chips', { 'stack-size': toAmount(chips.stack), bet: chips.bet ? toAmount(chips.bet) : undefined }),
    xml('Location', { countryId: country, city }),
    note && xml('PlayerNotes', { mark: note.mark || undefined }, escape(note.text)),
  );
}

const choicesXml = (choices: readonly Choice[]): string =>
  xml(
    'Actions',
    {},
    choices.map(choice =>
      xml(choice.name, {
        amount: 'amount' in choice ? toAmount(choice.amount) : undefined,
        min: 'min' in choice ? toAmount(choice.min) : undefined,
        max: 'max' in choice ? toAmount(choice.max) : undefined,
      }),
    ),
  );

/** What a player did, with the chips that it took. */
export const deed = ({ name, amount, dead = 0 }: { name: string; amount: Cents; dead?: Cents }): string =>
  xml(name, { amount: amount ? toAmount(amount) : undefined, dead: dead ? toAmount(dead) : undefined });

export const playerAction = (seat: number, me: number, action: string): string =>
  xml('PlayerAction', { seat, me: seat === me || undefined }, action);

export function newPlayer(table: Table, seat: number, me: number, viewer: Account): string {
  const seated = table.seats[seat];
  return xml(
    'NewPlayer',
    { seat, me: seat === me || undefined, available: (!seated && me < 0) || undefined },
    seated && profileXml(seated.profile, viewer, { stack: seated.stack, bet: 0 }),
  );
}

/** What happens in a hand. */
export function handChange(table: Table, event: HandEvent, me: number): string {
  const hand = table.dealer.hand!;
  switch (event.kind) {
    case 'post':
    case 'act':
      return playerAction(event.seat, me, deed(event));
    case 'cards':
      return (
        xml(
          'DealingCards',
          {},
          hand
            .behind(hand.setup.button)
            .map(({ seat, cards }) =>
              xml('Seat', { id: seat }, cardsXml(seat === me ? cards : cards.map(() => BACK))),
            ),
        ) + strength(table, me)
      );
    case 'turn':
      return activeChange(table, me);
    case 'uncalled':
      return playerAction(event.seat, me, xml('UncalledBet', { amount: toAmount(event.amount) }));
    case 'pots':
      return xml(
        'PotsChange',
        {},
        event.moves.map(({ pot, seat, amount }) => xml('Pot', { pot, change: toAmount(amount), seat })),
      );
    case 'board':
      return (
        xml(
          `Dealing${event.street}`,
          {},
          xml('Cards', {}, cardList(event.cards, hand.board.length - event.cards.length)),
        ) + strength(table, me)
      );
    case 'show':
      return playerAction(
        event.seat,
        me,
        xml('Show', { combination: event.made.name }, cardsXml(hand.player(event.seat)!.cards)),
      );
    case 'muck':
      return playerAction(event.seat, me, xml('Muck'));
    case 'rake':
      return xml(
        'RakeChange',
        {},
        event.parts.map((part, pot) => part > 0 && xml('Rake', { pot, change: toAmount(part) })),
      );
    case 'win':
      return winners(table);
  }
}

/** The viewer's own hand, or at the show-down that of everybody who shows. */
function strength(table: Table, me: number): string {
  const hand = table.dealer.hand!;
  return hand.players
    .filter(player => !player.folded && (player.seat === me || player.shown))
    .map(({ seat }) => xml('CombinationChange', { seat, strength: hand.made(seat).name }))
    .join('');
}

const winners = ({ dealer }: Table): string =>
  xml(
    'Winners',
    {},
    dealer.wins!.map(({ seat, amount, pot, made }) =>
      xml(
        'Winner',
        { seat, amount: toAmount(amount), pot, combination: made?.name },
        made && cardsXml(made.cards),
      ),
    ),
  );

/** Whose turn it is, with what the viewer may do now or may choose for later. */
function activeChange(table: Table, me: number): string {
  return xml('ActiveChange', turnAttributes(table), offers(table, me));
}

function offers({ dealer: { hand } }: Table, me: number): string | false {
  const player = hand!.player(me);
  return !!player && !player.folded && player.stack > 0 && choicesXml(hand!.choices(me));
}

function turnAttributes(table: Table) {
  const { seat, time, started, onBank } = table.dealer.turn!;
  const seated = table.seats[seat]!;
  return {
    seat,
    time,
    startTime: started,
    elapsed: Date.now() - started,
    timeBank: seated.bank > 0 || onBank ? (onBank ? time : seated.bank) : undefined,
    useTimeBank: onBank || undefined,
    absent: (seated.account && !table.isPresent(seated.account)) || undefined,
  };
}

export const flags = ({ waits, outOnBigBlind, outNextHand }: Seated): string =>
  [waits && 'WaitForBB', outOnBigBlind && 'SitOutOnBB', outNextHand && 'SitOutNextHand']
    .filter(Boolean)
    .join('|');

export const sessionStatistics = ({ stats }: Seated): string =>
  xml(
    'SessionStatistics',
    {
      bets: toAmount(stats.bets),
      wins: toAmount(stats.wins),
      buyIn: toAmount(stats.boughtIn),
      sessionStartTime: stats.started,
    },
    xml('Hands', { total: stats.hands, won: stats.won, raked: stats.raked }),
    xml('Showdown', { total: stats.showdowns, won: stats.showdownsWon }),
  );

export const waitingList = (table: Table, viewer: Account): string =>
  xml(
    'WaitingList',
    { size: table.waiting.length, me: position(table, viewer) },
    table.waiting.map((account, at) => xml('WaitingPlayer', { id: at + 1 }, profileXml(account, viewer))),
  );

const position = (table: Table, viewer: Account) => {
  const place = table.waiting.indexOf(viewer);
  return place < 0 ? undefined : place + 1;
};

/** The whole table at this moment. */
export function gameState(table: Table, viewer: Account): string {
  const { dealer, seats } = table;
  const { hand, turn } = dealer;
  const me = table.seatOf(viewer);
  const mine = seats[me];
  const pots = hand?.pots ?? [];
  return xml(
    'GameState',
    {
      serverTime: Date.now(),
      hand: hand && dealer.number,
      lastHand: dealer.lastNumber || undefined,
      historyId: hand && dealer.historyId,
      numberOfBoards: 1,
    },
    pots.length > 0 &&
      xml(
        'Pots',
        { rake: hand?.rake ? toAmount(hand.rake) : undefined },
        pots.map(({ amount }, id) => xml('Pot', { id, amount: toAmount(amount) })),
      ),
    xml(
      'Seats',
      {
        me: me < 0 ? undefined : me,
        number: seats.length,
        dealer: dealer.positions?.button,
        flags: mine && flags(mine),
        mayWaitForBB: mine && (mine.owes.big || mine.owes.small) ? true : undefined,
      },
      seats.map((seated, id) => seatXml(table, seated, id, me, viewer)),
    ),
    hand && hand.board.length > 0 && xml('Board', {}, cardList(hand.board)),
    turn && xml('Active', turnAttributes(table)),
    turn && offers(table, me),
    dealer.wins && winners(table),
    mine && sessionStatistics(mine),
  );
}

function seatXml(table: Table, seated: Seated | undefined, id: number, me: number, viewer: Account): string {
  if (!seated) return xml('Seat', { id, available: me < 0 || undefined });
  const { hand, turn, lastActions } = table.dealer;
  const player = hand?.player(id);
  const playing = player && !player.folded;
  const last = seated.out ? xml('SitOut') : turn?.seat !== id && lastActions.get(id);
  return xml(
    'Seat',
    {
      id,
      me: id === me || undefined,
      status: seated.out ? 'out' : playing && player.stack === 0 ? 'all-in' : undefined,
      timedOut: seated.timedOut || undefined,
      activeInHand: playing || undefined,
    },
    hand && seated.reserved > 0 && id === me && xml('ReservedChips', { amount: toAmount(seated.reserved) }),
    last && xml('LastAction', {}, last),
    playing && player.cards.length > 0 && cardsXml(visibleCards(player, me)),
    profileXml(seated.profile, viewer, {
      stack: player?.stack ?? seated.stack,
      bet: player ? player.bet + player.dead : 0,
    }),
    playing &&
      player.cards.length > 0 &&
      (id === me || player.shown) &&
      xml('Combination', { strength: hand!.made(id).name }),
    id === me && buyInTimer(table, seated),
  );
}

const visibleCards = ({ seat, cards, shown }: Player, me: number) =>
  seat === me || shown ? cards : cards.map(() => BACK);

/** The chips that a player may buy now. */
export function buyInLimits(table: Table, seated: Seated): { min: Cents; max: Cents; available: Cents } {
  const { minBuyIn, maxBuyIn, wallet } = table.settings;
  const held = table.chipsAt(seated) + seated.reserved;
  const max = Math.max(0, maxBuyIn - held);
  return {
    min: held >= minBuyIn ? Math.min(table.settings.big, max) : minBuyIn - held,
    max,
    available: seated.account?.cash[wallet] ?? 0,
  };
}

function buyInTimer(table: Table, seated: Seated): string | false {
  if (!seated.offer) return false;
  const { min, max, available } = buyInLimits(table, seated);
  return xml(
    'Timer',
    { time: table.world.times.buyIn, elapsed: Date.now() - seated.offer.started },
    xml('BuyChips', { min: toAmount(min), max: toAmount(max), available: toAmount(available) }),
  );
}

export function balanceInfo(table: Table, seated: Seated): string {
  const { min, max, available } = buyInLimits(table, seated);
  return xml('BalanceInfo', {
    min: toAmount(min),
    max: toAmount(max),
    available: toAmount(available),
    tableMax: toAmount(table.settings.maxBuyIn),
    time: seated.offer && table.world.times.buyIn,
    elapsed: seated.offer && Date.now() - seated.offer.started,
    startTime: seated.offer?.started,
    wantSitIn: seated.offer?.wantsIn || undefined,
  });
}

/** What a table is like, for those who enter it and for the lobby. */
export function tableDetails(table: Table, viewer: Account): string {
  const { settings, seats } = table;
  const { rules, wallet, small, big, minBuyIn, maxBuyIn } = settings;
  const { times } = table.world;
  return xml(
    'TableDetails',
    { id: settings.id, type: 'SINGLE_TABLE', name: settings.name, 'share-type': 'LOCAL' },
    xml(
      'SingleTable',
      {
        mode: wallet,
        game: rules.game,
        limit: rules.limit,
        tableAttrs: table.attributes.join('|'),
        password: settings.password ? true : undefined,
      },
      xml('Parameters', {
        'stakes-low': toAmount(small),
        'stakes-high': toAmount(big),
        'min-buyin': toAmount(minBuyIn),
        'max-buyin': toAmount(maxBuyIn),
        actionTimeout: times.turn,
        initialTimeBank: times.bank,
      }),
      xml(
        'Seats',
        { number: seats.length },
        seats.map((seated, id) =>
          xml(
            'Seat',
            { id },
            seated && profileXml(seated.profile, viewer, { stack: table.chipsAt(seated), bet: 0 }),
          ),
        ),
      ),
      xml('Statistics', {
        'average-pot': toAmount(table.averagePot),
        'hands-per-hour': 75,
        'players-per-2nd-round': 38,
      }),
      waitingList(table, viewer),
    ),
  );
}
