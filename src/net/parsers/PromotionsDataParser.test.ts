/*
 * Feeds small promotion elements to the parser and compares whole records. The cases fix which
 * kinds of prizes are lists or single objects, which numbers become NaN when absent, and which
 * parts are left out when they are empty or unknown.
 */
import { expect, test } from 'vitest';
import { XPath } from '../../core/xml/XPath';
import { PromotionsDataParser as Parser } from './PromotionsDataParser';

const node = (xml: string) => XPath.XMLStringToJSON(xml, true)!;

test('a bonus holds its prizes by kind', () => {
  // The two Money elements are separated by other prizes, so the test also shows that entries are
  // collected by name and not by position.
  const bonus = Parser.parseBonus(
    node(`<Bonus id="1" bonusType="MONEY" status="ACTIVE"><Money wallet="USD" type="BONUS" amount="5"/>
      <Unlock rpWallet="COMPPOINTS"><NextPart nextRpRequiredToUnlock="3"/></Unlock><Ticket to="Main"/>
      <Money amount="7"><Description>more</Description></Money><Time releaseDate="9"/></Bonus>`),
  );
  // With strict equality, `description` must be missing from the first Money, whereas absent
  // numbers of the unlock must be there as NaN.
  expect(bonus).toStrictEqual({
    id: '1',
    bonusType: 'MONEY',
    promoType: '',
    status: 'ACTIVE',
    unlock: {
      partialUnlock: false,
      unlockedAmount: NaN,
      totalRpRequired: NaN,
      rpRate: NaN,
      progressMax: NaN,
      progressValue: NaN,
      rpWallet: 'COMPPOINTS',
      nextPart: { nextRpRequiredToUnlock: 3, nextBonusToUnlock: NaN },
    },
    time: { releaseDate: 9 },
    money: [
      { wallet: 'USD', type: 'BONUS', amount: 5 },
      { wallet: '', type: '', amount: 7, description: 'more' },
    ],
    ticket: [{ to: 'Main' }],
  });
  // In a game bonus, `money` is one object, and the first of two elements wins.
  const game = Parser.parseGameBonus(node('<GameBonus><Money amount="1"/><Money amount="2"/></GameBonus>'));
  expect(game.money!.amount).toBe(1);
});

test('unseen usages are named after their elements; unknown ones are skipped', () => {
  // "toString" is a name that every plain object inherits, so a careless lookup by element name
  // would find something for it.
  const usages = Parser.parseUnseenPromoUsages(
    node('<U><LevelBenefit id="1"/><toString id="2"/><CashDropInstantPrize id="3" contest="c"/></U>'),
  );
  expect(usages).toStrictEqual({
    bonuses: [
      { id: '1', name: 'PLevelBenefit' },
      { id: '3', name: 'PCashDropInstantPrize', contest: 'c' },
    ],
  });
});

test('a jackpot tells its wins and settings where there are some', () => {
  const jackpot = Parser.parseBountyJackpotInformation(
    node(`<J amount="1"><BigWin amount="2" avatar="a"/><BuyInsSettings><WalletBuyInsSettings wallet="USD">
      <BuyInsSetting minBuyIn="1" pool="2"/></WalletBuyInsSettings></BuyInsSettings><RecentWins/></J>`),
  );
  expect(jackpot).toMatchObject({
    amount: 1,
    bigWin: { amount: 2, avatar: 'a' },
    buyInsSettings: { walletBuyInsSettings: [{ wallet: 'USD', buyInsSetting: [{ minBuyIn: 1, pool: 2 }] }] },
  });
  // RecentWins exists here but is empty, and still gives no field.
  expect(jackpot).not.toHaveProperty('recentWins');
  expect(Parser.parseBadBeatJackpotPayout(node('<B/>')).jackpotWinner).toEqual([]);
});
