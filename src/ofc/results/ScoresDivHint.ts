/*
 * Keeps running totals of points and royalties, and animates each change of them. `addScore`
 * updates the totals at once, while a timeline only plays the way to the new picture. `settle`
 * then shows the totals as they are, so the end state is the same with or without animation. A new
 * score, a new layout and hiding all finish the running timeline first, because its tweens hold
 * positions from its start.
 */
import { gsap } from 'gsap';
import { Label } from '../../controls/labels/Label';
import { Interfaces } from '../../core/events/Interfaces';
import { BigMath } from '../../core/math/BigMath';
import { StringUtils } from '../../core/utils/StringUtils';
import { Resolution } from '../../display/stage/Resolution';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { PointDivLabel, signed } from './PointDivLabel';

/** One of the two numbers, with a text for its last change. */
interface Figure {
  /**
   * The total, already updated while the label may still show the previous value.
   */
  score: number;
  readonly label: PointDivLabel;
  readonly delta: Label;
}

/** In seconds. */
const [APPEAR, FLOAT, DELTA_FADE, ZERO_STAYS, ZERO_FADE] = [0.22, 0.5, 0.17, 0.7, 0.15];
/** Distance by which the labels move during their appearance. */
const [MAIN_SLIDE, ROYALTY_SLIDE] = [12, -9];

const figure = (name: string): Figure => ({
  score: 0,
  label: Object.assign(new PointDivLabel(), { name, visible: false }),
  delta: Object.assign(new Label(), { isAutoSize: true, visible: false }),
});

/** Points and royalties of a row or a whole hand, as the sum for all opponents. Placed around its origin. */
export class ScoresDivHint extends ComplexQVComponent {
  static readonly CS_SIZE_MAIN = 'sizeMain';
  static readonly CS_SIZE_ROYALTY = 'sizeRoyalty';
  static readonly CS_ADD_HEIGHT = 'addHeight';
  static readonly CS_ADD_OFFSET_TOP = 'addOffsetTop';

  skin = '';

  protected override _applyThemesProps = false;

  private readonly main = figure('points');
  private readonly royalty = figure('royalty');
  private _side = 'right';
  private _coreStyle = '';
  private timeline: gsap.core.Timeline | undefined;

  constructor() {
    super();
    this.visible = this.clickable = false;
  }

  override destructor(): void {
    // Stops without jumping to the end, so `settle` is not called on a destroyed component.
    this.timeline?.kill();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    this.drawStyles();
    this.addChild(this.main.label, this.royalty.label, this.main.delta, this.royalty.delta);
    this.drawLayout();
  }

  /**
   * Needed next to the setter: a class that overrides only the setter of a pair loses the
   * inherited getter.
   */
  override get style(): string {
    return super.style;
  }

  override set style(value: string) {
    // The name without the side is kept, so that a change of side replaces the suffix instead of
    // adding a second one.
    this._coreStyle = value;
    super.style = value + StringUtils.upperFirst(this._side);
  }

  /** The side of the origin where the numbers are. */
  get side(): string {
    return this._side;
  }

  set side(value: string) {
    if (value === this._side) return;
    this._side = value;
    this.style = this._coreStyle;
    this.invalidateStyles();
    this.invalidateSize();
  }

  override setSize(): void {}

  addScore(points: number, bonus: number, instantly = false): void {
    const { main, royalty } = this;
    this.visible = true;
    this.interruptAnimation();
    // Must be determined before `add` changes the totals. If both numbers appear at once, they
    // slide in the same direction. Otherwise the royalty comes from the opposite one.
    const together = !main.score && !royalty.score && !!points && !!bonus;
    const timeline = instantly
      ? undefined
      : gsap.timeline({ defaults: { ease: 'none' }, onComplete: () => this.settle() });
    this.add(main, points, MAIN_SLIDE, timeline);
    this.add(royalty, bonus, together ? MAIN_SLIDE : ROYALTY_SLIDE, timeline);
    this.timeline = timeline;
    if (timeline) Resolution.registerAnimation(timeline);
    else this.settle();
  }

  hide(): void {
    this.interruptAnimation();
    this.visible = false;
    this.main.score = this.royalty.score = 0;
    this.settle();
  }

