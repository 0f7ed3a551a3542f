// Offers in the lobby: money for points, and promotional codes.
import { FACE_WALLET, POINTS } from '../accounts/wallets';
import { type Cents, fromAmount, toAmount } from '../money';
import { Refusal } from '../Refusal';
import { payHouse } from '../Site';
import { playerInfo } from '../sockets/player';
import type { Answers, Session } from '../sockets/Session';
import { xml } from '../xml';

/**
 * One way to turn points into money. A wallet and a type together identify it.
 */
interface Exchange {
  wallet: string;
  type: 'CASH' | 'TOURNAMENT_MONEY';
  /** The price in points for one unit of money. */
  points: number;
  /** The maximum for each player. */
  limit?: Cents;
}

const EXCHANGES: readonly Exchange[] = [
  { wallet: 'USD', type: 'CASH', points: 50, limit: 25_00 },
  { wallet: 'EUR', type: 'TOURNAMENT_MONEY', points: 40 },
];
/**
 * The only amounts that can be exchanged. This also rules out zero, negative and unreadable
 * amounts.
 */
const AMOUNTS: readonly Cents[] = [1_00, 2_00, 5_00, 20_00];

/** The amount that each code pays. Each player can use a code once. */
const CODES = new Map<string, Cents>([['WELCOME', 10_00]]);
/** Codes that are always refused, with their status. They show the client's messages. */
const REFUSED = new Map([
  ['OLD', 4],
  ['ABC', 5],
]);
const STATUS = { accepted: 1, usedBefore: 6, unknown: 22 };

/**
 * Moves money between the player and the house, so that one side loses what the other gains. A
 * negative amount takes it from the player.
 */
function pay({ world }: Session, pocket: Record<string, Cents>, wallet: string, amount: Cents): void {
  pocket[wallet] = (pocket[wallet] ?? 0) + amount;
  payHouse(world, wallet, -amount);
}

export const OFFER_ANSWERS: Answers<Session> = {
  // Prices use the same hundredths as money: 5.00 at 50 points per unit is 500 * 50 = 25000, shown
  // as 250 points.
  GetCpExchangeInfo: ({ account }) =>
    xml(
      'CpExchangeInfo',
      { amount: toAmount(account.cash[POINTS] ?? 0), wallet: FACE_WALLET },
      EXCHANGES.map(({ wallet, type, points, limit }) =>
        xml(
          'CpExchangeRates',
          { wallet, type },
          AMOUNTS.map(amount =>
            xml('CpExchangeRate', { amount: toAmount(amount), cpAmount: toAmount(amount * points) }),
          ),
          !!limit &&
            xml('CpExchangeLimit', {
              limitAmount: toAmount(limit),
              period: 'MONTHLY',
              playerExchangeAmount: toAmount(account.exchanged),
            }),
        ),
      ),
    ),
  ExchangeCp: (session, { attributes }) => {
    const { account } = session;
    const exchange = EXCHANGES.find(
      ({ wallet, type }) => wallet === attributes.targetWallet && type === attributes.type,
    );
    // An unreadable amount becomes 0, which isn't among the offered amounts and is refused below.
    const amount = fromAmount(attributes.targetAmount) ?? 0;
    if (!exchange || !AMOUNTS.includes(amount)) throw new Refusal('030', "This offer doesn't exist.");
    const { wallet, type, points, limit } = exchange;
    if ((account.cash[POINTS] ?? 0) < amount * points)
      throw new Refusal('042', "You don't have enough points.");
    // All checks come before the first change, so a refused exchange leaves the account untouched.
    // With a limit of 25.00 and 20.00 already exchanged, 5.00 more is accepted but 20.00 is not.
    if (limit && account.exchanged + amount > limit) throw new Refusal('053', 'You have reached the limit.');
    if (limit) account.exchanged += amount;
    // The points are taken first, then the money goes to cash or tournament money, depending on
    // the offer.
    pay(session, account.cash, POINTS, -amount * points);
    pay(session, type === 'CASH' ? account.cash : account.tournamentMoney, wallet, amount);
    return xml('ExchangeCpSucceeded', {}, playerInfo(session));
  },
  UsePromocode: (session, { attributes: { code = '' } }) => {
    const { account } = session;
    // Spaces around the code and its case don't matter for the lookup, but the answer repeats the
    // code as the player typed it.
    const name = code.trim().toUpperCase();
    const amount = CODES.get(name);
    const result = (statusCode: number, bonus = '') =>
      xml('PromocodeUsageResult', { code, statusCode }, bonus);
    // Codes without an amount end here, with their own status if they have one: OLD gives 4, an
    // unlisted code 22.
    if (!amount) return result(REFUSED.get(name) ?? STATUS.unknown);
    if (account.codes.has(name)) return result(STATUS.usedBefore);
    // The code is marked under its normalized name, so another spelling can't be paid again.
    account.codes.add(name);
    pay(session, account.cash, FACE_WALLET, amount);
    return result(
      STATUS.accepted,
      xml(
        'Bonus',
        { id: name, bonusType: 'MONEY', promoType: 'PROMO_CODE', promoCode: name, status: 'RELEASED' },
        xml('Time', { creationDate: Date.now(), releaseDate: Date.now() }),
        xml('Money', { type: 'CASH', wallet: FACE_WALLET, amount: toAmount(amount) }),
      ),
    );
  },
};
