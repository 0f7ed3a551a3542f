/*
 * Checks how XML elements from the server become plain records of bonuses, unseen usages, jackpots
 * and contests. Each test turns an XML string into a node and hands it to one parse method. Much
 * of the checking is about absence: toStrictEqual fails on an extra key even if its value is
 * undefined, and not.toHaveProperty covers the records that are otherwise matched loosely.
 */
import { expect, test } from 'vitest';
import { XPath } from '../../../core/xml/XPath';
import { PromotionsDataParser as Parser } from './PromotionsDataParser';

const node = (xml: string) => XPath.XMLStringToJSON(xml, true)!;

test('a bonus has its prizes by kind', () => {
  const bonus = Parser.parseBonus(
    node(`<Bonus id="1" bonusType="MONEY" status="ACTIVE"><Money wallet="USD" type="BONUS" amount="5"/>
      <Unlock rpWallet="COMPPOINTS"><NextPart nextRpRequiredToUnlock="3"/></Unlock><Ticket to="Main"/>
      <Money amount="7"><Description>more</Description></Money><Time releaseDate="9"/></Bonus>`),
  );
  // A missing number becomes NaN, a missing text '' and a missing flag false, but a missing
  // description leaves no key. With toEqual, a key set to undefined would slip through.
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
  // A game bonus has a single money record instead of a list, so the first of the two elements
  // wins.
  const game = Parser.parseGameBonus(node('<GameBonus><Money amount="1"/><Money amount="2"/></GameBonus>'));
  expect(game.money!.amount).toBe(1);
});

test('unseen usages are named after their elements, and unknown ones are skipped', () => {
  const usages = Parser.parseUnseenPromoUsages(
    node('<U><LevelBenefit id="1"/><toString id="2"/><CashDropInstantPrize id="3" contest="c"/></U>'),
  );
  // Every plain object inherits toString, so a careless lookup by element name would find
  // something for id 2.
  expect(usages).toStrictEqual({
    bonuses: [
      { id: '1', name: 'PLevelBenefit' },
      { id: '3', name: 'PCashDropInstantPrize', contest: 'c' },
    ],
  });
});

test('a jackpot has its wins and settings if they exist', () => {
  const jackpot = Parser.parseBountyJackpotInformation(
    node(`<J amount="1"><BigWin amount="2" avatar="a"/><BuyInsSettings><WalletBuyInsSettings wallet="USD">
      <BuyInsSetting minBuyIn="1" pool="2"/></WalletBuyInsSettings></BuyInsSettings><RecentWins/></J>`),
  );
  expect(jackpot).toMatchObject({
    amount: 1,
    bigWin: { amount: 2, avatar: 'a' },
    buyInsSettings: { walletBuyInsSettings: [{ wallet: 'USD', buyInsSetting: [{ minBuyIn: 1, pool: 2 }] }] },
  });
  // An empty element leaves no key here, while the payout below gets an empty list of winners even
  // without any element.
  expect(jackpot).not.toHaveProperty('recentWins');
  expect(Parser.parseBadBeatJackpotPayout(node('<B/>')).jackpotWinner).toEqual([]);
});

test('a contest has a prize pool as a number and one as a record', () => {
  const contest = Parser.parseContest(
    node('<Contest name="{x}" prizePool="50"><PrizePool><Money amount="50"/></PrizePool></Contest>'),
  );
  // The attribute and the element differ only in the case of the first letter, and both must
  // survive.
  expect(contest).toMatchObject({ prizePool: 50, PrizePool: { money: { amount: 50 } }, inPrizes: false });
  expect(contest).not.toHaveProperty('visible');
  expect(contest.name).not.toContain('{');
  // An empty PrizePool element still gives a record, unlike an empty list.
  expect(Parser.parseContest(node('<Contest><PrizePool/></Contest>')).PrizePool).toStrictEqual({});
});

test('the details of a contest only have the lists that the server sent', () => {
  const details = Parser.parseContestDetails(
    node(`<ContestDetails><MyResults place="3" points="9"/><Players><Player nickname="a" me="true"/></Players>
      <ActiveMissions><Mission name="m"/></ActiveMissions><CompletedMissions/>
      <History><DropHistory prize="5" prizeWallet="USD" players="2" date="7"/></History></ContestDetails>`),
  );
  expect(details).toMatchObject({
    myResults: { place: 3, points: 9, paidPrizes: {} },
    players: [{ nickname: 'a', me: true }],
    history: { dropHistory: [{ prize: 5, prizeWallet: 'USD', players: 2, date: 7 }] },
  });
  // The mission only has a name, so no key may be added for what wasn't sent.
  expect(details.activeMissions).toStrictEqual([{ name: 'm' }]);
  expect(details.myResults).not.toHaveProperty('unpaidPrizes');
  expect(details).not.toHaveProperty('completedMissions');
});
