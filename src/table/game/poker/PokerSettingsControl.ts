import { AppSettings } from '../../../core/settings/AppSettings';
import { PokerSettings as S } from '../../../core/settings/PokerSettings';
import { ActionsConstants } from '../../../sessions/table/state/ActionsConstants';
import { DistributorConstants } from '../../contracts/DistributorConstants';
import { TableSettingsControl } from '../TableSettingsControl';
import type { PokerTable } from './PokerTable';

const STANDING_ANSWERS = Object.entries(ActionsConstants.GS_GLOBAL_SETTINGS_MAP);

/** Keeps a poker table in step with the player's settings. */
export class PokerSettingsControl extends TableSettingsControl<PokerTable> {
  private stacksAsBb = AppSettings.boolean(S.TABLE_STACKS_AS_BB);
  private autoMuck = AppSettings.boolean(S.TABLE_AUTO_MUCK);
  private readonly answers = new Map(STANDING_ANSWERS.map(([id, key]) => [id, AppSettings.string(key)]));

  override createSettingsMap(): Record<string, (value: string) => void> {
    return {
      ...super.createSettingsMap(),
      ...Object.fromEntries(
        STANDING_ANSWERS.map(([id, key]) => [key, (answer: string) => this.setAnswer(id, answer)]),
      ),
      [S.THEME_POKER]: () => (this.pending.theme = true),
      [S.TABLE_HIDE_POCKET_CARDS]: () => {
        this.owner.ownSeat?.refreshCards();
        this.redrawHandStrength();
        this.pending.chat = true;
      },
      [S.TABLE_HANDS_STRENGTH]: () => this.redrawHandStrength(),
      [S.TABLE_AUTO_MUCK]: value => this.setAutoMuck(value === 'true'),
      [S.ANIMATION_BOOST]: kind => {
        if (this.owner.boostAnimation) this.owner.boostAnimation.animation = kind;
      },
      [S.ANIMATION_SPEED]: speed => DistributorConstants.applyPokerSpeed(Number(speed) || 0),
      [S.TABLE_USE_RAISE_TO]: () => this.owner.session.fastJoinTable(),
      [S.TABLE_SLIDER_SB_INSTEAD_BB]: value => this.setSliderStep(value === 'true'),
      [S.TABLE_STACKS_AS_BB]: value => this.setStacksDisplay(value === 'true'),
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

  /** A table has a switch of its own for this, which only a real change of the setting overrules. */
  private setStacksDisplay(inBlinds: boolean): void {
    const states = this.owner.net?.actionsStates;
    const { GS_DISPLAY_BB } = ActionsConstants;
    if (inBlinds !== this.stacksAsBb && states && states.getGameSetting(GS_DISPLAY_BB) !== -1)
      states.setGameSetting(GS_DISPLAY_BB, Number(inBlinds));
    this.stacksAsBb = inBlinds;
    this.owner.updateWalletMode();
  }

  /** The same holds for mucking, where the table allows it. */
  private setAutoMuck(mucks: boolean): void {
    const { net } = this.owner;
    if (mucks !== this.autoMuck && net && !net.details.forcedShowdown)
      net.actionsStates.setGameSetting(ActionsConstants.GS_AUTO_MUCK, Number(mucks));
    this.autoMuck = mucks;
  }

  /** And for the questions that the table asks: a new standing answer is chosen as in the table's own menu. */
  private setAnswer(id: string, answer: string): void {
    const states = this.owner.net?.actionsStates;
    if (answer !== this.answers.get(id) && states && states.getGameSetting(id) > -1)
      this.owner.parseAction(`${id}|${ActionsConstants.defaultSettingValue(id)}`, false);
    this.answers.set(id, answer);
  }

  private redrawHandStrength(): void {
    const buttons = this.owner.actionsManager;
    buttons?.setHandStrength(buttons.getHandStrength());
  }

  private setSliderStep(smallBlind: boolean): void {
    const { betSlider, session } = this.owner;
    const { tiCurrentLevel, tiNextLevel, stacksLow, stacksHigh, buttonBlind } = session.details;
    const level = this.isTournament && (tiCurrentLevel ?? tiNextLevel);
    const [low, high] = level ? [level.lowStake, level.highStake] : [stacksLow, stacksHigh];
    if (betSlider) betSlider.snapInterval = String((smallBlind && !buttonBlind ? low : high) ?? 0);
  }
}
