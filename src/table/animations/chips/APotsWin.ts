import { PokerSounds } from '../../../assets/sound/PokerSounds';
import { CardConstants } from '../../../controls/cards/CardConstants';
import { AppSettings } from '../../../core/settings/AppSettings';
import { PokerSettings } from '../../../core/settings/PokerSettings';
import { Resolution } from '../../../display/stage/Resolution';
import { DistributorActions } from '../../contracts/DistributorActions';
import { DistributorConstants } from '../../contracts/DistributorConstants';
import { AChips, type Transfer } from './AChips';

export interface Win {
  readonly seat: number;
  readonly amount: number;
  readonly pot?: number | undefined;
  readonly board?: number | undefined;
  readonly card?: readonly { readonly value: string }[] | null | undefined;
  readonly lowCombination?: string | undefined;
}

interface Winners {
  readonly winners?: readonly Win[];
  readonly insurances?: readonly Win[];
}

const FIRST_GROUP = 100;
/** All wins take as long as chips need for this distance. */
const WIN_DISTANCE = 200;

/**
 * Shows the winners of each board after the insurance payments, moves their shares to them, and waits for a
 * while.
 */
export class APotsWin extends AChips {
  private insurances: readonly Win[] = [];
  private unpaid = 0;

  override distribute({ winners = [], insurances = [] }: Winners, instantly = false): void {
    this.stop();
    const boards = [...new Set(winners.map(win => win.board ?? 0))].toSorted((one, other) => one - other);
    const byBoard = boards.map(board => winners.filter(win => (win.board ?? 0) === board));
    const groups = insurances.length ? [insurances, ...byBoard] : byBoard;
    this.insurances = insurances;
    this.unpaid = groups.length;
    if (!groups.length) return this.report(DistributorActions.WINS_DISTRIBUTE, null);

    const gap = (DistributorConstants.TIMEOUT_WINNER - FIRST_GROUP) / 2 + this.slowness;
    groups.forEach((group, index) => {
      const start = FIRST_GROUP + index * gap;
      this.wait(Resolution.hidden ? 0 : start, () => this.showWinner(group));
      this.wait(Resolution.hidden ? 0 : start + this.slowness, () => this.dealWin(group, instantly));
    });
  }

  /** Called after each group of winners is paid. */
  override animationComplete(): void {
    this.audioPlayer.play(PokerSounds.SOUND_CHIPS_MOVED_FROM_POT);
    if (--this.unpaid) return;
    const hold = DistributorConstants.TIMEOUT_WINNER + this.slowness;
    this.wait(hold, () => this.report(DistributorActions.WINS_DISTRIBUTE, null));
  }

  /** Additional time for each step at a slow table. */
  private get slowness(): number {
    const isSlow = this._elements.gameDetails?.timeoutsMode === DistributorConstants.TIMEOUT_MODE_SLOW;
    return isSlow ? DistributorConstants.TIMEOUT_WINNER : 0;
  }

  private showWinner(group: readonly Win[]): void {
    if (!AppSettings.boolean(PokerSettings.TABLE_HL_WIN_COMBO)) return;
    const { seats, dealerCards } = this._elements;
    for (const row of [dealerCards, ...seats.map(seat => seat.cards)]) {
      for (const card of row.cards) card.state = CardConstants.STATE_DISABLE;
    }
    for (const { seat, card: listed, board = dealerCards.boards > 1 ? 0 : -1, lowCombination } of group) {
      const row = seats[seat]?.cards;
      if (!row || lowCombination) continue;
      const best = listed?.map(
        ({ value }) => row.getCardByValue(value) ?? dealerCards.getCardFromBoard(value, board),
      );
      for (const card of best ?? row.cards) if (card) card.state = CardConstants.STATE_WIN;
    }
  }

  private dealWin(group: readonly Win[], instantly: boolean): void {
    const duration = this.timeOf({ x: 0, y: 0 }, { x: WIN_DISTANCE * Resolution.constrainScale, y: 0 });
    const moves = group.flatMap(win => {
      const transfer = win.amount > 0 ? this.route(win) : undefined;
      if (!transfer) return [];
      const isInsurance = [transfer.source, transfer.target].includes(this._elements.rakeChips!);
      // Without an animation if the page is hidden, because it draws no frames.
      if (!Resolution.hidden && (!instantly || isInsurance)) return this.classicTransfer(transfer, duration);
      this.transferNow(transfer);
      return [];
    });
    this.playAll(moves);
  }

  /**
   * Returns the source and the target for a win. The house pays insurances and gets the wins of insured
   * players. If the house has no chip stack, updates the amounts here.
   */
  private route(win: Win): Transfer | undefined {
    const { amount, pot = 0 } = win;
    const house = this._elements.rakeChips;
    const target = this._elements.seats[win.seat]?.win;
    if (!target) return undefined;
    if (this.insurances.includes(win)) {
      if (!house) target.push(amount);
      return house && { source: house, target, amount, keep: true };
    }
    if (!this.insurances.some(({ seat }) => seat === win.seat))
      return { source: this.pots, target, amount, pot };
    if (!house) this.pots.removeFromPot(amount, pot);
    return house && { source: this.pots, target: house, amount, pot };
  }
}
