import { Graphics, Point, Sprite, Texture, TilingSprite, type Container, type PointData } from 'pixi.js';
import { QVLog } from '../../core/log/QVLog';
import { Resolution } from '../stage/Resolution';
import { nameOf } from './childByName';
import { objectContained } from './objectContained';

type Node = Container | null | undefined;

/** Functions for the display tree. */
export class DisplayUtils {
  /** Parses "#RRGGBB" and other texts with a number. */
  static extractColor(value: unknown, defaultValue: number): number {
    if (typeof value === 'number') return value;
    if (typeof value !== 'string' || !value) return defaultValue;
    return value.startsWith('#') ? parseInt(value.slice(1), 16) : Number(value);
  }

  /** Configures an object before it is shown, by adding it to a container on the stage for a moment. */
  static configurate<T extends Container>(
    object: T | null | undefined,
    container: { addElement(element: Container): unknown; removeElement(element: Container): unknown },
  ): T | null | undefined {
    if (!object) return object;
    container.addElement(object);
    container.removeElement(object);
    return object;
  }

  static readonly objectContained = objectContained;

  static isOnStage(object: Node): boolean {
    return !!object && DisplayUtils.objectContained(object.parent, Resolution.stage);
  }

  /** Returns true if the object and all its parents below the stage are visible. */
  static isOnVisible(object: Node): boolean {
    const stage: Node = Resolution.stage;
    for (let current = object; current && current !== stage; current = current.parent) {
      if (!current.visible) return false;
    }
    return !!object;
  }

  /** Returns true if the player can see the object. Doesn't check whether something covers it. */
  static isInSight(object: Node): boolean {
    return !Resolution.hidden && DisplayUtils.isOnStage(object) && DisplayUtils.isOnVisible(object);
  }

  /** Returns true if the container draws something at this point. */
  static pointContained(globalPoint: PointData | null | undefined, container: Node): boolean {
    if (!globalPoint || !container?.visible) return false;
    try {
      const textured = container instanceof Sprite || container instanceof TilingSprite;
      // A picture that isn't loaded has no shape.
      if (textured && (container.texture === Texture.EMPTY || container.texture.destroyed)) return false;
      if (textured || container instanceof Graphics) {
        if (container.containsPoint(container.toLocal(globalPoint))) return true;
      }
      return container.children.some(child => DisplayUtils.pointContained(globalPoint, child));
    } catch {
      const parentName = container.parent ? nameOf(container.parent) : '';
      QVLog.error(
        `pointContained error ${nameOf(container)} ${parentName} ${String(container)}`,
        DisplayUtils,
      );
      return false;
    }
  }

  /** Converts a local point into canvas coordinates, in units of the object's own scale. */
  static getScaledPosition(object: Container, point: PointData, resultPoint: Point = new Point()): Point {
    // Calculate the transform, because the one of the renderer is from the last frame.
    const transform = object.getGlobalTransform();
    transform.apply(point, resultPoint);
    const { a, b, c, d } = transform;
    resultPoint.x /= Math.hypot(a, b);
    resultPoint.y /= Math.hypot(c, d);
    return resultPoint;
  }

  /**
   * Converts a point of the object into the coordinates of a parent container, rounded. Returns undefined if
   * the container isn't a parent.
   */
  static toContainerPoint(
    point: PointData,
    object: Container,
    container: Container = Resolution.stage,
  ): Point | undefined {
    const result = new Point(point.x, point.y);
    let current: Node = object;
    while (current && current.parent !== container) {
      result.x += (current.x - current.pivot.x) * current.scale.x;
      result.y += (current.y - current.pivot.y) * current.scale.y;
      current = current.parent;
    }
    if (!current) return undefined;
    result.set(Math.round(result.x), Math.round(result.y));
    return result;
  }

  static getOnStagePosition(object: Container, point: PointData, resultPoint: Point = new Point()): Point {
    const stage = Resolution.stage;
    const global = object.getGlobalPosition();
    return resultPoint.set(point.x - global.x + stage.x, point.y - global.y + stage.y);
  }
}
