import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { Sort } from '../../core/lists/Sort';
import { SortField } from '../../core/lists/SortField';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { tables } from '../../net/parsers/records/NetworkDataParser.lists';
import type { TournamentRow } from '../../net/parsers/records/NetworkDataParser.tournaments';
import { LobbyMode } from '../../net/vocabulary/lobby/LobbyMode';
import { TournamentStatus as Status } from '../../net/vocabulary/tournaments/TournamentStatus';
import { refill } from '../lobby/Lobby';

const UPCOMING: readonly string[] = [Status.ANNOUNCED, Status.REGISTERING, Status.SEATING, Status.LATE_REG];
/** True means descending. */
const ORDER = {
  tournamentStartSort: false,
  playersSort0: true,
  statusOrder: false,
  buyInSort0: true,
  buyInSort1: true,
  currencySort: true,
  tourneyPrizePoolSort0: true,
  tourneyPrizePoolSort1: true,
};

/**
 * The satellites of a tournament, or the tournaments to which a satellite leads: all of them, and those that are
 * still open.
 */
export class Satellites {
  readonly all = new ArrayCollection<TournamentRow>();
  readonly upcoming = new ArrayCollection<TournamentRow>();

  constructor() {
    const fields = Object.entries(ORDER).map(
      ([name, descending]) => new SortField(name, false, descending, true),
    );
    this.all.sort = Object.assign(new Sort(), { fields });
  }

  /** Reads a part of the answer. An empty part changes nothing. */
  take(part: INode | null, runtimeOffset: number): void {
    if (part && XPath.getChildren(part).length)
      tables(part, this.all, LobbyMode.MODE_SATELLITES, runtimeOffset);
    this.all.refresh();
    refill(
      this.upcoming,
      this.all.toArray().filter(({ statusActive }) => UPCOMING.includes(statusActive)),
    );
  }
}
