import { Interfaces } from '../../core/events/Interfaces';
import type { BaseContainer } from '../../display/renderer/base';
import { ScrollerMobile } from './ScrollerMobile';

/** Touch scroller that can take marked elements out of its content, so that they stay in place. */
export class StickyScrollerMobile extends ScrollerMobile {
  private readonly _stickyElements = new Set<BaseContainer>();
  private _sticky = false;

  override destructor(): void {
    this._stickyElements.clear();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    if (this._sticky) this.drawProperties();
  }

  get sticky(): boolean {
    return this._sticky;
  }

  set sticky(value: boolean) {
    if (value === this._sticky) return;
    this._sticky = value;
    this.invalidateProperties();
  }

  override drawProperties(): void {
    // Builders may add elements after they have set the content.
    for (const element of this._content?.children ?? []) {
      if (Interfaces.check(element, 'IStickyElement')) this._stickyElements.add(element as BaseContainer);
    }
    for (const element of this._stickyElements) {
      if (element.destroyed) this._stickyElements.delete(element);
      else if (this._sticky) this.simplyAddChild(element);
      else this._content?.addChild(element);
    }
  }
}

Interfaces.mark(StickyScrollerMobile, 'IStickyElement');
