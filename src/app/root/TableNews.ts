import { Resolution } from '../../display/stage/Resolution';
import { NotificationPriority } from '../../net/connection/NotificationPriority';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import type { Notice } from '../../net/vocabulary/views/Notice';
import { NotificationState } from '../../net/vocabulary/views/NotificationState';
import { NotificationType } from '../../net/vocabulary/views/NotificationType';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { NetworkServices } from '../../services/NetworkServices';
import type { HubTable } from '../../sessions/hub/connections';
import { resultText } from '../../sessions/lobby/games/resultText';
import { addonEnd } from '../../sessions/table/questions';
import { ActionsConstants } from '../../sessions/table/state/ActionsConstants';

/** So long it takes to see at the table itself what is new there. */
const SEEN_MS = 1500;
const LONGEST_LOOK_MS = 500;
/** So long before its end an offer is told once more. */
const LAST_CALL_MS = 20_000;

/** For how long the player has had something before his eyes at the tables where it holds. */
type Seen = Map<HubTable, number>;

interface Kind {
  readonly holds: (table: HubTable) => boolean;
  readonly tell: (table: HubTable, names: string) => Omit<Notice, 'id'>;
  /** Who has closed the notice doesn't need the table for it any more. */
  readonly known?: (table: HubTable) => void;
  /** One notice tells it of all tables. */
  readonly together?: boolean;
  /** Also who has read it is told once more before it ends. */
  readonly reminds?: boolean;
}

interface News extends Notice {
  readonly kind: Kind;
  readonly seen: Seen;
  readonly tables: readonly HubTable[];
}

/** What costs hands or chips comes before all else: it goes by itself after a while. */
const { HIGH, IMMEDIATE } = NotificationPriority;

const RESULT: Omit<Kind, 'holds'> = {
  tell: table => ({
    state: NotificationState.WIN,
    priority: HIGH,
    message: resultText(table.unseenResult!, true),
    applyAction: wayTo(table),
  }),
  known: table => (table.unseenResult = undefined),
};

const KINDS: readonly Kind[] = [
  // From the beginning of the break, when the table itself says so, too.
  { holds: table => addonEnd(table) !== undefined, tell: tellAddon, reminds: true },
  { ...RESULT, holds: ({ unseenResult }) => !!unseenResult && !(unseenResult.placeFrom > 0) },
  // While others may still come the player reads only that he is out: the place is news of its own.
  { ...RESULT, holds: ({ unseenResult }) => !!unseenResult && unseenResult.placeFrom > 0 },
  {
    holds: ({ actionsStates }) => actionsStates.getGameSetting(ActionsConstants.GS_SIT_OUT) > 1,
    tell: (table, names) => ({
      state: NotificationState.TIME,
      // An add-on is gone for good with its break, while the seat stays.
      priority: IMMEDIATE - 1,
      message: `{locale|STR_SAT_OUT_ELSEWHERE|${names}}`,
      applyAction: wayTo(table),
    }),
    together: true,
  },
  {
    holds: ({ interrupted, opened }) => interrupted && opened,
    tell: (table, names) => ({
      state: NotificationState.ERROR,
      priority: IMMEDIATE - 1,
      message: `{locale|STR_UNREACHABLE_ELSEWHERE|${names}}`,
      applyAction: wayTo(table),
    }),
    together: true,
  },
];

/**
 * Tells a player who is elsewhere what has happened to his money and his seats. What is told holds now, and goes where he can
 * see it at the table itself.
 */
export class TableNews {
  private readonly _seen = KINDS.map((): Seen => new Map());
  private _told = new Map<string, News>();
  private _lookedAt = 0;

  constructor(
    private readonly _show: (notice: Notice) => void,
    private readonly _hide: (id: string) => void,
  ) {}

  /** To be called several times a second. */
  follow(): void {
    const now = performance.now();
    // Nobody sees anything while the page sleeps.
    const passed = Resolution.hidden ? 0 : Math.min(now - this._lookedAt, LONGEST_LOOK_MS);
    this._lookedAt = now;
    const before = this._told;
    const news = KINDS.flatMap((kind, at) =>
      newsOf(kind, this._seen[at]!, passed, `${NotificationType.WARNING}${at}`),
    );
    this._told = new Map(news.map(each => [each.id, each]));
    for (const id of before.keys()) if (!this._told.has(id)) this._hide(id);
    for (const each of news) {
      const { message, applyAction } = before.get(each.id) ?? {};
      // A tournament gives a table another id when it moves the player.
      if (each.message !== message || each.applyAction !== applyAction) this._show(each);
    }
  }

  /** What has been read is no news any more: not in other words, as a line is lost, nor beside the next table's. */
  read(id: string): void {
    const { tables = [], seen, kind } = this._told.get(id) ?? {};
    if (!kind?.reminds) for (const table of tables) seen?.set(table, Infinity);
  }

  /** Who closes a notice has read it. */
  close(id: string): void {
    const { tables = [], seen, kind } = this._told.get(id) ?? {};
    for (const table of tables) {
      seen?.set(table, Infinity);
      kind?.known?.(table);
    }
  }
}

function newsOf(kind: Kind, seen: Seen, passed: number, id: string): News[] {
  const { holds, tell, together } = kind;
  const tables = NetworkServices.networks.tables.filter(table => !table.closed && holds(table));
  for (const table of seen.keys()) if (!tables.includes(table)) seen.delete(table);
  for (const table of tables) seen.set(table, (seen.get(table) ?? 0) + (table.watched ? passed : 0));
  const unseen = tables.filter(table => !table.watched && seen.get(table)! < SEEN_MS);
  const groups = together && unseen.length ? [unseen] : unseen.map(table => [table]);
  return groups.map(told => {
    const names = told.map(({ details }) => details.tableName).join(', ');
    const own = together ? id : id + told[0]!.dataRoot;
    return { ...tell(told[0]!, names), id: own, kind, seen, tables: told };
  });
}

/** A tournament may move the player meanwhile. Of several entries another one may be in front. */
const wayTo = ({ details, tableId, tournamentId }: HubTable) => {
  const place = tournamentId ? `${tournamentId}_${details.isMultiEntry ? tableId : 'any'}` : tableId;
  return `${InteractionIds.ACTION_TO_TABLES}|${place}`;
};

function tellAddon(table: HubTable): Omit<Notice, 'id'> {
  const { tableName, tiAddon: addon, tiBreak, mode } = table.details;
  const offer = `{number|${addon?.chips ?? 0}}|{currency|${addon?.cost ?? 0}|${mode}}`;
  const left = (tiBreak?.periodTo ?? 0) - table.serverTime.time;
  const ends = left > 0 && left < LAST_CALL_MS;
  const parts = [
    `${tableName}:`,
    `{locale|STR_TABLE_INFO_TOURNAMENT_ADDON_BREAK_PLAYERS|${offer}}`,
    '{locale|STR_TABLE_INFO_TOURNAMENT_ADDON_BREAK_ENABLED|}',
    ends && '{locale|STR_TABLE_INFO_TOURNAMENT_ADDON_BREAK_RESUME_IN} %time%',
  ];
  return {
    state: NotificationState.TIME,
    priority: IMMEDIATE,
    message: parts.filter(Boolean).join(' '),
    ...(ends && { time: left }),
    applyAction: `${wayTo(table)}|${PokerActions.MB_ADDON}`,
  };
}
