// A table session without a socket, for tests. They pass it the server's frames and read what it would send.
import { readdirSync, readFileSync } from 'node:fs';
import { afterEach, beforeEach, vi } from 'vitest';
import { AppSettings } from '../../core/settings/AppSettings';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { openSession } from '../../format/testSession';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { SERVER_MS } from '../../net/connection/Pings';
import { fakeTime } from '../../net/connection/testPeer';
import { HistoryManager } from './history/HistoryManager';
import type { ITableSession } from './ITableSession';
import { TableNetwork } from './TableNetwork';

/** The server's time at the start of a test. */
export const NOW = 1_000_000;

const LOCALES = `${import.meta.dirname}/../../../resources/locale_com`;
const ROUTINE = /^<(Get|AutoRebuy|Ping)/;

export const message = (changes: string, more = ''): string =>
  `<Message><Changes>${changes}</Changes>${more}</Message>`;

export const cashTable = (game = 'TEXAS_HOLDEM', parameters = ''): string =>
  `<TableDetails id="7" name="Oak #7" type="SINGLE_TABLE"><SingleTable game="${game}" limit="NO_LIMIT" mode="USD">
    <Parameters stakes-low="0.1" stakes-high="0.2" min-buyin="4" max-buyin="40" ${parameters}/><Seats number="3"/>
  </SingleTable></TableDetails>`;

export const TOURNAMENT_TABLE = `<TableDetails id="7" name="7" type="TOURNAMENT_TABLE">
  <TournamentTable type="SCHEDULED_TOURNAMENT" game="TEXAS_HOLDEM" mode="USD"><Parameters/><Seats number="3"/>
  </TournamentTable></TableDetails>`;

const seat = (id: number, name: string, more = '') =>
  `<Seat id="${id}"><PlayerInfo ${name}><Chips stack-size="20"/></PlayerInfo>${more}</Seat>`;

/** Ann, the player, is in seat 0 and an anonymous player in seat 1. */
export const gameState = (more = '', ownSeat = ''): string =>
  message(
    '<NewGameState/>',
    `<GameState serverTime="${NOW}"><Seats number="3" me="0">
      ${seat(0, 'nickname="Ann"', ownSeat)}${seat(1, 'anonym="Fox"')}<Seat id="2"/></Seats>${more}</GameState>`,
  );

export const act = (seatId: number, action: string): string =>
  `<PlayerAction seat="${seatId}"><${action}/></PlayerAction>`;

export const turn = (seatId: number, actions = '', startTime = NOW): string =>
  `<ActiveChange seat="${seatId}" time="15000" startTime="${startTime}"><Actions>${actions}</Actions></ActiveChange>`;

/** A heads-up hand. Both put in 0.9, the rake is 0.09, and the player wins. */
export const hand = (number: number): string =>
  `<NewHand number="${number}" dealer="0"/><ActiveSeats><Seat id="0"/><Seat id="1"/></ActiveSeats>
  ${act(0, 'PostSmallBlind amount="0.1"')}${act(1, 'PostBigBlind amount="0.2"')}
  <DealingCards><Seat id="0"><Cards><Card id="0">Ah</Card><Card id="1">Kd</Card></Cards></Seat></DealingCards>
  ${turn(0, '<Fold/><Call amount="0.1"/>')}${act(0, 'Call amount="0.1"')}${act(1, 'Check')}
  <PotsChange><Pot pot="0" seat="0" change="0.2"/><Pot pot="0" seat="1" change="0.2"/></PotsChange>
  <DealingFlop><Cards><Card id="0">2c</Card><Card id="1">3c</Card><Card id="2">9c</Card></Cards></DealingFlop>
  ${act(1, 'Bet amount="0.7"')}${act(0, 'Call amount="0.7"')}
  <PotsChange><Pot pot="0" seat="0" change="0.7"/><Pot pot="0" seat="1" change="0.7"/></PotsChange>
  <RakeChange><Rake pot="0" change="0.09"/></RakeChange>
  <Winners><Winner seat="0" amount="1.71" pot="0"/></Winners><EndHand/>`;

export const stacks = ({ gameState: state }: ITableSession): unknown[] =>
  state!.seats.seat.flatMap(({ playerInfo }) => playerInfo?.chips?.stackSize ?? []);

const sessions: ITableSession[] = [];

/** Records what a session announces, and ends the session after the test. */
export function watch(session: ITableSession): INode[] {
  const items: INode[] = [];
  session.addEvent(NetworkCall.SYNCH_DATA, (_type, _table, item: INode) => void items.push(item));
  sessions.push(session);
  return items;
}

export class TestTable extends TableNetwork {
  readonly items = watch(this);
  protected override _connected = true;
  private readonly _frames: string[] = [];

  /** Returns a joined table. Everything that was sent and announced so far is cleared. */
  static joined(details = cashTable(), state = gameState(), id = '7'): TestTable {
    const table = new TestTable('debug', 'secret', id, undefined, details === TOURNAMENT_TABLE ? 'T' : '');
    table.receive(details, state);
    table.sent();
    table.announced();
    return table;
  }

  override send(text: string): boolean {
    return !this.closed && this._frames.push(text) > 0;
  }

  receive(...frames: string[]): void {
    for (const frame of frames) this.dataEventHandler('', this, frame);
  }

  /** Receives an error. No other request gets an answer. */
  refuse(code = '030'): void {
    this.receive(`<Error code="${code}"/>`);
    this.arrive();
    vi.advanceTimersByTime(SERVER_MS);
  }

  /** Confirms that the server has received all requests. */
  arrive(): void {
    this.receive(...Array.from({ length: 9 }, () => '<Ping/>'));
  }

  play(...changes: string[]): void {
    this.receive(message(changes.join('')));
  }

  /** Returns the requests since the last call, without the routine ones that every table sends. */
  sent(skipped = ROUTINE): string {
    return this._frames
      .splice(0)
      .filter(frame => !skipped.test(frame))
      .join('');
  }

  announced(): string {
    return this.items
      .splice(0)
      .map(item => XPath.nodeName(item))
      .join(' ');
  }
}

/** Sets up English texts, a stepped clock, no stored settings and no stored hands. */
export function withTables(): void {
  const files = readdirSync(LOCALES).filter(name => name.startsWith('en.'));
  const texts = files.map(name => JSON.parse(readFileSync(`${LOCALES}/${name}`, 'utf8')) as object);
  beforeEach(({ task }) => {
    fakeTime();
    for (const stream of ['log', 'warn', 'error'] as const) vi.spyOn(console, stream).mockReturnValue();
    openSession(Object.assign({}, ...texts));
    HistoryManager.setUserId(task.id);
  });
  afterEach(() => {
    for (const session of sessions.splice(0)) session.destructor();
    for (const name of Object.keys(AppSettings.getRecords(''))) AppSettings.removeRecord(name);
    vi.useRealTimers();
    vi.restoreAllMocks();
  });
}
