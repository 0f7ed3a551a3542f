/*
 * Checks how tournament details, prizes and schedules are read, by feeding small XML strings to
 * the parser and matching only the fields each case is about. Two helpers wrap the fragments in
 * the two-level shape that the parser expects, an outer node with the settings as its first child.
 * The table of cases then covers one rule per row, and the later tests cover windfalls, the order
 * of prizes, permissions and schedules. Permissions are shared state, so they are parsed anew
 * before each test.
 */
import { beforeEach, expect, test } from 'vitest';
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import { ClientPermissions } from '../../../data/ClientPermissions';
import { NetworkDataParser as Parser } from './NetworkDataParser';

const node = (xml: string) => XPath.XMLStringToJSON(xml, true)!;
/**
 * `attributes` go on the outer node, `of` on its first child, and `tournament` becomes the content
 * of that child. The difference matters, as some values are looked up on both levels in a fixed
 * order.
 */
const details = (attributes: string, tournament = '', of = '') =>
  Parser.parseTournamentDetails(
    node(`<TournamentDetails ${attributes}><T ${of}>${tournament}</T></TournamentDetails>`),
  );
/**
 * The buy-in of 10 is the divisor for every multiplier expected below.
 */
const windfall = (payments: string, more = '') =>
  details('type="WINDFALL_TOURNAMENT"', `<Parameters buyIn="10"/><PrizeInfo ${more}>${payments}</PrizeInfo>`);
const payment = (place: number, amount: number) => `<Payment place="${place}" amount="${amount}"/>`;

// One test hides a rule through the shared instance, which would otherwise leak into the tests
// after it.
beforeEach(() => ClientPermissions.instance.parse({}));

test('no details, and details without content', () => {
  expect(Parser.parseTournamentDetails(null)).toEqual({ exists: false });
  expect(Parser.parseTournamentDetailsLight(node('<TournamentDetails/>'), null)).toMatchObject({
    exists: true,
    status: null,
    participants: { total: 0, minimum: 0, left: 0 },
    game: 'TEXAS_HOLDEM',
  });
  expect(Parser.parseTournamentDetails(node('<TournamentDetails/>'))).toMatchObject({
    exists: true,
    gameType: 'TEXAS_HOLDEM_NO_LIMIT',
    mainPrize: { placeFrom: -1 },
    secondPrize: undefined,
    noTimeLimitedTournament: true,
  });
});

// In "attributes", the outer `timeLimited="true"` loses to the list in `tournamentAttrs`, which
// does not name it. In "registered players", 37 players for a minimum of 10 leave -27 missing. In
// "a small prize pool", 4 / 10 rounds to 0 and is raised to 1.
test.each<[what: string, args: Parameters<typeof details>, expected: object]>([
  [
    'an empty status of the schedule',
    ['status="LATE_REG"', '<Schedule status=""/>'],
    { status: 'LATE_REG', isTournamentInProgress: true, showRegEndTime: true, regEndAvailable: true },
  ],
  ['its own tags', ['tags="own"', '', 'tags="of the settings"'], { tags: 'own' }],
  ['tags of the settings', ['', '', 'tags="a"'], { tags: 'a' }],
  ['no limit of players', ['', '<Participants minimum="2"/>'], { participants: { total: 0, isFull: false } }],
  ['all the players', ['', '<Participants total="9" maximum="9"/>'], { participants: { isFull: true } }],
  ['registered players', ['players="37/10"'], { participants: { total: 37, minimum: 10, left: -27 } }],
  [
    'a bounty in decimals',
    ['', '<Parameters knockoutFee="2.30"/>'],
    { knockoutBountyMin: 2.3, knockoutPercent: 100 },
  ],
  [
    'half a bounty',
    ['', '<Parameters knockoutFee="1.5" knockoutPercent="50"/>'],
    { knockoutBountyMin: 0.75 },
  ],
  [
    'a small prize pool',
    ['', '<Parameters buyIn="10"/><PrizeInfo prizePool="4"/>'],
    { prizePool: 4, multiplierMin: 1, multiplierMax: 1 },
  ],
  ['no late registration', [''], { regEndAfterStart: true, regEndNormal: false }],
  [
    'late registration without a type',
    ['', '<LateRegistration enabled="true"/>'],
    { regEndAfterStart: false, regEndNormal: true },
  ],
  [
    'late registration by level',
    ['', '<LateRegistration type="LEVEL" number="6"/>'],
    { regEndLevel: true, regEndAfterStart: false, lateRegLevels: 6 },
  ],
  [
    'attributes',
    ['timeLimited="true"', '', 'tournamentAttrs="GTD|LR_PROTECTION" limit="POT_LIMIT" game="OMAHA"'],
    { isGuaranteed: true, lateRegProtection: true, timeLimited: false, gameType: 'OMAHA_POT_LIMIT' },
  ],
  [
    'bomb pots',
    ['', '<BombPotSettings period="5" range="2-4"/>'],
    { bombPotSettings: { period: 5, rangeMin: 2, rangeMax: 4 } },
  ],
  [
    'tickets as prizes',
    ['', '<PrizeInfo payoutType="TICKETS_BY_PRIZE_POOL" gtdTickets="3"/>', 'mode="USD"'],
    { isTicketsByPrizePool: true, GTDPrize: { ticketsNum: 3, amount: 0, mode: 'USD', empty: false } },
  ],
])('%s', (_, args, expected) => expect(details(...args)).toMatchObject(expected));

