/*
 * Switches its own visibility and the spinner's animation together, with `_showed` as the state
 * that `show` and `hide` both test first.
 */
import { CompositeComponent } from '../../composite/component/CompositeComponent';
import { Interfaces } from '../../core/events/Interfaces';
import { QVLog } from '../../core/log/QVLog';
import { WaitingClip } from './WaitingClip';

/** Busy screen: a shade and a spinner over everything. */
export class WaitingScreen extends CompositeComponent {
  private _showed = false;

  constructor() {
    super();
    this.visible = false;
  }

  get showed(): boolean {
    return this._showed;
  }

  get waiter(): WaitingClip | undefined {
    return this.element('waiter', WaitingClip);
  }

  show(): void {
    // Repeated calls do nothing and are not counted, so a single `hide` ends any number of `show`
    // calls.
    if (this._showed) return;
    this.visible = this._showed = true;
    this.waiter?.play();
    QVLog.info('[application] Waiting list SHOW', this);
  }

  hide(): void {
    if (!this._showed) return;
    this.visible = this._showed = false;
    this.waiter?.stop();
    QVLog.info('[application] Waiting list HIDE', this);
  }
}

Interfaces.mark(WaitingScreen, 'IOverlayStageComponent');
