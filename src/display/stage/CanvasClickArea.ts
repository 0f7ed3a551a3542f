import { Point, type Container } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVTicker } from '../../core/time/QVTicker';
import { HitArea } from '../objects/HitArea';
import type { InteractiveContainer } from '../objects/InteractiveContainer';
import type { StageEventSystem } from '../renderer/StageEventSystem';

declare module '../../core/events/Interfaces' {
  interface Markers {
    /** Container for controls. Its children receive input, but not the container itself. */
    IOverlayStageComponent: object;
  }
}

const position = new Point();
const ORIGIN = { x: 0, y: 0 };

/**
 * Handles pointer input for a layer that lets input through. Places an invisible page element over each
 * interactive child. Input between them goes to the layers below.
 */
export class CanvasClickArea {
  private readonly _clicker: HTMLElement & { width: number; height: number };
  /** The page element for each control. Undefined for a container of controls. */
  private readonly _elements = new Map<InteractiveContainer, HTMLElement | undefined>();
  private _visible = true;

  constructor(
    private readonly _container: Container,
    private readonly _view: HTMLCanvasElement,
    events: StageEventSystem,
  ) {
    const clicker = Object.assign(document.createElement('div'), { width: 0, height: 0 });
    clicker.id = `${_view.id}Click`;
    Object.assign(clicker.style, {
      position: 'fixed',
      left: '0px',
      top: '0px',
      width: '100%',
      height: '100%',
      border: 'none',
      pointerEvents: 'none',
      cursor: 'inherit',
      zIndex: String(Number(_view.style.zIndex) + 1),
    });
    // The renderer uses this area to convert positions. It must match a canvas at the origin of the page.
    clicker.getBoundingClientRect = () =>
      new DOMRect(0, 0, clicker.width / events.resolution, clicker.height / events.resolution);
    this._clicker = clicker;
    _view.parentElement?.append(clicker);
    events.setTargetElement(clicker);
    this.followTicker(true);
  }

  get visible(): boolean {
    return this._visible;
  }

  set visible(value: boolean) {
    this._visible = value;
    setStyle(this._clicker, 'display', value ? '' : 'none');
    this.followTicker(value);
  }

  /** Updates the elements after a change of the layer's children. */
  refresh(): void {
    const met = new Set<Container>();
    this.walk(this._container, met);
    for (const [sprite, div] of this._elements) {
      if (met.has(sprite)) continue;
      this._elements.delete(sprite);
      div?.remove();
      sprite.removeEvent(SimpleCall.ENABLER, this.redraw, this);
      sprite.removeListener('childAdded', this.refresh, this);
      sprite.removeListener('childRemoved', this.refresh, this);
    }
    this.redraw();
  }

  /** Updates the position of all elements. */
  redraw(): void {
    const clicker = this._clicker;
    clicker.width = clicker.clientWidth;
    clicker.height = clicker.clientHeight;
    setStyle(clicker, 'left', this._view.style.left || '0px');
    setStyle(clicker, 'top', this._view.style.top || '0px');
    let visible = false;
    for (const [sprite, div] of this._elements) {
      if (!div) continue;
      this.place(sprite, div);
      visible ||= sprite.visible;
    }
    this.followTicker(visible && this._visible);
  }

  private walk(container: Container, met: Set<Container>): void {
    for (const child of container.children) {
      if (!Interfaces.check(child, 'ICrossContainer')) continue;
      met.add(child);
      // `addListener` ignores listeners that already exist.
      if (Interfaces.cast(child, 'IOverlayStageComponent')) {
        child.addListener('childAdded', this.refresh, this);
        child.addListener('childRemoved', this.refresh, this);
        this._elements.set(child, undefined);
        this.walk(child, met);
      } else {
        child.addEvent(SimpleCall.ENABLER, this.redraw, this);
        const div = this._elements.get(child) ?? this.createElement(child.name);
        this._elements.set(child, div);
        // Append in this order, because later children are above earlier ones.
        this._clicker.append(div);
      }
    }
  }

  private createElement(name: string): HTMLElement {
    const div = document.createElement('div');
    div.id = `${this._view.id}_${name}`;
    Object.assign(div.style, {
      position: 'fixed',
      backgroundColor: 'white',
      opacity: '0',
      pointerEvents: 'auto',
      cursor: 'inherit',
      userSelect: 'none',
      webkitUserSelect: 'none',
    });
    return div;
  }

  private place(sprite: InteractiveContainer, div: HTMLElement): void {
    const scale = this._container.scale.y;
    const area = sprite.hitArea instanceof HitArea ? sprite.hitArea : undefined;
    sprite.toGlobal(ORIGIN, position);
    const { width, height } = area ?? sprite;
    setStyle(div, 'top', pixels(position.y + (area?.y ?? 0) * scale - this._container.y));
    setStyle(div, 'left', pixels(position.x + (area?.x ?? 0) * scale - this._container.x));
    setStyle(div, 'height', pixels(height * scale));
    setStyle(div, 'width', pixels(width * scale));
    setStyle(div, 'display', this.shows(sprite) ? '' : 'none');
  }

  /** Returns true if the child and all its containers are visible. */
  private shows(sprite: Container): boolean {
    let node: Container | null = sprite;
    while (node && node !== this._container && node.visible) node = node.parent;
    return node === this._container;
  }

  private followTicker(value: boolean): void {
    if (value) QVTicker.instance.addEvent(SimpleCall.FRAME, this.redraw, this);
    else QVTicker.instance.removeEvent(SimpleCall.FRAME, this.redraw, this);
  }
}

const pixels = (value: number) => `${Math.round(value)}px`;

type StyleName = 'left' | 'top' | 'width' | 'height' | 'display';

function setStyle(element: HTMLElement, name: StyleName, value: string): void {
  if (element.style[name] !== value) element.style[name] = value;
}
