/*
 * Draws a rectangle of one colour and connects the renderer's pointer events with the sprite's own
 * listeners. The first listener of a type also starts listening to the native events behind that
 * type, and the removal of the last one stops it. A native event goes to one shared handler, which
 * finds its click type, stores the click data and calls the sprite's event.
 */
import { Interfaces, type EventCallback } from '../../core/events/Interfaces';
import { FigureType } from '../../core/geometry/FigureType';
import type { ClickData } from '../../display/objects/ClickData';
import { dispatching } from '../../display/objects/dispatching';
import { MouseCall } from '../../display/objects/MouseCall';
import { MouseNativeCall } from '../../display/objects/MouseNativeCall';
import { MouseSupport, NATIVE_EVENTS, type NativePointerEvent } from '../../display/objects/MouseSupport';
import { SimpleShape } from '../../display/objects/SimpleShape';

const SPRITE_EVENTS: Record<string, readonly string[]> = {
  ...NATIVE_EVENTS,
  [MouseCall.OUT]: [MouseNativeCall.POINTEROUT],
};

/**
 * Rectangle of one colour that raises pointer events. With an alpha of 0.001 it is an invisible touch area.
 */
export class SimpleSprite extends dispatching(SimpleShape) {
  clickData: ClickData | undefined;

  constructor(
    color = 0,
    alpha = 1,
    public lockInteraction = false,
    readonly lockChildren = false,
  ) {
    super({ figure: FigureType.RECTANGLE, color, alpha });
  }

  override destructor(): void {
    this.removeAllNativeEvents();
    this.clickData = undefined;
    super.destructor();
  }

  override addEvent(type: string, callback: EventCallback, context?: unknown, priority?: string): void {
    // The destructor has already taken the native listeners off, so a destroyed sprite must not
    // register again.
    if (this.destroyed) return;
    this.listenNatively(type, true);
    super.addEvent(type, callback, context, priority);
  }

  override removeEvent(type: string, callback: EventCallback, context?: unknown): void {
    super.removeEvent(type, callback, context);
    // Another callback or context may still listen to this type, so the native events go only with
    // the last one.
    if (!this.hasEvents(type)) this.listenNatively(type, false);
  }

  override removeEvents(type?: string): void {
    super.removeEvents(type);
    if (type) this.listenNatively(type, false);
    else this.removeAllNativeEvents();
  }

  removeAllNativeEvents(): void {
    for (const type in SPRITE_EVENTS) this.listenNatively(type, false);
  }

  eventListenerMouse(event: NativePointerEvent): void {
    const type = MouseSupport.getClickType(event);
    if (!type) return;
    const data = (this.clickData = MouseSupport.getClickData(event, this, type));
    // Illegal data is kept in `clickData` too, but listeners don't hear of it.
    if (!data.illegal) this.callEvent(type, data);
  }

  override drawSize(horizontal: boolean, vertical: boolean): void {
    this.drawGraphics();
    super.drawSize(horizontal, vertical);
  }

  private listenNatively(type: string, listens: boolean): void {
    // A type without an entry has no native events, and the loop does nothing.
    for (const event of SPRITE_EVENTS[type] ?? []) {
      // Removing first keeps a single registration, so a second listener of a type doesn't make
      // the handler run twice.
      this.removeListener(event, this.eventListenerMouse, this);
      if (listens) this.addListener(event, this.eventListenerMouse, this);
    }
  }
}

Interfaces.mark(SimpleSprite, 'IComplexElement');
