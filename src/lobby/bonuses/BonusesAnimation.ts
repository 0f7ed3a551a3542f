/*
 * Plays a queue of new bonuses, with events of the clips driving each step. The main clip brings
 * in the first card, each card brings in the next, and the last card starts the closing
 * animations. When the background has disappeared, the bonus leaves the queue and the next one
 * starts, or the scene finishes. Cards belong to one bonus and are destroyed before the next is
 * shown.
 */
import { gsap } from 'gsap';
import { SpineClip } from '../../assets/clips/SpineClip';
import { SpineState } from '../../assets/clips/SpineState';
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { AppInfo } from '../../core/environment/AppInfo';
import { QVLog } from '../../core/log/QVLog';
import type { PromoUsage } from '../../net/parsers/lobby/PromotionsDataParser.prizes';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { picture } from '../widgetParts';
import { BonusScene, stateOf } from './BonusScene';
import { revealedCards } from './prizeTexts';

const CARD_TIME = 20 / SpineState.FPS;
/** Since this frame, the card is at the first position of the stack. */
const STACKED_FRAME = 67;
/**
 * Used on desktop in place of the scale that fits the window.
 */
const DESKTOP_SCALE = 0.45;
/**
 * In the clip's own units. `fit` adds it twice to the reference width, so a landscape clip is
 * centred as if it were 1114 + 326 = 1440 wide.
 */
const LANDSCAPE_SHIFT = 163;

/** Reveals the prizes of new bonuses card by card, one bonus after another. */
export class BonusesAnimation extends BonusScene {
  static readonly REAL_BONUS_HEIGHT = 130;

  readonly action = 'bonus+';
  protected readonly mainSkin = 'Main';

  private readonly _strip = picture();
  /**
   * Ids taken in during the current run, including bonuses already shown, so a repeated message
   * does not queue them again. Cleared at the end, so that a later message can bring a bonus back.
   */
  private readonly _acceptedIds = new Set<string>();
  /** The first one is on the screen. */
  private readonly _unseenBonuses: PromoUsage[] = [];
  private _cards: { readonly clip: SpineClip; readonly state: string }[] = [];

  override configurate(): void {
    super.configurate();
    // Cards are later inserted directly below the strip. This puts a newer card above the older
    // ones, but under the strip and the main clip.
    this.addChildAt(this._strip, this.getChildIndex(this._main));
  }

  playAnimation(data: unknown, _runtimeOffset = 0): void {
    QVLog.info('Play bonuses animation!', this);
    // Ignore bonuses that arrive during a skip. The player has not seen them, so the server will send them
    // again.
    if (this.isClosing) return;
    // `Object(data)` turns null or undefined into an empty object, which gives an empty list.
    const bonuses: readonly PromoUsage[] = Object(data).unseenPromoUsages?.bonuses ?? [];
    for (const bonus of bonuses) {
      if (!this._acceptedIds.has(bonus.id)) this._unseenBonuses.push(bonus);
      this._acceptedIds.add(bonus.id);
    }
    // During a run, new bonuses only join the queue, and `revealNext` reaches them later.
    if (this.isAnimationNow || !this._unseenBonuses.length) return;
    QVLog.info(`Bonuses num to play:${this._unseenBonuses.length}`, this);
    // Must come before `revealNext`, because it sets the orientation from which the animation
    // names are built.
    this.begin(PokerActions.BA_START);
    this.revealNext();
  }

  protected override finish(byUser = false): void {
    // Taken before the queue is emptied. After a skip, the ids are reported last to first: a, b, c
    // becomes "c,b,a".
    const ids = this._unseenBonuses.splice(0).map(({ id }) => id);
    super.finish();
    this.dropCards();
    this._acceptedIds.clear();
    if (byUser) this.raise(PokerActions.BA_MARK_AS_SEEN, { id: ids.toReversed().join() });
    // Raised last, when the scene is reset and no longer counts as running, because the layer
    // removes it on this action.
    this.raise(PokerActions.BA_COMPLETE);
  }

