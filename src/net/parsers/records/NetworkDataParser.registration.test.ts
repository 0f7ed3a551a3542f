/*
 * Checks the costs of a tournament, the number of further entries and the list of payment methods.
 * The details are built as XML from short attribute strings, so reading the nodes is tested too.
 * Permissions live in a shared instance, which is why they are set again before each test and can
 * be withdrawn in the middle of one.
 */
import { beforeEach, expect, test } from 'vitest';
import { ArrayCollection } from '../../../core/lists/ArrayCollection';
import { XPath } from '../../../core/xml/XPath';
import { ClientPermissions } from '../../../data/ClientPermissions';
import { NetworkDataParser as Parser } from './NetworkDataParser';
import type { RegistrationOption } from './NetworkDataParser.registration';

const node = (xml: string) => XPath.XMLStringToJSON(xml, true)!;
const allow = (...orvaneFeatures: string[]) => ClientPermissions.instance.parse({ orvaneFeatures });

/**
 * Each word of `types` becomes one element, because `$&` stands for the matched word. `own` sets
 * attributes on the outer element, for values that the parameters lack.
 */
const details = (parameters: string, types = 'BALANCE TOURNAMENT_MONEY TICKET COMP_POINTS', own = '') =>
  node(`<TournamentDetails ${own}><T><Parameters ${parameters}/><RegistrationTypes>
    ${types.replace(/\w+/g, '<RegistrationType type="$&"/>')}</RegistrationTypes></T></TournamentDetails>`);

beforeEach(() => allow('COMP_POINTS', 'TOURNAMENT_MONEY'));

// The prize part is derived as 11 - 1.1 = 9.9. The malformed knockoutFee and the missing fees
// count as 0.
test('the costs of a tournament', () => {
  expect(Parser.parseBuyIn(null)).toEqual({ exists: false });
  expect(
    Parser.parseBuyIn(details('buyIn="11" fee="1.1" knockoutFee="x" promo="0.5" compPoints="70"')),
  ).toEqual({
    exists: true,
    buyIn: '11',
    registrations: ['BALANCE', 'TOURNAMENT_MONEY', 'TICKET', 'COMP_POINTS'],
    fee: 1.1,
    knockoutFee: 0,
    jackpotFee: 0,
    promoFee: 0.5,
    bountyJackpotFee: 0,
    prizeFee: 9.9,
    ticketOnly: false,
    freeroll: false,
    cpAmount: 70,
  });
  const freeroll = Parser.parseBuyIn(details('fee="1"', 'TICKET', 'buyIn="Freeroll"'));
  expect(freeroll).toMatchObject({ freeroll: true, fee: 0, prizeFee: 0, ticketOnly: true });
  // Two types were listed, so ticketOnly is false although the permissions leave just one.
  allow();
  expect(Parser.parseBuyIn(details('', 'TICKET COMP_POINTS'))).toMatchObject({
    registrations: ['TICKET'],
    ticketOnly: false,
  });
});

// The first case needs decimal maths: in binary floating point, 3.3 / 1.1 is slightly less than 3
// and would round down to 2.
test.each<[string, Parameters<typeof Parser.countMaxEntriesForPlayerRegType>, number]>([
  ['money in decimals', [true, 1.1, 9, 0, 3.3, 0, false], 3],
  ['entries left', [true, 11, 3, 1, 100, 0, false], 2],
  ['one at a time', [false, 11, 3, 1, 100, 0, false], 1],
  ['no entries', [false, 11, 0, 0, 100, 0, false], 0],
  ['tickets', [true, 11, 5, 0, 0, 2, true], 2],
  ['no price', [true, 0, 5, 0, 0, 0, false], 5],
])('further entries: %s', (_, args, count) => {
  expect(Parser.countMaxEntriesForPlayerRegType(...args)).toBe(count);
});

test('payment methods follow the balance, and the list raises each change once', () => {
  const options = new ArrayCollection<RegistrationOption>();
  let changes = 0;
  options.addEvent('change', () => changes++, null);
  const tournament = { mode: 'USD', maxEntries: 4, isMultiEntry: true };
  const balance = { total: 25, tm: 5, cp: 100, bm: 2, tickets: 1 };
  const buyIn = Parser.parseBuyIn(details('buyIn="10" fee="1" bountyJpFee="2" compPoints="50"'));
  // A total of 25 pays for two entries at 10, and 100 points pay for two at 50. The three tickets
  // come from the player, not from the balance.
  Parser.parseRegistration(tournament, { tickets: { count: 3 } }, buyIn, balance, 0, options);
  const shown = () => options.source!.map(o => [o.type, o.available, o.value, o.playerMaxEntries]);
  expect(shown()).toEqual([
    ['BALANCE', 25, 10, 2],
    ['TOURNAMENT_MONEY', 5, 10, 0],
    ['TICKET', 3, 1, 3],
    ['COMP_POINTS', 100, 50, 2],
  ]);
  expect(options.getItemAt(0)).toMatchObject({
    prizeFee: 7,
    bountyJackpotFee: 2,
    pocket: 'CASH',
    mode: 'USD',
  });
  expect(changes).toBe(1);

  const source = { wallet: 'EUR', cash: 9 };
  // Only the total differs from the amounts in the list, so one option is updated.
  Parser.updateRegistrationBalance(tournament, options, { ...balance, total: 9, tickets: 3, source }, 1);
  expect(shown()[0]).toEqual(['BALANCE', 9, 10, 0]);
  expect(options.getItemAt(0).autoConversion).toBe(source);
  expect(changes).toBe(2);
  Parser.updateRegistrationBalance(tournament, options, { ...balance, total: 9, tickets: 3 }, 1);
  expect(changes).toBe(2);

  // Without a limit, 2 + 1 entries are possible, of which 2 are used.
  Parser.parseRegistration({ ...tournament, maxEntries: 0 }, null, buyIn, balance, 2, options);
  expect(shown()[0]).toEqual(['BALANCE', 25, 10, 1]);

  allow();
  // The same format as in the offer of a rematch.
  const free = { buyIn: 'FREEROLL', cpAmount: 5, registrations: buyIn.registrations! };
  // The price of 0 skips the check of the money, so the limit of 4 applies. The explicit 7 sets
  // the number of tickets.
  Parser.parseRegistration(tournament, null, free, balance, 0, options, 7);
  expect(shown()).toEqual([
    ['BALANCE', 25, 0, 4],
    ['TICKET', 7, 1, 4],
  ]);
});
