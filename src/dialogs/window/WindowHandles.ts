/*
 * Turns a press on a window into a gesture that moves or resizes it. `start` listens for presses
 * on the window; the handler looks up the pressed object among the strips, notes the starting
 * frame, and then follows the pointer on the stage until it is released or leaves. Resizing needs
 * one call of `createStrips`, and `placeStrips` after each change of size.
 */
import { SimpleSprite } from '../../controls/content/SimpleSprite';
import { QVTextEditor } from '../../controls/inputs/QVTextEditor';
import { Interfaces } from '../../core/events/Interfaces';
import { Subscriptions } from '../../core/events/Subscriptions';
import type { ClickData } from '../../display/objects/ClickData';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { MouseCall } from '../../display/objects/MouseCall';
import type { BaseContainer } from '../../display/renderer/base';
import { Resolution } from '../../display/stage/Resolution';
import type { SizeRecord } from './dialogFrame';
import { BORDERS, dragged, resized, stripFrame, type Border, type Frame } from './windowGeometry';

interface HandledWindow extends InteractiveContainer {
  readonly drag: boolean;
  readonly dragElements: string;
  readonly resizable: boolean;
  readonly maximize: boolean;
  readonly sizeRecord: SizeRecord | undefined;
  readonly elements: ReadonlyMap<string, unknown>;
  setFrame(frame: Frame): void;
}

const locks = (object: unknown) => Interfaces.cast(object, 'IComplexElement')?.lockInteraction === true;

/** True if a press on this object belongs to a control, so that it must not move the window. */
export function testComplexElement(pressed: BaseContainer): boolean {
  if (locks(pressed) || pressed instanceof QVTextEditor) return true;
  for (let holder = pressed.parent; holder; holder = holder.parent) {
    // Must come before the lock test: a holder that is both ends the search with false. A
    // draggable `DialogWindow` itself reports a lock, so a press inside it can move it only if the
    // search meets an `ICrossContent` at the window or below it.
    if (Interfaces.cast(holder, 'ICrossContent')) return false;
    if (locks(holder)) return true;
  }
  return false;
}

function drawCursor(cursor: string): void {
  if (globalThis.document) document.body.style.cursor = cursor;
}

/** Lets the pointer move a window, and resize it with invisible strips along its edges. */
export class WindowHandles {
  private readonly _strips = new Map<BaseContainer, Border>();
  private readonly _gesture = new Subscriptions(this);
  private _thickness = 10;

  constructor(private readonly _window: HandledWindow) {}

  get thickness(): number {
    return this._thickness;
  }

  set thickness(value: number) {
    this._thickness = value;
    this.placeStrips();
  }

  start(): void {
    this._window.addEvent(MouseCall.DOWN, this.eventListenerStartAction, this);
  }

  stop(): void {
    this._window.removeEvent(MouseCall.DOWN, this.eventListenerStartAction, this);
    // Ends a running gesture too, or the stage would go on moving the window.
    this._gesture.clear();
    if (this._strips.size) drawCursor('default');
  }

  createStrips(): void {
    for (const border of BORDERS) {
      const strip = Object.assign(new SimpleSprite(), { name: border.name, alpha: 0 });
      strip.addEvent(MouseCall.OVER, () => drawCursor(border.cursor));
      strip.addEvent(MouseCall.OUT, () => drawCursor('default'));
      this._strips.set(this._window.addChild(strip), border);
    }
    this.placeStrips();
  }

  placeStrips(): void {
    // In a window 400 wide with a thickness of 10, the top right strip starts at x = 395 and is 10
    // wide, while the top strip covers x = 5 to 395.
    for (const [strip, border] of this._strips)
      Object.assign(strip, stripFrame(border, this._window, this._thickness));
  }

  private eventListenerStartAction(_type: string, _target: unknown, press: ClickData): void {
    const { _window: window } = this;
    const border = this._strips.get(press.currentTarget);
    if (window.maximize || !(border ? window.resizable : this.drags(press.currentTarget))) return;
    // Each move is calculated from this frame and not from the last one, so rounding doesn't add
    // up, and the edge meets the pointer again after it has gone beyond a limit.
    const start = { x: window.x, y: window.y, width: window.width, height: window.height };
    const { stageX, stageY } = press;
    const scale = this.getScaleFromStage();
    const move = (_move: string, _stage: unknown, pointer: ClickData) => {
      const [dx, dy] = [(pointer.stageX - stageX) / scale, (pointer.stageY - stageY) / scale];
      if (border) window.setFrame(resized(start, border, dx, dy, window.sizeRecord));
      else window.setPosition(...dragged(start, dx, dy, this.bounds()));
    };
    const end = () => this._gesture.clear();
    // Clears a gesture whose end was missed, so that two don't move the window at once.
    end();
    this._gesture.on(Resolution.stage, {
      [MouseCall.MOVE]: move,
      [MouseCall.UP]: end,
      [MouseCall.LEAVE]: end,
    });
  }

  private drags(pressed: BaseContainer): boolean {
    const { drag, dragElements, elements } = this._window;
    if (!drag || pressed === this._window || testComplexElement(pressed)) return false;
    const holds = (handle: unknown) =>
      handle instanceof InteractiveContainer && handle.containElement(pressed);
    // With "header.bg", the press must be inside one of these two elements. A name without an
    // element matches nothing.
    return !dragElements || dragElements.split('.').some(name => holds(elements.get(name)));
  }

  /** Returns the area in which the window can move. The parent may define it with `border`. */
  private bounds(): Frame {
    const { parent } = this._window;
    const border = parent && 'border' in parent ? Interfaces.cast(parent.border, 'IDisplayObject') : null;
    return border ?? { x: 0, y: 0, width: parent?.width ?? 0, height: parent?.height ?? 0 };
  }

  private getScaleFromStage(): number {
    const stage: unknown = Resolution.stage;
    let scale = 1;
    // The scale of the stage's direct child is left out. If the scales on the way multiply to 0.5,
    // a pointer movement of 30 moves the window by 60.
    for (
      let object: BaseContainer = this._window;
      object.parent && object.parent !== stage;
      object = object.parent
    ) {
      scale *= object.scale.y;
    }
    // Prevents a division by zero in the move handler.
    return scale || 1;
  }
}
