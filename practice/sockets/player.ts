/*
 * Answers the requests about a player's own data that are the same in every place, and helps
 * sockets to enter a place. `Session.handle` finds a handler in `PLAYER_ANSWERS` by the name of
 * the request and sends the XML that it returns. The handlers read and change the shared account
 * and world directly, so later answers on the player's other sockets show the same state. A thrown
 * `Refusal` becomes the reply in `GameSocket`, so handlers check a request before they change
 * anything.
 */
import type { Account, Ask, Asks } from '../accounts/Account';
import { FACE_WALLET, PLAY_MONEY, POINTS, WALLETS } from '../accounts/wallets';
import { type Cents, fromAmount, toAmount } from '../money';
import { Refusal } from '../Refusal';
import { awardXml, medalXml } from '../house/awards';
import { PEOPLE } from '../house/people';
import { startSession } from '../sessions';
import { payHouse } from '../Site';
import { profileXml } from '../table/messages';
import { purseOf } from '../table/TableSettings';
import { ticketsOf } from '../tournaments/payments';
import { chipsInPlay, type World } from '../World';
import { child, type Element, escape, xml } from '../xml';
import type { Line } from './Line';
import type { Answers, Session } from './Session';

/**
 * Returns the account of the player who enters a place. Also sets the socket's language, so that even the
 * first message is translated.
 */
export function accountOf(world: World, socket: Line, { attributes }: Element): Account {
  const session = world.accounts.byId(attributes.sessionId);
  if (!session) throw new Refusal('002', 'Your session has ended.');
  socket.language = session.account.language;
  return session.account;
}

/** Closes the player's older sockets in the same place, because a player can be in each place only once. */
export function replaceOlder(world: World, socket: Line, account: Account, place: string, id: string): void {
  for (const older of world.sockets) {
    const { session } = older;
    // A socket that has not entered a place has no session and is skipped here too. The id must
    // also match, so a player can keep several tables open at once.
    if (older === socket || session?.account !== account || session.place !== place || session.id !== id)
      continue;
    // The notice must go out before the close, because `GameSocket` writes nothing to a socket
    // that is no longer open.
    older.send('<ConnectionReplaced/>');
    // This only begins the closing handshake. The older socket stays in `world.sockets` until its
    // close event arrives, which also calls `leave` on its session.
    older.close();
  }
}

/** Returns the player's own profile with all balances. */
export function playerInfo(session: Session, ...more: (string | false)[]): string {
  const { world, account } = session;
  // In a tournament, count only the tickets that are valid for it.
  const target = tournamentOf(world, session.id);
  const tickets = target ? ticketsOf(account, target.settings) : account.tickets;
  const balances = WALLETS.map(({ code }) => {
    const cash = account.cash[code] ?? 0;
    const inPlay = chipsInPlay(world, account, code);
    if (code === POINTS) return xml('Balance', { wallet: code, total: toAmount(cash) });
    if (code === PLAY_MONEY) {
      // The total includes the chips at tables: 700 in cash and 300 in play give a total of 1000.
      // The wallets below report the two amounts separately.
      return xml('Balance', { wallet: code, total: toAmount(cash + inPlay), 'in-play': toAmount(inPlay) });
    }
    const money = {
      cash,
      'cash-in-play': inPlay,
      bonus: 0,
      'bonus-in-play': 0,
      'tournament-money': account.tournamentMoney[code] ?? 0,
    };
    const amounts = Object.entries(money).map(([name, amount]) => [name, toAmount(amount)]);
    return xml('Balance', { wallet: code, ...Object.fromEntries(amounts) });
  });
  const { uuid, nickname, avatar, level, country, city } = account;
  // `more` may contain `false`, so callers can add an element with `condition && xml(...)`.
  return xml(
    'PlayerInfo',
    {
      uuid,
      nickname,
      avatar: avatar || undefined,
      level,
      'preferred-wallet': FACE_WALLET,
      lockedBonusesCount: account.rewards.held.filter(({ kind }) => kind === 'locked').length,
      gameBonusesCount: account.rewards.held.filter(({ kind }) => kind === 'game').length,
      waitingRandomBonusesCount: account.rewards.sealed.size,
    },
    xml('Location', { countryId: country, city }),
    xml(
      'Tickets',
      { count: tickets.length },
      tickets.map(({ kind, name: to, type: tournamentType, wallet, cost }) =>
        xml('Ticket', {
          to,
          tournamentType,
          tournamentSettingsId: `${kind}-settings`,
          wallet,
          cost: toAmount(cost),
        }),
      ),
    ),
    more,
    balances,
  );
}

