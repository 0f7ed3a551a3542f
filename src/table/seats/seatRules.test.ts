import { expect, test, vi } from 'vitest';
import { FormatService } from '../../format/FormatService';
import { Lang } from '../../format/locale/Lang';
import { ActionFormat, type LastAction } from './ActionFormat';
import { labelShift } from './labelShift';
import { appearanceOf } from './occupant';

function plainTexts(): void {
  // Strips the key prefix, so "STR_PLAYER_LAST_ACTION_CALL" reads "CALL".
  vi.spyOn(Lang, 'lang').mockImplementation(key => String(key).replace(/^STR_(PLAYER_LAST_ACTION_)?/, ''));
  vi.spyOn(FormatService, 'format').mockImplementation((_id, amount) => `$${amount}`);
}

// An empty balance turns a call into ALL_IN, but not a fold, and not while some of the cap
// remains. ALL_IN wins over CAP when both balance and cap are used up. The name "constructor"
// exists on every plain object, so a careless lookup by name would find a value there.
test.each<[LastAction, tableCap: number, balance: number, cap: number | undefined, string]>([
  [{ name: 'Call', amount: 5 }, 0, 10, undefined, 'CALL'],
  [{ name: 'Call', amount: 5 }, 0, 0, undefined, 'ALL_IN'],
  [{ name: 'Fold' }, 0, 0, undefined, 'FOLD'],
  [{ name: 'Call', amount: 5 }, 100, 10, 0, 'CAP'],
  [{ name: 'Call', amount: 5 }, 100, 0, 0, 'ALL_IN'],
  [{ name: 'Call', amount: 5 }, 100, 0, 20, 'CALL'],
  [{ name: 'ChangeCards', cards: null }, 0, 10, undefined, 'STAND_PAT'],
  [{ name: 'AcceptMultiBoards', boards: 2 }, 0, 10, undefined, 'ACCEPT_2_BOARDS'],
  [{ name: 'SkipStraddle', amount: 2 }, 0, 10, undefined, 'SKIP_STRADDLE'],
  [{ name: 'constructor', amount: 5 }, 0, 0, undefined, ''],
])(
  '%o with cap %d, balance %d and remaining cap %d flashes as "%s"',
  (action, tableCap, balance, cap, text) => {
    plainTexts();
    expect(ActionFormat.getAnimateLastAction({ cap: tableCap }, '', '', action, balance, cap)).toBe(text);
  },
);

test('a player who skips a straddle and pays has posted the big blind', () => {
  plainTexts();
  const action = { name: 'SkipStraddle', amount: 2, dead: 1 };
  expect(ActionFormat.getLastAction({}, '', '', action, 10, 0)).toBe('BIG_BLIND $2+$1');
});

test.each([
  [{ nickname: 'ann' }, {}, 'ann', 'NO_AVATAR'],
  [{ anonym: 'Player 3' }, {}, '*****', 'NO_AVATAR'],
  [{ anonym: 'Player 3', nickname: 'ann' }, {}, '*****', 'NO_AVATAR'],
  [{ anonym: 'Player 3' }, { isTournament: true }, 'Player 3', 'ANONYMOUS'],
  [{ anonym: 'Player 3' }, { anonymous: true }, 'Player 3', 'ANONYMOUS'],
])('%o at table %o has the name %s', (info, table, nick, fallbackAvatar) => {
  expect(appearanceOf(info, table)).toMatchObject({ nick, fallbackAvatar });
});

// Half of 140 plus the margin gives a reach of 71, and the middle is 360. At 300 the shift is 360
// - 300 - 71 = -11. At 320 the label is within 50 of the middle and may cross it. At 30 and 700
// the edges of the table decide.
test.each([
  [300, -11],
  [420, 11],
  [320, 0],
  [30, 41],
  [700, -51],
])('a label with width 140 at %d moves by %d to stay in its half of the table', (x, shift) => {
  expect(labelShift(x, 140, { x: 0, width: 720 }, true)).toBe(shift);
});
