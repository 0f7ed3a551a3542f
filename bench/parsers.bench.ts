/*
 * Compares reading a full table state into records with fast-xml-parser, which only turns the same
 * text into objects. The limit of 1 means that our side must not take longer, although it does
 * more. The text is built once, outside the measured time.
 */
import { XMLParser } from 'fast-xml-parser';
import { XPath } from '../src/core/xml/XPath';
import { GameStateDataParser } from '../src/net/parsers/table/GameStateDataParser';
import type { BenchRow } from './measure';

const PLAYERS = 9;
const ACTIONS = ['Call', 'Fold', 'Raise'];

/**
 * The values depend on the id and fit together: seats 1, 4 and 7 are not active and have Fold as
 * their last action. The card ids run from 0 to 17, below those of the board.
 */
const seat = (id: number) => `
  <Seat id="${id}" activeInHand="${id % 3 !== 1}">
    <PlayerInfo nickname="player ${id}" uuid="4f1c-${id}" avatar="avatar${id}" level="BRONZE" buddy="false">
      <Chips stack-size="${1000 + id * 12.5}" bet="${id}"/>
      <Location country="276" city="Berlin"/>
    </PlayerInfo>
    <LastAction><${ACTIONS[id % 3]} amount="${id}"/></LastAction>
    <Cards><Card id="${id * 2}">xx</Card><Card id="${id * 2 + 1}">xx</Card></Cards>
  </Seat>`;

// A hand with nine players, on the turn.
const text = `<Message><Changes><NewGameState/></Changes>
<GameState serverTime="1767225600000" hand="123456" historyId="h-1" numberOfBoards="1">
  <Seats me="3" number="${PLAYERS}" dealer="1" flags="WaitForBB">${Array.from({ length: PLAYERS }, (_, id) => seat(id)).join('')}
  </Seats>
  <Board number="0"><Card id="20">Ah</Card><Card id="21">Td</Card><Card id="22">9c</Card><Card id="23">2s</Card></Board>
  <Pots rake="1.5"><Pot id="0" amount="30"/><Pot id="1" amount="12.5"/></Pots>
  <Active seat="3" time="15000" startTime="1767225599000" elapsed="1000" timeBank="30000"/>
  <Actions><Fold/><Call amount="8"/><Raise min="16" max="1037.5"/></Actions>
  <HandInfo number="1" smallBlind="1" bigBlind="2"/>
  <SessionStatistics bets="12" wins="8" buyIn="1000"><Hands won="3" raked="5" total="20"/></SessionStatistics>
</GameState><WaitingList size="0"/></Message>`;

const read = () =>
  GameStateDataParser.parseGameState(XPath.node(XPath.XMLStringToJSON(text, true), 'GameState'));
// Seat 3 has 1000 + 3 * 12.5 = 1037.5 chips. This stops the run if the parser no longer reads the
// nested records.
if (read().seats.seat[3]?.playerInfo?.chips?.stackSize !== 1037.5) throw new Error('The state is not read');

const parser = new XMLParser({ ignoreAttributes: false });

export const rows: readonly BenchRow[] = [
  {
    name: 'a full table state from text to records, against fast-xml-parser for the text alone',
    ours: () => void read(),
    theirs: () => void parser.parse(text),
    limit: 1,
  },
];
