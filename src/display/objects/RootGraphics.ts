import { Interfaces, type EventCallback } from '../../core/events/Interfaces';
import { QVLog } from '../../core/log/QVLog';
import { BaseGraphics, type BaseContainer } from '../renderer/base';
import { displayed } from './displayed';

/** Base class of vector drawings. Like `RootContainer`, but without children and events. */
export class RootGraphics extends displayed(BaseGraphics, '#G') {
  /** Also destroys the drawing. */
  override destructor(): void {
    if (this.destroyed) return;
    this.release();
    this.destroy({ children: true, context: true });
  }

  isLayoutEnabled(_layout?: unknown): boolean {
    return this.visible;
  }

  // Layouts may use any shape as their enabler, but only subclasses with events report changes.

  addEvent(_type: string, _callback: EventCallback, _context?: unknown, _priority?: string): void {}

  removeEvent(_type: string, _callback: EventCallback, _context?: unknown): void {}

  override addChild<U extends BaseContainer[]>(...children: U): U[0] {
    QVLog.error('[display][core] U cant add child into Graphics.', this);
    return super.addChild(...children);
  }

  override addChildAt<U extends BaseContainer>(child: U, index: number): U {
    QVLog.error('[display][core] U cant add child into Graphics.', this);
    return super.addChildAt(child, index);
  }
}

Interfaces.mark(RootGraphics, 'ILayoutEnabler');
