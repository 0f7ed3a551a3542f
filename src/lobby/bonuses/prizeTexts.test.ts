/*
 * Checks the texts of cards and missions mostly as raw label templates, without formatting them.
 * One case goes through `ComplexFormat`, and that one needs a session and a registered formatter
 * first.
 */
import { expect, it } from 'vitest';
import { ComplexFormat } from '../../format/ComplexFormat';
import { FormatService } from '../../format/FormatService';
import { openSession } from '../../format/testSession';
import { pointsText, progressText } from './missionTexts';
import { pickedCard, revealedCards } from './prizeTexts';

const money = (amount: number, type: string) => ({ amount, type, wallet: 'USD' });

it('money comes first, with its last entry in front, and each level appears once', () => {
  const cards = revealedCards({
    ticket: [{ to: 'Nova', count: 2 }],
    cpLevel: [{ level: 3 }, { level: 3 }],
    money: [money(1, 'CASH'), money(2, 'TOURNAMENT_MONEY')],
    flatAmount: [money(3, 'CASH')],
  });
  // Six entries give four cards: the two equal levels become one, and `flatAmount` has no card
  // here.
  expect(cards.map(({ kind }) => kind)).toEqual(['TM', 'Cash', 'Ticket', 'Level']);
  expect(cards.slice(0, 2).map(({ text }) => text)).toEqual([
    '{currency|2|USD|pocket=TM}',
    '{currency|1|USD}',
  ]);
  expect(cards[2]!.text).toMatch(/^2 x .*Nova/);
});

// A picked card, in contrast, does show `flatAmount`, and a random prize shares the kind of an
// offline prize. Without prizes there is no card.
it.each([
  [{ flatAmount: [money(1, 'CASH')] }, 'Money'],
  [{ money: [money(1, 'BONUS')] }, 'TM'],
  [{ randomPrize: [{ id: '', name: 'More' }] }, 'OfflinePrize'],
  [{ upgradeCpLevel: [{ level: 2 }] }, 'CpLevel'],
  [{}, undefined],
])('the card of %j is %s', (prizes, kind) => expect(pickedCard(prizes)?.kind).toBe(kind));

it("a mission's progress is rounded down, and its points are shown only if there is a prize", () => {
  expect(progressText({ progressValue: 12.349, progressMax: 20 })).toContain('{currency|12.34}');
  openSession({});
  // Returns its text unchanged, so the label shows just the inner amounts.
  FormatService.register({ id: 'format', format: (text: string) => text });
  const earned = progressText({ progressValue: 12.349, progressMax: 2000, wallet: 'EUR' });
  expect(ComplexFormat.getLabel(earned)).toBe('12.34 / 2K\u00a0€');
  expect(pointsText({ sumPoints: 5 })).toBe('');
  // An empty `instantPrizes` still counts as given, so `hitPrize` is used and not `sumPoints`.
  expect(pointsText({ instantPrizes: {}, hitPrize: 3, sumPoints: 5 })).toContain('{number|3}');
});
