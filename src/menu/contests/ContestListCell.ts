/*
 * Shows a contest as a list cell with a prize icon, three texts and a register button. The data
 * setter stores the row and invalidates; drawProperties fills in texts, skins and visibility, and
 * drawLayoutFields places the parts according to what is visible. One click listener serves the
 * whole cell and tells from the click's sub-targets whether the button was hit. It then raises an
 * action with the contest's id.
 */
import { TButton } from '../../controls/buttons/TButton';
import { Style } from '../../controls/contracts/Style';
import { Label } from '../../controls/labels/Label';
import { ListCell } from '../../controls/lists/ListCell';
import { VariableIcon } from '../../controls/states/VariableIcon';
import { SimpleCall } from '../../core/events/SimpleCall';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { PixelPoint } from '../../core/geometry/PixelPoint';
import type { ClickData } from '../../display/objects/ClickData';
import { MouseCall } from '../../display/objects/MouseCall';
import { autoLabel, measure, middle } from '../../lobby/widgetParts';
import { ContestStatus } from '../../net/vocabulary/lobby/ContestStatus';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import type { ContestRow } from '../../sessions/lobby/promotions/contestRow';

const PADDING = new PixelPadding('7', '21', '7', '3', '3');
/**
 * Only the x of this point is used.
 */
const ICON_OFFSET = new PixelPoint('-7', '-7');
/**
 * The order matters: _fields has the same indexes, and drawLayoutFields unpacks them as title,
 * period and pool.
 */
const FIELDS = ['name', 'endDateText', 'prizePoolText'] as const;
const BUTTON_WIDTH = 120;

/**
 * Rounds to an even number: 25 gives 26, and 24 stays 24.
 */
const even = (length: number) => Math.round(length / 2) * 2;

/** A contest in the list. Raises "openContest", or "contestRegister" from its button. */
export class ContestListCell extends ListCell {
  private readonly _fields = FIELDS.map(name => autoLabel({ name, useTextHint: false, vAlign: 'center' }));
  private readonly _prize = Object.assign(new VariableIcon(), {
    statesMap: 'active|disabled',
    clickable: false,
  });
  private readonly _register = Object.assign(new TButton(), {
    name: 'register',
    labelFormat: '{locale|STR_CONTEST_OPT_INT}',
    isAutoSize: true,
    minWidth: BUTTON_WIDTH,
  });

  override destructor(): void {
    for (const part of this.parts) part.destructor();
    super.destructor();
  }

  override configurate(): void {
    const { theme, style, skin } = this;
    Object.assign(this._register, { style, skin: `${skin}ButtonRegistration` });
    super.configurate();
    this.drawProperties();
    for (const part of this.parts) this.addElement(Object.assign(part, { theme }));
    this.interactiveChildren = true;
    this.addEvent(MouseCall.CLICK, this.eventListenerCellsClick, this);
    this.invalidateSize();
  }

  override get data(): ContestRow | null {
    return this._data as ContestRow | null;
  }

  /** Draws the same record again, too, because a registration changes it in place. */
  override set data(value: ContestRow | null | undefined) {
    this._data = value ?? null;
    this.visible = !!value;
    this.refreshSpecialSkin();
    this.invalidateProperties();
    this.invalidateSize();
  }

  /**
   * The result is the base name for the prize icon's skin and the text formats, too. A completed
   * contest with a place gives cellContestsListCompletedHighlight if that source exists. A cell
   * without data counts as active.
   */
  override getSpecialSkin(): string {
    const skin =
      this.data?.status === ContestStatus.COMPLETED ? 'cellContestsListCompleted' : 'cellContestsListActive';
    return this.data?.place && this.hasSource(`${skin}Highlight`) ? `${skin}Highlight` : skin;
  }

  /**
   * The cell fills its own labels, so it supplies no text here.
   */
  override getTextByDataFields(): string {
    return '';
  }

  override invalidateComplexLabel(): void {
    for (const part of [...this._fields, this._register]) part.invalidateComplexLabel();
    super.invalidateComplexLabel();
  }

  override drawProperties(): void {
    super.drawProperties();
    const { data: row } = this;
    const skin = this.getSpecialSkin();
    Object.assign(this._prize, { skin: `${skin}IconPrize`, state: row?.inPrizes ? 'active' : 'disabled' });
    this._register.visible = !!row?.registrationAvailable;
    FIELDS.forEach((name, at) => {
      const dataLabel = row?.[name] ?? '';
      Object.assign(this._fields[at]!, { format: `${skin}Text.${name}`, dataLabel, visible: !!dataLabel });
    });
  }

  override drawLayoutFields(): void {
    const { width, height, _configurator: style, _prize: prize, _register: button } = this;
    const [title, period, pool] = this._fields as [Label, Label, Label];
    if (!style || !this._data) return;
    const outer = this.paddingOf('externalPadding', PADDING);
    const inner = this.paddingOf(Style.PADDING, PADDING);
    const [iconWidth, iconHeight] = this.sizeOf(Style.ICON_SIZE);
    const innerHeight = height - outer.top - outer.bottom;
    this._skinEntity?.position.set(outer.left, outer.top);
    this._skinEntity?.setSize(width - outer.left - outer.right, innerHeight);
    prize.setSize(even(iconWidth), even(iconHeight));
    prize.setPosition(
      outer.left + inner.left + this.conv(style.point('offsetIcon', ICON_OFFSET).x),
      middle(height, iconHeight) + outer.top,
    );
    // The button is as high as the skin. It is sized to its text, so it must be redrawn before its
    // width is read for its position and for the space left to the labels.
    button.minHeight = Math.round(innerHeight);
    button.redraw();
    button.setPosition(width - button.width - outer.right, outer.top);
    const x = prize.x + prize.width + inner.left;
    for (const field of this._fields) {
      field.x = x;
      measure(field, width - x - inner.right - (button.visible ? button.width : 0));
    }
    // Taking middle as half the difference, a height of 100 and labels of 20 put period at 40,
    // title at 20 and pool at 60. Without a pool, period starts at 50 and title at 30, so the two
    // lines are centred as a pair. The labels must be measured before their heights are read here.
    period.y = middle(height, pool.visible ? period.height : 0);
    title.y = period.y - title.height;
    pool.y = period.y + period.height;
  }

  override eventListenerDown(type?: string, target?: unknown, click?: ClickData): void {
    // A press on the button is not passed on as a press on the cell. Without click data, the press
    // counts as one on the cell.
    if (!click?.subTargets.includes(this._register)) super.eventListenerDown(type, target, click);
  }

  private get parts() {
    return [this._prize, ...this._fields, this._register];
  }

  private eventListenerCellsClick(_type: string, _cell: unknown, click: ClickData): void {
    const { data: row } = this;
    // A click on an empty cell, or one that comes during scrolling, is dropped.
    if (!row || this._scrolling || !this.responsive) return;
    const action = click.subTargets.includes(this._register)
      ? PokerActions.CONTEST_REGISTER
      : PokerActions.OPEN_CONTEST;
    this.callEvent(SimpleCall.ACTION, { ...click, action, contestId: row.id, isLottery: row.isLottery });
  }
}
