/*
 * Checks how players and tournament results are read from XML. The first two tests pass player
 * nodes to parsePlayer with different settings. The others send a result node through two parsers,
 * first GameStateDataParser and then NetworkDataParser, and compare the texts and the button.
 * Comparisons with toMatchObject ignore fields that aren't listed, so absent fields need their own
 * check.
 */
import { beforeEach, expect, test } from 'vitest';
import { XPath } from '../../../core/xml/XPath';
import { GameStateDataParser } from '../table/GameStateDataParser';
import { NetworkDataParser as Parser } from './NetworkDataParser';
import { openLobby } from '../testLobby';

const node = (xml: string) => XPath.XMLStringToJSON(xml, true)!;

beforeEach(() => openLobby());

test('an anonymous player is masked at a table that is not anonymous', () => {
  // The permission is on, so the missing medals below come from the player being anonymous.
  const settings = { awardsPermission: true };
  const hidden = node('<PlayerInfo anonym="Player 5"><Awards><Award id="1"/></Awards></PlayerInfo>');
  expect(Parser.parsePlayer(hidden, settings, false)).toMatchObject({ nick: '*****', anonymous: true });
  expect(Parser.parsePlayer(hidden, settings, false)).not.toHaveProperty('medals');
  // The table argument is left out here. The mask needs an explicit false, so the anonymous name
  // stays visible.
  expect(Parser.parsePlayer(hidden, settings)).toMatchObject({ nick: 'Player 5' });
  const shown = node(
    '<PlayerInfo uuid="u" nickname="A"><Awards><Award id="1" medalId="2"/></Awards></PlayerInfo>',
  );
  expect(Parser.parsePlayer(shown, settings, false)).toMatchObject({
    nickname: 'A',
    medals: [{ id: '1', medalId: '2' }],
  });
});

test('a player with several entries', () => {
  // The stack is given twice on purpose: 7 on the player and 40 in the entry. The row's stack
  // comes from the entry, while chips are read from the player node, which has no Chips of its own
  // and falls back to 7. Country 380 is the one that useTessamira covers, so the city is blank.
  const player = node(`<PlayerInfo stack="7" bountyJpWin="2"><Location countryId="380" city="Rome"/>
    <Entry number="2" entryId="e"><Table tableId="t"/><Chips stack-size="40"/><Knockouts bounty="3"/></Entry>
    </PlayerInfo>`);
  expect(Parser.parsePlayer(player, { useTessamira: true })).toMatchObject({
    city: '',
    location: { countryId: '380', city: 'Rome' },
    entryNumber: 2,
    entryId: 'e',
    tableId: 't',
    stack: 40,
    bounty: 3,
    chips: { stackSize: 7 },
  });
  // Without that setting the city shows again. The last argument hides the stack, which gives 0 in
  // the row and leaves chips empty, as there are no bets.
  const secret = Parser.parsePlayer(player, {}, null, 'USD', 1, '', false, false, true);
  expect(secret).toMatchObject({ city: 'Rome', stack: 0, chips: {}, rank: 1 });
});

/**
 * Builds a result among 120 players and runs it through both parsers. The children hold the offers
 * for the button, and the two flags decide which offers may be used.
 */
const result = (attributes: string, reentry = false, same = false, children = '') =>
  Parser.getTournamentPlayerRankedData(
    GameStateDataParser.getTournamentPlayerRanked(
      node(`<TournamentPlayerRanked players="120" ${attributes}>${children}</TournamentPlayerRanked>`),
    ),
    'STR_ALERT_TOOK',
    reentry,
    same,
    'USD',
    'CASH',
    'Main',
    0,
  );

// Each case pairs attributes with the expected texts. A ticket and a bounty of 5 count as two
// prizes, so the heading changes to the total, while the prize field names only the ticket. Places
// 3 to 5 show as a range, and first place gets its own message instead of a number.
test.each<[string, object]>([
  [
    'placeFrom="3" placeTo="3" cashPayout="50"',
    {
      prizeCount: 1,
      totalPrizeMessage: 'Prize',
      totalPrizeValue: '$50',
      prize: '<tournamentResult.prizeValue>$50</>',
      placeMessage: '#<tournamentResult.totalValue>3</> of 120',
    },
  ],
  [
    'placeFrom="3" placeTo="5" ticketTournament="Main" knockoutBounty="5"',
    {
      prizeCount: 2,
      totalPrizeMessage: 'Total prize',
      totalPrizeValue: 'Ticket to Main + $5',
      prize: '<tournamentResult.prizeValue>Ticket to Main</>',
      placeMessage: '#<tournamentResult.totalValue>3-5</> of 120',
    },
  ],
  [
    'placeFrom="1" placeTo="1" bountyJpPrize="9"',
    {
      prizeCount: 1,
      totalPrizeMessage: '',
      totalPrizeValue: '$9',
      bountyJackpot: '<tournamentResult.totalValue>$9</>',
      placeMessage: '<tournamentResult.totalValue>Winner!</>',
    },
  ],
  [
    'placeFrom="9" placeTo="9"',
    {
      prizeCount: 0,
      totalPrizeMessage: 'No prize this time',
      totalPrizeValue: '',
      placeMessage: '#<tournamentResult.placeValue>9</> of 120',
    },
  ],
])('the result of %s', (attributes, texts) => expect(result(attributes)).toMatchObject(texts));

test('a player without a place is offered a re-entry before a new game', () => {
  // Both offers are present in both calls, so the flags alone decide which button appears.
  const offers = '<Reenter buyIn="11"/><PlaySameSng buyIn="5"/>';
  const again = result('placeFrom="0" placeTo="0" tags="a,&amp;tlogo_x"', true, true, offers);
  expect(again).toMatchObject({
    button: { label: 'Re-enter for $11', action: 'reenter' },
    tagLogo: 'image of &tlogo_x',
  });
  // Place 0 stands for no place, so the prize fields must be absent and not just zero.
  expect(again).not.toHaveProperty('prizeCount');
  // With re-entry switched off, its offer is ignored although the node still contains it.
  expect(result('', false, true, offers).button).toEqual({
    label: 'Play again for $5',
    action: 'findTournament',
  });
});
