/*
 * Adds alpha fades and two arrangements of the parts to the base indicator. show and hide each
 * cancel the running fade before they start their own, and the end of a fade out calls
 * hideComplete, which releases the reels. drawLayout picks the arrangement from the configuration,
 * places the name first and then the amount, where the space left decides whether the icon stays.
 */
import { gsap } from 'gsap';
import { Style } from '../../controls/contracts/Style';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { Padding } from '../../core/geometry/Padding';
import { measure, middle } from '../widgetParts';
import { JackpotIndicator } from './JackpotIndicator';

const FADE = { duration: JackpotIndicator.ANIMATION_TIME, ease: 'sine.out' };

/** Jackpot indicator for layouts. It places its parts and fades. Raises "complete" after it has faded in. */
export class FadeJackpotIndicator extends JackpotIndicator {
  static readonly LAYOUT_TYPE_DEFAULT = 'default';
  static readonly LAYOUT_TYPE_EUROPE = 'europe';

  override show(divisor = 1, instantly = false): void {
    super.show(divisor, instantly);
    // Also drops the completion callback of an unfinished fade out, which would otherwise hide the
    // indicator after it was shown again.
    gsap.killTweensOf(this, 'alpha');
    if (instantly) this.alpha = 1;
    else gsap.to(this, { ...FADE, alpha: 1, onComplete: () => this.callEvent(SimpleCall.COMPLETE) });
  }

  override hide(divisor = 1, instantly = false): void {
    super.hide(divisor, instantly);
    gsap.killTweensOf(this, 'alpha');
    // The reels are stopped but stay in place until the fade ends. An instant hide does the same
    // clean-up at once, but raises no "hide" event.
    if (!instantly) return void gsap.to(this, { ...FADE, alpha: 0, onComplete: () => this.hideComplete() });
    this.visible = false;
    this.alpha = 0;
    this.storeReels();
  }

  override drawLayout(): void {
    super.drawLayout();
    // Without a size there is no room to measure labels and reels against.
    if (!this.width || !this.height) return;
    const type = this._configurator!.string('layoutType', FadeJackpotIndicator.LAYOUT_TYPE_DEFAULT);
    if (type === FadeJackpotIndicator.LAYOUT_TYPE_DEFAULT) this.drawLayoutDefault();
    else if (type === FadeJackpotIndicator.LAYOUT_TYPE_EUROPE) this.drawLayoutEurope();
  }

  drawLayoutDefault(): void {
    this.drawNameLabel(0, 'center');
    this.drawAmount(this.paddingOf('padding').top, false);
  }

  /** Places the amount below the name. */
  drawLayoutEurope(): void {
    // With a visible icon 40 wide and a gap of 5, the name loses 45. Visibility is still that of
    // the previous pass, because drawAmount sets it later.
    const taken = this._icon?.visible ? this.paddingOf('padding').gap + this.sizeOf(Style.ICON_SIZE)[0] : 0;
    this.drawNameLabel(taken, this._configurator!.string('nameAlign', 'center'));
    this.drawAmount(this._nameLabel.y + this._nameLabel.height, this.flag('showIconConstantly'));
  }

  /** Each type of jackpot has its own paddings. */
  protected override paddingOf(key: string): Padding {
    // For the type "BountyJackpot", the key "padding" is read as "paddingBountyJackpot".
    return super.paddingOf(key + this.getJackpotType());
  }

  private drawNameLabel(taken: number, align: string): void {
    const { top, left, right } = this.paddingOf('namePadding');
    const { width, _nameLabel: name } = this;
    const room = width - left - right - taken;
    measure(name, room);
    name.setPosition(
      align === 'right'
        ? width - right - name.width
        : left + (align === 'left' ? 0 : middle(room, name.width)),
      top,
    );
  }

  /** Hides the icon if the reels need its space. */
  private drawAmount(y: number, keepIcon: boolean): void {
    const { width, height, _walletLabel: wallet, _reels: reels, _icon: icon } = this;
    const { top, left, right, bottom, gap } = this.paddingOf('padding');
    const fade = this.paddingOf('fadePadding');
    const fadeHeight = this._configurator!.number(`fadeHeight${this.getJackpotType()}`);
    for (const edge of [this._fadeTop, this._fadeBottom])
      edge.setSize(width - fade.left - fade.right, fadeHeight);
    this._fadeTop.setPosition(fade.left, y);
    this._fadeBottom.setPosition(fade.left, height - fadeHeight - bottom);

    const [iconWidth, iconHeight] = this.sizeOf(Style.ICON_SIZE);
    const area = height - y - bottom;
    icon?.setSize(iconWidth, iconHeight);
    icon?.setPosition(left, top + middle(height - top - bottom, iconHeight));
    measure(wallet);
    wallet.setPosition(left + iconWidth + gap, y + middle(area, wallet.height));
    if (!reels) return;
    const free = width - wallet.width - right - left;
    // With a width of 200, side paddings of 10, a wallet label of 20, a gap of 5 and an icon of
    // 40, free is 160 and the reels get 115 beside the icon. If the amount needs more, they get
    // all 160 and the icon is hidden. keepIcon skips the test.
    const fit = keepIcon || reels.isReelsFit(free - gap - iconWidth);
    reels.setSize(fit ? free - gap - iconWidth : free, area);
    // Placed from the right edge by the reels' width after setSize, so this must follow it.
    reels.setPosition(width - right - reels.width, y);
    if (icon) icon.visible = fit;
  }
}
