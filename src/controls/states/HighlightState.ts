/*
 * Puts a colour filter on display objects and animates its strength. Each target has one entry
 * with its filter and latest tween, which both fade directions share. A finished fade back removes
 * the filter and the entry through interrupt(), while a highlighted target keeps them until then.
 */
import { gsap } from 'gsap';
import { ColorOverlayFilter } from 'pixi-filters';
import type { Container } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import { Resolution } from '../../display/stage/Resolution';

interface Highlight {
  readonly filter: ColorOverlayFilter;
  tween?: gsap.core.Tween;
}

/** Fades the tint of display objects to a colour and back. */
export class HighlightState {
  private readonly _highlights = new Map<Container, Highlight>();
  private readonly _amount: number;
  private _color: number;

  constructor(
    private readonly _showTime = 0.2,
    private readonly _hideTime = 0.2,
    { color, amount } = { color: 0xffffff, amount: 0.25 },
  ) {
    this._color = color;
    this._amount = amount;
  }

  destructor(): void {
    // Deleting the current entry while iterating over the keys of a Map is allowed, so interrupt()
    // can be called here.
    for (const target of this._highlights.keys()) this.interrupt(target);
  }

  set color(value: number) {
    // Takes effect with the next fade. Filters already shown keep their colour until then.
    this._color = value;
  }

  applyEndState(target: Container | null | undefined, instantly = false): void {
    if (target) this.tween(target, { alpha: this._amount, duration: this._showTime }, instantly);
  }

  applyStartState(target: Container | null | undefined, instantly = false): void {
    if (!target) return;
    const onComplete = () => this.interrupt(target);
    this.tween(target, { alpha: 0, duration: this._hideTime, onComplete }, instantly);
  }

  interrupt(target: Container): void {
    const highlight = this._highlights.get(target);
    if (!highlight) return;
    // Removed first, so a later fade creates a new filter instead of using the destroyed one.
    this._highlights.delete(target);
    highlight.tween?.kill();
    this.removeFilters(target);
    highlight.filter.destroy();
  }

  applyResolution(target: Container): void {
    const filter = target.filters?.[0];
    if (filter) filter.resolution = Resolution.stage.devicePixelRatio;
  }

  removeFilters(target: Container): void {
    target.filters = [];
  }

  private tween(target: Container, to: gsap.TweenVars, instantly: boolean): void {
    // An existing filter is reused, so a reversed fade starts from the current strength without a
    // jump.
    const highlight = this._highlights.get(target) ?? { filter: new ColorOverlayFilter({ alpha: 0 }) };
    this._highlights.set(target, highlight);
    highlight.filter.color = this._color;
    target.filters = [highlight.filter];
    this.applyResolution(target);
    // Otherwise an unfinished fade back could complete later and remove the filter of the new
    // fade.
    highlight.tween?.kill();
    highlight.tween = gsap.to(highlight.filter, { ...to, ease: 'none' });
    // Jumping to the end also runs onComplete, so an instant fade back removes the filter at once.
    if (instantly) highlight.tween.progress(1);
    else Resolution.registerAnimation(highlight.tween);
  }
}

Interfaces.mark(HighlightState, 'IDestructor');
