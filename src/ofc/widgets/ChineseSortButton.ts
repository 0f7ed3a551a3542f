/*
 * Sends a sort action with one of two sort states and draws the icon that belongs to the state. A
 * click flips the state, redraws the icon and then raises the action, so the action carries the
 * state after the flip.
 */
import { TButton } from '../../controls/buttons/TButton';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ActionSupport } from '../../display/objects/ActionSupport';

const SORT = 'sortRankSuit';

/** Sorts the hand by suit and by rank alternately. The icon shows the next sort order. */
export class ChineseSortButton extends TButton {
  protected override _action = SORT;

  private sortState: 'sort777' | 'sort123' = 'sort777';

  override configurate(): void {
    this.drawSortIcon();
    super.configurate();
  }

  override get icon(): string {
    return super.icon;
  }

  /**
   * Values from outside are ignored, because the icon depends on the sort state alone.
   * drawSortIcon() gets past this by setting `super.icon`.
   */
  override set icon(_value: string | null | undefined) {}

  override eventListenerActionClick(): void {
    if (!this.responsive) return;
    if (this._action.split('|')[1] === SORT) {
      this.sortState = this.sortState === 'sort777' ? 'sort123' : 'sort777';
      this.drawSortIcon();
    }
    this.callEvent(SimpleCall.ACTION, ActionSupport.createAction(`${this._action}-${this.sortState}`));
  }

  private drawSortIcon(): void {
    super.icon = this.skin + (this.sortState === 'sort123' ? 'IconRank' : 'IconSuit');
  }
}
