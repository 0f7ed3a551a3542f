/*
 * Plays a timed show over the table without touching any chip stack. `distribute` builds the
 * picture, an optional label and an empty container for chips, and from there each phase schedules
 * the next: `hideJackpot`, then repeated `dropLargeChipRainGroup` calls, then `gather`. The `show`
 * field holds the parts of the running show, and `whileRunning` holds its tweens and the resize
 * listener. `stop` undoes everything from any phase, and the regular end passes through it too.
 */
import { gsap } from 'gsap';
import { PokerSounds } from '../../../assets/sound/PokerSounds';
import { SimpleCall } from '../../../core/events/SimpleCall';
import { Subscriptions } from '../../../core/events/Subscriptions';
import { BigMath } from '../../../core/math/BigMath';
import { Resolution } from '../../../display/stage/Resolution';
import { ControlsConfigurator } from '../../../display/style/ControlsConfigurator';
import { FormatService } from '../../../format/FormatService';
import { Lang } from '../../../format/locale/Lang';
import { Background } from '../../../framework/components/Background';
import { Content } from '../../../framework/components/Content';
import { GroundLabel } from '../../../framework/components/GroundLabel';
import { SeatState } from '../../../net/vocabulary/tables/SeatState';
import { DistributorActions } from '../../contracts/DistributorActions';
import type { ITableContent } from '../../contracts/markers';
import { MobileChip } from '../../pieces/MobileChip';
import { AChips } from './AChips';
import { landingPoint, rainValues } from './chipRain';

interface Winner {
  readonly seat: number;
  readonly paidAmount: number;
  readonly myPayout?: number;
  readonly myPayoutWallet?: string;
}

interface Payout {
  readonly jackpotName: string;
  readonly jackpotWinner: readonly Winner[];
}

interface Show {
  readonly content: ITableContent;
  readonly winners: readonly Winner[];
  readonly rain: Content;
  readonly image: Background;
  readonly label: GroundLabel | undefined;
}

const IMAGE_SIZE = 450;
const IMAGE_Y_COEFF = 0.47;
const LABEL_Y_COEFF = 0.7;
const SHOW_SECONDS = 0.9;
const PRESENCE_MS = 3500;
const HIDE_SECONDS = 0.6;
/**
 * The rain comes in 12 drops of 100 chips, and each drop in 10 groups of 10. Groups start 0.033 s
 * apart, so a drop takes 0.33 s to release.
 */
const CHIPS_IN_RAIN = 1200;
const CHIPS_IN_LARGE_GROUP = 100;
const CHIPS_IN_SMALL_GROUP = 10;
const SMALL_GROUP_SECONDS = 0.033;
const DROP_SECONDS = 0.5;
const RAIN_WIDTH_COEFF = 0.5;
const RAIN_HEIGHT_COEFF = 0.41;
/**
 * Counted from the start of the last drop. Its last chips start after 0.297 s and fall for 0.5 s,
 * so the full pile lies for about 2 s.
 */
const PILE_PRESENCE_MS = 2830;
const GATHER_SECONDS = 0.5;

/**
 * Shows the payout of a bad beat jackpot: a picture with the player's share, and falling chips. Doesn't
 * change any stack.
 */
export class AJPPotsWinMobile extends AChips {
  private readonly whileRunning = new Subscriptions(this);
  /**
   * Set only while a show is running. `stop` uses it to tell whether there is anything to undo.
   */
  private show: Show | undefined;

