/*
 * Shows an amount of money as a pile of chips with a text label. Adding or removing an amount
 * changes the value, requests new styles and updates the label; drawing the styles then drops the
 * old chips and builds a new pile from the value. Taking off the top chip works the other way
 * round: the chip leaves first and the value follows, without a new pile. All stacks share one
 * pool of chips, so a chip must leave its stack before it goes there. An amount may arrive before
 * the configuration, but chips and label are drawn only after it.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { Direction } from '../../core/geometry/Direction';
import { QVLog } from '../../core/log/QVLog';
import { BigMath } from '../../core/math/BigMath';
import { StringUtils } from '../../core/utils/StringUtils';
import { XPath } from '../../core/xml/XPath';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { GroundLabel } from '../../framework/components/GroundLabel';
import type { QVTextField } from '../../text/field/QVTextField';
import { reportNegativeAmount } from '../contracts/reportNegativeAmount';
import { pileChips } from './chipPile';
import { chipSizeOf } from './chipSize';
import { MobileChip } from './MobileChip';
import { potsLabelFormat } from './potsLabelFormat';

/**
 * Ties the marker name to this class for the type checker. The mark call at the end of the module
 * registers it at run time.
 */
declare module '../../core/events/Interfaces' {
  interface Markers {
    IChipStack: ChipStack;
  }
}

/**
 * Maximum number of chips in the shared pool. A chip that comes back to a full pool is destroyed.
 */
const CACHE_LIMIT = 50;
const LABEL_PADDING = 3;

/** Amount on the table, as a stack of chips with a label. Its origin is the centre of the lowest chip. */
export class ChipStack extends ComplexQVComponent {
  /**
   * Chips in the pool have no parent and have given up their skins.
   */
  private static readonly _cache: MobileChip[] = [];

  /** Not used here. Owners can store a state. */
  active = true;
  showStackHint = false;
  protected override _instantDraw = false;
  protected field: GroundLabel | QVTextField | undefined;
  /**
   * Chips of the current pile in the order in which they were added, so the last one is the top
   * chip.
   */
  private readonly chips: MobileChip[] = [];
  private _value = 0;
  private _chipSize = { width: 0, height: 0 };
  private _structured = false;
  private _labelMode = false;
  private _hideLabel = false;
  private _labelDirection: string = Direction.BOTTOM;
  private mode = '';
  private display = '';

  /**
   * Takes a chip from the pool or creates one. Restoring forgets the old value, so that the next
   * value counts as a change and draws the skins again.
   */
  static Chip(): MobileChip {
    const chip = ChipStack._cache.pop();
    chip?.restore();
    return chip ?? new MobileChip();
  }

  static destructChip(chip: MobileChip): void {
    // A chip that is in the pool twice would later be handed to two stacks.
    if (ChipStack._cache.includes(chip)) return;
    chip.removeFromParent();
    chip.setPosition(0, 0);
    if (ChipStack._cache.length >= CACHE_LIMIT) return chip.destructor();
    chip.store();
    ChipStack._cache.push(chip);
  }

  override destructor(): void {
    if (this.destroyed) return;
    if (this._configured) this.followStage(false);
    // The chips can outlive this stack, so they go to the pool before the stack itself is
    // destroyed.
    this.dropChips();
    super.destructor();
    this.field = undefined;
  }

  override configurate(): void {
    super.configurate();
    this._chipSize = chipSizeOf(this._configurator!);
    this._labelDirection = this._configurator!.string('labelDirection', this._labelDirection);
    this.clickable = false;
    this.field = this.addChild(this.configurateField());
    // Needs the field, so it must come after its creation.
    this.updateLabelFormat();
    // Draws an amount that was pushed before the configuration was available.
    this.drawStyles();
    this.drawLabel();
  }

  override eventListenerAddedToStage(event?: unknown): void {
    // Read before the super call, so it tells whether the stack was already configured when it
    // arrived.
    const returns = this._configured;
    super.eventListenerAddedToStage(event);
    this.followStage(true);
    // The stage may have changed while the stack was not on it.
    if (returns) this.eventListenerResize();
  }

