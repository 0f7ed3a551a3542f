/*
 * Puts a bomb pot's announcement on the table and holds back the "action" report until it is over.
 * distribute() sets one end time, which the skip timer and the substitute text share. A banner
 * that starts in time then ends by itself. One that fails or is cancelled gives way to the text
 * for the time that is left, and one that is late is dropped without a text.
 */
import { ServerAsset } from '../../../assets/download/ServerAsset';
import { ServerAssets } from '../../../assets/download/ServerAssets';
import { SkinsManager } from '../../../assets/skins/SkinsManager';
import { Interfaces } from '../../../core/events/Interfaces';
import { Delay } from '../../../core/time/Delay';
import { Lang } from '../../../format/locale/Lang';
import { CAKeyAnimation } from '../../../net/vocabulary/appearance/CAKeyAnimation';
import { InteractionIds } from '../../../net/vocabulary/views/InteractionIds';
import { MessageState } from '../../../net/vocabulary/views/MessageState';
import type { GameDetails } from '../../contracts/tableInfo';
import { BombingPotsProcessor, potText, type BombPot } from './BombingPotsProcessor';
import type { SpineAnimationProcessor } from './SpineAnimationProcessor';
import { TableSpineDistributor } from './TableSpineDistributor';

/** Announces a bomb pot with the server's banner. If this is not possible, shows a text for the same time. */
export class BombingPotsDistributor extends TableSpineDistributor {
  private text = '';
  /** End time, as in `performance.now()`. */
  private endTime = 0;
  /**
   * Has two uses in turn: it limits the wait for the banner, and later the time of the text.
   */
  private timer: Delay | undefined;

  /** Downloads the banner early. */
  setGameInfo({ bombPot }: GameDetails): void {
    if (bombPot)
      void ServerAssets.receive(ServerAsset.ARCHIVE, SkinsManager.getServerAssetUrl(CAKeyAnimation.BOMB_POT));
  }

  override distribute(animationId: string, pot: BombPot): void {
    const processor = new BombingPotsProcessor(this, pot);
    this.text = Lang.lang('STR_CHAT_BOMB_POT', [potText(pot)]);
    this.endTime = performance.now() + (pot.animationTimeout || 0);
    // The processor prepares itself in a microtask, so its listeners and the id stored below are
    // in place before it raises an event.
    this.addAnimation(processor);
    super.distribute(animationId, pot);
    // If the banner has not started by then, skip it.
    this.atEndTime(() => this.eventListenerComplete(processor));
  }

  /**
   * A waiting step could otherwise still report "action" after the layer was cleared.
   */
  override clear(): void {
    this.timer?.destructor();
    super.clear();
  }

  /**
   * The skip timer must stop here, or it would drop the running banner at the end time, before its
   * disappearance has played.
   */
  protected override eventListenerStart(): void {
    this.timer?.destructor();
  }

  /**
   * With a timeout of 3000 ms and a failure after 1000 ms, the text stays for about 2000 ms.
   * "action" follows then, not at once as in the base class.
   */
  protected override eventListenerFailed(processor: SpineAnimationProcessor): void {
    this.drop(processor);
    this.interaction?.showSimpleMessage(
      InteractionIds.MESSAGE_ANY,
      MessageState.INFO,
      this.text,
      this.timeLeft,
    );
    this.atEndTime(() => this.checkComplete());
  }

  protected override eventListenerCancel(processor: SpineAnimationProcessor): void {
    this.eventListenerFailed(processor);
  }

  /** Remaining time in milliseconds. Never 0, because such a message would not disappear. */
  private get timeLeft(): number {
    return Math.max(this.endTime - performance.now(), 1);
  }

  private atEndTime(step: () => void): void {
    this.timer?.destructor();
    this.timer = Delay.wait(this.timeLeft, step);
  }
}

Interfaces.mark(BombingPotsDistributor, 'IGameInfoDependent');
