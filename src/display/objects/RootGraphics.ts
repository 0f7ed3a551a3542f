import { Interfaces, type EventCallback } from '../../core/events/Interfaces';
import { QVLog } from '../../core/log/QVLog';
import { BaseGraphics, type BaseContainer } from '../renderer/base';
import { displayed } from './displayed';

/** The base of vector drawings: like `RootContainer`, without children and without events. */
export class RootGraphics extends displayed(BaseGraphics, '#G') {
  /** Frees the drawing, too. */
  override destructor(): void {
    if (this.destroyed) return;
    this.release();
    this.destroy({ children: true, context: true });
  }

  isLayoutEnabled(_layout?: unknown): boolean {
    return this.visible;
  }

  // A layout may be enabled by any shape, but only subclasses with events tell it of changes.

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
