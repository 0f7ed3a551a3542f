/*
 * Shows three lists of bonuses straight from the lobby and starts a random bonus on request. On
 * showing, it asks the lobby for fresh data, watches the matching keys and draws what is already
 * there; each later change draws all lists again. LISTS ties a list to its data and title, so
 * drawing, hiding and the check for an empty screen all follow from that table.
 */
import { List } from '../../controls/lists/List';
import type { ActionData } from '../../display/objects/ActionSupport';
import { DataKeyGlobal } from '../../net/vocabulary/keys/DataKeyGlobal';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { SystemSubScreen } from '../SystemSubScreen';
import { startRandomBonus } from './startRandomBonus';

/** For each list: the lobby's data, and the elements of its title. */
const LISTS = [
  ['activeBonusesList', 'userGameBonuses', 'formTitleActiveBonusesLabel', 'formTitleActiveBonusesBg'],
  ['lockedBonusesList', 'userBonuses', 'formTitleLockedBonusesLabel', 'formTitleLockedBonusesBg'],
  ['randomBonusesList', 'userRandomPrizes'],
] as const;

/** The player's bonuses: active ones, locked ones, and random ones that are not opened yet. */
export class SubScreenBonuses extends SystemSubScreen {
  protected override prepareForShow(): void {
    const { requests } = this._lobby;
    // Drops the selection left from the last visit.
    for (const [name] of LISTS) this.element(name, List).selectedIndex = -1;
    requests.getMyBonuses();
    requests.getGameBonuses();
    requests.getWaitingRandomBonuses();
    this.watch(
      DataKeyGlobal.MY_LOCKED_BONUSES,
      DataKeyGlobal.MY_ACTIVE_BONUSES,
      DataKeyGlobal.MY_WAITING_RANDOM_BONUSES,
    );
    this.drawBonuses();
  }

  protected override prepareForHide(): void {
    // The next drawBonuses, which runs on showing, fills this list again.
    this.element('randomBonusesList', List).dataProvider = null;
  }

  protected override updateData(): void {
    this.drawBonuses();
  }

  protected override eventListenerAction(type: string, element: unknown, data: ActionData): void {
    super.eventListenerAction(type, element, data);
    // canAsk is consulted only for this action, so other actions don't trigger it. A refusal is
    // reported through the callback.
    if (data.action === PokerActions.START_RANDOM_BONUS && this.canAsk())
      void startRandomBonus(this._lobby, element, reason => this.tellRefusal(reason));
  }

  private drawBonuses(): void {
    for (const [name, source, ...title] of LISTS) {
      this.element(name, List).dataProvider = this._lobby[source];
      // Hides a list together with its title when it has no entries. The random list has no title,
      // so there the rest is empty.
      this.setVisible(this._lobby[source].length > 0, name, ...title);
    }
    // The text for an empty screen needs all three lists to be empty; one locked bonus is enough
    // to hide it.
    const empty = LISTS.every(([, source]) => !this._lobby[source].length);
    this.setVisible(empty, 'formTitleBonusesLabel', 'formTitleBonusesBg', 'labelEmpty');
  }
}
