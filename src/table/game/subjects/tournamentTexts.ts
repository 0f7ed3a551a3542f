// Texts about levels and breaks.
import { GameTypes } from '../../../net/vocabulary/tables/GameTypes';
import { TournamentStatus } from '../../../net/vocabulary/tournaments/TournamentStatus';
import { canTakeAddon } from '../../../sessions/table/questions';
import type { Level } from '../../../sessions/table/state/tournamentRecords';
import type { GameDetails, GameStatus } from '../../contracts/tableInfo';

interface Table {
  readonly details: GameDetails;
  readonly status: GameStatus;
  readonly serverTime: { readonly time: number; readonly runtimeOffset: number };
}

const MINUTE_MS = 60_000;
/**
 * A missing amount counts as 0, so a level without stakes still gives a complete token.
 */
const chips = (amount = 0) => `{currency|${amount}|chips}`;

/** Returns the level after the current break. If the break is within a level, this level continues. */
export function levelToCome({ tournamentInfo, isOpenFace }: GameDetails): Partial<Level> | undefined {
  // tournamentInfo may be absent. Then all three parts are undefined, and so is the result.
  const { currentLevel: current, nextLevel: next, break: pause } = tournamentInfo ?? {};
  const end = pause?.periodTo ?? 0;
  // An open face game compares the end of the break with the start of the next level, other games
  // with periodFrom of the break itself.
  const limit = (isOpenFace ? next : pause)?.periodFrom ?? 0;
  // With an open face break until 5000 and the next level from 9000, the current level comes back
  // with periodFrom 5000. If the next level starts at 5000 or earlier, the strict comparison fails
  // and the next level is returned. A null next level becomes undefined.
  return current && next && end > 0 && end < limit ? { ...current, periodFrom: end } : (next ?? undefined);
}

function stakesOf(level: Partial<Level>, { isOpenFace, gameType, buttonBlind }: GameDetails): string {
  const { lowStake, highStake, pointScore, ante = 0, boot } = level;
  if (isOpenFace) return `{locale|STR_POINT} <b>${chips(pointScore)}</b>`;
  // Empty for an ante of 0, which also removes the dash and the ante caption from the stakes text
  // below.
  const anteValue = ante > 0 ? ` <b>${chips(ante)}</b>` : '';
  if (gameType === GameTypes.TEEN_PATTI) return `{locale|STR_BOOT_AMOUNT} <b>${chips(boot)}</b>`;
  if (gameType === GameTypes.TURKISH) return `{locale|STR_ANTE}${anteValue}`;
  const stakes = buttonBlind ? '' : `<b>${chips(lowStake)}/${chips(highStake)}</b>`;
  // Stakes of 50 and 100 with an ante of 10 give the pair, a dash and the ante. With a button
  // blind the pair is left out, but the caption stays.
  return `{locale|STR_STAKES} ${stakes}${anteValue && ` - {locale|STR_ANTE}${anteValue}`}`;
}

export function nextLevelValueText({ details, status, serverTime }: Table): string {
  const level = levelToCome(details);
  if (!level?.number) return '';
  const { periodFrom = 0, periodTo = 0, launching = false } = details.tournamentInfo?.break ?? {};
  const start = level.periodFrom ?? 0;
  // A break at 1000 comes before a level that starts at 1600. In an open face game, a break that
  // already has an end time doesn't count.
  const breakFirst = periodFrom > 0 && start > periodFrom && !(details.isOpenFace && periodTo > 0);
  // If no hand is in action and the break isn't launching, the countdown below is used even when a
  // break comes first.
  if (breakFirst && (status.isHandInAction || launching)) {
    return `{locale|STR_TLOBBY_WND_NEXT_LEVEL_AFTER_BREAK} ${stakesOf(level, details)}`;
  }
  const { current } = details.tiStatus;
  if (!start || current === TournamentStatus.PAUSED || current === TournamentStatus.DEALING) return '';
  return `{timeLeft|${start}|${serverTime.runtimeOffset}|usePrefix} ${stakesOf(level, details)}`;
}

export function getTimeLimitLevelChangeMessage({ details, serverTime }: Table): string {
  const { periodTo = 0, number = 0 } = details.tiStatus.finishing ?? {};
  const left = periodTo - serverTime.time;
  // Both checks need periodTo above 0. Without finishing data it is 0, and the negative rest would
  // otherwise read as an expired time.
  if (periodTo > 0 && left <= 0) return '{locale|STR_TABLE_INFO_TOURNAMENT_FINAL_LEVEL_TIME_OUT}';
  if (periodTo > 0 && left < MINUTE_MS)
    return '{locale|STR_TABLE_INFO_TOURNAMENT_FINAL_LEVEL_LESS_THAN_MINUTE}';
  // The current level is included: in level 10 of 12 the result is 12 - 10 + 1 = 3. Exactly 60,000
  // ms before the end, this text is still used.
  return `{locale|STR_TABLE_INFO_TOURNAMENT_LEVEL_REMAINING|${number - (details.tiCurrentLevel?.number ?? 0) + 1}}`;
}

export function breakText(table: Table): string {
  const { details, status } = table;
  const { tiBreak: pause, tiAddon: addon, tiStatus } = details;
  const length = `{timeInterval|${pause?.duration ?? 0}|0|simplify}`;
  if (pause?.isAddon) {
    const amount = `{number|${addon?.chips ?? 0}}`;
    const price = `{currency|${addon?.cost ?? 0}|${details.mode}}`;
    // Conditional lines become falsy values, which are filtered out before joining, so they leave
    // no blank lines. A watcher has a negative mySeat and sees the price, but not the pending
    // add-on.
    const lines = [
      '{locale|STR_TABLE_INFO_TOURNAMENT_ADDON_BREAK_TITLE}',
      pause.launching
        ? `{locale|STR_TABLE_INFO_TOURNAMENT_ADDON_BREAK_DURING_HAND|${length}}`
        : '{locale|STR_TABLE_INFO_TOURNAMENT_ADDON_BREAK_RESUME_IN} %time%',
      // Don't show the price to players who already have the add-on.
      (status.mySeat < 0 || canTakeAddon(table)) &&
        `{locale|STR_TABLE_INFO_TOURNAMENT_ADDON_BREAK_PLAYERS|${amount}|${price}}`,
      canTakeAddon(table) && '{locale|STR_TABLE_INFO_TOURNAMENT_ADDON_BREAK_ENABLED|}',
      status.mySeat > -1 &&
        status.pendingAddon &&
        `{locale|STR_TABLE_INFO_TOURNAMENT_ADDON_PENDING_NEXT_ROUND|${amount}}`,
    ];
    return lines.filter(Boolean).join('\n');
  }
  const title = '{locale|STR_TABLE_INFO_TOURNAMENT_BREAK_TITLE}';
  // A launching break is announced first, even if the rebuy period has just ended.
  if (pause?.launching) return `${title}\n{locale|STR_TABLE_INFO_TOURNAMENT_BREAK_DURING_HAND|${length}}`;
  if (tiStatus.rebuy?.justOver) {
    return pause?.isSynchro
      ? `${title}\n{locale|STR_TABLE_INFO_TOURNAMENT_BREAK_BY_TIME_REBUY_OVER}`
      : `${title}\n{locale|STR_TABLE_INFO_TOURNAMENT_BREAK_REBUY_OVER}`;
  }
  return pause?.isSynchro
    ? `${title} {locale|STR_TABLE_INFO_TOURNAMENT_BREAK_BY_TIME}`
    : `${title} {locale|STR_TABLE_INFO_TOURNAMENT_BREAK_RESUME_IN}`;
}
