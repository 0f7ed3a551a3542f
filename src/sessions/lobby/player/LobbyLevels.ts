/*
 * Keeps the list of player levels and works out how far the player has come. The list arrives
 * first and triggers a request for the current level; that answer is combined with the rows and
 * written to the global progress record, where the next answer finds the previous level and
 * points. News of a level change adds its prizes and asks for the current level again.
 */
import { ArrayCollection } from '../../../core/lists/ArrayCollection';
import { DataService } from '../../../data/DataService';
import type { Parsed } from '../../../net/parsers/fields';
import type { PlayerInfoDataParser, PlayerLevel } from '../../../net/parsers/lobby/PlayerInfoDataParser';
import { DataKeyGlobal } from '../../../net/vocabulary/keys/DataKeyGlobal';
import { DataKeyLobby } from '../../../net/vocabulary/keys/DataKeyLobby';
import { discard, refill, type Answers, type Lobby, type Subject } from '../Lobby';
import { gatherPrizes, type LevelPrize } from './levelPrizes';
import { levelProgress, type LevelData, type LevelProgress, type LevelRow } from './levelProgress';

type LevelInfo = Parsed<typeof PlayerInfoDataParser.parsePlayerLevelInfo>;

/**
 * A value of -1 marks a level without a condition to obtain or maintain it, as opposed to one that
 * takes 0 points. The date is 0 if there is none or the period is ERA.
 */
const rowOf = ({ priority, obtain, maintain, bonusSettings }: PlayerLevel): LevelRow => ({
  priority,
  obtain: obtain?.value ?? -1,
  period: obtain?.period ?? '',
  date: (obtain?.period !== 'ERA' && obtain?.date) || 0,
  maintain: maintain?.value ?? -1,
  maintainPeriod: maintain?.period ?? '',
  prizes: gatherPrizes(bonusSettings),
});

const storedProgress = () => DataService.getData(DataKeyGlobal.LEVEL_PROGRESS) as LevelProgress | undefined;

/** The operator's levels, and the player's progress. */
export class LobbyLevels implements Subject {
  readonly answers: Answers = {
    PlayerLevelInfo: ({ playerLevelStructure }: LevelInfo) => {
      this.known = true;
      refill(this.rows, playerLevelStructure.playerLevel.map(rowOf));
      // Has to follow the refill: the answer is worked out from the rows, and without them no
      // progress is written.
      this._lobby.requests.getCurrentPlayerLevelInfo();
    },
    CurrentPlayerLevelInfo: (info: LevelInfo) => this.responseCurrentPlayerLevelInfo(info),
    PlayerLevelChanged: ({ playerLevel }: { playerLevel: PlayerLevel[] }) => {
      const stored = storedProgress();
      // New prizes are added to those in the stored progress or, as long as there is none, to the
      // early ones, so that several changes in a row lose nothing.
      const obtainedPrizes = gatherPrizes(
        playerLevel[0]?.bonuses,
        stored?.obtainedPrizes ?? this._earlyPrizes,
      );
      if (stored) DataService.setData(DataKeyGlobal.LEVEL_PROGRESS, { ...stored, obtainedPrizes });
      else this._earlyPrizes = obtainedPrizes;
      this._lobby.requests.getCurrentPlayerLevelInfo();
    },
  };

  readonly rows = new ArrayCollection<LevelRow>();
  data: LevelData | undefined;
  /** True if the server has sent the levels. */
  known = false;

  /** Prizes that arrived before the progress that holds them. */
  private _earlyPrizes: LevelPrize[] = [];

  constructor(private readonly _lobby: Lobby) {}

  destructor(): void {
    discard(this.rows);
  }

  private responseCurrentPlayerLevelInfo({ playerLevel, compPointsEarned: earned }: LevelInfo): void {
    const lobby = this._lobby;
    const level = playerLevel.priority;
    const data = (this.data = {
      priority: level,
      earnedHour: earned.hour || 0,
      earnedDay: earned.day || 0,
      earnedWeek: earned.week || 0,
      earnedMonth: earned.month || 0,
      earnedQuarter: earned.quarter || 0,
      earnedYear: earned.year || 0,
      earnedEra: earned.era || 0,
    });
    // The totals are published before the check for rows, so they are up to date even if the
    // levels haven't arrived.
    lobby.assignData(DataKeyLobby.EARN_ON_THIS_WEEK, data.earnedWeek);
    lobby.assignData(DataKeyLobby.EARN_ON_THIS_MONTH, data.earnedMonth);
    const rows = this.rows.source ?? [];
    if (!rows.length) return;

    const stored = storedProgress();
    const changed = !Object.is(stored?.level, level);
    const common = {
      min: 0,
      level,
      obtainedPrizes: stored?.obtainedPrizes ?? this._earlyPrizes.splice(0),
    } as const;
    const write = (progress: LevelProgress) => DataService.setData(DataKeyGlobal.LEVEL_PROGRESS, progress);
    if (playerLevel.manual) {
      const { obtain } = rows.at(-1)!;
      write({ ...common, manual: true, max: obtain, current: obtain });
    } else {
      const { points, progress } = levelProgress(rows, data);
      if (!changed && stored?.current === points.obtain && stored.currentMaintain === points.maintain) return;
      write({ ...common, ...progress });
      lobby.assignData(DataKeyLobby.NEXT_LEVEL, progress.nextLevel);
    }
    // With level 2 stored and 3 in the answer, 3 is written above and the list requested anew. Its
    // handler asks for the current level again, which now equals the stored 3, so the circle ends
    // here. A first level that isn't manual needs no new list.
    if (!changed || !(stored || playerLevel.manual)) return;
    lobby.requests.getPlayerLevelInfo();
    lobby.requests.getLevelAppearanceConfig();
  }
}
