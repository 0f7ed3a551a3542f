/*
 * Shows or hides the canvas of one stage layer together with its content. The owner's wish and the
 * state of the children are kept apart, and applyVisibility joins them for the container, the
 * canvas and the click area. Adding, removing or toggling a child leads through followChildren to
 * that method, while splitRendered only switches the click area. A container without a renderer,
 * or on the lowest layer, ignores its children and obeys the owner alone.
 */
import type { Container } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { BaseContainer } from '../renderer/base';
import type { StageRenderer } from '../renderer/createRenderer';
import { CanvasClickArea } from './CanvasClickArea';

/**
 * Root container of a stage layer. A layer that lets touches through only shows its canvas while it has
 * content. It only receives input on its children.
 */
export class StageContainer extends BaseContainer {
  private _externalVisible = true;
  private _childrenVisible = true;
  private _visible = true;
  private _splitRendered = false;
  private _clickArea: CanvasClickArea | undefined;

  constructor(readonly renderer?: StageRenderer) {
    super();
    this.eventMode = 'static';
    const { canvas, events } = renderer ?? {};
    if (!canvas || !events) return;
    if (canvas.style.pointerEvents !== 'none') {
      // The lowest layer receives all pointer events for the stage.
      this.hitArea = { contains: () => true };
      return;
    }
    this._clickArea = new CanvasClickArea(this, canvas, events);
    this.on('childAdded', this.eventListenerChildAdded, this);
    this.on('childRemoved', this.eventListenerChildRemoved, this);
    // No child exists yet, so the layer starts hidden and its canvas gets display 'none' until a
    // visible child arrives.
    this._childrenVisible = false;
    this.applyVisibility();
  }

  override get name(): string {
    return this.label;
  }

  override set name(value: string) {
    this.label = value;
  }

  override get visible(): boolean {
    // Returns the combined state, not the last value set. After `visible = true` on an empty upper
    // layer this is still false, but the wish is kept and takes effect with the first visible
    // child.
    return this._visible;
  }

  override set visible(value: boolean) {
    this._externalVisible = value;
    this.applyVisibility();
  }

  /** Called after each render. `value` is true if the layers were drawn separately. */
  splitRendered(value: boolean): void {
    if (value === this._splitRendered) return;
    this._splitRendered = value;
    if (this._clickArea) this._clickArea.visible = this._visible && value;
  }

  /** Ignores a listener that already exists. */
  override addListener(event: string | symbol, fn: (...args: any[]) => void, context?: unknown): this {
    this.removeListener(event, fn, context);
    return super.addListener(event, fn, context);
  }

  override toString(): string {
    return `[- StageContainer#${this.name} -]`;
  }

  private eventListenerChildAdded(child: Container): void {
    if (Interfaces.check(child, 'IEventCaller'))
      child.addEvent(SimpleCall.ENABLER, this.followChildren, this);
    this.followChildren();
  }

  private eventListenerChildRemoved(child: Container): void {
    if (Interfaces.check(child, 'IEventCaller')) {
      // Needs the same method and context as in eventListenerChildAdded; otherwise a child that
      // has left would go on changing this layer.
      child.removeEvent(SimpleCall.ENABLER, this.followChildren, this);
    }
    this.followChildren();
  }

  private followChildren(): void {
    this._clickArea?.refresh();
    // One visible child is enough: with one hidden and one visible the layer stays shown, and when
    // the last visible one goes it disappears.
    this._childrenVisible = this.children.some(child => child.visible);
    this.applyVisibility();
  }

  private applyVisibility(): void {
    this._visible = this._externalVisible && this._childrenVisible;
    super.visible = this._visible;
    if (this.renderer) this.renderer.canvas.style.display = this._visible ? '' : 'none';
    if (this._clickArea) this._clickArea.visible = this._visible && this._splitRendered;
  }
}
