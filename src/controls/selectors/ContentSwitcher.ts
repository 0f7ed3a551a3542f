/*
 * Links named buttons to named contents by their position in two lists, and keeps only the content
 * at the selected index visible. The names and `selectOnDown` must be set before `setElements`,
 * which finds the elements once and creates the inner switcher. After that, a selection by the
 * user or through `selectedIndex` ends in `refreshSelected`, which brings the switcher and the
 * contents in line with the stored index.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import type { Elements } from '../../framework/groups/elementMarkers';
import { SimpleSwitcher } from './SimpleSwitcher';

/** Connects buttons with other elements by name, and shows the element of the selected button. */
export class ContentSwitcher extends InteractiveContainer {
  readonly multiSelect = false;
  readonly selectedIndices = null;
  readonly selectedItems = null;

  private _selectors = '';
  private _contents = '';
  private _selectOnDown = true;
  private _selectedIndex = 0;
  private _contentsEntities: unknown[] = [];
  private _switcher: SimpleSwitcher | undefined;

  constructor() {
    super();
    // It has nothing to show itself. The buttons and contents are elements elsewhere.
    this.visible = false;
  }

  override destructor(): void {
    super.destructor();
    this._switcher?.destructor();
    this._contentsEntities = [];
  }

  /**
   * Ignores buttons that can't be selected, together with their contents. Shows and hides the contents only
   * with the next `refresh`.
   */
  setElements(elements: Elements): void {
    if (this._switcher) return;
    const contents = this._contents.split('|');
    // Names are paired before unusable buttons are dropped, so each button keeps its own content.
    // The indexes close up, though: if "b" of "a|b|c" is dropped, index 1 means "c".
    const pairs = this._selectors.split('|').flatMap((name, index) => {
      const selector = Interfaces.cast(elements.get(name), 'ISelectable');
      return selector ? [{ selector, content: elements.get(contents[index] ?? '') }] : [];
    });
    this._contentsEntities = pairs.map(({ content }) => content);
    const selectors = pairs.map(({ selector }) => selector);
    this._switcher = new SimpleSwitcher(selectors, this._selectedIndex, this._selectOnDown);
    this._switcher.addEvent(SimpleCall.SELECT, this.eventListenerSelect, this);
  }

  refresh(): void {
    this.refreshSelected();
  }

  /** Names, separated by "|". */
  get selectors(): string {
    return this._selectors;
  }

  set selectors(value: string) {
    this._selectors = value;
    // The names are only read in `setElements`, so a later change could not take effect. Even the
    // same value throws here, while `selectOnDown` ignores an equal one.
    if (this._switcher) throw new Error('Set selectors before configurate');
  }

  get contents(): string {
    return this._contents;
  }

  set contents(value: string) {
    this._contents = value;
    if (this._switcher) throw new Error('Set contents before configurate');
  }

  get selectOnDown(): boolean {
    return this._selectOnDown;
  }

  set selectOnDown(value: boolean) {
    if (value === this._selectOnDown) return;
    this._selectOnDown = value;
    if (this._switcher) throw new Error('Set selectOnDown before configurate');
  }

  get selectedIndex(): number {
    return this._selectedIndex;
  }

  /**
   * Raises no "select" event itself. Before `setElements`, the index is just stored and later
   * passed to the new switcher.
   */
  set selectedIndex(value: number) {
    if (value === this._selectedIndex) return;
    this._selectedIndex = value;
    this.refreshSelected();
  }

  // There are no items, only an index.

  get dataProvider(): null {
    return null;
  }

  set dataProvider(_value: unknown) {}

  get selectedItem(): null {
    return null;
  }

  set selectedItem(_value: unknown) {}

  eventListenerSelect(_type: string, switcher: SimpleSwitcher): void {
    // Must be taken over first, because `refreshSelected` writes the stored index back to the
    // switcher.
    this._selectedIndex = switcher.selectedIndex;
    this.refreshSelected();
    this.callEvent(SimpleCall.SELECT);
  }

  refreshSelected(): void {
    if (!this._switcher) return;
    this._switcher.selectedIndex = this._selectedIndex;
    for (const [index, content] of this._contentsEntities.entries()) {
      // Names that led to no element keep their place in the list and are skipped here. An index
      // outside the list hides all contents.
      if (Interfaces.check(content, 'IVisible')) content.visible = index === this._selectedIndex;
    }
  }
}

Interfaces.mark(ContentSwitcher, 'IElementsDependent', 'IDataSelector');