  override drawStyles(): void {
    const { skin, theme, main, royalty } = this;
    const sided = skin + StringUtils.upperFirst(this._side);
    const format = `${skin}Text`;
    Object.assign(main.label, { theme, skin: `${sided}Main`, format, style: this.style });
    Object.assign(royalty.label, { theme, skin: `${sided}Royalty`, format, style: this._coreStyle });
    for (const { delta } of [main, royalty]) Object.assign(delta, { theme, format: `${format}.add` });
  }

  override drawLayout(): void {
    const style = this._configurator;
    if (!style) return;
    // An appearing label moves to an `x` that was read at the start, which would overwrite the new
    // position.
    this.interruptAnimation();
    const { top, left, right, gap } = this.paddingOf();
    const sized = ({ label, delta }: Figure, key: string) => {
      const size = style.size(key);
      label.setSize(this.conv(size?.width), this.conv(size?.height));
      label.y = -Math.round((label.height + top + left) / 2);
      delta.minHeight = this.conv(style.pixel(ScoresDivHint.CS_ADD_HEIGHT));
      return label;
    };
    const main = sized(this.main, ScoresDivHint.CS_SIZE_MAIN);
    const royalty = sized(this.royalty, ScoresDivHint.CS_SIZE_ROYALTY);
    main.x = this.direction > 0 ? left : right - main.width;
    // The points are next to the origin and the royalty is outside. On the right with left = 4, a
    // width of 40 and gap = 6, the royalty starts at 50.
    royalty.x = this.direction > 0 ? main.x + main.width + gap : main.x - royalty.width - gap;
  }

  private get direction(): number {
    return this._side === 'left' ? -1 : 1;
  }

  private add(target: Figure, amount: number, slide: number, timeline: gsap.core.Timeline | undefined): void {
    const { label, score: before } = target;
    target.score = BigMath.sum(before, amount);
    // Without a timeline the total is enough, because `addScore` calls `settle` afterwards.
    if (!timeline || !amount) return;
    if (before) return this.float(target, amount, timeline);
    // The label is moved away from its place and returns to it. On the right, a slide of 12 starts
    // further left, and -9 starts further right.
    const { x } = label;
    Object.assign(label, { value: amount, visible: true, alpha: 0 });
    label.x -= slide * this.direction * Resolution.constrainScale;
    timeline.to(label, { x, alpha: 1, duration: APPEAR }, 0);
  }

  /** Animates a change. A positive amount moves down to the label, a negative one moves up from it. */
  private float({ label, delta, score }: Figure, amount: number, timeline: gsap.core.Timeline): void {
    // Uses the new total, since `add` has updated it before this call.
    const show = () => void (label.value = score);
    Object.assign(delta, { label: signed(amount), visible: true, alpha: Number(amount > 0) });
    // The width and height of the text are needed below, so it must be drawn now.
    delta.redraw();
    const above = -this.conv(this._configurator?.pixel(ScoresDivHint.CS_ADD_OFFSET_TOP));
    const level = -Math.round(delta.height / 2);
    delta.setPosition(label.x + Math.round(label.width - delta.width) / 2, amount > 0 ? above : level);
    if (amount > 0) {
      timeline.to(delta, { y: level, duration: FLOAT, onComplete: show }, 0);
      // Fades during the last part of the movement, from 0.33 to 0.5 seconds. The label changes
      // when the text arrives.
      timeline.to(delta, { alpha: 0, duration: DELTA_FADE }, FLOAT - DELTA_FADE);
    } else {
      // A loss is visible in the label immediately, and the text rises out of it while it fades
      // in.
      show();
      timeline.to(delta, { y: above, duration: FLOAT }, 0).to(delta, { alpha: 1, duration: DELTA_FADE }, 0);
    }
    // A total of zero, such as 5 - 5, is shown briefly and then fades. `settle` hides the label
    // afterwards.
    if (!score) timeline.to(label, { alpha: 0, duration: ZERO_FADE }, ZERO_STAYS);
  }

  private interruptAnimation(): void {
    // Jumping to the end runs the pending callbacks, including `settle`, so the labels are in
    // their final state before anything else changes them.
    this.timeline?.progress(1).kill();
    this.timeline = undefined;
  }

  private settle(): void {
    this.timeline = undefined;
    for (const { label, delta, score } of [this.main, this.royalty]) {
      // Restores the opacity as well, because a label that faded out at zero would otherwise stay
      // transparent.
      Object.assign(label, { value: score, alpha: 1, visible: score !== 0 });
      delta.visible = false;
    }
  }
}

Interfaces.mark(ScoresDivHint, 'ISkinned');