  override eventListenerRemovedFromStage(event?: unknown): void {
    this.followStage(false);
    super.eventListenerRemovedFromStage(event);
  }

  // Amount

  get value(): number {
    return this._value;
  }

  /**
   * A negative amount is reported and then ignored. It does not reduce the stack.
   */
  push(amount: number): void {
    this.add(this.checked(amount));
  }

  remove(amount: number): void {
    this.add(-this.checked(amount));
  }

  /** Removes the top chip and returns it. The caller must destroy it. */
  pop(): MobileChip | undefined {
    // The other chips stay where they are. If the value is 130 and the top chip is worth 25, 105
    // remains.
    const chip = this.chips.pop();
    if (!chip) return undefined;
    chip.removeFromParent();
    this._value = Math.max(BigMath.sum(this._value, -(chip.value ?? 0)), 0);
    this.drawLabel();
    return chip;
  }

  clear(): void {
    // Drops the chips at once and doesn't wait for the next drawing of the styles.
    this.dropChips();
    this._value = 0;
    this.drawLabel();
  }

  // Label

  /** Template of the label's text. */
  override get label(): string {
    return this._value > 0 ? this.format(this._value) : '';
  }

  /**
   * The text is derived from the value, so an assigned text is ignored. Without a setter, the
   * assignment would throw an error.
   */
  override set label(_value: string) {}

  setMode(mode: string, display = ''): void {
    if (mode === this.mode && display === this.display) return;
    this.mode = mode;
    this.display = display;
    this.drawLabel();
  }

  /**
   * An amount of 250 with the mode 'a' and the display 'b' gives '{currency|250|a|display=b}'.
   */
  format(amount: number): string {
    return `{currency|${amount}|${this.mode}|display=${this.display}}`;
  }

  updateLabelFormat(): void {
    const format = potsLabelFormat();
    if (format && this.field) this.field.format = format;
  }

  /**
   * The field drops its own state first, then gets the template again.
   */
  override invalidateComplexLabel(): void {
    this.field?.invalidateComplexLabel();
    this.drawLabel();
  }

  /** If true, shows only the label. Affects the chips when they are drawn again. */
  get labelMode(): boolean {
    return this._labelMode;
  }

  set labelMode(value: boolean) {
    if (value === this._labelMode) return;
    this._labelMode = value;
    this.drawLabel();
  }

  get hideLabel(): boolean {
    return this._hideLabel;
  }

  set hideLabel(value: boolean) {
    if (value === this._hideLabel) return;
    this._hideLabel = value;
    this.drawLabel();
  }

  get labelDirection(): string {
    return this._labelDirection;
  }

  /**
   * Only the label moves, so the chips don't have to be built again.
   */
  set labelDirection(value: string) {
    if (value === this._labelDirection) return;
    this._labelDirection = value;
    this.invalidateSize();
  }

  /** If true, each chip value has its own column. */
  get structured(): boolean {
    return this._structured;
  }

  /**
   * The arrangement of the pile changes, so a new layout is not enough and the chips are built
   * again.
   */
  set structured(value: boolean) {
    if (value === this._structured) return;
    this._structured = value;
    this.invalidateStyles();
  }

  get chipSize(): Readonly<{ width: number; height: number }> {
    return this._chipSize;
  }

  /** Does nothing, because a stack takes no space in layouts. */
  override setSize(): void {}

  override drawStyles(): void {
    // Must come before the checks, so that label mode or a value of 0 leaves no old chips behind.
    this.dropChips();
    const style = this._configurator;
    if (!style || this._labelMode || !this._value) return;
    const { width, height } = this._chipSize;
    const pile = pileChips(this._value, this._structured, {
      values: style.typedArray('values', [] as number[], Number),
      stackLimit: style.number('stackLimit'),
      columnMax: style.number('columnMax'),
      step: this.conv(style.pixel('padding')),
      columnGap: this.conv(style.pixel('columnGap')),
      chipWidth: width,
      chipHeight: height,
    });
    for (const { value, x, y } of pile) {
      const chip = this.addChild(ChipStack.Chip());
      // A pooled chip may still have the coin setting of its last use. It has no value yet, so
      // this draws nothing, and the skins are drawn once when the value is set.
      chip.useCoin = false;
      chip.value = value;
      chip.setSize(width, height);
      chip.setPosition(x, y);
      this.chips.push(chip);
    }
  }

