/*
 * Tells a client which private tables it can open, and opens one from the settings it sends back.
 * Both answers use the same list of offers, so a game, limit, stake, seat count or time that is
 * not in the list ends in a refusal before a table exists. The new table joins the world's tables,
 * and the creator's password goes through the table's own check before the answer is built.
 */
import { PLAY_MONEY } from '../accounts/wallets';
import { translate } from '../language/translate';
import { fromAmount } from '../money';
import { Refusal } from '../Refusal';
import { GAMES, hasBlinds } from '../rules/GameRules';
import type { Answers, Session } from '../sockets/Session';
import { Table } from '../table/Table';
import { xml } from '../xml';
import { table } from './games';

const WALLETS = ['USD', 'EUR', PLAY_MONEY];
/** The time to act, in seconds. */
const SPEEDS = ['15', '30', '60'];
const BLINDS = ['0.1/0.2', '0.5/1', '1/2', '5/10'];
/** Available settings for each game. In games without blinds, the stakes are antes. */
const OFFERS = [
  { game: 'TEXAS_HOLDEM', limits: ['NO_LIMIT', 'POT_LIMIT'], stakes: BLINDS, seats: ['6', '2', '9'] },
  { game: 'OMAHA', limits: ['POT_LIMIT'], stakes: BLINDS, seats: ['6', '2'] },
  { game: 'SEKA21', limits: [GAMES.SEKA21.limit], stakes: ['0.2', '1'], seats: ['6'] },
] as const;
/**
 * Ids count up from here: the first private table gets 5001, the hundredth 5100. The leading 5 is
 * also how existing private tables are counted.
 */
const FIRST_ID = 5001;
const MOST_TABLES = 100;

/**
 * Returns the offered value instead of the request's text, which gives the result the narrow type
 * `T`. An absent value matches nothing and is refused too.
 */
const among = <T extends string>(offered: readonly T[], chosen: string | undefined): T => {
  const found = offered.find(each => each === chosen);
  if (!found) throw new Refusal('030', "This kind of table isn't available.");
  return found;
};

export const PRIVATE_TABLE_ANSWERS: Answers<Session> = {
  GetPrivateTableSettings: () =>
    xml(
      'PrivateTableSettings',
      {},
      OFFERS.map(({ game, limits, stakes, seats }) =>
        xml(
          'GameSetting',
          { gameType: game },
          Object.entries({
            MoneyType: ['CASH', PLAY_MONEY],
            LimitType: limits,
            [hasBlinds(GAMES[game]) ? 'Stakes' : 'Ante']: stakes,
            Seats: seats,
            ActionTimeout: SPEEDS,
            PasswordProtection: ['true', 'false'],
          }).map(([name, values]) => xml(name, {}, values.join(', '))),
        ),
      ),
    ),
  /**
   * Creates a private table. Without a password, a house player joins, so that the player has an opponent.
   */
  CreatePrivateTable: ({ world, account }, { attributes: asked }) => {
    const game = among(
      OFFERS.map(each => each.game),
      asked.gameType,
    );
    const { limits, stakes, seats } = OFFERS.find(each => each.game === game)!;
    // Blinds are compared as one text: 0.5 and 1 become "0.5/1". The spelling must match exactly,
    // so "0.50/1" is refused.
    const chosen = among(stakes, asked.ante ?? `${asked.lowStake}/${asked.highStake}`);
    // "0.5/1" gives 50 and 100 cents. An ante such as "0.2" has no second part, so its 20 cents
    // serve as both values.
    const [small = 0, big = small] = chosen.split('/').map(fromAmount);
    const made = world.tables.filter(({ settings }) => settings.id.startsWith('5')).length;
    if (made >= MOST_TABLES) throw new Refusal('030', 'There are too many private tables.');
    const { password } = asked;
    // NUMBER is replaced before NAME, so a nickname that contains "NUMBER" stays intact. The
    // nickname comes from a function because `replace` would give signs such as `$&` in a plain
    // text a special meaning.
    const settings = table(
      FIRST_ID + made,
      translate("NAME's table NUMBER", account.language)
        .replace('NUMBER', String(made + 1))
        .replace('NAME', () => account.nickname),
      big,
      Number(among(seats, asked.seats)),
      password ? 0 : 1,
      {
        wallet: among(WALLETS, asked.walletType),
        rules: { ...GAMES[game], limit: among(limits, asked.limitType) },
        small,
        turn: Math.max(Number(among(SPEEDS, asked.actionTimeout)) * 1000, world.times.turn),
        ...(password && { password }),
      },
    );
    const created = new Table(world, settings);
    world.tables.push(created);
    created.checkPassword(account, password);
    return created.openingXml();
  },
};
