// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { StringUtils } from '../../core/utils/StringUtils';
import { useTestStage } from '../../framework/components/testStage';
import { ConnectionCall } from '../../net/connection/ConnectionCall';
import { DebugConnection } from './DebugConnection';

let stage: ReturnType<typeof useTestStage>;
beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'log').mockReturnValue();
  stage = useTestStage();
});
afterEach(() => void vi.useRealTimers());

/**
 * Writes a log line the way the network logger does, with the payload in a block comment.
 */
const entry = (stamp: string, title: string, text: string) =>
  `[INFO] ${stamp} [GMT 0] [- TableNetwork -] ${StringUtils.blockComments(title, text)}\n`;

/**
 * The entries run past midnight on purpose: from 23:59:59.0 to 00:00:01.0 must count as 2000 ms,
 * not as a jump back.
 */
const LOG = [
  '[INFO] 23:00:00.0 [GMT 0] [- TableNetwork -] Table network created\n',
  entry('23:59:59.0', 'Send', '<EnterTable tableId="7" entryId="2"/>'),
  entry('23:59:59.5', 'Data', '<A><NewGameState/></A>'),
  entry('00:00:01.0', 'Data', '<B>\n  two lines.\n</B>'),
  entry('00:00:06.0', 'Data', '<C/>'),
  '[INFO] 00:00:09.0 [GMT 0] [- TableNetwork -] #####   Pause network!   #####',
].join('');

function start(speed: number, index?: number) {
  const connection = new DebugConnection(LOG);
  const fed: string[] = [];
  connection.addEvent(ConnectionCall.DATA, (_type, _connection, data: string) => fed.push(data.trim()));
  connection.startReLog({}, speed, index);
  // Moves the fake clock, fires one frame by hand and returns what arrived since the previous
  // call, because splice empties the list.
  const frame = (milliseconds: number) => {
    vi.advanceTimersByTime(milliseconds);
    stage.callEvent('enterFrame');
    return fed.splice(0);
  };
  return { connection, frame };
}

// The last case puts an older section before a separator; its "<Old/>" must not appear among the
// messages.
it.each([
  ['in its normal format', LOG],
  ['with carriage returns', LOG.replaceAll('\n', '\r\n')],
  ['after an older section', `${entry('01:00:00.0', 'Data', '<Old/>')}||${':'.repeat(49)}\\\\\n${LOG}`],
])('reads a log across midnight: %s', (_how, log) => {
  const { tableId, logMessages } = new DebugConnection(log);
  expect(tableId).toBe('7@2');
  // Times count from the first message. The digits after the point are taken as milliseconds, so
  // 59.5 is 5 ms after 59.0, not 500. Indentation inside a payload is dropped.
  expect(logMessages.map(({ time, type, data }) => [time, type, data])).toEqual([
    [0, 'send', '<EnterTable tableId="7" entryId="2"/>'],
    [5, 'data', '<A><NewGameState/></A>\n'],
    [2000, 'data', '<B>\ntwo lines.\n</B>\n'],
    [7000, 'data', '<C/>\n'],
    [10_000, 'system', 'pause'],
  ]);
});

it.each([1, 3, 10])('plays at speed %d', speed => {
  const { frame } = start(speed);
  // Dividing by the speed keeps the log time equal: 6900 ms reach "<B>" but not "<C/>" at 7000,
  // and 102 ms more pass it.
  expect([frame(0), frame(6900 / speed), frame(102 / speed)].map(fed => fed.length)).toEqual([1, 1, 1]);
});

it('rewinds to the given start', () => {
  // Index 2 is "<B>", so the stop marker follows it. The "s" flag lets the pattern cross the line
  // break in that payload.
  expect(start(1, 2).frame(0).join('')).toMatch(
    /^<A><NewGameState\/><StartRewind\/>.*<\/B><Message><Changes><StopRewind\/>.*<C\/>$/s,
  );
});

it('steps only at speed 0, and records a log that can be read again', () => {
  const { connection, frame } = start(0);
  let recorded = '';
  connection.addEvent('recordChanges', (_type, _connection, text: string) => (recorded += text));
  connection.setRecording(true);
  expect(frame(60_000)).toHaveLength(1);
  // At speed 0 time alone brings nothing more; raising the index releases one message.
  connection.pauseIndex = 1;
  expect([frame(0).length, frame(60_000).length]).toEqual([1, 0]);
  const payloads = ({ logMessages }: DebugConnection) => logMessages.map(({ data }) => data);
  // Round trip: the recorded text is parsed by a new connection and must give the same first two
  // payloads.
  expect(payloads(new DebugConnection(recorded))).toEqual(payloads(connection).slice(0, 2));
  connection.setSpeed(3);
  // At a speed other than 0, setting the index feeds nothing at once.
  connection.pauseIndex = 2;
  expect(frame(0)).toEqual([]);
});
