/*
 * Shows or hides the button according to the record of the current web page. `switch` stores the
 * overlay type in `params`, and `prepareActionData` later adds it to the button's action, so that
 * the receiver can tell "back" from "close" or "skip".
 */
import { CompositeComponent } from '../../composite/component/CompositeComponent';
import { ActionMixin } from '../../composite/mixins/ActionMixin';
import { AutoLocaleMixin } from '../../controls/labels/AutoLocaleMixin';
import { Interfaces } from '../../core/events/Interfaces';
import type { ActionData } from '../../display/objects/ActionSupport';
import { WebViewOverlay, type WebViewRecord } from './WebViewRecord';

/** Button over a web page that leads back to the client. Touches outside the button reach the page. */
export class WebOverlayScreen extends ActionMixin(AutoLocaleMixin(CompositeComponent)) {
  constructor() {
    super();
    this.visible = false;
  }

  /**
   * Without a record, or with one that names no overlay, the type becomes "none" and the button
   * disappears.
   */
  switch(record?: WebViewRecord): void {
    const overlay = record?.overlay ?? WebViewOverlay.NONE;
    this.params['overlay'] = overlay;
    this.visible = overlay !== WebViewOverlay.NONE;
  }

  override prepareActionData(data: ActionData): ActionData {
    // Comes after the spread, so it replaces an `overlay` field from the base class.
    return { ...super.prepareActionData(data), overlay: this.params['overlay'] };
  }
}

Interfaces.mark(WebOverlayScreen, 'IOverlayStageComponent');