  protected placeClips(fitting: number): void {
    const { width, height, isPortrait, _strip: strip } = this;
    strip.skin = `${this.skin}Fade${this._orientation}`;
    strip.setSize(width, Math.round(height * (isPortrait ? 377 / 1146 : 82 / 720)));
    strip.y = height - strip.height;
    const clips = this._cards.map(({ clip }) => clip);
    for (const clip of [this._main, ...clips]) {
      // A tween still running would pull the card back to a position computed for the old size.
      gsap.killTweensOf(clip, 'y');
      this.fit(clip, AppInfo.mobile ? fitting : DESKTOP_SCALE, isPortrait ? 0 : LANDSCAPE_SHIFT);
    }
    // `fit` has put all cards at the same height, so the older ones are moved to their places
    // again. With no stacked card, `latest` is -1 and nothing moves.
    const latest = clips.findLastIndex(clip => clip.getCurrentFrame() > STACKED_FRAME);
    for (let index = 0; index < latest; index++) clips[index]!.y = this.getFinalYPrize(index, latest);
  }

  protected onClipEvent(sender: SpineClip, name: string): void {
    const clips = this._cards.map(({ clip }) => clip);
    // The main clip is not in the list and gives -1, so its "showBonus" brings in card 0.
    const index = clips.indexOf(sender);
    if (name === 'showBonus') {
      const next = this._cards[index + 1];
      if (next && !next.clip.parent)
        this.addChildAt(next.clip, this.getChildIndex(this._strip)).play(this.path(next.state));
    } else if (name === 'startHide') {
      if (index === clips.length - 1) this._main.play(this.path('disappear'));
    } else if (name === 'moveAllShown') {
      clips
        .slice(0, index)
        .forEach((clip, at) =>
          gsap.to(clip, { y: this.getFinalYPrize(at, index), duration: CARD_TIME, ease: 'sine.out' }),
        );
    } else if (name === 'hidePrizes' && clips.length) {
      // Fades the cards from top to bottom. The sorted copy leaves the order of `_cards` as it is,
      // on which the indexes rely.
      gsap.to(
        clips.toSorted((a, b) => a.y - b.y),
        { alpha: 0, duration: CARD_TIME, stagger: 0.1, ease: 'sine.inOut' },
      );
    } else if (name === 'hide') this._background.play(this.path('disappear'));
  }

  protected onClipComplete(clip: SpineClip): void {
    if (stateOf(clip) === 'appear') {
      // Without a card, no other event would end the animation.
      if (clip === this._main && !this._cards.length) clip.play(this.path('disappear'));
      else clip.play(this.path('idle'), true);
    } else if (clip === this._background && stateOf(clip) === 'disappear') {
      this._unseenBonuses.shift();
      this.revealNext();
    }
  }

  private revealNext(): void {
    const [bonus] = this._unseenBonuses;
    if (!bonus) return this.finish();
    this.dropCards();
    this._cards = revealedCards(bonus).map(({ kind, text }) => {
      const clip = this.createClip('Prize');
      for (const slot of ['text', 'textSmall']) this.write(clip, slot, slot, text);
      this.follow(clip);
      return { clip, state: `showPrize${kind}` };
    });
    // "instant" is tested first, so a name that contains both words gets the instant prize skin.
    const kind = bonus.name.toLowerCase();
    this.write(this._main, 'text', 'header', '{locale|STR_BONUS_SCREEN_GRATZ}');
    this._main.play(this.path('appear'));
    this._main.changeSkin(
      'Final_Prizes',
      kind.includes('instant') ? 'instant_prize' : kind.includes('final') ? 'final_prizes' : 'got_reward',
    );
    this._background.play(this.path('appear'));
    this.drawLayout();
    // Reported when the reveal starts, so a bonus counts as seen even if the scene is stopped
    // during it.
    this.raise(PokerActions.BA_MARK_AS_SEEN, { id: bonus.id });
  }

  private dropCards(): void {
    for (const { clip } of this._cards.splice(0)) {
      gsap.killTweensOf(clip);
      SkinsManager.destructSkin(clip);
    }
  }

  /** In portrait orientation, older cards move down. In landscape, they move down and up in turns. */
  private getFinalYPrize(index: number, latest: number): number {
    const newer = latest - index;
    // With `latest` 3 in landscape, cards 0, 1 and 2 get the steps 2, -1 and 1. The sign depends
    // on the card's own index, so a card stays on its side and only moves outwards.
    const steps = this.isPortrait ? newer : (index % 2 ? -1 : 1) * Math.ceil(newer / 2);
    return Math.round(this._main.y + BonusesAnimation.REAL_BONUS_HEIGHT * this._main.scaleX * steps);
  }
}
