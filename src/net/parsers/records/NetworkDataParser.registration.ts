/*
 * Reads what a tournament costs and works out how a player can pay and for how many further
 * entries. parseBuyIn turns the details into a BuyIn, which parseRegistration combines with the
 * balance to refill the caller's list through optionsOf. After a later change of the balance,
 * updateRegistrationBalance adjusts the options in that list instead of building them again. Both
 * paths take the number of entries from countMaxEntriesForPlayerRegType. Nothing is stored here,
 * but permissions are looked up during the calls, so a change of them shows only after parsing
 * again.
 */
import type { ArrayCollection } from '../../../core/lists/ArrayCollection';
import { BigMath } from '../../../core/math/BigMath';
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import { CurrencyModeTypes } from '../../../format/money/CurrencyModeTypes';
import { ClientPermissions } from '../../../data/ClientPermissions';
import { Permissions } from '../../../data/Permissions';
import { TournamentRegistrationTypes as Types } from '../../vocabulary/tournaments/TournamentRegistrationTypes';
import type { Source } from '../fields';

/** The costs of a tournament. */
export interface BuyIn {
  /**
   * False if there were no details; parseBuyIn then returns no other field.
   */
  exists: boolean;
  /** An amount, or "FREEROLL". */
  buyIn?: string;
  /**
   * optionsOf offers only the types listed here, so without this field no payment method is shown.
   */
  registrations?: string[];
  fee?: number;
  knockoutFee?: number;
  jackpotFee?: number;
  promoFee?: number;
  bountyJackpotFee?: number;
  prizeFee?: number;
  ticketOnly?: boolean;
  freeroll?: boolean;
  /** The price in comp points. */
  cpAmount?: number;
}

/** The player's money for the tournament. */
export interface RegistrationBalance {
  total: number;
  tm: number;
  cp: number;
  bm: number;
  tickets: number;
  /** The wallet from which the money is converted. */
  source?: object | null | undefined;
}

/** The fields of a tournament that the payment methods need. */
export interface RegistrationDetails {
  mode?: string;
  maxEntries?: number;
  isMultiEntry?: boolean;
  windfall?: boolean;
  cpExchangePeriod?: unknown;
  cpExchangeLimit?: unknown;
}

/** A payment method for a tournament. */
export interface RegistrationOption {
  type: string;
  /**
   * An amount of money, comp points or a count of tickets, depending on the type.
   */
  available: number;
  /**
   * The price of one entry in the unit of `available`: 1 for a ticket, and 0 for money in a
   * freeroll.
   */
  value: number;
  mode: string;
  pocket?: string;
  fee?: number;
  prizeFee?: number;
  jackpotFee?: number;
  knockoutFee?: number;
  promoFee?: number;
  bountyJackpotFee?: number;
  bm?: number;
  autoConversion?: object | null;
  cpExchangePeriod?: unknown;
  cpExchangeLimit?: unknown;
  /** The number of further entries that it allows. */
  playerMaxEntries: number;
}

const allowed = (feature: string) => ClientPermissions.checkPermission(feature);

/**
 * Ignores case, so "Freeroll" matches too. A missing buy-in doesn't count as a freeroll.
 */
const isFreeroll = (buyIn = '') => buyIn.toUpperCase() === Types.FREEROLL;

/** The settings of a tournament are the first child of its details. */
const parametersOf = (tournament: Source) => XPath.node(tournament!, 'Parameters');

/**
 * The buy-in in the settings wins; the attribute of the details is used only if that one is empty.
 */
export function parseBuyInLight(details: Source): BuyIn {
  if (!details) return { exists: false };
  const parameters = parametersOf(XPath.firstChildNode(details));
  return {
    exists: true,
    buyIn: XPath.string(parameters, '@buyIn') || XPath.string(details, '@buyIn'),
  };
}

