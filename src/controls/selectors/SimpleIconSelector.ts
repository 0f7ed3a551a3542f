/*
 * Lets the user pick one of several states by pressing its icon. Configuring builds one icon for
 * each state, and drawLayout derives the places of icons and marker from the component's size and
 * the selected index. A press changes the index, which asks for a new layout, and then starts a
 * tween of the marker from its old place. Layout and tween both write the marker's position, so
 * the layout stops a running tween first.
 */
import { gsap } from 'gsap';
import { Interfaces } from '../../core/events/Interfaces';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import type { ClickData } from '../../display/objects/ClickData';
import { MouseCall } from '../../display/objects/MouseCall';
import type { BaseContainer } from '../../display/renderer/base';
import { Resolution } from '../../display/stage/Resolution';
import { Background } from '../../framework/components/Background';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { Style } from '../contracts/Style';
import { VariableIcon } from '../states/VariableIcon';

const PADDING = new PixelPadding('7', '0', '0', '7', '3');
const SUB_PADDING = new PixelPadding('14', '5', '5', '5');

/**
 * Selector for the state of an icon. Shows all states in a row, with a marker that slides to the pressed one.
 * Raises no events, so owners must read the selection.
 */
export class SimpleIconSelector extends ComplexQVComponent {
  /** All three must be set before the selector is configured. */
  skin = '';
  bgExist = false;
  private _states = new ArrayCollection<string>([]);

  private readonly _bg = Object.assign(new Background(), { clickable: false });
  private readonly _thumb = Object.assign(new Background(), { clickable: false });
  private _icons: VariableIcon[] = [];
  private _selectedIndex = 0;
  private _tween: gsap.core.Tween | undefined;

  override destructor(): void {
    this._tween?.kill();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    const { skin, style } = this;
    if (this.bgExist) this.addElement(Object.assign(this._bg, { skin: `${skin}Bg` }));
    this.addElement(Object.assign(this._thumb, { skin: `${skin}Thumb` }));
    this._icons = this._states
      .toArray()
      .map(state => this.addChild(Object.assign(new VariableIcon(), { style, skin: `${skin}Icon`, state })));
    // With thumbOver the marker is added once more, after the icons, so that it lies above them
    // instead of below.
    if (this._configurator!.boolean('thumbOver')) this.addElement(this._thumb);
    this.drawLayout();
    this.addEvent(MouseCall.UP, this.eventListenerClick, this);
  }

  /** States of the icon, separated by "|". */
  get skinMap(): string {
    return this._states.toArray().join('|');
  }

  set skinMap(value: string) {
    this._states = new ArrayCollection(String(value).split('|'));
  }

  get dataProvider(): ArrayCollection<string> {
    return this._states;
  }

  set dataProvider(_value: unknown) {}

  get selectedIndex(): number {
    return this._selectedIndex;
  }

  set selectedIndex(value: number) {
    if (value === this._selectedIndex) return;
    this._selectedIndex = value;
    this.invalidateSize();
  }

  get selectedItem(): string | undefined {
    return this._states.toArray()[this._selectedIndex];
  }

  override drawLayout(): void {
    const { top, left, right, bottom, gap } = this.paddingOf(Style.PADDING, PADDING);
    const reach = this.paddingOf(Style.SUB_PADDING, SUB_PADDING);
    // Counting at least one icon avoids a division by zero when there are none. Four icons in a
    // width of 320, with 10 at both sides and a gap of 4, get (320 - 20 - 12) / 4 = 72 each and
    // stand at 10, 86, 162 and 238.
    const count = this._icons.length || 1;
    const width = (this.width - left - right - gap * (count - 1)) / count;
    const height = this.height - top - bottom;
    this._bg.setSize(this.width, this.height);
    this._icons.forEach((icon, index) => {
      icon.setSize(width, height);
      icon.setPosition(left + index * (width + gap), top);
    });
    this._tween?.kill();
    // The marker reaches beyond the icon by the sub-padding on each side, so its position is moved
    // back by the left and top part.
    this._thumb.setSize(width + reach.left + reach.right, height + reach.top + reach.bottom);
    this._thumb.setPosition(left + this._selectedIndex * (width + gap) - reach.left, top - reach.top);
  }

  /**
   * The press may land on something inside an icon, so the parents are searched up to the icon. A
   * press elsewhere, or on the selected icon, changes nothing.
   */
  private eventListenerClick(_type: string, _target: unknown, { currentTarget }: ClickData): void {
    let touched: BaseContainer | null = currentTarget;
    while (touched && !(touched instanceof VariableIcon)) touched = touched.parent;
    const index = touched ? this._icons.indexOf(touched) : -1;
    if (index < 0 || index === this._selectedIndex) return;
    // The old x must be read before the index changes, as a new layout moves the marker. gsap.from
    // then runs from this x to the place the marker has when the tween is created.
    const { x } = this._thumb;
    this.selectedIndex = index;
    const duration = this._configurator!.number('tweenTime', 0.2);
    this._tween = gsap.from(this._thumb, { x, duration, ease: 'sine.out' });
    Resolution.registerAnimation(this._tween);
  }
}

Interfaces.mark(SimpleIconSelector, 'IDataSelector');
