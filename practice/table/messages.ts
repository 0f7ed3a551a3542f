/*
 * Builds the larger messages of a table: its full state, its seats and players, the limits for
 * buying chips and the details for the lobby. Everything is computed from a `TableState` for one
 * viewer at a time, because cards, notes, timers and names depend on who is looking. `gameState`
 * puts the whole picture together from `seatXml`, `seatedXml` and the helpers in `changes`, so a
 * viewer who joins in the middle of a hand sees the same as one who followed each change. Nothing
 * here modifies the table.
 */
import type { Account, Profile } from '../accounts/Account';
import { awardsXml } from '../house/awards';
import { toAmount, type Cents } from '../money';
import { openFaceParameters } from '../ofc/games';
import { TEEN_PATTI_LIMITS } from '../rules/TeenPattiHand';
import { escape, xml } from '../xml';
import {
  anyAmount,
  cardList,
  combinations,
  offers,
  sees,
  turnAttributes,
  turnsChange,
  visibleCards,
  voteXml,
  winners,
} from './changes';
import { JACKPOT, jackpotXml } from './jackpot';
import type { Seated } from './Seated';
import { attributesOf, groupOf, purseOf, stakesOf } from './TableSettings';
import type { TableState } from './TableState';

/** The messages of a table to a viewer. `me` is the viewer's seat, or -1 without a seat. */

export const message = (changes: string, ...more: string[]): string =>
  xml('Message', {}, xml('Changes', {}, changes), more);

/** Returns a player's profile with the notes that the viewer wrote about them. */
export function profileXml(profile: Profile, viewer: Account, chips = '', more = {}): string {
  const { uuid, nickname, avatar, level, country, city } = profile;
  // Notes, buddies and muted players belong to the viewer, so the same profile differs from viewer
  // to viewer.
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
      ...more,
    },
    chips,
    xml('Location', { countryId: country, city }),
    awardsXml(profile),
    note && xml('PlayerNotes', { mark: note.mark || undefined }, escape(note.text)),
  );
}

/** Returns the name that other players see. */
export const nameAt = ({ settings, seats }: TableState, seat: number): string =>
  settings.anonymous ? `Player ${seat + 1}` : seats[seat]!.profile.nickname;

/** Returns the player in a seat with their chips. */
export function seatedXml(table: TableState, seat: number, viewer: Account): string | undefined {
  const seated = table.seats[seat];
  if (!seated) return undefined;
  // During a hand, the hand keeps the chips of its players; `seated.stack` counts only for those
  // who are not in it.
  const player = table.dealer.hand?.player(seat);
  // The stack includes the chips set aside: 30_00 in play and 70_00 aside are sent as 100_00. At a
  // table with a cap, `cap` is the part still in play, so it is left out after a fold.
  const chips = xml('Chips', {
    'stack-size': toAmount(player ? player.stack + player.aside : seated.stack),
    // In open-face, a player who has lost the whole cap is still in the round. Always send their bet.
    bet:
      player && (table.settings.rules.openFace ? toAmount(player.bet) : anyAmount(player.bet + player.dead)),
    cap: table.settings.cap && player && !player.folded ? anyAmount(player.stack) : undefined,
  });
  const bounty = seated.bounty ? xml('Knockouts', { bounty: toAmount(seated.bounty) }) : '';
  // At an anonymous table, players still get their own profile. Everybody else gets a numbered
  // name, without the bounty, since that could help to recognize a player.
  if (!table.settings.anonymous || seated.account === viewer)
    return profileXml(seated.profile, viewer, chips + bounty);
  return xml('PlayerInfo', { anonym: nameAt(table, seat) }, chips);
}

/**
 * Free seats are offered only to viewers who have none, and not at all where the server assigns
 * the seats.
 */
const isOffered = ({ settings }: TableState, me: number): boolean => me < 0 && !settings.dealsAbsent;

/**
 * Also works for an empty seat: the element then contains no player and may mark the seat as
 * available.
 */
