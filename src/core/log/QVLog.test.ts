/*
 * Checks the lines, storage and forwarding of the log, the names of senders and the summaries of
 * time traces. The clock is faked and the console is silenced, so that times are exact. Log lines,
 * traces, targets and the time zone are shared by the whole process, so the tests have to reset
 * what they change.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { EventCaller } from '../events/EventCaller';
import { DateUtils } from './DateUtils';
import { logTargets } from './logTargets';
import { QVLog } from './QVLog';
import { TimeTracer } from './TimeTracer';

const zone = process.env.TZ;

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'error').mockReturnValue();
  QVLog.clearLogs();
});

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  // Assigning undefined to an environment variable would store the text "undefined", so the
  // variable is deleted.
  if (zone === undefined) delete process.env.TZ;
  else process.env.TZ = zone;
});

it.each([
  ['Europe/Moscow', '3'],
  ['Asia/Kolkata', '5.5'],
  ['America/Lima', '-5'],
  ['UTC', '0'],
])('writes the local time of %s', (timeZone, offset) => {
  process.env.TZ = timeZone;
  // Built from local parts after the zone is set, so each zone shows the same clock time and only
  // the offset differs.
  vi.setSystemTime(new Date(2024, 0, 5, 9, 5, 3, 7));
  expect(DateUtils.getDateTimeStamp()).toBe(`05.01.2024, 09:05:03.7 [GMT ${offset}]`);
  expect(DateUtils.getTimeStamp()).toBe('09:05:03.007');
});

it('writes, keeps and forwards each line, and drops the oldest ones', () => {
  process.env.TZ = 'UTC';
  vi.setSystemTime(Date.UTC(2024, 0, 5));
  const putLog = vi.fn();
  // The first target throws, which proves that the second one still gets the line.
  logTargets().push({ putLog: () => expect.unreachable() }, { putLog });
  QVLog.fatal('gone', 'socket', 'net');
  logTargets().length = 0;
  const line = '[FATAL] 05.01.2024, 00:00:00.0 [GMT 0] [socket] gone';
  expect(console.error).toHaveBeenCalledWith(line);
  expect(putLog).toHaveBeenCalledWith(line, 'net');
  expect(QVLog.getLog('net')).toBe(line);
  for (let i = 0; i < 6000; i++) QVLog.putLog(String(i));
  expect(QVLog.getLogs().com).toHaveLength(5001);
  // The store holds 5001 lines, so after the numbers 0 to 5999 the oldest one left is 999.
  expect(QVLog.getLogs().com![0]).toBe('999');
});

it('accepts senders of every type', () => {
  class Talker {
    /**
     * One character over the limit for sender texts, so the class name is used instead.
     */
    toString = () => 'x'.repeat(101);
  }
  const senders = ['socket', '[socket]', '', undefined, 5, Talker, new Talker(), {}, new EventCaller()];
  expect(senders.map(QVLog.convertTarget)).toEqual([
    '[socket]',
    '[socket]',
    '[UNDEF]',
    '[UNDEF]',
    '[UNDEF]',
    '[Talker]',
    '[Talker]',
    '[Object]',
    '[- EventCaller -]',
  ]);
});

it('returns a summary of a trace with its cuts', () => {
  expect(TimeTracer.cut('x', 'a')).toBe(-1);
  TimeTracer.start('x');
  vi.advanceTimersByTime(12);
  // A started trace counts only after its first cut.
  expect(TimeTracer.has('x')).toBe(false);
  expect(TimeTracer.cut('x', 'a')).toBe(12);
  vi.advanceTimersByTime(30);
  TimeTracer.cut('x', 'b');
  vi.advanceTimersByTime(8);
  // 12 + 30 + 8 = 50. The short form keeps the trace, so the next call can still return the full
  // summary.
  expect(TimeTracer.stop('x', true)).toBe('50');
  expect(TimeTracer.stop('x')).toBe('Total time [x] - 50 :\n    a - 12\n    b - 30');
  expect(TimeTracer.stop('x')).toBe('0');
});
