import type { Container } from 'pixi.js';
import { Interfaces, type IEventCaller } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { objectContained } from '../objects/objectContained';
import { EventsUtils, type StoppableEvent } from './EventsUtils';

/** A focused component that can keep pointer events from reaching anything else. */
export interface IPropagationStopped {
  requireStopPropagation(type: string, clickTarget: unknown): boolean;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    IPropagationStopped: IPropagationStopped;
  }
}

/** Display objects raise the first, everything else the second. */
const ENDINGS = [SimpleCall.DESTROYING, SimpleCall.DESTROYED];

/** Passes hotkeys to the components that asked for the keyboard, the newest visible one first. */
export class FocusList {
  /** Whether the player can get at the target, which may lie under something else. */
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

  /** Whether hotkeys reach the target before any other component. */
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

  /** Whether a pointer event may reach the object that was hit. */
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

/** True if nothing above the target locks the input. A locked target takes no keys either. */
export function takesTouches(target: Pick<Container, 'interactiveChildren' | 'parent'>): boolean {
  return target.interactiveChildren !== false && (!target.parent || takesTouches(target.parent));
}
