/*
 * Shows a row of combination buttons and a sort button, built from the cards that still wait to be
 * placed. show() decides whether the deal is a fantasy and passes the cards to update(), which
 * rebuilds the buttons only in a fantasy. A press goes through sectAndDispatch(), which turns it
 * into an action text for the seat and raises it. The position within the found combinations
 * starts again after each rebuild.
 */
import type { BarCell, BarItem } from '../../controls/selectors/barItems';
import { ButtonsBar } from '../../controls/selectors/ButtonsBar';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { ActionSupport } from '../../display/objects/ActionSupport';
import { Lang } from '../../format/locale/Lang';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { CombinationChecker } from '../../sessions/ofc/CombinationChecker';
import { Combination as C, type Combinations } from '../../sessions/ofc/combinations';
import { isFantasyDeal } from '../../sessions/ofc/rows';

/**
 * Order of the buttons. The straight flush must stay last, because `classes` replaces the last
 * entry when there is a royal flush.
 */
const ORDER: C[] = [C.PAIR, C.TRIPS, C.STRAIGHT, C.FLUSH, C.FULLHOUSE, C.QUADS, C.STRAIGHT_FLUSH];
const SORT = 'sortRankSuit';

/**
 * Selects combinations during a fantasy. Each press on a button selects the next combination of this kind
 * from the remaining cards.
 */
export class ChineseCardsControlBar extends ButtonsBar {
  private _showed = false;
  private fantasy = false;
  private cards: readonly string[] = [];
  /**
   * The combinations hold positions in `cards`, so the two must be refreshed together.
   */
  private available: Combinations = {};
  private sortState: 'sort777' | 'sort123' | undefined;
  private _currentCombinationIndex = 0;
  private _lastSelectedCombination: C | undefined;

  get showed(): boolean {
    return this._showed;
  }

  show(activeCards: readonly string[], waitingCards: readonly string[]): void {
    // Further calls are ignored until hide(). New cards then come in through update().
    if (this._showed) return;
    this._showed = true;
    this.fantasy = isFantasyDeal(activeCards.length);
    this.sortState = undefined;
    this.update(waitingCards);
    if (this.fantasy) this.visible = true;
  }

  update(waitingCards: readonly string[]): void {
    this.cards = waitingCards;
    if (this.fantasy) this.refreshProvider();
  }

  hide(): void {
    this._showed = this.visible = false;
  }

  override sectAndDispatch(cell: BarCell | undefined): void {
    if (!cell?.enabled || (this.selectable && cell.selected)) return;
    this.selectedIndex = this._buttons.indexOf(cell);
    const kind = this.classes[this.selectedIndex];
    // The sort button comes after the combinations, so its index has no kind.
    if (!kind) return this.raise(`${SORT}-${this.changeMobileFantasySortState()}`, cell);
    const found = this.available[kind] ?? [];
    // With three pairs found, presses on the pair button select 0, 1, 2 and then 0 again. A press
    // on another kind also starts at 0.
    const goesOn = kind === this._lastSelectedCombination && this._currentCombinationIndex < found.length;
    const index = goesOn ? this._currentCombinationIndex : 0;
    this._lastSelectedCombination = kind;
    this._currentCombinationIndex = index + 1;
    this.callEvent(SimpleCall.SELECT);
    // Positions 0 and 2 of the cards are sent as the names of these two cards, with a comma
    // between them.
    this.raise(`${this.action}-${found[index]?.map(position => this.cards[position]) ?? ''}`, cell);
  }

  /** The combination of each button. If there is a royal flush, it replaces the straight flush. */
  private get classes(): C[] {
    return this.available[C.ROYALFLUSH] ? [...ORDER.slice(0, -1), C.ROYALFLUSH] : ORDER;
  }

  private refreshProvider(): void {
    this.available = CombinationChecker.checkCombinations(this.cards);
    this._currentCombinationIndex = 0;
    // The name comes from ORDER even when the kind is a royal flush, so the last combination
    // button keeps its name while its action and label change.
    const items = this.classes.map((kind, index): BarItem => ({
      name: ORDER[index]!,
      action: kind,
      label: Lang.lang(`STR_COMBINATION_BAR_${kind}`),
      icon: '',
      enabled: !!this.available[kind],
    }));
    const icon = `${this.skin}IconSort${this.sortState === 'sort777' ? 'Suit' : 'Rank'}`;
    this.dataProvider = new ArrayCollection([
      ...items,
      { name: 'buttonGameBarSort', action: SORT, label: '', icon, enabled: true },
    ]);
  }

  private changeMobileFantasySortState(): string {
    // The state is undefined after show(), so the first press sorts by "sort777".
    this.sortState = this.sortState === 'sort777' ? 'sort123' : 'sort777';
    // Rebuilding redraws the sort icon. It also makes the next press on a combination start from
    // the first one found.
    this.refreshProvider();
    return this.sortState;
  }

  private raise(action: string, cell: BarCell): void {
    this.callEvent(
      SimpleCall.ACTION,
      ActionSupport.createAction(`${PokerActions.AB_SEAT_ACTION}|${action}`, cell),
    );
  }
}
