import type { Container } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import { Direction } from '../../core/geometry/Direction';
import { Padding } from '../../core/geometry/Padding';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import '../objects/markers';
import { Resolution } from '../stage/Resolution';

export interface PopoutRect {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** Position of a popout. */
export interface PopoutPlace {
  x: number;
  y: number;
  /** The side of the anchor that was chosen. */
  direction: string;
  /** Position of the pointer along the edge of the popout. -1 if there is no pointer. */
  position: number;
  /** Missing if the popout needs no pointer. */
  pointer?: string;
}

/** Popout with a pointer to its anchor. Its size may depend on the side of the anchor. */
export interface IPopoutComponent {
  setPopoutDirection(place: PopoutPlace): void;
  /** The minimum distance to the edges of the area. */
  getOutsidePadding(): PixelPadding | null | undefined;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    IPopoutComponent: IPopoutComponent;
  }
}

interface Sized {
  readonly width: number;
  readonly height: number;
}

const { TOP, BOTTOM, LEFT, RIGHT, CENTER, MIDDLE, RESOLUTION, POINT_MIDDLE, POINT_SIDE } = Direction;

const ABOVE_OR_BELOW: readonly string[] = [TOP, BOTTOM];
const BESIDE: readonly string[] = [LEFT, RIGHT, CENTER, MIDDLE];
const OPPOSITE: Readonly<Record<string, string>> = {
  [TOP]: BOTTOM,
  [BOTTOM]: TOP,
  [LEFT]: RIGHT,
  [RIGHT]: LEFT,
};

/** The height of the pointer, which is outside the popout. */
const POINTER_HEIGHT = 16;

/** Calculates the position of a popout next to its anchor. */
export class PopoutLayouter {
  /** Only limits the top. */
  static readonly INFINITY_AREA: Readonly<PopoutRect> = {
    x: -99999,
    y: -99999,
    width: 99999,
    height: 99999,
  };

  /**
   * Returns the position of a popout. `directionText` contains the side of the anchor and the alignment along
   * it, such as "bottom|left". It may also request a pointer.
   * In `area`, `x` is the left limit, `width` the right one and `height` the lower one. The upper limit is
   * always 0. The default is the working area. Null means that there are no limits except the upper one.
   */
  static layout(
    element: Sized,
    directionText: string,
    around: Partial<PopoutRect>,
    area: Readonly<PopoutRect> | null = Resolution.workingArea,
  ): PopoutPlace {
    const bounds = area ?? PopoutLayouter.INFINITY_AREA;
    const anchor = withSize(around);
    const parts = directionText.split('|');
    const [direction = '', side = CENTER] = parts.filter(
      part => part !== POINT_MIDDLE && part !== POINT_SIDE,
    );
    const place: PopoutPlace = { direction, position: -1, x: 0, y: 0 };
    const horizontal = ABOVE_OR_BELOW.includes(direction);
    const vertical = BESIDE.includes(direction);
    if (horizontal || vertical) {
      if (parts.includes(POINT_MIDDLE)) place.pointer = MIDDLE;
      else if (parts.includes(POINT_SIDE)) place.pointer = side;
    }

    const popout = Interfaces.cast(element, 'IPopoutComponent');
    popout?.setPopoutDirection(place);
    const padding = popout?.getOutsidePadding()?.convert(Resolution.conv) ?? Padding.ZERO;
    const room: Record<string, number> = {
      [TOP]: anchor.y - padding.top,
      [BOTTOM]: bounds.height - padding.bottom - (anchor.y + anchor.height),
      [LEFT]: anchor.x - padding.left,
      [RIGHT]: bounds.width - padding.right - (anchor.x + anchor.width),
    };
    const opposite = OPPOSITE[direction];
    const length = horizontal ? element.height : element.width;
    if (opposite && length > room[direction]! && room[direction]! < room[opposite]!)
      place.direction = opposite;
    popout?.setPopoutDirection(place);

    const { width, height } = element;
    placeBeside(place, anchor, width, height, bounds);
    if (horizontal) place.x = alignAlong(side, LEFT, RIGHT, anchor.x, anchor.width, width);
    if (vertical) place.y = alignAlong(side, TOP, BOTTOM, anchor.y, anchor.height, height);
    place.x = Math.max(Math.min(place.x, bounds.width - width - padding.right), bounds.x + padding.left);
    place.y = Math.max(Math.min(place.y, bounds.height - height - padding.bottom), padding.top);

    if (place.pointer) {
      const middle = horizontal
        ? anchor.x - place.x + anchor.width / 2
        : anchor.y - place.y + anchor.height / 2;
      const positions: Record<string, number> = { [LEFT]: 0, [TOP]: 0, [RIGHT]: width, [BOTTOM]: height };
      place.position = Math.round(positions[place.pointer] ?? middle);
    }
    place.x = Math.round(place.x);
    place.y = Math.round(place.y);
    if (place.pointer) popout?.setPopoutDirection(place);
    return place;
  }

  /** Returns the area of an element in the coordinates of one of its parent containers. Adds the padding. */
  static generateAreaInResolution(
    element: PopoutRect,
    outside?: PixelPadding | Padding | null,
    stop: unknown = Resolution.stage,
  ): PopoutRect {
    const area = { x: element.x, y: element.y, width: element.width, height: element.height };
    if (Interfaces.check(element, 'IDisplayObject')) {
      area.x -= element.pivot.x;
      area.y -= element.pivot.y;
      let parent: Container | null = element.parent;
      for (; parent && parent !== stop && parent !== Resolution.stage; parent = parent.parent) {
        area.x += parent.x - parent.pivot.x;
        area.y += parent.y - parent.pivot.y;
      }
    }
    if (outside) {
      const padding = outside instanceof PixelPadding ? outside.convert(Resolution.conv) : outside;
      area.x -= padding.left;
      area.y -= padding.top;
      area.width += padding.left + padding.right;
      area.height += padding.top + padding.bottom;
    }
    return area;
  }

  static generateMousePosition(): PopoutRect {
    const { stage } = Resolution;
    // Convert the pointer position, because popouts use scaled scene units.
    const x = stage.getMouseX() / stage.scaleX;
    const y = stage.getMouseY() / stage.scaleY;
    return { x, y, width: 0, height: POINTER_HEIGHT };
  }
}

function withSize(around: Partial<PopoutRect>): PopoutRect {
  around.width ||= 0;
  around.height ||= 0;
  return around as PopoutRect;
}

function placeBeside(
  place: PopoutPlace,
  anchor: PopoutRect,
  width: number,
  height: number,
  area: Sized,
): void {
  switch (place.direction) {
    case CENTER:
    case MIDDLE:
      place.x = anchor.x + (anchor.width - width) / 2;
      break;
    case RESOLUTION:
      place.x = (area.width - width) / 2;
      place.y = (area.height - height) / 2;
      break;
    case TOP:
      place.y = anchor.y - height;
      break;
    case BOTTOM:
      place.y = anchor.y + anchor.height;
      break;
    case LEFT:
      place.x = anchor.x - width;
      break;
    case RIGHT:
      place.x = anchor.x + anchor.width;
      break;
    default:
      throw new Error('Unknown main direction of a popout');
  }
}

function alignAlong(side: string, first: string, last: string, start: number, room: number, length: number) {
  if (side === first) return start;
  if (side === last) return start + room - length;
  if (side === CENTER || side === MIDDLE) return start + room / 2 - length / 2;
  throw new Error('Unknown secondary direction of a popout');
}
