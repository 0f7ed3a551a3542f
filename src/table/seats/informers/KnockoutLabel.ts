/*
 * Shows a bounty as text on a background and presents a win by swapping two layers. `total` holds
 * the whole value and determines the size of the component, while `won` appears only during a win
 * or a replay. Changes of value or mode go through `drawLayout`, which stops a running animation,
 * returns the layers to rest and draws the total again. `addValue` starts a timeline that ends in
 * the same method. `showHistoryState` skips the timeline and takes the raised pose at once.
 */
import { gsap } from 'gsap';
import { Label } from '../../../controls/labels/Label';
import { Interfaces } from '../../../core/events/Interfaces';
import { SimpleCall } from '../../../core/events/SimpleCall';
import { Pixel } from '../../../core/geometry/Pixel';
import { BigMath } from '../../../core/math/BigMath';
import { Visibility } from '../../../display/objects/Visibility';
import { Resolution } from '../../../display/stage/Resolution';
import { FormatService } from '../../../format/FormatService';
import { autoSizing } from '../../../framework/components/autoSizing';
import { Background } from '../../../framework/components/Background';
import { ComplexQVComponent } from '../../../framework/components/ComplexQVComponent';
import { Content } from '../../../framework/components/Content';
import { labelShift } from '../labelShift';

/** Text with a background, centred on the origin. */
interface Layer {
  /**
   * Animations fade and scale only the box, so the background and the text keep their layout
   * inside it.
   */
  readonly box: Content;
  readonly ground: Background;
  readonly text: Label;
}

const createLayer = (): Layer => ({ box: new Content(), ground: new Background(), text: new Label() });

/**
 * Bounty for knocking out a player. After the player at the seat wins a bounty, the label jumps and shows the
 * amount.
 */
export class KnockoutLabel extends autoSizing(ComplexQVComponent) {
  static readonly ANIMATION_SHIFT = new Pixel('10sp');
  /** Scale of the layer with the win while there is no animation. */
  static readonly ANIMATION_SCALE = 0.6;

  /** Horizontal bounds of the table. Long amounts move inwards. */
  tableBounds: { readonly x: number; readonly width: number } | undefined;
  private _skin = '';
  private _format = '';
  private _value = 0;
  private mode = '';
  private pocket = '';
  /**
   * While this is set, `stopAnimation` keeps the raised pose, so a redraw during a replay doesn't
   * hide the win layer.
   */
  private inHistory = false;
  private readonly total = createLayer();
  private readonly won = createLayer();
  private timeline: gsap.core.Timeline | undefined;

  override destructor(): void {
    // A running timeline would continue to change the layers after their destruction.
    this.timeline?.kill();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    this.addLayer(this.total, 'Static');
    this.addLayer(this.won, 'Add');
    this.drawValue();
  }

  get skin(): string {
    return this._skin;
  }

  set skin(value: string) {
    // The names for both layers are built from the skin once, in `configurate`.
    if (this._configured) throw new Error('Not provided..');
    this._skin = value;
  }

  get format(): string {
    return this._format;
  }

  set format(value: string) {
    if (this._configured) throw new Error('Not provided..');
    this._format = value;
  }

  get value(): number {
    return this._value;
  }

  set value(value: number) {
    if (value === this._value) return;
    this._value = value;
    this.drawValue();
  }

  /** Does nothing, because the label calculates its own size. */
  override setSize(): void {}

  /**
   * Takes both values together, so that the text is formatted and laid out only once.
   */
  setMode(mode: string, pocket: string): void {
    this.mode = mode;
    this.pocket = pocket;
    this.drawValue();
  }

  /**
   * Adds a win to the value and shows the label even if it was hidden at zero. Before
   * `configurate`, only the sum is kept, and `configurate` draws it.
   */
  addValue(change: number): void {
    const { total, won } = this;
    this.visibility.process(Visibility.STATE, true);
    // Bypasses the setter, which would show the new total at once. The old total has to stay until
    // it has faded out.
    this._value = BigMath.sum(this._value, change);
    if (!this._configured) return;
    this.stopAnimation();
    won.text.label = `+${this.textOf(change)}`;
    this.layOut(won, KnockoutLabel.ANIMATION_SCALE);
    this.placeLayers();
    won.box.visible = true;
    const jump = { duration: 0.5, ease: 'back.out(2.8)' };
    const rest = KnockoutLabel.ANIMATION_SCALE;
    // The last arguments are start times in seconds. The total fades out in 0.14 s and gets its
    // new text only when it is invisible. Meanwhile the win layer grows and the pivot moves for
    // 0.5 s. They rest until second 1, then everything swaps back by 1.24.
    this.timeline = gsap
      .timeline({ onComplete: () => this.drawLayout() })
      .to(total.box, { alpha: 0, duration: 0.14, ease: 'none', onComplete: () => this.drawTotal() }, 0)
      .to(won.box, { alpha: 1, duration: 0.2, ease: 'sine.out' }, 0)
      .to(won.box, { scaleX: 1, scaleY: 1, ...jump }, 0)
      .to(this.pivot, { y: this.shift, ...jump }, 0)
      .to(total.box, { alpha: 1, duration: 0.24, ease: 'sine.in' }, 1)
      .to(won.box, { alpha: 0, scaleX: rest, scaleY: rest, duration: 0.24, ease: 'sine.in' }, 1)
      .to(this.pivot, { y: 0, duration: 0.24, ease: 'sine.out' }, 1);
    Resolution.registerAnimation(this.timeline);
  }

