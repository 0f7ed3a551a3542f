/*
 * Plays scale effects on a container when its state changes. The constructor reads the effect
 * settings and files the effects under keys made of the old and the new state. Each new state is
 * turned into such a key, and the effects found there run on the container. Changes without an
 * entry, such as from up to over, play nothing.
 */
import type { Container } from 'pixi.js';
import { EventCaller } from '../../core/events/EventCaller';
import { Interfaces } from '../../core/events/Interfaces';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { ButtonState } from '../../display/objects/ButtonState';
import { ScaleDownEffect } from './ScaleDownEffect';
import type { IAnimationEffect } from './ScaleEffect';
import { ScaleUpEffect } from './ScaleUpEffect';

/**
 * Press effect. Shrinks a container while its control is pressed. After that, the container returns to its
 * size with a bounce.
 */
export class BubbleStateSwitcher extends EventCaller {
  /** By change of state, such as "up2down". */
  private readonly _stateMap = new Map<string, IAnimationEffect[]>();
  private _container: Container | undefined;
  private _currentState: string = ButtonState.UP;
  private _state = '';

  constructor(config: INode) {
    super();
    // Each attribute is optional on its own, so a config can set the scale and keep the default
    // duration.
    const read = (path: string, byDefault: number) =>
      XPath.exists(config, path) ? XPath.number(config, path) : byDefault;
    const down = [read('scaleDownConfig/@scale', 0.95), read('scaleDownConfig/@duration', 0.145)] as const;
    const up = [
      read('scaleUpConfig/@initialScale', 0.95),
      read('scaleUpConfig/@maxScale', 1.05),
      read('scaleUpConfig/@durationToMax', 0.085),
      read('scaleUpConfig/@durationToNormal', 0.05),
    ] as const;
    for (const rest of [ButtonState.UP, ButtonState.OVER]) {
      this.addTransitionAnimation(`${rest}2down`, new ScaleDownEffect(...down));
      this.addTransitionAnimation(`down2${rest}`, new ScaleUpEffect(...up));
    }
  }

  get state(): string {
    return this._state;
  }

  set state(value: string) {
    this._state = value;
    this.setState(value);
  }

  setContainer(container: Container): void {
    this._container = container;
  }

  setState(state: string): void {
    // Selected variants are reduced to the plain state, so they share its effects.
    const next = state.replace(ButtonState.SELECTED, '').toLowerCase();
    const effects = this._stateMap.get(`${this._currentState}2${next}`);
    // Updated even if nothing is played, so that the next key starts from the right state.
    this._currentState = next;
    if (!effects || !this._container) return;
    for (const effect of effects) {
      effect.applyStartState(this._container);
      effect.execute(this._container);
    }
  }

  addTransitionAnimation(transition: string, effect: IAnimationEffect): void {
    // Adds to the effects of the same change instead of replacing them. They are started in the
    // order in which they were added.
    this._stateMap.set(transition, [...(this._stateMap.get(transition) ?? []), effect]);
  }
}

Interfaces.mark(BubbleStateSwitcher, 'IStateElement');
