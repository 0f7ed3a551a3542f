// Builds a tournament's schedule and its list of levels from two answers of the server.
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import {
  parseScheduleLight,
  type TournamentDetails,
} from '../../net/parsers/records/NetworkDataParser.details';
import {
  parseTournamentLevel,
  type TournamentLevel,
} from '../../net/parsers/records/NetworkDataParser.prizes';
import { TournamentStatus as Status } from '../../net/vocabulary/tournaments/TournamentStatus';

/**
 * Converts `breakInterval`, which is in minutes, to the milliseconds of the other durations.
 */
const MINUTE = 60_000;

/**
 * Marks the end of late registration or of the rebuy period. If it replaces a break, it also has the data of the
 * break.
 */
export interface PeriodEnd extends Partial<Pick<TournamentLevel, 'break' | 'addonBreak' | 'duration'>> {
  /**
   * The level after which the period ends. A merged break has the same number, as breaks are
   * numbered after the level before them.
   */
  number: number;
  lateRegPeriodEnd: boolean;
  rebuyPeriodEnd: boolean;
}

export type LevelRow = TournamentLevel | PeriodEnd;

export interface ScheduleSources {
  /** The element "Schedule" in the details. */
  readonly summary: INode;
  /** The answer "Schedule", with the levels and breaks. */
  readonly answer: INode;
  /** The add-on is offered in the first break from this level on. -1 means the very first break. */
  readonly addonLevel: number;
}

const isBreak = (item: INode) => XPath.string(item, '@type') === 'BREAK';
const numberOf = (item: INode) => XPath.number(item, '@number');

/**
 * Looks up each attribute separately: the summary wins if it has the attribute at all, otherwise
 * the answer is read. One result can thus mix values from both elements.
 */
function readAttributes({ summary, answer }: ScheduleSources) {
  const path = (name: string): [INode, string] => [
    XPath.exists(summary, `@${name}`) ? summary : answer,
    `@${name}`,
  ];
  // The default null keeps a missing number apart from a real 0, and becomes undefined for the
  // optional fields.
  const number = (name: string) => XPath.number(...path(name), null) ?? undefined;
  return {
    currentLevel: number('currentLevel'),
    nextLevel: number('nextLevel'),
    nextLevelStart: number('nextLevelStart'),
    breakInterval: number('breakInterval'),
    breakFinish: number('breakFinish'),
    breakLength: number('breakLength'),
    nextBreakStart: number('nextBreakStart'),
    duration: number('duration'),
    breakSchedule: XPath.string(...path('breakSchedule')) || undefined,
    breakLaunching: XPath.boolean(...path('breakLaunching')),
    finalTable: XPath.boolean(...path('finalTable')),
  };
}
type Attributes = ReturnType<typeof readAttributes>;

/**
 * Returns the length of late registration in milliseconds from the start, or 0 if it is unknown,
 * which readSchedule() turns into undefined. An end by level takes precedence over an end by
 * break.
 */
function lateRegistration(items: readonly INode[], details: TournamentDetails, told: Attributes): number {
  const endOf = (item: INode | undefined) => XPath.number(item, '@periodTo', 0);
  if (details.regEndLevel) return endOf(items.find(item => numberOf(item) === details.lateRegLevels));
  if (!details.regEndBreak) return 0;
  if (told.breakSchedule === 'BY_TIME') return (told.breakInterval ?? 0) * MINUTE;
  // A break whose end is 0 is passed over. In the plan "1 2 B 3" with slots of 1000 the result is
  // 3000.
  return told.breakSchedule === 'BY_LEVEL' ? endOf(items.find(item => isBreak(item) && endOf(item))) : 0;
}

/** Returns the current level, the next level and the next break. */
function findLevels(items: readonly INode[], { currentLevel, nextLevel }: Attributes, onBreak: boolean) {
  // Breaks can lack a number, and a single NaN would make the whole maximum NaN. For an empty list
  // the maximum is -Infinity, so no next level is derived below.
  const last = Math.max(...items.map(item => numberOf(item) || 0));
  // A next level that is missing or not above the current one is replaced: current 1 and next 0
  // give 2. At the last level nothing is derived.
  if (currentLevel !== undefined && currentLevel < last && !((nextLevel ?? 0) > currentLevel))
    nextLevel = currentLevel + 1;
  const found: { current?: INode; next?: INode; pause?: INode } = {};
  // During play the wanted break is the first after the current level. During a break, the one
  // right after the current level is already running, so the search starts only at the next level.
  let awaitsBreak = false;
  for (const item of items) {
    if (numberOf(item) === currentLevel) {
      found.current = item;
      awaitsBreak = !onBreak;
    } else if (numberOf(item) === nextLevel) {
      found.next = item;
      awaitsBreak ||= onBreak;
    } else if (awaitsBreak && isBreak(item)) {
      found.pause = item;
      // Ends the search, so later breaks don't replace the one found.
      awaitsBreak = false;
    }
  }
  return found;
}