test('the prizes of a windfall define its pool before the draw', () => {
  // The smallest prize becomes the pool: 200 / 10 gives the lower multiplier 20, and 500 / 10 the
  // upper one 50.
  expect(windfall(payment(1, 500) + payment(1, 200) + payment(2, 200))).toMatchObject({
    prizePool: 200,
    multiplierMin: 20,
    multiplierMax: 50,
  });
  // With a single prize there is no span, so that prize also fills in for the missing jackpot.
  expect(windfall(payment(1, 30))).toMatchObject({ prizePool: 30, prizePoolJackpot: 30, multiplierMax: 3 });
  // A pool that the server has sent wins over the prizes: 60 / 10 is 6.
  expect(windfall(payment(1, 30), 'prizePool="60"')).toMatchObject({ prizePool: 60, multiplierMin: 6 });
});

test('prizes are sorted by place, and empty ones are ignored', () => {
  const prizes = (payments: string) => {
    const { mainPrize, secondPrize, prizePayments } = details('', `<PrizeInfo>${payments}</PrizeInfo>`);
    return [mainPrize?.placeFrom, secondPrize?.placeFrom, prizePayments!.length];
  };
  // The prize of 0 for place 3 is dropped, which leaves two rows.
  expect(prizes(payment(2, 30) + payment(1, 50) + payment(3, 0))).toEqual([1, 2, 2]);
  // Nobody is paid for place 1, so a placeholder with -1 takes the first row and the prize for
  // place 4 comes second.
  expect(prizes(payment(4, 30))).toEqual([-1, 4, 2]);
  expect(prizes(payment(1, 0))).toEqual([-1, undefined, 1]);
});

test('permissions hide the rules of open-face games', () => {
  // A function, since permissions are checked while parsing: each call has to parse again to see
  // the current ones.
  const openFace = () => details('', '', 'game="OFC_PINEAPPLE" fantasy="CLASSIC" scoring="SCORING_2_4"');
  expect(openFace()).toMatchObject({
    chinese: true,
    gameType: 'OFC_PINEAPPLE_CLASSIC',
    scoring: 'SCORING_2_4',
    showOfcParams: true,
  });
  ClientPermissions.instance.parse({ orvaneFeatures: ['CHINESE_HIDE_SCORING_2_4'] });
  expect(openFace()).not.toHaveProperty('scoring');
  expect(openFace()).not.toHaveProperty('showOfcParams');
});

test('missing fields of a schedule come from the other one', () => {
  const schedule = (main: string, other?: INode) => Parser.parseScheduleLight(node(`<S ${main}/>`), other);
  // The other schedule only fills gaps. It does not stand in for a main one that is missing
  // altogether.
  expect(Parser.parseScheduleLight(null, node('<S/>'))).toEqual({ exists: false });
  expect(schedule('startTime="1000"')).toMatchObject({ tournamentStart: 1000, tournamentFinish: NaN });
  expect(schedule('tournamentStart="5"', node('<S tournamentFinish="9" onBreak="true"/>'))).toMatchObject({
    tournamentStart: 5,
    tournamentFinish: 9,
    onBreak: true,
  });
});
