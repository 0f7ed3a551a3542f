/*
 * Checks the progress within player levels, the summing of level prizes, the pairing of paid with
 * unpaid contest prizes, and the plural forms for players. Progress and plurals run from tables of
 * cases, while the prize tests build small records with the `money` helper. Calls of `console.log`
 * are silenced for the whole run. The pairing test registers its own formats first, because
 * `wonPrizes` gets its texts through `FormatService`.
 */
import { expect, it, vi } from 'vitest';
import { FormatService } from '../../format/FormatService';
import { Lang } from '../../format/locale/Lang';
import { gatherPrizes } from './player/levelPrizes';
import { levelProgress, type LevelData } from './player/levelProgress';
import { playersForm, wonPrizes } from './promotions/contestTexts';

vi.stubGlobal('console', { ...console, log: () => undefined });

/**
 * Levels 0, 1 and 2 start at 0, 100 and 300 points and need 0, 50 and 150 to be kept.
 */
const LEVELS = [0, 100, 300].map((obtain, priority) => ({
  priority,
  obtain,
  period: 'MONTHLY',
  date: 0,
  maintain: obtain / 2,
  maintainPeriod: 'WEEKLY',
  prizes: [],
}));

// At level 1, 150 points are 50 of the 200 between 100 and 300. 350 points would be 250, but stop
// at 199, one below the maximum. 30 points lie below the level's own start and are counted from 0
// towards 300.
it.each([
  [0, 50, { current: 50, max: 100, nextLevel: 1, maxMaintain: 0 }],
  [1, 150, { current: 50, max: 200, maxMaintain: 50, currentMaintain: 20 }],
  [1, 350, { current: 199, max: 200 }],
  [1, 30, { current: 30, max: 300 }],
  [2, 0, { current: 300, max: 300, isLastLevel: true, nextLevel: '' }],
])('at level %s with %s points, the progress is %j', (priority, earnedMonth, progress) => {
  expect(
    levelProgress(LEVELS, { priority, earnedMonth, earnedWeek: 20 } as LevelData).progress,
  ).toMatchObject(progress);
});

const money = (amount: number, wallet = 'USD', type = 'CASH') => ({ amount, wallet, type });

it('adds up equal prizes of levels, and leaves out failed and hidden ones', () => {
  const ticket = { ticket: [{ to: 'Cup', tournamentSettingsId: 's' }] };
  const earlier = gatherPrizes([ticket, { money: [money(10.1)] }]);
  // Plain addition of 10.1 and 0.2 gives 10.299999999999999, so the expected 10.3 also proves
  // rounding.
  expect(
    gatherPrizes(
      [
        ticket,
        { flatAmount: [money(0.2)] },
        { money: [money(5)], status: 'FAILED' },
        { upgradeCpLevel: [{ level: 5 }] },
      ],
      earlier,
    ),
  ).toMatchObject([
    { type: 'Money', amount: 10.3 },
    { type: 'Ticket', amount: 2 },
  ]);
  // The earlier result must stay as it was: sums go into new records.
  expect(earlier[0]!.amount).toBe(10.1);
});

it('shows unpaid prizes of a contest beside the paid ones of the same kind', () => {
  FormatService.register({
    id: 'moneyText',
    format: ({ amount, wallet }: ReturnType<typeof money>) => `${amount} ${wallet}`,
  });
  FormatService.register({ id: 'randomPrizeText', format: ({ name }: { name: string }) => name });
  const random = (...names: string[]) => names.map(name => ({ id: name, name }));
  // The TM prize is listed first but expected second, which proves the sorting by type.
  const paid = { money: [money(1, 'USD', 'TM'), money(2)], randomPrize: random('a', 'b') };
  const unpaid = { money: [money(3, 'EUR'), money(4)], randomPrize: random('c') };
  const texts = wonPrizes(paid, unpaid, 0).map(prize => [prize.paid, ...prize.unpaid].join('+'));
  // 4 USD joins 2 USD, as type and wallet match. 3 EUR finds no partner, so its empty paid part
  // leaves a leading plus.
  expect(texts).toEqual(['2 USD+4 USD', '1 USD', 'a+c', 'b+c', '+3 EUR']);
});

it.each([
  ['en', [1, 3, 3, 3, 3, 3, 3, 3]],
  ['ru', [1, 1, 2, 2, 3, 3, 3, 3]],
])('uses the plural forms of the language "%s" for the players of a draw', (locale, forms) => {
  vi.spyOn(Lang, 'locale', 'get').mockReturnValue(locale);
  // 21 and 112 separate the languages' rules from a test of the last digit alone: 21 is singular
  // in "ru" but not in "en", and 112 is form 3 in both.
  expect([1, 21, 2, 22, 5, 11, 20, 112].map(playersForm)).toEqual(forms);
});
