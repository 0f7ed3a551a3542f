import type { BaseContainer } from '../renderer/base';
import type { Size } from '../../core/geometry/Size';
import type { VisibilityController } from './VisibilityController';

/** What the capability markers of display objects promise. */
declare module '../../core/events/Interfaces' {
  interface Markers {
    /** An object of the display tree. */
    IDisplayObject: BaseContainer & { destructor(): void };
    /** Follows the constrain scale of its parent. */
    IConstrain: { constrain: boolean };
    /** Decides whether a layout node that it enables takes part. */
    ILayoutEnabler: {
      isLayoutEnabled(layout?: unknown): boolean;
      addEvent(type: string, callback: EventCallback, context?: unknown, priority?: string): void;
      removeEvent(type: string, callback: EventCallback, context?: unknown): void;
    };
    IClickable: { clickable: boolean; readonly takesTouch: boolean };
    IVisible: { visible: boolean; readonly visibility?: VisibilityController };
    /** Takes both coordinates in one call. */
    IFastPosition: { setPosition(x: number, y: number): void };
    /** Takes both sizes in one call. */
    IFastResize: { setSize(width: number, height: number): void };
    IAnchored: { anchorX: number; anchorY: number };
    /** Has a size of its own, once there is something to show. */
    ICoreSize: { getCoreSize(scale?: number): Size | undefined };
    ITintable: { tint: number };
    /** Takes its skins, styles and formats from a theme. */
    IQVThemeComponent: { theme: string };
    /** Takes the names of `SupportedBlendModes`. */
    IBlendable: { blendMode: string };
  }
}