export function newPlayer(table: TableState, seat: number, me: number, viewer: Account): string {
  const available = (!table.seats[seat] && isOffered(table, me)) || undefined;
  return xml('NewPlayer', { seat, me: seat === me || undefined, available }, seatedXml(table, seat, viewer));
}

/**
 * Returns the active flags in a fixed order, such as `WaitForBB|SitOutNextHand`, or an empty
 * string if none is set.
 */
export const flags = ({ waits, outOnBigBlind, outNextHand }: Seated): string =>
  [waits && 'WaitForBB', outOnBigBlind && 'SitOutOnBB', outNextHand && 'SitOutNextHand']
    .filter(Boolean)
    .join('|');

/** Tells a player who has reached their session limits how long the break lasts. */
export const restriction = (seat: number, cooldownPeriodMillis: number): string =>
  xml('PlayerRestrictedByLimits', { seat, cooldownPeriodMillis });

export const waitingList = (table: TableState, viewer: Account): string =>
  xml(
    'WaitingList',
    { size: table.waiting.length, me: position(table, viewer) },
    table.waiting.map((account, at) => xml('WaitingPlayer', { id: at + 1 }, profileXml(account, viewer))),
  );

/** Returns the position on the waiting list, starting at 1. */
const position = (table: TableState, viewer: Account) => {
  // Compares account objects by identity, so the viewer must be the same object as the one on the
  // list.
  const place = table.waiting.indexOf(viewer);
  return place < 0 ? undefined : place + 1;
};

/** Returns the full state of the table. `more` is additional state that only this viewer receives. */
export function gameState(table: TableState, viewer: Account, more = ''): string {
  const { dealer, seats, settings } = table;
  const { hand, turn } = dealer;
  const me = table.seatOf(viewer);
  // Without a seat, `me` is -1 and `mine` is `undefined`, which leaves out all private parts
  // below.
  const mine = seats[me];
  // Between hands, these defaults stand for one empty board and no pots, so `numberOfBoards` is 1
  // and neither a board nor a pot is sent.
  const { pots = [], boards = [[]], shared, vote } = hand ?? {};
  // A single turn is sent as `Active` with the viewer's offers. Otherwise `turnsChange` covers
  // simultaneous turns, or adds nothing if nobody has to act. Several boards are all sent, even
  // empty ones, while a single board is sent only when it has cards.
  return xml(
    'GameState',
    {
      serverTime: Date.now(),
      hand: hand && dealer.number,
      lastHand: dealer.lastNumber || undefined,
      historyId: hand && dealer.historyId,
      numberOfBoards: boards.length,
      street: dealer.street,
      dealing: table.dealing || undefined,
    },
    pots.length > 0 &&
      xml(
        'Pots',
        { rake: anyAmount(hand?.rake), jackpotFee: anyAmount(hand?.fee) },
        pots.map(({ amount }, id) => xml('Pot', { id, amount: toAmount(amount) })),
      ),
    xml(
      'Seats',
      {
        me: me < 0 ? undefined : me,
        number: seats.length,
        dealer: dealer.positions?.button,
        flags: mine && flags(mine),
        mayWaitForBB: mine?.mayWait || undefined,
      },
      seats.map((_, id) => seatXml(table, id, me, viewer)),
    ),
    boards.length > 1
      ? boards.map((cards, number) => xml('Board', { number, cardsBeforeSplit: shared }, cardList(cards)))
      : boards[0]!.length > 0 && xml('Board', {}, cardList(boards[0]!)),
    turn ? [xml('Active', turnAttributes(table, turn)), offers(table, turn, me)] : turnsChange(table, me),
    dealer.stateXml?.(me),
    vote && voteXml(table, vote),
    dealer.result && winners(table),
    !!settings.jackpotFee && jackpotXml(table.site),
    settings.anonymous && xml('GameAttributes', { anonymous: true }),
    mine?.stats.sessionXml(),
    more,
  );
}