  /** Ignores `instantly`, and always plays the whole animation. */
  override distribute(payout: Payout): void {
    // A new payout replaces a running show, so its parts must go before `show` is overwritten.
    this.stop();
    const { tableContent: content, theme } = this._elements;
    if (!content) return this.startSimple();
    const unseen = { theme, alpha: 0, clickable: false };
    // Added before the picture and the label, so that they are drawn above the chips.
    const rain = content.addChild(
      Object.assign(new Content(), { name: 'jackpotRain', theme, clickable: false }),
    );
    const image = content.addChild(
      Object.assign(new Background(), unseen, { name: 'jackpotImage', skin: 'badBeatJackpotImage' }),
    );
    image.setSize(IMAGE_SIZE, IMAGE_SIZE);
    const text = this.getJackpotLabelText(payout);
    const label = text ? new GroundLabel() : undefined;
    if (label) {
      const look = {
        skin: 'badBeatJackpotLabelBackground',
        style: 'jackpot',
        format: 'BadBeatJackpotLabel.text',
      };
      content.addChild(Object.assign(label, unseen, look, { align: 'left', isAutoSize: true }));
      label.labelFormat = text;
      label.redraw();
      this.move(label, { alpha: 1, duration: SHOW_SECONDS });
    }
    // The winners are copied because they are needed much later, for the total and for resetting
    // the seats. A change to the payout in between must not affect either.
    const show = (this.show = {
      content,
      winners: structuredClone(payout.jackpotWinner),
      rain,
      image,
      label,
    });
    // Needs the finished label, because its size shifts the picture and centres the text.
    drawLayout(show);
    this.move(image, { alpha: 1, duration: SHOW_SECONDS });
    // 900 ms of fading in plus 3500 ms of standing still: the picture starts to fade out after
    // 4400 ms.
    this.wait(SHOW_SECONDS * 1000 + PRESENCE_MS, () => this.hideJackpot(show));
    this.ballonBlink(show, SeatState.LIMIT);
    this.whileRunning.on(content.tableBounds, { [SimpleCall.RESIZE]: () => drawLayout(show) });
  }

  /**
   * Can be called at any time, also twice: the field is emptied on the first call, so the second
   * has no show to undo. Seats go back to the active state here, whether the show ended or was
   * interrupted.
   */
  override stop(): void {
    const { show } = this;
    super.stop();
    if (!show) return;
    this.show = undefined;
    this.whileRunning.clear();
    this.ballonBlink(show, SeatState.ACTIVE);
    for (const part of [show.image, show.label, show.rain]) {
      part?.removeFromParent();
      // A part may already have been destroyed elsewhere, and must not be destructed twice.
      if (!part?.destroyed) part?.destructor();
    }
  }

  /**
   * Cleans up before the report, so the seats are active again when listeners hear of the end.
   * Passes null because the default sound of `report` doesn't fit here.
   */
  override animationComplete(): void {
    this.stop();
    this.report(DistributorActions.JACKPOT_POTS_DISTRIBUTE, null);
  }

  /**
   * Returns an empty text unless the main seat is among the winners, and `distribute` then creates
   * no label.
   */
  private getJackpotLabelText({ jackpotName, jackpotWinner }: Payout): string {
    const mine = jackpotWinner.find(({ seat }) => this._elements.seats[seat]?.mainSeat);
    if (!mine) return '';
    const share = FormatService.format('currency', mine.myPayout ?? 0, mine.myPayoutWallet);
    return Lang.lang('STR_JACKPOT_WIN', ['', share, jackpotName || Lang.lang('STR_BAD_BEAT_JACKPOT_TITLE')]);
  }

  /**
   * Seats can disappear during the show, so each one is looked up again and checked.
   */
  private ballonBlink({ winners }: Show, state: string): void {
    for (const winner of winners) {
      const seat = this._elements.seats[winner.seat];
      if (seat && !seat.destroyed) seat.state = state;
    }
  }

  private hideJackpot(show: Show): void {
    // The total is spread evenly over the rain to find suitable chip values. A total of 12,000
    // gives 12,000 / 1200 = 10 per chip.
    const total = show.winners.reduce((sum, { paidAmount }) => BigMath.sum(sum, paidAmount), 0);
    const values = rainValues(
      this.chipStyle.typedArray('values', [] as number[], Number),
      total / CHIPS_IN_RAIN,
    );
    this.move(show.image, { alpha: 0, duration: HIDE_SECONDS });
    if (show.label) this.move(show.label, { alpha: 0, duration: HIDE_SECONDS });
    this.wait(HIDE_SECONDS * 1000, () => this.dropLargeChipRainGroup(show, values, CHIPS_IN_RAIN));
  }

