/*
 * Lets the player choose the values of one filter and stores them in the settings. When the screen
 * starts, it fills the list from its `data` and then loads the stored choice into it. Each tap
 * passes through `choiceAfterTap`, which corrects the selection before it is saved. On the way
 * back, the stored text is compared with the text found at the start, so the previous screen
 * learns of a change only if there is one.
 */
import { Label } from '../../controls/labels/Label';
import { List } from '../../controls/lists/List';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import type { IList } from '../../core/lists/IList';
import { AppSettings } from '../../core/settings/AppSettings';
import type { ActionData } from '../../display/objects/ActionSupport';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { Filtration } from '../../sessions/games/Filtration';
import { itemsOf, type FilterItem } from '../../sessions/games/Filtration.providers';
import { MobileScreens } from '../../shell/pages/MobileScreens';
import { PokerMobileScreen } from '../../shell/pages/PokerMobileScreen';
import type { ViewParams } from '../../shell/pages/SwitchRequest';

export interface FilterValues {
  readonly title: string;
  /** Name of the filter's setting. Empty if it has none. */
  readonly saveWay: string;
  readonly provider: IList | null;
  readonly multiSelect: boolean;
  readonly minSelect: number;
}

/**
 * Returns the selection after a tap. The list has already applied the tap. "all" and "single" items can't be
 * selected together with others.
 */
export function choiceAfterTap(
  items: readonly FilterItem[],
  chosen: readonly number[],
  tapped: number,
  minSelect: number,
): readonly number[] {
  const isSingle = (index: number) => items[index]?.['special'] === 'single';
  // This is -1 if the list has no "all" item, and the filter below then removes only "single"
  // items.
  const all = items.findLastIndex(item => item['special'] === Filtration.ALL);
  if (isSingle(tapped)) return [tapped];
  // Without a minimum, the list's own result is kept as it is.
  if (!minSelect) return chosen;
  // With "all" at 0 and [0, 2] chosen after a tap on 2, the result is [2]. A tap on 0 gives [0].
  return tapped === all ? [all] : chosen.filter(index => index !== all && !isSingle(index));
}

/** Values of one filter. Every tap is stored immediately. */
export class LobbyFilterValueScreen extends PokerMobileScreen {
  data: FilterValues | undefined;
  private _storedAtStart = '';

  get id(): string {
    return MobileScreens.FILTER_VALUE;
  }

  override get backParams(): ViewParams | undefined {
    return this.stored === this._storedAtStart ? undefined : { filtersChanged: true };
  }

  override start(): void {
    super.start();
    const { data, list } = this;
    if (!data || !list) return;
    const title = this.element('filtersTitle', Label);
    if (title) title.label = data.title;
    list.dataProvider = new ArrayCollection(itemsOf(data.provider));
    list.cellIcon = data.multiSelect ? 'checkbox' : 'radio';
    list.multiSelect = data.multiSelect;
    list.minSelected = data.minSelect;
    // Read before the loading and before any tap, because `backParams` needs the text that the
    // screen found.
    this._storedAtStart = this.stored;
    Filtration.loadFilterValue(list, data.saveWay);
  }

  override stop(clean = false): void {
    super.stop(clean);
    if (this.list) this.list.dataProvider = null;
  }

  protected override eventListenerAction(type: string, target: unknown, data: ActionData): void {
    super.eventListenerAction(type, target, data);
    if (data.action === PokerActions.LOBBY_GOTO_FILTERS) this.saveChoice();
    else if (data.action === PokerActions.BACK) this._owner.back();
  }

  private get list(): List | undefined {
    return this.element('valuesList', List);
  }

  private get stored(): string {
    // A filter without a setting gives the same empty text at the start and at the end, so it
    // reports no change.
    return this.data?.saveWay ? AppSettings.string(this.data.saveWay) : '';
  }

  private saveChoice(): void {
    const { data, list } = this;
    if (!data || !list) return;
    // The list must have the corrected selection before the save, because `saveFilterValue`
    // receives the list and not the indices.
    list.selectedIndices = choiceAfterTap(
      itemsOf(data.provider),
      list.selectedIndices ?? [],
      list.selectedIndex,
      data.minSelect,
    );
    if (data.saveWay) Filtration.saveFilterValue(list, data.saveWay);
  }
}
