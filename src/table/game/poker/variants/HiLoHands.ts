// Omaha hi-lo: each seat has two hands with their own labels.
import { PokerConfigs } from '../../../../core/settings/PokerConfigs';
import { Lang } from '../../../../format/locale/Lang';
import type { Change, Seats } from '../../../../sessions/table/state/records';
import type { PlayerAction, PokerTable } from '../PokerTable';
import { showHandStrength } from '../readouts';
import { handName, winChance } from '../texts';

const HIGH = 'STR_CTRL_GAMESETTINGS_VIEWHANDSTRENGTH_HIGH_COMB';
const LOW = 'STR_CTRL_GAMESETTINGS_VIEWHANDSTRENGTH_LOW_COMB';
/**
 * Used when the table has no config or the config gives an empty format. %0 stands for the high
 * hand and %1 for the low hand.
 */
const BOTH_FORMAT = '%0 | %1';

/**
 * An empty string means that the value is not known. Both hands share one chance.
 */
interface Known {
  high: string;
  low: string;
  chance: string;
}

/** The last known high and low hand of each seat. */
export class HiLoHands {
  private readonly seats = new Map<number, Known>();

  constructor(private readonly game: PokerTable) {}

  clear(): void {
    this.seats.clear();
  }

  /**
   * Names from the records replace the known ones, even with an empty text, but the chance stays
   * as it was. Nothing is stored while the labels belong to boards.
   */
  restore({ seat: records }: Seats): void {
    const { game } = this;
    const { showWinners, mySeat } = game.session.status;
    if (this.namesBoards) return;
    records.forEach(({ combination, lowCombination }, id) => {
      const known = this.of(id);
      known.high = handName(combination?.[0]?.strength);
      known.low = handName(lowCombination?.[0]?.strength);
      // Without a low hand there is nothing to add here: neither label 1 nor lastHandStrength is
      // set.
      if (!known.low) return;
      if (showWinners) game.seatAt(id).setCombination(known.low, 1);
      if (id === mySeat) game.lastHandStrength = this.both(known.high, known.low);
    });
  }

  /**
   * The chance is replaced whichever side changes, so the latest change decides it for both hands.
   * A change without a probability clears it.
   */
  change(side: 'high' | 'low', { seat, combination }: Change<'getCombinationChange'>): void {
    const known = this.of(seat);
    known[side] = handName(combination.strength);
    known.chance = winChance(combination);
    this.refreshCombination(seat);
  }

  show({ seat = -1, show }: PlayerAction): void {
    const known = this.of(seat);
    // A hand missing from the action gives an empty name, and then the earlier name is kept. This
    // differs from restore, which overwrites it.
    known.high = handName(show?.combination) || known.high;
    known.low = handName(show?.lowCombination) || known.low;
    this.refreshCombination(seat);
  }

  /**
   * True at the showdown with several boards. Each label then belongs to a board and only shows the high
   * hand.
   */
  private get namesBoards(): boolean {
    const { showWinners, boards } = this.game.session.status;
    return showWinners && boards > 1;
  }

  private refreshCombination(id: number): void {
    const { game } = this;
    if (this.namesBoards) return;
    const { showWinners } = game.session.status;
    const seat = game.seatAt(id);
    const known = this.of(id);
    // At the showdown "Flush" with "42%" becomes "Flush, 42%". An unknown hand stays empty, so a
    // chance never appears alone.
    const shown = (hand: string) => (hand && showWinners && known.chance ? `${hand}, ${known.chance}` : hand);
    const [high, low] = [shown(known.high), shown(known.low)];
    // The index in the array is the label number: 0 for high, 1 for low. An empty text is skipped
    // and leaves that label as it is.
    if (showWinners) [high, low].forEach((text, label) => text && seat.setCombination(text, label));
    // Unlike the labels, the player's own hand strength is refreshed before the showdown too. If
    // only one hand is known, it appears without the high or low prefix, and if neither is known,
    // the text is empty.
    if (seat === game.ownSeat) showHandStrength(game, high && low ? this.both(high, low) : high || low);
  }

  /**
   * The replacements are functions, so a "$" in a translation or hand name is inserted literally
   * and not read as a replacement pattern. Each placeholder is replaced once.
   */
  private both(high: string, low: string): string {
    return (this.game.config?.string(PokerConfigs.UI_HAND_STRENGTH_FORMAT) || BOTH_FORMAT)
      .replace('%1', () => Lang.lang(LOW) + low)
      .replace('%0', () => Lang.lang(HIGH) + high);
  }

  /**
   * A new entry is stored before it is returned. Callers can therefore change the object directly,
   * and the map keeps the result.
   */
  private of(seat: number): Known {
    const known = this.seats.get(seat) ?? { high: '', low: '', chance: '' };
    this.seats.set(seat, known);
    return known;
  }
}
