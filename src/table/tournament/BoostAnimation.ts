/*
 * Swaps the opponents between two hands by moving or fading snapshots of them instead of the real
 * elements. Closing and opening share one runner, which clears the previous animation, locks the
 * resolution, starts the tweens and finally reports the end with an action event. Snapshots,
 * pending waits and the lock are all released in one cleanup, which runs before each start, at
 * each end and on destruction. After an opening, the real seats become visible again.
 */
import { gsap } from 'gsap';
import { Container } from 'pixi.js';
import { EventCaller } from '../../core/events/EventCaller';
import type { IDestructor } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { StringUtils } from '../../core/utils/StringUtils';
import { CacheContainer } from '../../display/objects/CacheContainer';
import { DisplayUtils } from '../../display/objects/DisplayUtils';
import { Await } from '../../display/stage/Await';
import { Frame } from '../../display/stage/Frame';
import { Resolution } from '../../display/stage/Resolution';
import { ServerError } from '../../net/vocabulary/errors/ServerError';
import { NetworkServices } from '../../services/NetworkServices';
import type { PokerTable, SwapAnimation } from '../game/poker/PokerTable';

const FADE_IN = { alpha: 1, duration: 0.24, ease: 'none' };
const FADE_OUT = { alpha: 0, duration: 0.15, ease: 'none' };
const SLIDE_TIME = 0.4;

/**
 * Animation between two hands of a fast-fold game. A snapshot of the old opponents disappears, and one of the
 * new ones appears.
 */
export class BoostAnimation extends EventCaller implements SwapAnimation {
  static readonly BOOST_CLOSED = 'boostClosed';
  static readonly BOOST_OPENED = 'boostOpened';
  static readonly ANIMATION_NO = 'no';
  static readonly ANIMATION_SLIDE = 'slide';
  static readonly ANIMATION_FADE = 'fade';

  /**
   * Any value other than slide or fade makes opening and closing finish at once, still with their
   * event.
   */
  animation = '';
  /** True from an opening until the next closing. */
  waitForClose = false;

  /**
   * Owned here, together with their textures, until the cleanup destroys them.
   */
  private readonly pictures: Container[] = [];
  private readonly waits: IDestructor[] = [];
  /**
   * True while this object holds the lock, so that each lock is released once.
   */
  private locked = false;

  constructor(private readonly game: PokerTable) {
    super();
  }

  override destructor(): void {
    this.destructAnimation();
    super.destructor();
  }

  close(): void {
    this.waitForClose = false;
    this.run('close', done => {
      const { handStrengthLabel, totalPotLabel, dealerCards, pots } = this.game;
      if (this.slides) {
        for (const seat of this.opponents) seat.clear(true);
        this.play(
          this.picture(this.opponents),
          { y: this.height, duration: SLIDE_TIME, ease: 'power1.in' },
          done,
        );
      }
      const middle = this.picture([handStrengthLabel, totalPotLabel, dealerCards, pots]);
      // In a slide, the end belongs to the opponents' picture, which takes 0.4 seconds against
      // 0.15 for this fade. Passing `done` to both would cut the slide short and report twice.
      this.play(middle, FADE_OUT, this.slides ? undefined : done);
    });
  }

  open(): void {
    this.waitForClose = true;
    this.run('open', done => {
      const { opponents } = this;
      for (const seat of opponents) {
        // The snapshot skips hidden elements, so the seats must be visible and up to date while it
        // is taken.
        seat.visible = true;
        seat.redraw();
      }
      const picture = this.picture(opponents);
      // The picture now stands in for the seats. They stay hidden until `reset` runs at the end.
      for (const seat of opponents) seat.visible = false;
      // The picture starts one table height above its place, or fully transparent.
      Object.assign(picture, this.slides ? { y: -this.height } : { alpha: 0 });
      this.play(picture, this.slides ? { y: 0, duration: SLIDE_TIME, ease: 'back.out(0.7)' } : FADE_IN, done);
    });
  }

  reset(): void {
    this.destructAnimation();
    for (const seat of this.game.seats.all) seat.visible = true;
  }

