import type { Container } from 'pixi.js';
import { Interfaces, type Markers } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { DataSprite } from '../../display/binding/DataSprite';
import { MouseCall } from '../../display/objects/MouseCall';
import type { BaseContainer } from '../../display/renderer/base';

/**
 * A container whose children come to the front when they are pressed or raise "focus"; the one in front has the flag
 * `focused`. A child gives way with "unfocus", and asks for another place with "move".
 */
export class FocusStack extends DataSprite {
  private _lastFocus: Markers['IFocused'] | null = null;

  override addChild<U extends BaseContainer[]>(...children: U): U[0] {
    for (const child of children) this.listenToChild(child, 'addEvent');
    return super.addChild(...children);
  }

  override addChildAt<U extends BaseContainer>(child: U, index: number): U {
    super.addChildAt(child, index);
    if (child.parent === this) this.listenToChild(child, 'addEvent');
    return child;
  }

  // `removeChildAt` of the renderer comes here, too.
  override removeChild<U extends Container[]>(...children: U): U[0] {
    for (const child of children) this.listenToChild(child, 'removeEvent');
    return super.removeChild(...children);
  }

  setFocusAt(index: number): void {
    const child = this.children[index];
    if (!child) return;
    if (this._lastFocus) this._lastFocus.focused = false;
    this.setChildIndex(child, this.children.length - 1);
    this._lastFocus = Interfaces.cast(child, 'IFocused');
    if (this._lastFocus) this._lastFocus.focused = true;
  }

  /** What lives elsewhere is left alone. */
  setFocusAtTarget(target: Container): void {
    this.setFocusAt(this.children.indexOf(target));
  }

  /** Removes the popouts and the like that don't outlive a change of size. */
  clearTemporary(): void {
    for (const child of this.children.toReversed()) {
      if (!Interfaces.check(child, 'IFocused') || !('temporary' in child && child.temporary)) continue;
      this.removeChild(child);
      Interfaces.cast(child, 'IEventCaller')?.callEvent(SimpleCall.CLOSE);
    }
  }

  protected takesFocus(_child: Container): boolean {
    return true;
  }

  protected forgetFocus(child: unknown): void {
    if (this._lastFocus === child) this._lastFocus = null;
  }

  private listenToChild(child: Container, how: 'addEvent' | 'removeEvent'): void {
    if (!this.takesFocus(child) || !Interfaces.check(child, 'IEventCaller')) return;
    child[how](MouseCall.DOWN, this.eventListenerFocused, this);
    if (!Interfaces.check(child as unknown, 'IFocused')) return;
    child[how](SimpleCall.FOCUS, this.eventListenerFocused, this);
    child[how](SimpleCall.UNFOCUS, this.eventListenerUnfocused, this);
    child[how](SimpleCall.MOVE, this.eventListenerMoveToPosition, this);
  }

  private eventListenerFocused(_type: string, child: Container): void {
    this.setFocusAtTarget(child);
  }

  private eventListenerUnfocused(): void {
    this.setFocusAt(
      this.children.findLastIndex(child => child.visible && Interfaces.check(child, 'IFocused')),
    );
  }

  private eventListenerMoveToPosition(_type: string, child: Container, index: number | null): void {
    this.setChildIndex(child, index ?? 0);
  }
}