function listLevels(
  items: readonly INode[],
  details: TournamentDetails,
  addonLevel: number,
  duration: number,
) {
  const rows: LevelRow[] = [];
  // Stays true until a break has received the add-on, so at most one row carries it.
  let addonWanted = !!details.hasAddons;
  // For both period ends 0 means not known yet. The first numbered break may fill them in below.
  let lateRegEnd = details.lateRegLevels || 0;
  let rebuyEnd = details.rebuysLevels || 0;
  let [lastLevel, lastBreak] = [-1, -1];
  let levelCount: number | undefined;
  // Builds the marker for a number at which a period ends. The check for a positive number keeps
  // the 0 of an unknown end from matching.
  const periodEnd = (number: number): PeriodEnd | false =>
    number > 0 &&
    (number === lateRegEnd || number === rebuyEnd) && {
      number,
      lateRegPeriodEnd: number === lateRegEnd,
      rebuyPeriodEnd: number === rebuyEnd,
    };

  for (const item of items) {
    // `lastLevel` still holds the level before this item. With `addonLevel` 3 in "1 2 B 3 4 B 5",
    // the first break sees 2 and is refused, and the second sees 4 and gets the add-on.
    const row = parseTournamentLevel(item, addonWanted && (addonLevel === -1 || lastLevel >= addonLevel))!;
    if (row.break) {
      // A break takes the number counted so far. This must precede the two assignments below,
      // which use it.
      lastBreak = row.number = levelCount ?? 0;
      // Fills in an end that the details left open. Once it is set, later breaks leave it alone.
      if (details.hasRebuys) rebuyEnd ||= lastBreak;
      if (details.regEndBreak) lateRegEnd ||= lastBreak;
    } else if (row.isLevel) lastLevel = row.number;
    // A missing duration counts as 0, so then the count follows the rows one by one, and a break
    // after level 2 gets the number 2.
    if (row.periodTo >= duration) levelCount = row.number;
    if (row.addonBreak) addonWanted = false;

    if (row.break) {
      // The period ends exactly at this break, so one combined row replaces it.
      const end = periodEnd(row.number);
      rows.push(end ? { ...end, break: true, addonBreak: row.addonBreak, duration: row.duration } : row);
    } else {
      // A marker goes before the level that follows the end: an end after level 3 is inserted
      // before level 4. If a break with that number came just before, it already carries the
      // marks, and a second marker would repeat them.
      const end = row.isLevel && row.number - 1 !== lastBreak && periodEnd(row.number - 1);
      rows.push(...(end ? [end, row] : [row]));
    }
  }
  return { rows, levelCount };
}

/** Reads the schedule. `finished` is the end time of a cancelled tournament if the server doesn't send one. */
export function readSchedule(sources: ScheduleSources, details: TournamentDetails, finished: number) {
  const light = parseScheduleLight(sources.summary, sources.answer);
  const told = readAttributes(sources);
  // The two level numbers are taken out, because the result holds parsed levels instead.
  const { currentLevel: _current, nextLevel: _next, ...times } = told;
  const items = XPath.getChildren(sources.answer);
  const { current, next, pause } = findLevels(items, told, !!light.onBreak);
  const { rows, levelCount } = listLevels(items, details, sources.addonLevel, told.duration ?? 0);
  // Zero means that no time is known, and it would win the minimum below. Times of 9 and 8 give 8
  // as the end of the level.
  const ends = [told.nextLevelStart, told.nextBreakStart].filter((time): time is number => !!time);
  const cancelling = details.status === Status.CANCELLING || details.status === Status.CANCELED_NOT_PAID;
  const [curLevel, first] = [parseTournamentLevel(current), parseTournamentLevel(items[0])];
  // The order of the spreads matters: the derived finish and level start must come after the
  // values they replace.
  const schedule = {
    ...light,
    ...times,
    ...(cancelling && { tournamentFinish: light.tournamentFinish || finished }),
    ...(pause &&
      !told.nextBreakStart && {
        nextLevelStart: (light.tournamentStart || 0) + XPath.number(pause, '@periodFrom', 0),
      }),
    curLevelEnds: ends.length ? Math.min(...ends) : undefined,
    curLevel: curLevel ?? undefined,
    nextLevel: parseTournamentLevel(next) ?? undefined,
    lateRegDurationMs: lateRegistration(items, details, told) || undefined,
    levelCount,
    commonLevelDuration: first?.duration,
    actualBB: (curLevel ?? first)?.highStake,
  };
  return { schedule, rows };
}

/**
 * With `exists` false the other fields may all be missing, so readers must allow for undefined.
 */
export type Schedule = { exists: boolean } & Partial<ReturnType<typeof readSchedule>['schedule']>;

/** Returns a label template. */
export function describeWindfall(
  details: TournamentDetails,
  hasSchedule: boolean,
  first: LevelRow | undefined,
): string | undefined {
  if (details.description) return `{html|${details.description}|cutImages}`;
  if (!hasSchedule) return undefined;
  // A row that only marks the end of a period has no times, hence the test for `periodTo`. Without
  // a level the interval runs from 0 to 0.
  const { periodFrom = 0, periodTo = 0 } = first && 'periodTo' in first ? first : {};
  const seats = details.participants?.maximum ?? 0;
  // The values are passed by position. join() writes a missing one as an empty text, which keeps
  // the later ones in place. The seats become the number of opponents: 3 gives 2, while 1 and 0
  // stay as they are.
  const facts = [
    details.multiplierMin,
    details.multiplierMax,
    seats > 1 ? seats - 1 : seats,
    details.startingChips,
    `{timeInterval|${periodTo}|${periodFrom}|true|false|true}`,
  ];
  return `{format|{locale|STR_WINDFALL_TLOBBY_CAPTION}\n|windfallCaption}{locale|STR_WINDFALL_TLOBBY_INFO|${facts.join('|')}}`;
}
