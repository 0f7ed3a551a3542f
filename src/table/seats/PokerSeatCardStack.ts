/*
 * Lets a row of cards at a seat play animations that are created by type from the style's
 * animation table. Each is created at its first use, kept in a map and played again after that,
 * until clearing the row destroys them all. The row listens to their actions and passes two of
 * them on to its own listeners. It also remembers the last burned cards, because later animations
 * get them too.
 */
import type { SimpleSoundPlayer } from '../../assets/sound/SimpleSoundPlayer';
import { AppInfo } from '../../core/environment/AppInfo';
import type { IDestructor, IEventCaller } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { INode } from '../../core/xml/INode';
import type { ActionData } from '../../display/objects/ActionSupport';
import { Resolution } from '../../display/stage/Resolution';
import type { CardRecord } from '../../net/parsers/table/GameStateDataParser.actions';
import { createAnimation } from '../contracts/animationTable';
import { CardStackAnimationType } from '../contracts/CardStackAnimationType';
import { SeatCardStackActions } from '../contracts/SeatCardStackActions';
import { PokerCardStack } from '../pieces/PokerCardStack';

/** Parameters for an animation of a seat's cards. */
export interface RowPlay {
  readonly owner: PokerSeatCardStack;
  readonly cards?: readonly CardRecord[];
  readonly burnedCards?: readonly CardRecord[];
  readonly mainSeat?: boolean;
  readonly instantly?: boolean;
}

export interface ISeatAnimation extends IDestructor, Pick<IEventCaller, 'addEvent'> {
  play(data: RowPlay): void;
  stop(): void;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    ISeatAnimation: ISeatAnimation;
  }
}

const PASSED_ON: readonly string[] = [
  SeatCardStackActions.BURN_CARD_COMPLETE,
  SeatCardStackActions.PLAYER_CARDS_FOLD_BACK,
];

/** Cards of a seat. Plays the animations that the seat's style defines. */
export class PokerSeatCardStack extends PokerCardStack {
  private readonly animations = new Map<CardStackAnimationType, ISeatAnimation>();
  private burnedCards: readonly CardRecord[] = [];
  private soundPlayer: SimpleSoundPlayer | undefined;

  constructor(private readonly animationTable?: INode) {
    super();
  }

  setSoundPlayer(player: SimpleSoundPlayer | undefined): void {
    this.soundPlayer = player;
  }

  getSoundPlayer(): SimpleSoundPlayer | undefined {
    return this.soundPlayer;
  }

  playAnimation(type: CardStackAnimationType, data: Omit<RowPlay, 'owner'> = {}): void {
    let animation = this.animations.get(type);
    if (!animation) {
      animation = createAnimation<ISeatAnimation>(this.animationTable, type, true);
      animation.addEvent(SimpleCall.ACTION, this.eventListenerAnimation, this);
      this.animations.set(type, animation);
    }
    // Only a burn changes the remembered cards; without `cards` it empties them.
    if (type === CardStackAnimationType.A_BURN_CARD) this.burnedCards = data.cards ?? [];
    // Don't stop the animation of a burning card.
    for (const [other, playing] of this.animations)
      if (other !== CardStackAnimationType.A_BURN_CARD) playing.stop();
    // `owner` and `burnedCards` come after the spread, so a caller can't replace them.
    animation.play({ ...data, owner: this, burnedCards: this.burnedCards });
  }

  override clear(): void {
    const animations = [...this.animations.values()];
    // Empty the map first. If stopping an animation leads to a new playAnimation call, that call
    // creates a fresh animation instead of getting one that is about to be destroyed.
    this.animations.clear();
    for (const animation of animations) {
      animation.stop();
      animation.destructor();
    }
    super.clear();
    this.burnedCards = [];
  }

  override refreshCardPosition(length = -1): void {
    super.refreshCardPosition(length);
    if (AppInfo.mobile || !this.cards.length) return;
    const { left, right } = this.getRect(Resolution.stage);
    // Push the row back inside the stage; the left edge goes first. A left of -12 gives a shift of
    // 12, and a right of 1010 on a width of 1000 gives -10. A row that fits gives 0.
    const shift = left < 0 ? -left : Math.min(Resolution.width - right, 0);
    for (const card of this.cards) card.x += shift;
  }

  private eventListenerAnimation(_type: string, _target: unknown, data: ActionData): void {
    if (PASSED_ON.includes(data.action)) this.callEvent(SimpleCall.ACTION, data);
  }
}