  override drawLayout(): void {
    const { field, _labelDirection: direction, _chipSize: chip } = this;
    // A hidden label is not positioned. drawLabel calls this method again when the label becomes
    // visible.
    if (!field?.visible) return;
    // The direction 'left' selects the style 'chipsLeft'.
    if (field instanceof GroundLabel) field.style = `chips${StringUtils.upperFirst(direction)}`;
    // Scale down a long amount, so that it doesn't overlap other elements.
    field.maxWidth = this.conv(this._configurator?.pixel('labelMaxWidth'));
    // Style and maximum width can change the size of the label, so it is redrawn before its size
    // is used below.
    field.redraw();
    // A positive offset moves a label below the chips away from them, but pulls a label at the
    // side towards them. With chips 40 wide, a label 60 wide and an offset of 2, the left label
    // starts at -20 - 60 - 3 + 2 = -81 and the right one at 20 + 3 - 2 = 21.
    const offset = XPath.number(this._configurator?.node('labelOffsets') ?? {}, `@${direction}`, 0);
    const middle = Math.floor(-field.height / 2);
    if (direction === Direction.BOTTOM) {
      field.setPosition(Math.floor(-field.width / 2), Math.floor(chip.height / 2) + LABEL_PADDING + offset);
    } else if (direction === Direction.LEFT) {
      field.setPosition(Math.floor(-chip.width / 2 - field.width) - LABEL_PADDING + offset, middle);
    } else if (direction === Direction.RIGHT) {
      field.setPosition(Math.floor(chip.width / 2) + LABEL_PADDING - offset, middle);
    }
  }

  /**
   * Creates the label. Subclasses can return a plain text field instead; drawLayout then sets no
   * style.
   */
  protected configurateField(): GroundLabel | QVTextField {
    const field = new GroundLabel();
    field.align = Direction.LEFT;
    field.skin = this._configurator!.string('labelSkin', 'chipLabelGround');
    field.isAutoSize = true;
    return field;
  }

  private drawLabel(): void {
    const { field, label } = this;
    if (!field) return;
    // An amount of 0 has an empty text, which hides the label as well.
    field.visible = label !== '' && !this._hideLabel;
    if (field.visible) field.labelFormat = label;
    this.drawLayout();
  }

  /**
   * Returns 0 for a negative amount and for NaN, so push can't lower the value and remove can't
   * raise it.
   */
  private checked(amount: number): number {
    if (amount < 0) reportNegativeAmount('', this);
    return amount > 0 ? amount : 0;
  }

  /**
   * Common path of push and remove. Removing 80 from 50 gives -30, which is logged, and the value
   * becomes 0.
   */
  private add(change: number): void {
    if (!change) return;
    const sum = BigMath.sum(this._value, change);
    if (sum < 0) QVLog.error('[table] Stack value less then 0..', this);
    this._value = Math.max(sum, 0);
    this.invalidateStyles();
    this.drawLabel();
  }

  private dropChips(): void {
    while (this.chips.length) ChipStack.destructChip(this.chips.pop()!);
  }

  private followStage(on: boolean): void {
    Resolution.stage[on ? 'addEvent' : 'removeEvent'](
      ResolutionCall.RESIZE_STOP,
      this.eventListenerResize,
      this,
    );
  }

  /**
   * The chip size is calculated first, because the new pile and the label position both depend on
   * it.
   */
  private eventListenerResize(): void {
    this._chipSize = chipSizeOf(this._configurator!);
    this.invalidateStyles();
    this.invalidateSize();
  }
}

Interfaces.mark(ChipStack, 'ICurrencyComponent', 'IChipStack', 'ILabelElement');