function seatXml(table: TableState, id: number, me: number, viewer: Account): string {
  const seated = table.seats[id];
  if (!seated) return xml('Seat', { id, available: isOffered(table, me) || undefined });
  const { hand, turns, lastActions } = table.dealer;
  // Searches only the players still in the hand. After a fold, the seat therefore shows no cards,
  // no all-in status and no `activeInHand`.
  const player = hand?.alive.find(({ seat }) => seat === id);
  // Sitting out replaces the last action. A player who has to act now shows none, as their earlier
  // action is out of date.
  const last = seated.out ? xml('SitOut') : !turns.has(id) && lastActions.get(id);
  // Sitting out also takes precedence in the status. A player counts as all-in only when the chips
  // set aside are gone too. Reserved chips and the timer for buying chips are private, so they go
  // only to the seat's owner.
  return xml(
    'Seat',
    {
      id,
      me: id === me || undefined,
      status: seated.out ? 'out' : player && player.stack + player.aside === 0 ? 'all-in' : undefined,
      timedOut: seated.timedOut || undefined,
      makeDeal: seated.wantsDeal || undefined,
      activeInHand: player && true,
    },
    hand && seated.reserved > 0 && id === me && xml('ReservedChips', { amount: toAmount(seated.reserved) }),
    last && xml('LastAction', {}, last),
    !!player?.cards.length && [
      visibleCards(player, me),
      sees(me, player) && hand!.boards.map((_, board) => combinations(hand!, id, board, false)),
    ],
    table.dealer.seatXml?.(id, me),
    seatedXml(table, id, viewer),
    seated.stats.hudXml(table.settings),
    id === me && buyInTimer(table, seated),
  );
}

/** Returns the number of chips that a player may buy now. */
export function buyInLimits(table: TableState, seated: Seated): { min: Cents; max: Cents; available: Cents } {
  const { minBuyIn, maxBuyIn } = table.settings;
  // Reserved chips count as held. Otherwise a player could order chips repeatedly and exceed the
  // table's maximum.
  const held = table.chipsAt(seated) + seated.reserved;
  // A player who has won more than the maximum may buy nothing, so this must not become negative.
  const max = Math.max(0, maxBuyIn - held);
  // Below the minimum buy-in, a purchase has to reach it: with a minimum of 40_00, a player with
  // 25_00 must buy 15_00. Above it, one big blind is enough, or less if less fits: with a maximum
  // of 100_00 and 99_50 held, both limits are 50. `available` is not applied to the limits, so it
  // may be lower than `min`.
  return {
    min: held >= minBuyIn ? Math.min(table.settings.big, max) : minBuyIn - held,
    max,
    available: seated.account?.cash[purseOf(table.settings)] ?? 0,
  };
}

function buyInTimer(table: TableState, seated: Seated): string | false {
  // The timer exists only while the player has an open offer to buy chips.
  if (!seated.offer) return false;
  const { min, max, available } = buyInLimits(table, seated);
  return xml(
    'Timer',
    { time: table.site.times.buyIn, elapsed: Date.now() - seated.offer.started },
    xml('BuyChips', { min: toAmount(min), max: toAmount(max), available: toAmount(available) }),
  );
}

/**
 * Unlike the timer, this is also useful without an open offer. The limits are then sent alone, and
 * the fields about time stay `undefined`.
 */
export function balanceInfo(table: TableState, seated: Seated): string {
  const { min, max, available } = buyInLimits(table, seated);
  return xml('BalanceInfo', {
    min: toAmount(min),
    max: toAmount(max),
    available: toAmount(available),
    tableMax: toAmount(table.settings.maxBuyIn),
    time: seated.offer && table.site.times.buyIn,
    elapsed: seated.offer && Date.now() - seated.offer.started,
    startTime: seated.offer?.started,
    wantSitIn: seated.offer?.wantsIn || undefined,
  });
}