/** Returns the balances that the player can use for a table or tournament. */
export function targetBalance(session: Session, { attributes }: Element): string {
  const { world, account } = session;
  const { id = session.id, type } = attributes;
  const target = tournamentOf(world, id);
  const table = settingsOf(world, id);
  // The first wallet that is set wins: the one in the request, then that of the tournament, then
  // that of the table. `||` also skips an empty attribute, which `??` would keep.
  const wallet = attributes.wallet || target?.settings.wallet || table?.wallet || FACE_WALLET;
  // At a clan's table, the cash comes from the purse of that table, although `wallet` still names
  // the wallet chosen above.
  return xml('TargetBalance', {
    id,
    type,
    wallet,
    cash: toAmount(account.cash[table?.clan ? purseOf(table) : wallet] ?? 0),
    tm: toAmount(account.tournamentMoney[wallet] ?? 0),
    gb: 0,
    bm: 0,
    cp: toAmount(account.cash[POINTS] ?? 0),
    tickets: target ? ticketsOf(account, target.settings).length : 0,
    passwordChecked: target?.admitted.has(account) || undefined,
  });
}

/** Finds a tournament by its id, by its kind or by the id of one of its tables. */
const tournamentOf = ({ tournaments }: World, id: string) =>
  tournaments.find(({ settings, tables }) =>
    [settings.id, settings.kind, ...tables.map(table => table.id)].includes(id),
  );

/**
 * Only the part of the id before an "@" counts, so "7@2" finds the table with the id "7".
 */
const settingsOf = ({ tables }: World, id: string) =>
  tables.find(each => each.settings.id === id.split('@')[0])?.settings;

/**
 * Accounts come before the people of the house, so an account wins if both have the same nickname.
 */
const findProfile = (world: World, key: string | undefined) =>
  [...world.accounts.all, ...PEOPLE].find(({ uuid, nickname }) => uuid === key || nickname === key);

/** Adds a player to the list of friends, or removes them. */
const changeBuddies =
  (add: boolean) =>
  ({ world, account }: Session, { attributes }: Element): string => {
    const profile = findProfile(world, attributes.uuid ?? attributes.player);
    // Players can't add themselves. They get the same refusal as for an unknown name.
    if (!profile || profile === account) throw new Refusal('030', "This player doesn't exist.");
    // Stores the uuid even if the request gave a nickname, because `GetBuddies` looks the profiles
    // up again later.
    if (add) account.buddies.add(profile.uuid);
    else account.buddies.delete(profile.uuid);
    return xml(add ? 'BuddyAdded' : 'BuddyRemoved', {}, profileXml(profile, account));
  };

/** Refills the play money. No other wallet can be refilled. */
const resetPlayMoney = (session: Session, { attributes }: Element): string => {
  const { account, world } = session;
  const { start } = WALLETS.find(({ code }) => code === PLAY_MONEY)!;
  // Chips in play count as money that the player still has. With a start of 1000, 300 in cash and
  // 500 at tables, only 200 are missing. Without them, a player could take chips to a table and
  // refill again and again.
  const missing: Cents = start - account.cash[PLAY_MONEY]! - chipsInPlay(world, account, PLAY_MONEY);
  if ((attributes.type ?? PLAY_MONEY) !== PLAY_MONEY)
    throw new Refusal('030', "This wallet can't be topped up.");
  // A player who has more than the start amount keeps it, since a negative difference changes
  // nothing.
  if (missing > 0) {
    account.cash[PLAY_MONEY]! += missing;
    // The house gets the same amount with the opposite sign, as the other side of the refill.
    payHouse(world, PLAY_MONEY, -missing);
  }
  return playerInfo(session);
};

