// Reads the log of a table's connection.
import { DateUtils } from '../../core/log/DateUtils';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';

export interface LogRecord {
  /** Milliseconds since the first record. */
  readonly time: number;
  /**
   * 'data' comes from the server and 'send' goes to it.
   */
  readonly type: 'data' | 'send' | 'changeTableId' | 'system';
  /**
   * The message for 'data' and 'send', the new id for 'changeTableId', and a word such as
   * 'connected' for 'system'.
   */
  readonly data: string;
}

export interface TableLog {
  /** The request that opened the connection. */
  readonly enter: INode | null;
  readonly details: INode | null;
  readonly records: LogRecord[];
}

/**
 * Marks the start of a section in the log. Only the text from the last one on is read, or the
 * whole text if there is none.
 */
const SECTION = `||${':'.repeat(49)}\\\\`;
const ENTER_REQUESTS = ['<EnterTable', '<EnterTournamentLobby', '<EnterLobby'];

const SYSTEM_WORDS = Object.entries({
  '/ Connection established /': 'connected',
  '/ Connection lost /': 'disconnected',
  '  Pause network!  ': 'pause',
  '  Resume network!  ': 'resume',
  '  Add queue handler ': 'addq',
  '  Remove queue handler ': 'removeq',
  '  Fast Join Table  ': 'fastjoin',
});

/** Converts a time stamp to milliseconds. Returns NaN for other texts. A stamp with a date has whole seconds. */
export function convertTimeToMs(stamp: string): number {
  // "10:20:30.500" gives 36,000,000 + 1,200,000 + 30,000 + 500 = 37,230,500. With a comma, the
  // numbers are day, month, year, hours, minutes and seconds. Only the milliseconds may be missing
  // from a plain time; other gaps lead to NaN.
  const [a = NaN, b = NaN, c = NaN, d = 0, e = NaN, f = NaN] = stamp.match(/\d+/g)?.map(Number) ?? [];
  return stamp.includes(',')
    ? new Date(c, b - 1, a, d, e, f).getTime()
    : a * 3_600_000 + b * 60_000 + c * 1000 + d;
}

/**
 * The result includes both markers, and is '' if either is missing.
 */
function between(text: string, start: string, end: string): string {
  const from = text.indexOf(start);
  const to = from < 0 ? -1 : text.indexOf(end, from);
  return to < 0 ? '' : text.slice(from, to + end.length);
}

/** Removes the lines that the log adds around a message. */
function payloadOf(entry: string): string {
  // `stretch` is the length up to the last line with markup. A plain line cuts back to it, along
  // with undecided lines before it: '<A>', 'text.', 'Data', '</A>' becomes '<A>', '</A>'.
  const kept: string[] = [];
  let stretch = 0;
  for (const line of entry.split('\n')) {
    kept.push(line);
    if (/[<{}"]/.test(line)) stretch = kept.length;
    else if (line && !/[()\].,]$/.test(line)) kept.length = stretch;
  }
  return kept.join('\n');
}

function classify(entry: string): Omit<LogRecord, 'time'> | undefined {
  if (entry.includes('=== [ Data '))
    return { type: 'data', data: payloadOf(entry.slice(entry.indexOf('\n') + 1)) };
  if (entry.includes(' [ Send ] '))
    return {
      type: 'send',
      data: entry
        .split('\n')
        .filter(line => line.includes('<'))
        .join('\n'),
    };
  if (entry.includes('/ Change table id, '))
    return { type: 'changeTableId', data: / newId=(.*?) \/\//.exec(entry)?.[1] ?? '' };
  const word = SYSTEM_WORDS.find(([marker]) => entry.includes(marker))?.[1];
  return word ? { type: 'system', data: word } : undefined;
}

export function readTableLog(whole: string): TableLog {
  const text = whole
    .slice(Math.max(0, whole.lastIndexOf(SECTION)))
    .replaceAll('\u200b', '')
    .replaceAll('\r\n', '\n')
    .replace(/^\s+/gm, '');
  const read = (xml = '') => (xml ? XPath.XMLStringToJSON(xml, true) : null);
  const records: LogRecord[] = [];
  let zero = NaN;
  for (const entry of text.split(/^(?=\[[a-z]+\])/im)) {
    // The added line break matters for a last entry of one line: without it, classify would take
    // the header as the message.
    const record = entry.startsWith('[') && classify(entry.endsWith('\n') ? entry : `${entry}\n`);
    if (!record) continue;
    const stamp = convertTimeToMs(/\] (.*?) \[/.exec(entry)?.[1] ?? '');
    if (Number.isNaN(zero)) zero = stamp;
    // A smaller stamp means that midnight has passed: from 23:59:50 to 00:00:10 is 10,000 -
    // 86,390,000 + 86,400,000 = 20,000 ms.
    const time = stamp < zero ? stamp - zero + DateUtils.MILLIS_IN_DAY : stamp - zero;
    // A record without a time stamp has the time of the previous one.
    records.push({ ...record, time: Number.isNaN(time) ? (records.at(-1)?.time ?? 0) : time });
  }
  return {
    enter: read(ENTER_REQUESTS.map(start => between(text, start, '/>')).find(Boolean)),
    details: read(between(text, '<TableDetails', '/TableDetails>')),
    records,
  };
}
