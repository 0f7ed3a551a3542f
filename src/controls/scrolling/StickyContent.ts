import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Content } from '../../framework/components/Content';

/** Container that stays in place while the content around it scrolls. */
export class StickyContent extends Content {
  private _sticky = false;

  get sticky(): boolean {
    return this._sticky;
  }

  set sticky(value: boolean) {
    if (value === this._sticky) return;
    this._sticky = value;
    this.callEvent(SimpleCall.CHANGE);
  }
}

Interfaces.mark(StickyContent, 'IStickyElement');
