import { Interfaces } from '../../core/events/Interfaces';
import { BaseContainer } from '../renderer/base';
import { dispatching } from './dispatching';
import { displayed } from './displayed';
import { HitArea } from './HitArea';

/** Base class of all display objects with children. Its size and position are set, not measured. */
export class RootContainer extends dispatching(displayed(BaseContainer, '#C')) {
  private _constrain = true;
  private _clickable = true;

  /** True if images follow the constrain scale of the stage. Children get the value of their parent. */
  get constrain(): boolean {
    return this._constrain;
  }

  set constrain(value: boolean) {
    if (value === this._constrain) return;
    this._constrain = value;
    for (let i = this.children.length - 1; i >= 0; i--) this.passConstrain(this.children[i]);
    this.drawSize(true, true);
  }

  /** True if this object and its children react to the pointer. */
  override get clickable(): boolean {
    return this._clickable;
  }

  override set clickable(value: boolean) {
    if (value === this._clickable) return;
    this._clickable = value;
    if (this.hitArea instanceof HitArea) this.hitArea.interactive = value;
    this.eventMode = value ? 'static' : 'passive';
    this.interactiveChildren = value;
  }

  /** Existing children move to the top without an event. */
  override addChild<U extends BaseContainer[]>(...children: U): U[0] {
    const added: BaseContainer[] = [];
    for (let i = children.length - 1; i >= 0; i--) {
      const child = children[i]!;
      this.passConstrain(child);
      if (child.parent === this) super.addChild(child);
      else added.unshift(child);
    }
    for (const child of added) super.addChild(child);
    return added[0] ?? children[0]!;
  }

  /** An existing child is removed and added again, with both events. */
  override addChildAt<U extends BaseContainer>(child: U, index: number): U {
    this.passConstrain(child);
    if (child.parent !== this || index < 0) return super.addChildAt(child, index);
    this.removeChild(child);
    return super.addChildAt(child, Math.min(index, this.children.length));
  }

  override setChildIndex(child: BaseContainer, index: number): void {
    this.getChildIndex(child);
    super.addChildAt(child, Math.min(index, this.children.length - 1));
  }

  private passConstrain(child: unknown): void {
    if (Interfaces.check(child, 'IConstrain')) child.constrain = this._constrain;
  }
}

Interfaces.mark(RootContainer, 'IConstrain');
