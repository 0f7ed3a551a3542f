/*
 * Turns children that act as buttons into a group that settles on at most one selected button.
 * `addChild` registers such a child under the same index in `_checkBoxes` and `dataProvider`, and
 * listens to it. A click or the `selectedIndex` setter ends in `refreshCheckBoxes`, which changes
 * the buttons that differ and announces them. The initial selection is made when the group first
 * comes onto the stage, so the buttons should be added before that.
 */
import { Interfaces, type IEventCaller } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { ActionSupport } from '../../display/objects/ActionSupport';
import type { BaseContainer } from '../../display/renderer/base';
import { ControlsConfigurator } from '../../display/style/ControlsConfigurator';
import { Content } from '../../framework/components/Content';

type RadioButton = IEventCaller & { selected: boolean };

export interface RadioRecord {
  /** The action of the button. */
  value: string;
  name: string;
  /**
   * Counts as true if absent. Read only when `enabled` of the group is set.
   */
  enabled?: boolean;
}

/** Container whose selectable children are radio buttons. Raises its action for each button that changes. */
export class RadioGroup extends Content {
  static readonly INITIAL_NONE_SELECT = 'initialNoneSelect';

  action = '';
  /** One record for each radio button. */
  dataProvider = new ArrayCollection<RadioRecord>([]);
  readonly multiSelect = false;
  readonly selectedIndices = null;
  readonly selectedItems = null;

  private readonly _checkBoxes: RadioButton[] = [];
  private _configured = false;
  private _selectedIndex = -1;
  private _initialNoneSelect = false;
  private _enabled = true;

  override destructor(): void {
    super.destructor();
    this._checkBoxes.length = 0;
  }

  override eventListenerAddedToStage(event?: unknown): void {
    super.eventListenerAddedToStage(event);
    if (this._configured) return;
    // Set once, so returning to the stage keeps the selection.
    this._configured = true;
    this.configurate();
  }

  configurate(): void {
    this.updateConfigurator();
    // An index chosen before the group is on the stage wins over the default first button.
    if (this._selectedIndex >= 0) this.refreshCheckBoxes();
    else if (!this._initialNoneSelect) this.selectedIndex = 0;
  }

  updateConfigurator(): void {
    const configurator = ControlsConfigurator.link('RadioGroup', this.style, this.theme);
    this._initialNoneSelect = configurator.boolean(RadioGroup.INITIAL_NONE_SELECT);
  }

  override addChild<U extends BaseContainer[]>(...children: U): U[0] {
    for (const child of children) {
      // Other children are only displayed. The index of a button is its order of registration, not
      // its place among `children`.
      if (!Interfaces.check(child, 'IEventCaller') || !Interfaces.check(child, 'ISelectable')) continue;
      if (!Interfaces.check(child, 'IActionElement')) continue;
      this.dataProvider.addItem({ value: child.action, name: child.name });
      this._checkBoxes.push(child);
      child.addEvent(SimpleCall.SELECT, this.eventListenerSelect, this);
    }
    return super.addChild(...children);
  }

  /** -1 if no button is selected. */
  get selectedIndex(): number {
    return this._selectedIndex;
  }

  set selectedIndex(value: number) {
    // Must be read before the index changes. If the group starts with no selection, the first
    // choice among three buttons announces all three, a later change only two.
    const first = this._selectedIndex === -1 && this._initialNoneSelect;
    this._selectedIndex = value;
    this.refreshCheckBoxes(first);
  }

  get selectedItem(): RadioRecord | null {
    return this.recordAt(this._selectedIndex);
  }

  get enabled(): boolean {
    return this._enabled;
  }

  set enabled(value: boolean) {
    this._enabled = value;
    const boxes: readonly object[] = this._checkBoxes;
    for (const child of this.children) {
      // A child that isn't a radio button has index -1 and no record, so the group alone decides.
      const own = this.recordAt(boxes.indexOf(child))?.enabled ?? true;
      if (Interfaces.check(child, 'IEnableElement')) child.enabled = value && own;
    }
  }

  /**
   * Updates the buttons and raises the action for each one that changes. If `first` is true, raises it for
   * all.
   */
  refreshCheckBoxes(first = false): void {
    for (const [index, box] of this._checkBoxes.entries()) {
      // Buttons change in index order: going from 2 to 0, button 0 is selected before button 2 is
      // released.
      const selected = index === this._selectedIndex;
      if (box.selected === selected && !first) continue;
      box.selected = selected;
      this.announce(box);
    }
  }

  eventListenerSelect(_type: string, box: RadioButton): void {
    const index = this._checkBoxes.indexOf(box);
    // A click on the selected button has switched it off, so the refresh selects it again and
    // announces it.
    if (index === this._selectedIndex || !box.selected) this.refreshCheckBoxes();
    else {
      // The button has already toggled itself. Reset it, so that `refreshCheckBoxes` detects the change.
      box.selected = false;
      this.selectedIndex = index;
    }
  }

  private announce(box: RadioButton): void {
    // Taken off during the call, because the event would otherwise come back to
    // `eventListenerSelect`.
    box.removeEvent(SimpleCall.SELECT, this.eventListenerSelect, this);
    box.callEvent(SimpleCall.SELECT);
    box.addEvent(SimpleCall.SELECT, this.eventListenerSelect, this);
    if (this.action) this.callEvent(SimpleCall.ACTION, ActionSupport.createAction(this.action));
  }

  private recordAt(index: number): RadioRecord | null {
    return index >= 0 && index < this.dataProvider.length ? this.dataProvider.getItemAt(index) : null;
  }
}

Interfaces.mark(RadioGroup, 'IDataSelector', 'IActionElement', 'IEnableElement', 'IStyled');