  /** Shows the whole value without an animation, for a replay. */
  showHistoryState(): void {
    this.inHistory = true;
    this.stopAnimation();
    this.won.text.label = this.textOf(this._value);
    this.layOut(this.won);
    this.placeLayers();
    this.pose(true);
  }

  clearState(): void {
    // Has to be cleared first, because `drawLayout` lowers the label only outside a replay.
    this.inHistory = false;
    this.drawLayout();
  }

  override drawPosition(horizontal: boolean, vertical: boolean): void {
    super.drawPosition(horizontal, vertical);
    // The shift towards the middle of the table depends on `x`, so a vertical move needs no new
    // placement.
    if (horizontal && this._configured) this.placeLayers();
  }

  override drawLayout(): void {
    if (!this._configured || this.destroyed) return;
    this.stopAnimation();
    this.drawTotal();
  }

  private get shift(): number {
    return this.conv(this._configurator?.pixel('animationShift') ?? KnockoutLabel.ANIMATION_SHIFT);
  }

  private textOf(value: number): string {
    return FormatService.format('currency', value, this.mode, `pocket=${this.pocket}`);
  }

  private addLayer({ box, ground, text }: Layer, name: string): void {
    ground.skin = this._skin + name;
    text.format = `${this._format}_${name.toLowerCase()}`;
    text.isAutoSize = true;
    box.clickable = false;
    box.addChild(ground, text);
    this.addChild(box);
  }

  private drawValue(): void {
    this.visibility.process(Visibility.STATE, this._value > 0);
    this.drawLayout();
  }

  private drawTotal(): void {
    const { total } = this;
    total.text.label = this._value ? this.textOf(this._value) : '0';
    this.layOut(total);
    const { width, height } = total.ground;
    this.placeLayers();
    if (width === this.width) return;
    this.renderSize(width, height);
    this.callEvent(SimpleCall.RESIZE);
  }

  /**
   * Both boxes share the centre of the total's background: a size of 80 × 20 gives 40, 10. Each
   * box gets its own horizontal shift, because the amount won can have a different width.
   */
  private placeLayers(): void {
    const { total, won, tableBounds: span } = this;
    const [x, y] = [Math.round(total.ground.width / 2), Math.round(total.ground.height / 2)];
    for (const { box, ground } of [total, won])
      box.setPosition(x + (span ? labelShift(this.x + x, ground.width, span, false) : 0), y);
  }

  /** `scale` is the scale of the layer. Its padding is enlarged so that it looks the same. */
  private layOut({ ground, text }: Layer, scale = 1): void {
    // All lengths are divided by the scale. At 0.6, a padding of 6 becomes 10 here and is drawn as
    // 6 again.
    const padding = this._configurator?.padding('padding');
    const length = (pixel: Pixel | undefined) => this.conv(pixel) / scale;
    const [left, right] = [length(padding?.left), length(padding?.right)];
    const sides = left + right;
    // The minimum applies to the whole background, so the padding is taken off: a minimum of 60
    // with sides of 5 and 5 leaves 50 for the text.
    text.minWidth = Math.ceil(Math.max(length(this._configurator?.pixel('minWidth')) - sides, 0));
    // The size of the text is read below, so it has to be current.
    text.forceRedraw(true);
    // Unequal padding moves the text off the centre. With 10 on the left, 4 on the right and a
    // text width of 40, the text starts at -17 and the background at -27, which leaves exactly 10
    // and 4.
    text.setPosition(Math.floor((left - right - text.width) / 2), -Math.floor(text.height / 2));
    const top = length(padding?.top);
    ground.setSize(Math.ceil(text.width + sides), Math.ceil(text.height + top + length(padding?.bottom)));
    ground.setPosition(-Math.round(ground.width / 2), Math.floor(text.y - top));
  }

  /**
   * A killed timeline doesn't call `onComplete`, so the layers are put back to rest here.
   */
  private stopAnimation(): void {
    this.timeline?.kill();
    this.timeline = undefined;
    if (!this.inHistory) this.pose(false);
  }

  /**
   * Sets directly what the timeline animates: `raised` is its middle, with only the win layer
   * visible, and the other pose is its start and end.
   */
  private pose(raised: boolean): void {
    const { box } = this.won;
    this.pivot.y = raised ? this.shift : 0;
    this.total.box.alpha = raised ? 0 : 1;
    box.visible = raised;
    box.alpha = raised ? 1 : 0;
    box.scale.set(raised ? 1 : KnockoutLabel.ANIMATION_SCALE);
  }
}

Interfaces.mark(KnockoutLabel, 'ISkinned', 'IFormated');