export function parseBuyIn(details: Source): BuyIn {
  const light = parseBuyInLight(details);
  if (!details) return light;
  const tournament = XPath.firstChildNode(details);
  const parameters = parametersOf(tournament);
  const path = 'RegistrationTypes/RegistrationType';
  let elements = XPath.list(tournament, path) as INode[];
  // The types can also stand directly in the details, but those are read only if the settings list
  // none.
  if (!elements.length) elements = XPath.list(details, path) as INode[];
  const types = elements.map(element => XPath.string(element, '@type'));

  // A freeroll has no fees, even if the server sends some.
  const freeroll = isFreeroll(light.buyIn);
  // Use 0 for malformed numbers, so that the sum stays valid.
  const fee = (name: string) => (freeroll ? 0 : XPath.number(parameters, `@${name}`) || 0);
  const fees = {
    fee: fee('fee'),
    knockoutFee: fee('knockoutFee'),
    jackpotFee: fee('jackpotFee'),
    promoFee: fee('promo'),
    bountyJackpotFee: fee('bountyJpFee'),
  };
  // Used unless the server sends a prizeFee other than 0. For a freeroll the buy-in is a word,
  // which Number would turn into NaN.
  const rest = freeroll
    ? 0
    : BigMath.sum(Number(light.buyIn), -fees.fee, -fees.knockoutFee, -fees.jackpotFee);
  // ticketOnly looks at all listed types, before comp points are filtered out by permission. The
  // permission for tournament money is checked later, in optionsOf.
  return {
    ...light,
    registrations: types.filter(
      type => type !== Types.COMP_POINTS || allowed(Permissions.ORVANE_FEATURES_COMP_POINTS),
    ),
    ...fees,
    prizeFee: fee('prizeFee') || rest,
    ticketOnly: types.length === 1 && types[0]!.toUpperCase() === Types.TICKET,
    freeroll,
    cpAmount: XPath.number(parameters, '@compPoints', 0),
  };
}

/** Returns the number of further entries that a payment method allows. */
export function countMaxEntriesForPlayerRegType(
  isMultiEntry: boolean,
  price: number,
  maxEntries: number,
  entries: number,
  available: number,
  tickets: number,
  isTicket: boolean,
): number {
  // With 3 entries allowed and 1 used, 2 are left; 100 at a price of 11 would pay for 9, so the
  // result is 2, or 1 without multiple entries. A price of 0 skips the division, and the money
  // then sets no limit.
  let count = maxEntries - entries;
  if (isTicket) count = Math.min(count, tickets);
  else if (price > 0) count = Math.min(count, BigMath.floor(BigMath.divide(available, price)));
  return isMultiEntry ? count : Math.min(count, 1);
}

/** Without a limit, one more entry is always possible. */
const mostEntries = ({ maxEntries }: RegistrationDetails, entries: number) => maxEntries || entries + 1;

/** Fills the list of payment methods. The offer of a rematch only has a part of the costs. */
export function parseRegistration(
  details: RegistrationDetails,
  player: { tickets?: { count: number } } | null | undefined,
  buyIn: Partial<BuyIn>,
  balance: RegistrationBalance,
  entries: number,
  options: ArrayCollection<RegistrationOption>,
  tickets = -1,
): void {
  // Clearing and refilling would otherwise raise several changes; with the lock, listeners get one
  // after unlock.
  options.lock();
  options.removeAll();
  // A count of tickets passed by the caller wins, even if it is 0. The default of -1 means that
  // the player's own count applies.
  for (const option of optionsOf(
    details,
    buyIn,
    balance,
    tickets < 0 ? player?.tickets?.count || 0 : tickets,
  )) {
    const isTicket = option.type === Types.TICKET;
    const isMultiEntry = !!details.isMultiEntry || (option.type !== Types.COMP_POINTS && !!details.windfall);
    // Tickets are compared as a count while money is divided by the price, so they go in separate
    // arguments and the unused one is 0.
    const playerMaxEntries = countMaxEntriesForPlayerRegType(
      isMultiEntry,
      option.value,
      mostEntries(details, entries),
      entries,
      isTicket ? 0 : option.available,
      isTicket ? option.available : 0,
      isTicket,
    );
    options.addItem({ ...option, playerMaxEntries });
  }
  options.unlock();
}

