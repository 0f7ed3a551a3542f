/*
 * Checks that the player parsers leave out what the server didn't send, and which defaults the
 * required fields get.
 */
import { expect, test } from 'vitest';
import { XPath } from '../../../core/xml/XPath';
import { PlayerInfoDataParser as Parser } from './PlayerInfoDataParser';

const node = (xml: string) => XPath.XMLStringToJSON(xml, true)!;

test('a player only has the fields that the server sent', () => {
  expect(Parser.parsePlayerInfo(null)).toBeNull();
  expect(Parser.parsePlayerInfo(node('<PlayerInfo/>'))).toStrictEqual({});
  // The input holds deliberate conflicts and odd values: two country attributes, a boolean that is
  // "yes", and a count of 0.
  const player = Parser.parsePlayerInfo(
    node(`<PlayerInfo nickname="Kit" uuid="u1" preferred-wallet="USD" buddy="yes" country="380" countryId="1" city="Rome"
      gameBonusesCount="0">
      <Awards><Award id="a" medalId="m"/></Awards><Chips stack-size="12.5"/>
      <PlayerNotes mark="7"/><Knockouts count="2"/><Tickets count="3"/>
      <Entry number="1"><Place current="4" houseFeeReturned="true"/><Table id="t9"/></Entry>
      <Balance wallet="USD" cash="1.1" cash-in-play="2"/><Balance wallet="EUR" hidden="true"/>
    </PlayerInfo>`),
  );
  // The country attribute wins over countryId, so 380 is expected and not 1. "yes" doesn't count
  // as true. The zero count must survive, and a knockout element without a bounty gives NaN.
  expect(player).toStrictEqual({
    awards: [{ id: 'a', medalId: 'm' }],
    chips: { stackSize: 12.5 },
    location: { countryId: '380', city: 'Rome' },
    playerNotes: { mark: '7' },
    knockouts: { bounty: NaN, count: 2 },
    tickets: { count: 3 },
    uuid: 'u1',
    preferredWallet: 'USD',
    nickname: 'Kit',
    buddy: false,
    gameBonusesCount: 0,
    entry: [{ number: 1, table: { id: 't9' }, place: { current: 4, houseFeeReturned: true } }],
    balance: [
      { wallet: 'USD', cash: 1.1, cashInPlay: 2 },
      { wallet: 'EUR', hidden: true },
    ],
  });
  // A Location child replaces the player's own attributes completely: the country becomes 2, and
  // the city "x" isn't carried over.
  const located = Parser.parsePlayerInfo(
    node('<P anonym="{x}" country="1" city="x"><Location countryId="2"/></P>'),
  );
  expect(located!.location).toStrictEqual({ countryId: '2' });
  expect(located!.anonym).not.toContain('{');
});

test('levels and settings have their defaults', () => {
  // Required children yield records full of defaults even though the elements are absent.
  expect(Parser.parsePlayerLevelInfo(node('<PlayerLevelInfo/>'))).toStrictEqual({
    compPointsEarned: {},
    playerLevelSettings: { style: NaN, show: false },
    playerLevel: { name: '', priority: NaN },
    playerLevelStructure: { playerLevel: [] },
  });
  // An element without its value attribute gives an empty string, while an absent element gives no
  // key.
  expect(Parser.parseProfileSettings(node('<S showHud="false"><AcceptMultiBoard/></S>'))).toStrictEqual({
    showHud: false,
    acceptMultiBoard: '',
  });
  // Tickets fall back to 0, unlike the amounts, which become NaN.
  expect(Parser.parseTargetBalance(node('<TargetBalance/>'))).toMatchObject({ tickets: 0, cash: NaN });
});