/** Returns the figures that help players to choose a table. */
export function liveliness({ averagePot, settings, seats }: TableState) {
  const players = seats.filter(Boolean).length;
  // A larger average pot means that more players stay in to see the next cards.
  const callers = Math.min(90, Math.round(14 + (averagePot * 2) / settings.big));
  const hasFlop = settings.rules.streets.length > 0 && !settings.rules.openFace;
  // These are estimates from the current table, not measurements. Two players give 440 / 3.5, so
  // 126 hands per hour, and nine give 42. An average pot of 10 big blinds gives 14 + 20 = 34
  // callers; from 38 big blinds on, the limit of 90 applies.
  return {
    'average-pot': toAmount(averagePot),
    'hands-per-hour': players > 1 ? Math.round(440 / (players + 1.5)) : 0,
    'players-per-2nd-round': players > 1 && hasFlop ? callers : 0,
  };
}

/** Returns the attributes that lobby rows and table details share. */
export function traits({ settings }: TableState) {
  const { wallet, password, tags, jackpotFee } = settings;
  // Only the fact that there is a password goes out, never the password itself.
  return {
    mode: wallet,
    fantasy: settings.rules.openFace?.fantasy,
    tableAttrs: attributesOf(settings).join('|'),
    tags: tags?.join(),
    password: password ? true : undefined,
    boostPoker: settings.fastFold ? true : undefined,
    jackpot: jackpotFee ? JACKPOT.name : undefined,
  };
}

/**
 * Seka and teen patti keep their ante or boot in `big`, so `ante` is ignored for them.
 */
export const anteOf = ({ settings: { rules, ante, big } }: TableState) =>
  anyAmount(rules.engine === 'seka' || rules.engine === 'teenPatti' ? big : ante);

/** Returns the details of a table, for the lobby and for viewers. */
export function tableDetails(table: TableState, viewer: Account): string {
  const { settings, seats } = table;
  const { id, name, rules, big, minBuyIn, maxBuyIn, straddle, anonymous, burn, bombPots, cap } = settings;
  // In fixed-limit games, these are the two bet sizes: a `big` of 2_00 gives 2_00 and 4_00.
  const [low, high] = stakesOf(settings).map(toAmount);
  // The limits for teen patti are multiples of `big` and are added only for that engine. Seats and
  // waiting list are made for this viewer, so the result cannot be shared between viewers.
  return xml(
    'TableDetails',
    {
      id,
      type: 'SINGLE_TABLE',
      name,
      groupId: groupOf(settings),
      'share-type': settings.clan ? 'CLAN' : 'LOCAL',
    },
    xml(
      'SingleTable',
      {
        ...traits(table),
        game: rules.game,
        limit: rules.limit,
        straddle,
        anonymous,
        'burn-cards-round': burn ? 'FLOP' : undefined,
      },
      xml('Parameters', {
        'stakes-low': low,
        'stakes-high': high,
        'min-buyin': toAmount(minBuyIn),
        'max-buyin': toAmount(maxBuyIn),
        ante: anteOf(table),
        cap: anyAmount(cap),
        ...openFaceParameters(rules, big),
        actionTimeout: table.turnTime,
        maxEntriesPerPlayer: settings.fastFold,
        initialTimeBank: table.site.times.bank,
        ...(rules.engine === 'teenPatti' && {
          'max-chaal': toAmount(big * TEEN_PATTI_LIMITS.chaal),
          'max-pot': toAmount(big * TEEN_PATTI_LIMITS.pot),
          'blinds-count': TEEN_PATTI_LIMITS.blinds,
        }),
      }),
      bombPots && xml('BombPotSettings', { period: bombPots.period, range: bombPots.blinds }),
      xml(
        'Seats',
        { number: seats.length },
        seats.map((_, seat) => xml('Seat', { id: seat }, seatedXml(table, seat, viewer))),
      ),
      xml('Statistics', liveliness(table)),
      waitingList(table, viewer),
    ),
  );
}
