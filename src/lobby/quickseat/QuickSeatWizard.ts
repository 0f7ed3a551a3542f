/*
 * Turns the stakes of a game into text for the wizards that extend it, using the currency of the
 * wallet in their data.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { FormatService } from '../../format/FormatService';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import type { QuickSeatItem } from '../../net/parsers/lobby/LobbyDataParser.answers';
import type { WizardData } from './wizardChoices';

/** Base class of the wizards with which a player describes a game. Formats the texts for stakes. */
export abstract class QuickSeatWizard extends ComplexQVComponent {
  skin = '';
  action = '';
  protected _data: WizardData | null = null;

  /**
   * Stakes of 1 and 2 give "1 / 2", each formatted as money. If lowStake is 0 or missing, the text
   * is the high stake and the ante, joined by a hyphen.
   */
  getStakesLabel(game: QuickSeatItem | undefined): string {
    if (!game) return '';
    const { lowStake, highStake, ante } = game;
    return lowStake
      ? `${this.money(lowStake)} / ${this.money(highStake)}`
      : `${this.money(highStake)}-${this.money(ante)}`;
  }

  getChineseStakesLabel(game: QuickSeatItem | undefined): string {
    return game ? `{locale|STR_POINT}: ${this.money(game.pointScore)}` : '';
  }

  /**
   * A missing amount is shown as zero.
   */
  protected money(amount: number | undefined): string {
    return FormatService.format('currency', amount || 0, this._data?.walletType);
  }
}

Interfaces.mark(QuickSeatWizard, 'ISkinned', 'IActionElement');