  /**
   * Can be called repeatedly: the lists are emptied as they are processed, and the flag prevents a
   * second unlock. Tweens end before their picture is destroyed, because they would go on writing
   * to it.
   */
  destructAnimation(): void {
    if (this.locked) Resolution.unlock();
    this.locked = false;
    for (const wait of this.waits.splice(0)) wait.destructor();
    for (const picture of this.pictures.splice(0)) {
      gsap.killTweensOf(picture);
      picture.destroy({ children: true, texture: true, textureSource: true });
    }
  }

  /**
   * Selects between the two ways to animate. The fade is the other one, since `run` lets nothing
   * else through to them.
   */
  private get slides(): boolean {
    return this.animation === BoostAnimation.ANIMATION_SLIDE;
  }

  private get opponents() {
    return this.game.seats.active.filter(seat => !seat.mainSeat);
  }

  /**
   * Without a layout this is 0, and a slide then has no distance to cover.
   */
  private get height(): number {
    return this.game.tableLayout?.height ?? 0;
  }

  /**
   * Calls `begin` with the function that it must arrange to be called at the end. Starting again
   * drops an animation that is still running.
   */
  private run(kind: 'open' | 'close', begin: (done: () => void) => void): void {
    const action = kind === 'open' ? BoostAnimation.BOOST_OPENED : BoostAnimation.BOOST_CLOSED;
    // Cleans up first and adds the wait for the event afterwards, because the cleanup would
    // destroy that wait too.
    const done = () => {
      QVLog.info(`[table][boost] Complete ${kind} animation`, this);
      try {
        if (kind === 'open') this.reset();
        else this.destructAnimation();
      } finally {
        // Always report the end, because the table waits for it.
        this.waits.push(Await.wait(() => this.callEvent(SimpleCall.ACTION, { action })));
      }
    };
    QVLog.info(`[table][boost] Start ${kind} animation`, this);
    this.destructAnimation();
    const animated = this.slides || this.animation === BoostAnimation.ANIMATION_FADE;
    // Skip the animation for a hidden table. It would disturb the others, because the end of the lock updates
    // all layouts.
    if (!animated || !DisplayUtils.isInSight(this.game)) return done();
    try {
      Resolution.lock();
      // Set only once the lock is held, so the error handling can tell a failed lock from a failed
      // animation.
      this.locked = true;
      begin(done);
    } catch (error) {
      QVLog.error(`[table][boost] Animation to ${kind} fail!\n${StringUtils.extractError(error)}`, this);
      // If the animation failed after locking, finish as usual so that the table can go on. If the
      // lock itself failed, report a critical error.
      if (this.locked) done();
      else
        void NetworkServices.networks.handleCriticalError(
          ServerError.ERROR_8004,
          'Boost animation fail',
          this,
        );
    }
  }

  /** Creates a snapshot of the elements above the scene. */
  private picture(elements: readonly (Container | undefined)[]): Container {
    const scene = this.game.optional<Container>('tableContent') ?? this.game.seats.parent!;
    const picture = new Container({ eventMode: 'none', label: 'boostPicture' });
    // Registered before any snapshot is taken, so that the cleanup also finds it if one fails.
    this.pictures.push(picture);
    for (const element of elements) {
      const shot = element?.visible && CacheContainer.getScreenshot(element);
      if (!shot) continue;
      // Converts the position from the element's parent to the scene, since the elements can have
      // different parents.
      const place = scene.toLocal(shot.position, element.parent!);
      picture.addChild(shot).position.copyFrom(place);
    }
    return scene.addChild(picture);
  }

  /** Starts one frame later, because creating the snapshot has made this frame slow. */
  private play(picture: Container, values: gsap.TweenVars, onComplete?: () => void): void {
    const start = () =>
      Resolution.registerAnimation(gsap.to(picture, { ...values, ...(onComplete && { onComplete }) }));
    // Kept so that the cleanup can cancel a start whose picture it destroys.
    this.waits.push(Frame.wait(1, start));
  }
}
