/*
 * Maps the name of a changed setting to the work that brings an open table up to date. Some
 * entries act at once on the owner, others only set a flag in pending and leave the work for
 * later. Entries for cash and tournament tables test the table kind first, so a change for the
 * other kind has no effect.
 */
import { PokerSettings as S } from '../../../core/settings/PokerSettings';
import { DistributorConstants } from '../../contracts/DistributorConstants';
import { TableSettingsControl } from '../TableSettingsControl';
import type { PokerTable } from './PokerTable';

/** Applies changed settings to an open poker table. */
export class PokerSettingsControl extends TableSettingsControl<PokerTable> {
  override createSettingsMap(): Record<string, (value: string) => void> {
    return {
      ...super.createSettingsMap(),
      [S.THEME_POKER]: () => (this.pending.theme = true),
      [S.TABLE_HIDE_POCKET_CARDS]: () => {
        this.owner.ownSeat?.refreshCards();
        this.redrawHandStrength();
        this.pending.chat = true;
      },
      [S.TABLE_HANDS_STRENGTH]: () => this.redrawHandStrength(),
      [S.ANIMATION_BOOST]: kind => {
        if (this.owner.boostAnimation) this.owner.boostAnimation.animation = kind;
      },
      // Text that is not a number gives NaN, which becomes 0 here.
      [S.ANIMATION_SPEED]: speed => DistributorConstants.applyPokerSpeed(Number(speed) || 0),
      [S.TABLE_USE_RAISE_TO]: () => this.owner.session.fastJoinTable(),
      [S.TABLE_SLIDER_SB_INSTEAD_BB]: value => this.setSliderStep(value === 'true'),
      [S.TABLE_STACKS_AS_BB]: () => this.owner.updateWalletMode(),
      [S.TABLE_STACKS_AS_BB_CASH]: () => this.isTournament || this.owner.updateWalletMode(),
      [S.TABLE_STACKS_AS_BB_TOURNAMENT]: () => this.isTournament && this.owner.updateWalletMode(),
    };
  }

  override updateCards(): void {
    super.updateCards();
    this.owner.dealerCards.updateStyles();
  }

  private get isTournament(): boolean {
    return this.owner.session.details.isTournament;
  }

  /**
   * Writing back the value just read looks idle, but it makes the manager draw the label again
   * under the new setting.
   */
  private redrawHandStrength(): void {
    const buttons = this.owner.actionsManager;
    buttons?.setHandStrength(buttons.getHandStrength());
  }

  /**
   * A tournament takes the stakes of the current level, or of the next one if there is none yet,
   * and falls back to the table stakes. With stakes 50 and 100 the step is "50" if the small blind
   * is chosen and there is no button blind, otherwise "100". A missing stake gives "0".
   */
  private setSliderStep(smallBlind: boolean): void {
    const { betSlider, session } = this.owner;
    const { tiCurrentLevel, tiNextLevel, stacksLow, stacksHigh, buttonBlind } = session.details;
    const level = this.isTournament && (tiCurrentLevel ?? tiNextLevel);
    const [low, high] = level ? [level.lowStake, level.highStake] : [stacksLow, stacksHigh];
    if (betSlider) betSlider.snapInterval = String((smallBlind && !buttonBlind ? low : high) ?? 0);
  }
}
