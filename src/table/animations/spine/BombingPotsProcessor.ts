/*
 * Plays the bomb pot archive and writes the amount into its banner, the skeleton 'main'. Two
 * things happen in either order: the appearance ends, and the time runs out. Each sets a flag, and
 * whichever comes second starts the disappearance. When the disappearance ends, the base class
 * removes the banner, and the process completes once no unit is left.
 */
import { Label } from '../../../controls/labels/Label';
import { Delay } from '../../../core/time/Delay';
import { CoreFormatIds } from '../../../format/CoreFormatIds';
import { FormatService } from '../../../format/FormatService';
import { Lang } from '../../../format/locale/Lang';
import { CAKeyAnimation } from '../../../net/vocabulary/appearance/CAKeyAnimation';
import { required, type Change } from '../../../sessions/table/state/records';
import type { SpineUnit } from '../SpineUnit';
import { SpineAnimationProcessor, type ProcessorOwner } from './SpineAnimationProcessor';

export type BombPot = Change<'getBombPotChange'>;

const BOMB_POT_FORMAT = 'BombingPots.text';
const INJECT_TEXTURE_NAME = 'BombPot_Counter_Text';
const MAIN_CLIP_ID = 'main';
const ANIMATION_APPEARANCE = 'appearance';
const ANIMATION_STATIC = 'static';
const ANIMATION_DISAPPEARANCE = 'disappearance';

/**
 * Used for the banner and for the distributor's substitute text, so both name the same amount.
 */
export const potText = ({ amount }: BombPot): string =>
  `${FormatService.format(CoreFormatIds.NUMBER, amount)} ${Lang.lang('STR_BB')}`;

/** The server's banner for a bomb pot. Appears, stays for the time that the server sets, and disappears. */
export class BombingPotsProcessor extends SpineAnimationProcessor {
  /** True if the time is over. */
  private closed = false;
  /** True if the banner has completely appeared. */
  private finished = false;
  /**
   * Runs from the constructor on, so the time for loading is part of the time that the server
   * sets.
   */
  private readonly closing: Delay;

  constructor(
    owner: ProcessorOwner,
    private readonly pot: BombPot,
  ) {
    super(owner, CAKeyAnimation.BOMB_POT);
    // The timer calls this outside the base class's event handling, so it needs its own attempt()
    // to turn an error into "failed".
    const close = () => this.attempt(() => this.eventCloseAnimation());
    this.closing = Delay.wait(Math.max(pot.animationTimeout || 0, 1), close);
  }

  override destructor(): void {
    this.closing.destructor();
    super.destructor();
  }

  /**
   * An error thrown here reaches configurate() and ends as "failed", which makes the distributor
   * show its text. That is why the checks and the label come before super.start(), which raises
   * "start" and stops the distributor's skip timer.
   */
  protected override start(): void {
    for (const { unit } of this.units.values()) {
      // A missing animation never ends, and the table would wait forever.
      const needed = [ANIMATION_APPEARANCE, ...(unit === this.banner ? [ANIMATION_DISAPPEARANCE] : [])];
      const missing = needed.find(name => !unit.animations.includes(name));
      if (missing) throw new Error(`no animation '${missing}'`);
      unit.reset(ANIMATION_APPEARANCE);
      unit.visible = true;
      unit.play(ANIMATION_APPEARANCE);
    }
    this.injectPots();
    super.start();
  }

  protected override drawLayout(): void {
    for (const { unit, scale } of this.units.values()) {
      unit.scale.set(scale);
      unit.setPosition(this.width / 2, this.height / 2);
    }
  }

  /**
   * Other units are removed as soon as their appearance ends. The banner gets here twice: after
   * its appearance it goes on to the next animation, and after its disappearance `finished` is
   * already true and it is removed.
   */
  protected override eventSpineComplete(unit: SpineUnit): void {
    if (unit !== this.banner || this.finished) return super.eventSpineComplete(unit);
    this.finished = true;
    // With a timeout of 500 ms and an appearance of 1000 ms, the time is already over here, so the
    // static loop is skipped.
    if (this.closed) unit.play(ANIMATION_DISAPPEARANCE);
    else unit.play(ANIMATION_STATIC, true);
  }

  private get banner(): SpineUnit | undefined {
    return this.units.get(MAIN_CLIP_ID)?.unit;
  }

  private eventCloseAnimation(): void {
    this.closed = true;
    // During loading or appearance, setting `closed` is enough; eventSpineComplete() reads it
    // later. Playing now would cut the appearance off.
    if (this.finished) this.banner?.play(ANIMATION_DISAPPEARANCE);
  }

  private injectPots(): void {
    const banner = required(this.banner, `skeleton '${MAIN_CLIP_ID}'`);
    const look = { format: BOMB_POT_FORMAT, theme: this.owner.theme, isAutoSize: true };
    const counter = Object.assign(new Label(), look, { label: potText(this.pot) });
    banner.injectElement3D(counter, { slotName: INJECT_TEXTURE_NAME, adaptiveSize: true });
  }
}
