import type { Container } from 'pixi.js';
import { Interfaces, type Markers } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { DataSprite } from '../../display/binding/DataSprite';
import { MouseCall } from '../../display/objects/MouseCall';
import type { BaseContainer } from '../../display/renderer/base';

/**
 * Container that brings a child to the front when it is pressed or raises "focus". The child in front has the
 * flag `focused`. A child gives up the front with "unfocus", and asks for another position with "move".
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

  // The renderer's `removeChildAt` calls this, too.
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

  /** Ignores objects that are not children of this container. */
  setFocusAtTarget(target: Container): void {
    this.setFocusAt(this.children.indexOf(target));
  }

  /** Removes popouts and other temporary children that a change of size closes. */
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
