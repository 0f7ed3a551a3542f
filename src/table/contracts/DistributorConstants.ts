import type { PointData } from 'pixi.js';
import { QVLog } from '../../core/log/QVLog';

/** Value of the setting for the designed speed. */
const NORMAL_SPEED = 0.67;
const SLOWEST_SPEED = 0.2;

/** Speeds in percent of the table's shorter side per 100 ms. */
const SPEEDS = {
  CHIP_SPEED: 18,
  CHIP_SPEED_CHINESE: 25,
  DEALER_CHIP_SPEED: 19,
  SPEED_IN_PLAYER: 20,
  SPEED_IN_PLAYER_MOVE: 10,
  SPEED_IN_DEALER: 13,
  SPEED_IN_CHANGE: 13,
  SPEED_OUT_FOLD: 20,
  SPEED_OUT_CHANGE: 20,
};

/** "DELAY" values are milliseconds, "TIME" values are seconds. */
const POKER_TIMES = { CARD_IN_DELAY: 70, CARD_IN_DELAY_MOVE: 150, TIME_FOLD: 0.25 };
const CHINESE_TIMES = {
  CARD_IN_DELAY: 70,
  TIME_SORT: 0.25,
  TIME_MOVE: 0.2,
  TIME_LAYOUT_MOVE_CARD: 0.2,
  TIME_LAYOUT_REMOVE_CARD: 0.2,
  TIME_SWITCH_CARDS: 0.15,
  TIME_PLAYER_BALLON_CARD_MOVE_SHORT: 0.14,
  TIME_PLAYER_BALLON_CARD_MOVE_LONG: 0.2,
  TIME_PLAYER_BOARD_CARD_MOVE_SHORT: 0.14,
  TIME_PLAYER_BOARD_CARD_MOVE_LONG: 0.2,
};

function rescale(setting: number, speeds: Record<string, number>, times: Record<string, number>): void {
  const factor = Math.max(setting, SLOWEST_SPEED) / NORMAL_SPEED;
  const speeded = Object.entries(speeds).map(([name, speed]) => [name, speed * factor]);
  const shortened = Object.entries(times).map(([name, time]) => [name, time / factor]);
  Object.assign(DistributorConstants, Object.fromEntries([...speeded, ...shortened]));
}

/** Speeds and times of all table animations. Animations read them when they start. */
export const DistributorConstants = {
  ...SPEEDS,
  ...POKER_TIMES,
  ...CHINESE_TIMES,
  TIME_LAYOUT_REMOVE_CARD: 0.12,
  TIME_UP_CARD: 0.05,

  TIMEOUT_MODE_SLOW: 'Slow',
  TIMEOUT_CARDS_DEAL: 1000,
  TIMEOUT_WINNER: 3000,
  TIMEOUT_SHOW_DOWN: 500,

  /** Applies the player's animation speed to poker tables. */
  applyPokerSpeed(setting: number): void {
    rescale(setting, SPEEDS, POKER_TIMES);
  },

  applyChineseSpeed(setting: number): void {
    rescale(setting, { SPEED_IN_PLAYER: SPEEDS.SPEED_IN_PLAYER }, CHINESE_TIMES);
  },

  /** Returns the milliseconds for a distance. `speed` is the distance per 100 ms. */
  getTimeBySpeed(start: PointData, stop: PointData, speed: number, minLength = 0): number {
    return (Math.max(Math.hypot(stop.x - start.x, stop.y - start.y), minLength) / speed) * 100;
  },

  getTimeByPercentSpeed(
    start: PointData,
    stop: PointData,
    percent: number,
    container: { readonly width: number; readonly height: number },
    minLength = 0,
  ): number {
    const speed = (Math.min(container.width, container.height) / 100) * percent;
    if (!speed) QVLog.error('Card animation speed is 0, set layout to cardsDistributor!!!');
    return DistributorConstants.getTimeBySpeed(start, stop, speed || 1, minLength);
  },
};