  /**
   * Releases one drop and schedules the next with the rest: 1200, 1100 and so on down to 100. The
   * sound plays once per drop.
   */
  private dropLargeChipRainGroup(show: Show, values: readonly number[], remaining: number): void {
    const { width, height } = show.content;
    const size = this.chipStyle.size('chipSizeNormal');
    const [halfWidth, halfHeight] = [Resolution.conv(size?.width) / 2, Resolution.conv(size?.height) / 2];
    const count = Math.min(remaining, CHIPS_IN_LARGE_GROUP);
    // Chip 25 belongs to group 2 and starts after 0.066 s. For the count of a full drop the result
    // is 0.33 s, exactly when the next drop is due.
    const delayOf = (index: number) => Math.floor(index / CHIPS_IN_SMALL_GROUP) * SMALL_GROUP_SECONDS;
    this.audioPlayer.play(PokerSounds.SOUND_CHIPS_MOVED_FROM_POT);
    const chips = Array.from({ length: count }, () => {
      const chip = new MobileChip();
      const { x, y } = landingPoint(width * RAIN_WIDTH_COEFF, height * RAIN_HEIGHT_COEFF);
      chip.value = values[Math.round(Math.random() * (values.length - 1))];
      // Starts one content height above the landing point, and the move below adds the same
      // height. Half the chip size is subtracted so that the chip's centre lands on the point.
      chip.setPosition(x - halfWidth, y - halfHeight - height);
      return show.rain.addChild(chip);
    });
    this.move(chips, { y: `+=${height}`, duration: DROP_SECONDS, stagger: delayOf });
    // Equal only for the last drop. From there on no chips are added, and `gather` can take all of
    // them.
    if (remaining === count) this.wait(PILE_PRESENCE_MS, () => this.gather(show));
    else this.wait(delayOf(count) * 1000, () => this.dropLargeChipRainGroup(show, values, remaining - count));
  }

  private gather({ rain }: Show): void {
    const { x, y } = this.pots;
    // Chips are positioned relative to the rain, so the pot's position is converted: a pot at x
    // 400 and a rain at 500 give -100.
    const tween = this.move([...rain.children], { x: x - rain.x, y: y - rain.y, duration: GATHER_SECONDS });
    this.wait(GATHER_SECONDS * 1000, () => {
      // Ends the tween before the chips are hidden, so it can't go on moving them during the
      // cleanup.
      tween.kill();
      rain.visible = false;
      this.startSimple();
    });
  }

  private get chipStyle(): ControlsConfigurator {
    return ControlsConfigurator.link('ChipStack', '', this._elements.theme);
  }

  /**
   * Tweens have to be started through this method, because only then does `stop` end them. The
   * given motion can override the easing.
   */
  private move(targets: object, motion: gsap.TweenVars): gsap.core.Tween {
    const tween = gsap.to(targets, { ease: 'sine.inOut', ...motion });
    Resolution.registerAnimation(tween);
    this.whileRunning.add(() => tween.kill());
    return tween;
  }
}

/**
 * Runs at the start and after each resize. The full size is the bounds plus equal margins on both
 * sides: x 20 and width 960 give 1000. With height 1000, a picture of 450 and a label of 40, the
 * picture gets y = 550 * 0.47 - 20 = 238.5, and the label 238.5 + 0.7 * 450 = 553.5. The picture
 * must be placed first, because the label depends on its y.
 */
function drawLayout({ content: { tableBounds: bounds }, rain, image, label }: Show): void {
  const [width, height] = [bounds.width + 2 * bounds.x, bounds.height + 2 * bounds.y];
  rain.setPosition(width / 2, height * IMAGE_Y_COEFF);
  image.setPosition(
    (width - image.width) / 2,
    (height - image.height) * IMAGE_Y_COEFF - (label?.height ?? 0) / 2,
  );
  label?.setPosition((width - label.width) / 2, image.y + LABEL_Y_COEFF * image.height);
}