/**
 * `satisfies` checks the spelling of each answer, while the wider type lets `includes` take any
 * text from a request.
 */
const ASKS: readonly string[] = ['AskMe', 'NeverAsk', 'AlwaysAccept'] satisfies Ask[];

/** Returns the player's settings for questions at tables, as XML. */
export const asksXml = ({ multiBoard, straddle }: Asks): string =>
  xml('AcceptMultiBoard', { value: multiBoard }) + xml('AcceptStraddleRestraddle', { value: straddle });

/**
 * Changes the given object in place. A missing element or an unknown answer gives `undefined`, so
 * that setting keeps its old value while the other may still change.
 */
export function setAsks(asks: Asks, request: Element): void {
  const value = (name: string) => {
    const text = child(request, name)?.attributes.value;
    return ASKS.includes(text ?? '') ? (text as Ask) : undefined;
  };
  asks.multiBoard = value('AcceptMultiBoard') ?? asks.multiBoard;
  asks.straddle = value('AcceptStraddleRestraddle') ?? asks.straddle;
}

/** The requests that every place answers. */
export const PLAYER_ANSWERS: Answers<Session> = {
  // The wrapper drops the request, which `playerInfo` would otherwise take as one of its extra
  // elements.
  GetPlayerInfo: session => playerInfo(session),
  GetTargetBalance: targetBalance,
  GetBuddies: ({ world, account }) => {
    // The `!` relies on every stored uuid still belonging to an account or to one of the `PEOPLE`.
    const buddies = [...account.buddies].map(uuid => findProfile(world, uuid)!);
    return xml(
      'Buddies',
      {},
      buddies.map(profile => profileXml(profile, account)),
    );
  },
  GetAward: (_, { attributes }) => awardXml(attributes.id),
  GetMedal: (_, { attributes }) => medalXml(attributes.id),
  AddBuddy: changeBuddies(true),
  RemoveBuddy: changeBuddies(false),
  SetPlayerNotes: ({ account }, request) => {
    const { uuid = '', mark = '' } = request.attributes;
    // The text is cut before it is escaped, so the cut can't split an escape sequence. The account
    // keeps the unescaped text.
    const text = (child(request, 'text')?.text ?? '').slice(0, 2000);
    // A mark without text, or text without a mark, is enough to keep the note. If both are empty,
    // the note is deleted and the reply contains no `PlayerNotes`.
    if (mark || text) account.notes.set(uuid, { mark, text });
    else account.notes.delete(uuid);
    const notes = (mark || text) && xml('PlayerNotes', { mark: mark || undefined }, escape(text));
    return xml('PlayerNotesChanged', { uuid }, notes);
  },
  GetLimitsOnPokerSessions: ({ world, account }) => world.limits.toXml(account),
  SetLimitsOnPokerSessions: ({ world, account }, { attributes }) => {
    const { limits } = world;
    const loss = fromAmount(attributes.lossAmount);
    const minutes = Number(attributes.lossPeriodMinutes);
    // A missing or unreadable time becomes `NaN`. `!(minutes > 0)` refuses that as well, but
    // `minutes <= 0` would let it through.
    if (!loss || !(minutes > 0)) throw new Refusal('030', 'Enter an amount and a time for the limit.');
    // This check must come before `startSession`, which overwrites the limits. Otherwise, players
    // could replace a limit that still applies to them.
    if (limits.left(account, FACE_WALLET) < Infinity) throw new Refusal('030', 'Your limit is still active.');
    // A missing or unreadable cooldown counts as 0 minutes. A limit of more than 24 hours is
    // stored, but gets neither a reminder nor a timer that sits the player out.
    startSession(world, account, loss, minutes, Number(attributes.cooldownPeriodMinutes) || 0);
    return limits.toXml(account);
  },
  ResetPlayMoney: resetPlayMoney,
  ResetWallet: resetPlayMoney,
};
