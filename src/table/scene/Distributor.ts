/*
 * Connects animation requests with animations that are created once per key and then reused. A
 * subclass chooses the key in distribute and gets the animation from getAnimation, which needs the
 * table and the elements to be set before. Events of an animation come back through report, which
 * a subclass can extend, and leave as events of the distributor.
 */
import { CardsPool } from '../../controls/cards/CardsPool';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import type { ATween } from '../../display/animation/ATween';
import type { ActionData } from '../../display/objects/ActionSupport';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { createAnimation } from '../contracts/animationTable';
import type { TableElements } from '../contracts/markers';
import type { GameDetails, GameStatus } from '../contracts/tableInfo';

export type TableAnimation<Elements> = ATween & { init(elements: Elements): void };

/**
 * Starts an animation for each request of the controller, and raises "action" and "failed" of the animation
 * as its own events. Moving cards and chips are its children.
 */
export abstract class Distributor<Elements> extends ComplexQVComponent {
  protected elements: Elements | undefined;
  private table: INode | null = null;
  private readonly animations = new Map<string, TableAnimation<Elements>>();

  constructor() {
    super();
    this.clickable = false;
  }

  abstract distribute(type: string, data: unknown, instantly?: boolean): void;

  abstract setGameInfo(details: GameDetails, status: GameStatus): void;

  protected abstract createElements(elements: TableElements): Elements;

  override destructor(): void {
    // Destroy the animations before the elements they were initialised with are released.
    for (const animation of this.animations.values()) animation.destructor();
    this.animations.clear();
    this.elements = undefined;
    super.destructor();
  }

  /** The animation table: a wrapper node with one child that holds the animations. */
  get animation(): INode | null {
    return this.table;
  }

  set animation(value: INode | null) {
    // Animations that already exist are kept, so a new table only affects keys that are requested
    // for the first time afterwards.
    this.table = XPath.firstChildNode(value);
  }

  setElements(elements: TableElements): void {
    // Only the first call has an effect. Existing animations hold this record, so it is not
    // replaced later.
    this.elements ??= this.createElements(elements);
  }

  /** Stops all animations without raising their events. */
  clear(): void {
    // Stop the animations before their moving children are taken away.
    for (const animation of this.animations.values()) animation.stop();
    for (const child of this.removeChildren()) {
      // Cards go back through the pool. Other children are destroyed directly if they support it.
      if (Interfaces.check(child, 'IPokerCard')) CardsPool.destruct(child);
      else Interfaces.cast(child, 'IDestructor')?.destructor();
    }
  }

  /** Returns the animation. Creates it on first use. */
  protected getAnimation(key: string): TableAnimation<Elements> {
    let animation = this.animations.get(key);
    if (!animation) {
      animation = createAnimation<TableAnimation<Elements>>(this.table, key);
      // The elements must exist by now, because the animation receives them only this once.
      animation.init(this.elements!);
      // The listeners are added only on creation. Adding them on each request would report every
      // action several times.
      animation.addEvent(SimpleCall.ACTION, (_type, _target, data) => this.report(key, data));
      animation.addEvent(SimpleCall.FAILED, () => this.callEvent(SimpleCall.FAILED));
      this.animations.set(key, animation);
    }
    return animation;
  }

  protected report(_key: string, data: ActionData): void {
    this.callEvent(SimpleCall.ACTION, data);
  }
}

Interfaces.mark(Distributor, 'IDistributor', 'IElementsDependent', 'IGameInfoDependent');
