import type { Container } from 'pixi.js';
import { Interfaces, type IEventCaller } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { objectContained } from '../objects/objectContained';
import { EventsUtils, type StoppableEvent } from './EventsUtils';

/** Focused component that can block pointer events for all other elements. */
export interface IPropagationStopped {
  requireStopPropagation(type: string, clickTarget: unknown): boolean;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    IPropagationStopped: IPropagationStopped;
  }
}

/** Display objects raise the first event, all other objects the second one. */
const ENDINGS = [SimpleCall.DESTROYING, SimpleCall.DESTROYED];

/**
 * Passes hotkeys to the components that have the keyboard focus. The last added visible component comes
 * first.
 */
export class FocusList {
  /** Returns true if the player can reach the target, so that nothing covers it. */
  reaches: (target: object) => boolean = () => true;
  private readonly _targets: IEventCaller[] = [];

  constructor(private readonly _stage: object) {}

  add(target: IEventCaller): void {
    if (this.has(target)) return;
    this._targets.push(target);
    for (const type of ENDINGS) target.addEvent(type, this.eventListenerDestroyed, this);
  }

  remove(target: IEventCaller): void {
    const index = this._targets.indexOf(target);
    if (index < 0) return;
    this._targets.splice(index, 1);
    for (const type of ENDINGS) target.removeEvent(type, this.eventListenerDestroyed, this);
  }

  has(target: IEventCaller): boolean {
    return this._targets.includes(target);
  }

  /** Returns true if the target receives hotkeys before all other components. */
  isHighPriority(target: IEventCaller): boolean {
    return this._targets.findLast(other => other === target || this.isActive(other)) === target;
  }

  propagateEvent(type: string, data: StoppableEvent): void {
    for (const target of this._targets.toReversed()) {
      if (!this.isActive(target)) continue;
      target.callEvent(type, data);
      if (EventsUtils.propagationStopped(data)) return;
    }
  }

  /** Returns true if a pointer event may reach its target. */
  canPropagate(type: string, clickTarget: unknown): boolean {
    return !this._targets.some(
      target =>
        Interfaces.check(target, 'IPropagationStopped') && target.requireStopPropagation(type, clickTarget),
    );
  }

  private isActive(target: IEventCaller): boolean {
    if (!Interfaces.check(target, 'IDisplayObject')) return true;
    return (
      target.visible && objectContained(target, this._stage) && takesTouches(target) && this.reaches(target)
    );
  }

  private eventListenerDestroyed(_type: string, target: IEventCaller): void {
    this.remove(target);
  }
}

/** Returns true if no parent blocks the input. A blocked target doesn't get keys either. */
export function takesTouches(target: Pick<Container, 'interactiveChildren' | 'parent'>): boolean {
  return target.interactiveChildren !== false && (!target.parent || takesTouches(target.parent));
}
