/*
 * Steps through a list and shows the text of the current item. A button press computes the new
 * index, and the selectedIndex setter then asks for the properties to be drawn again, which
 * updates the buttons and the text and ends with the layout. Changes inside the list lead to the
 * same redraw through a listener. Only button presses raise events; setting the index or the list
 * from code raises none.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { ArrayCollection } from '../../core/lists/ArrayCollection';
import { ActionSupport, type ActionData } from '../../display/objects/ActionSupport';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import { Background } from '../../framework/components/Background';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { skinned } from '../../framework/components/skinned';
import type { Button } from '../buttons/Button';
import { Label } from '../labels/Label';

/**
 * The order matters: drawProperties and drawLayout take the first button as the previous one and
 * the second as the next one.
 */
const STEPS = [
  { action: 'prev', suffix: 'Prev' },
  { action: 'next', suffix: 'Next' },
] as const;

/**
 * Value between two buttons that select the previous or next item of a list. Raises "change", and the action
 * "…_change".
 */
export class StepSelector extends skinned(ComplexQVComponent) {
  action = '';

  private readonly _bg = new Background();
  private readonly _valueLabel = Object.assign(new Label(), { isAutoSize: true });
  private _buttons: Button[] = [];
  private _dataProvider: ArrayCollection | null = null;
  private _selectedIndex = 0;

  override destructor(): void {
    this._dataProvider?.removeEvent(SimpleCall.CHANGE, this.invalidateProperties, this);
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    this._buttons = STEPS.map(({ action }) => {
      const button: Button = ObjectBuilder.createClass(
        this._configurator!.string('buttonRenderer', 'Button'),
      );
      button.addEvent(SimpleCall.ACTION, this.eventListenerAction, this);
      return Object.assign(button, {
        name: action,
        action,
        style: this.style,
        specialHitArea: '15|15|15|15',
      });
    });
    this.drawStyles();
    this.drawProperties();
  }

  /** Items have a `label`, or a `labelFormat` with `labelParams`. */
  get dataProvider(): ArrayCollection | null {
    return this._dataProvider;
  }

  set dataProvider(value: ArrayCollection | null) {
    // Assigning the same list again keeps the index, while another list starts at 0. The listener
    // moves from the old list to the new one, so the old one can no longer cause redraws.
    if (value === this._dataProvider) return;
    this._dataProvider?.removeEvent(SimpleCall.CHANGE, this.invalidateProperties, this);
    this._dataProvider = value;
    this._selectedIndex = 0;
    value?.addEvent(SimpleCall.CHANGE, this.invalidateProperties, this);
    this.invalidateProperties();
  }

  get selectedIndex(): number {
    return this._selectedIndex;
  }

  set selectedIndex(value: number) {
    if (value === this._selectedIndex) return;
    this._selectedIndex = value;
    this.invalidateProperties();
  }

  get selectedItem(): any {
    return this.holds(this._selectedIndex) ? this._dataProvider!.getItemAt(this._selectedIndex) : undefined;
  }

  override drawStyles(): void {
    const { skin } = this;
    this.addElement(Object.assign(this._bg, { skin: `${skin}Bg` }));
    this._buttons.forEach((button, index) => {
      const { suffix } = STEPS[index]!;
      const [own, icon] = [`${skin}Button${suffix}`, `${skin}Icon${suffix}`];
      // With the skin "cell" the first button gets "cellButtonPrev" if that source exists,
      // otherwise the shared "cellButton".
      button.skin = this.hasSource(own) ? own : `${skin}Button`;
      if (Interfaces.check(button, 'ITButton') && this.hasSource(icon)) button.icon = icon;
      this.addElement(button);
    });
    this.addElement(Object.assign(this._valueLabel, { format: `${skin}Text` }));
  }

  override drawProperties(): void {
    const { _selectedIndex: index, _valueLabel: text } = this;
    // The position in the array serves as the condition: 0 is the previous button, which needs an
    // index above 0, and 1 is the next button, which needs an item after the current one.
    this._buttons.forEach((button, next) => (button.enabled = next ? this.holds(index + 1) : index > 0));
    const { label = '', labelFormat = '', labelParams } = this.selectedItem ?? {};
    // The format is also written when it is empty, so that the format of the item shown before
    // doesn't remain. The plain label is set only without a format.
    Object.assign(text, { labelFormat, labelParams });
    if (!labelFormat) text.label = label;
    this.drawLayout();
  }

  override drawLayout(): void {
    const { width, height, _valueLabel: text } = this;
    const [previous, next] = this._buttons;
    // Before configurate has created the buttons there is nothing to place.
    if (!previous || !next) return;
    const style = this._configurator!;
    const { top, left, right, bottom } = this.paddingOf();
    // If the style sets no size, the buttons are square.
    const size = style.size('buttonSize');
    // In a size of 200 by 30 without paddings or a button size, the buttons are 30 by 30 at x 0
    // and 170, and the text gets the 140 between them.
    const [wide, high] = size ? [this.conv(size.width), this.conv(size.height)] : [height, height];
    this._bg.setSize(width, height);
    for (const button of this._buttons) {
      button.setSize(wide, high);
      button.setPosition(button === next ? width - wide - right : left, (height - high) / 2 + top - bottom);
    }
    text.minWidth = text.maxWidth = Math.max(0, width - 2 * wide - left - right);
    // The redraw must come before the position, because the text is centred by the height that
    // results from its new width.
    text.redraw();
    text.setPosition(left + wide, Math.round((height - text.height) / 2));
  }

  private holds(index: number): boolean {
    return index >= 0 && index < (this._dataProvider?.length ?? 0);
  }

  /**
   * If the index is 4 and the list has shrunk to two items, "prev" gives min(3, 1) = 1, the last
   * item that is left. With an empty list it gives -1, which holds rejects, so no event is raised.
   */
  private eventListenerAction(_type: string, _button: unknown, { action }: ActionData): void {
    // The list may have become shorter than the current index.
    const last = (this._dataProvider?.length ?? 0) - 1;
    const index = action === 'next' ? this._selectedIndex + 1 : Math.min(this._selectedIndex - 1, last);
    if (!this.holds(index)) return;
    this.selectedIndex = index;
    // The index is already changed here, so listeners read the new selection.
    this.callEvent(SimpleCall.CHANGE);
    if (this.action)
      this.callEvent(SimpleCall.ACTION, ActionSupport.createAction(`${this.action}_${SimpleCall.CHANGE}`));
  }
}

Interfaces.mark(StepSelector, 'IDataSelector', 'IActionElement');