/**
 * Builds the methods in the order of the list: balance, tournament money, ticket, comp points. The
 * costs default to 0, because a partial buy-in may lack them.
 */
function optionsOf(
  details: RegistrationDetails,
  buyIn: Partial<BuyIn>,
  balance: RegistrationBalance,
  tickets: number,
): Omit<RegistrationOption, 'playerMaxEntries'>[] {
  const {
    fee = 0,
    jackpotFee = 0,
    knockoutFee = 0,
    promoFee = 0,
    bountyJackpotFee = 0,
    cpAmount = 0,
  } = buyIn;
  const freeroll = isFreeroll(buyIn.buyIn);
  const price = freeroll ? 0 : Number(buyIn.buyIn);
  // With a buy-in of 10, a fee of 1 and a bountyJackpotFee of 2, 7 remains.
  const prizeFee = freeroll ? 0 : BigMath.sum(price, -fee, -jackpotFee, -knockoutFee, -bountyJackpotFee);
  const fees = { fee, prizeFee, jackpotFee, knockoutFee, promoFee };
  const mode = details.mode ?? '';
  // A method that isn't available becomes a falsy entry here and is dropped by the filter below.
  // Comp points need a price other than 0 and don't apply to a freeroll.
  const offered = [
    {
      type: Types.BALANCE,
      available: balance.total,
      value: price,
      mode,
      pocket: CurrencyModeTypes.POCKET_CASH,
      ...fees,
      bountyJackpotFee,
      bm: balance.bm,
      autoConversion: balance.source ?? null,
    },
    allowed(Permissions.ORVANE_FEATURES_TOURNAMENT_MONEY) && {
      type: Types.TOURNAMENT_MONEY,
      available: balance.tm,
      value: price,
      mode,
      pocket: CurrencyModeTypes.POCKET_TM,
      ...fees,
    },
    { type: Types.TICKET, available: tickets, value: 1, mode: '' },
    !freeroll &&
      !!cpAmount && {
        type: Types.COMP_POINTS,
        available: balance.cp,
        value: cpAmount,
        mode: '',
        ...fees,
        cpExchangePeriod: details.cpExchangePeriod,
        cpExchangeLimit: details.cpExchangeLimit,
      },
  ];
  // The cast is needed because the compiler can't tell that the filter removes the falsy entries.
  return offered.filter(option => option && buyIn.registrations?.includes(option.type)) as Omit<
    RegistrationOption,
    'playerMaxEntries'
  >[];
}

/**
 * Every type that optionsOf can build needs an entry here, or its new amount would be undefined
 * after an update.
 */
const AVAILABLE: Readonly<Record<string, 'total' | 'tm' | 'cp' | 'tickets'>> = {
  [Types.BALANCE]: 'total',
  [Types.TOURNAMENT_MONEY]: 'tm',
  [Types.COMP_POINTS]: 'cp',
  [Types.TICKET]: 'tickets',
};

/** Updates the payment methods after a change of the balance. */
export function updateRegistrationBalance(
  details: RegistrationDetails,
  options: ArrayCollection<RegistrationOption> | null | undefined,
  balance: RegistrationBalance | null | undefined,
  entries: number,
): void {
  if (!options || !balance) return;
  let changed = false;
  // The options are changed in place, which raises no event by itself; refresh does that once at
  // the end.
  for (const option of options.source ?? []) {
    const available = balance[AVAILABLE[option.type]!];
    if (available === option.available) continue;
    changed = true;
    option.available = available;
    // A ticket can be treated like money here, because its price is 1: three tickets give floor(3
    // / 1) = 3.
    option.playerMaxEntries = countMaxEntriesForPlayerRegType(
      !!(details.isMultiEntry || details.windfall),
      option.value,
      mostEntries(details, entries),
      entries,
      available,
      0,
      false,
    );
    if (balance.source) {
      option.autoConversion = balance.source;
      option.bm = balance.bm;
    }
  }
  if (changed) options.refresh();
}
