// The kinds of tables that a clan can create.
import { PLAY_MONEY } from '../accounts/wallets';
import { fromAmount, type Cents } from '../money';
import { GAMES, type GameRules } from '../rules/GameRules';
import type { TableSettings } from '../table/TableSettings';
import { type Element, xml } from '../xml';
import { Clan, notAllowed } from './Clan';

/**
 * Strings, because they are compared with the text of a request's attribute. Clan tables also
 * offer this list in their own configuration.
 */
export const EXPIRATION_HOURS = ['6', '12', '24', '72'];

/**
 * The keys are the element names in the XML and must match the keys of `chosen` in orderedTable. A
 * speed is three numbers of seconds: turn, initial time bank and additional time bank.
 */
const COMMON = {
  Stakes: ['1/2', '5/10', '10/20', '25/50', '50/100'],
  Ante: ['0', '1', '5'],
  Seats: ['6', '2', '4', '9'],
  GameSpeed: ['20/30/10', '10/20/5', '30/60/10'],
  ExpirationHours: EXPIRATION_HOURS,
};

/** Minimum and maximum, in big blinds. */
const BUY_IN = [20, 100] as const;

/**
 * Each key must also exist in GAMES, where orderedTable looks up the rules. A list written after
 * the spread replaces the common one, so five-card Omaha has no nine-seat tables.
 */
const TEMPLATES = {
  TEXAS_HOLDEM: { ...COMMON, LimitType: ['NO_LIMIT', 'POT_LIMIT'], PasswordProtection: ['true'] },
  OMAHA: { ...COMMON, LimitType: ['POT_LIMIT', 'NO_LIMIT'], PasswordProtection: ['true'] },
  OMAHA5CARD: { ...COMMON, Seats: ['6', '2', '4'], LimitType: ['POT_LIMIT'], PasswordProtection: ['false'] },
};

export const templatesXml = (): string =>
  xml(
    'TableTemplates',
    {},
    Object.entries(TEMPLATES).map(([gameType, lists]) =>
      xml(
        'TableTemplate',
        { gameType },
        Object.entries(lists).map(([name, values]) => xml(name, {}, values.join(','))),
        xml('BuyIn', {}, BUY_IN.join('-')),
      ),
    ),
  );

/**
 * Every call takes a new number from the clan: clan 20418 with number 1 gives table 20418001.
 * Buy-ins follow from the big blind, so 20.00 allows 400.00 to 2,000.00. Values in `more` win over
 * the defaults, but a big blind passed there would not change the buy-ins.
 */
export const clanTable = (
  clan: Clan,
  name: string,
  small: Cents,
  big: Cents,
  more: Partial<TableSettings>,
): TableSettings => ({
  id: `${clan.id}${clan.nextId().padStart(3, '0')}`,
  name,
  clan: clan.id,
  wallet: PLAY_MONEY,
  rules: GAMES.TEXAS_HOLDEM,
  seats: 6,
  small,
  big,
  minBuyIn: big * BUY_IN[0],
  maxBuyIn: big * BUY_IN[1],
  rake: [],
  company: 0,
  ...more,
});

/** Returns the settings of the table that "CreateTable" asks for. Refuses values that no template allows. */
export function orderedTable(clan: Clan, order: Element['attributes']): TableSettings {
  const game = Object.keys(TEMPLATES).find(each => each === order.gameType) as
    keyof typeof TEMPLATES | undefined;
  // Puts the attributes back into the form of the template lists, so 5 and 10 become "5/10". A
  // password adds an entry that only matches where the template lists "true", so five-card Omaha
  // refuses it.
  const chosen = {
    Stakes: `${order.lowStake}/${order.highStake}`,
    Ante: order.ante,
    Seats: order.seats,
    GameSpeed: `${order.actionTimeoutSeconds}/${order.initialTimeBankSeconds}/${order.additionalTimeBankSeconds}`,
    ExpirationHours: order.expirationHours,
    LimitType: order.limitType,
    ...(order.password && { PasswordProtection: 'true' }),
  };
  const offered: Record<string, string[]> | undefined = game && TEMPLATES[game];
  const name = order.name?.trim().slice(0, 40);
  // The game is tested first because the lookup in `offered` needs it. A missing value matches no
  // list and is refused, as is a name that is blank after trimming.
  if (
    !game ||
    !name ||
    Object.entries(chosen).some(([list, value]) => !offered![list]!.includes(value ?? ''))
  )
    throw notAllowed("The clan can't create a table like this.");
  const ante = fromAmount(order.ante);
  // The stakes have passed the check against the list, so the conversions can't fail on odd text.
  // A refused order never gets here and uses up no table number. The rules are copied before the
  // limit is set, which leaves the shared GAMES entry unchanged.
  return clanTable(clan, name, fromAmount(order.lowStake)!, fromAmount(order.highStake)!, {
    rules: { ...GAMES[game], limit: order.limitType as GameRules['limit'] },
    seats: Number(order.seats),
    // The first speed is the site's default.
    ...(chosen.GameSpeed !== COMMON.GameSpeed[0] && { turn: Number(order.actionTimeoutSeconds) * 1000 }),
    ...(ante && { ante }),
    ...(order.password && { password: order.password }),
  });
}
