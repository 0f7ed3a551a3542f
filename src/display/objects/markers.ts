import type { BaseContainer } from '../renderer/base';
import type { Size } from '../../core/geometry/Size';
import type { VisibilityController } from './VisibilityController';

/** Markers of display objects. */
declare module '../../core/events/Interfaces' {
  interface Markers {
    /** An object of the display tree. */
    IDisplayObject: BaseContainer & { destructor(): void };
    /** Follows the constrain scale of its parent. */
    IConstrain: { constrain: boolean };
    /** Decides whether a layout node is used. */
    ILayoutEnabler: {
      isLayoutEnabled(layout?: unknown): boolean;
      addEvent(type: string, callback: EventCallback, context?: unknown, priority?: string): void;
      removeEvent(type: string, callback: EventCallback, context?: unknown): void;
    };
    IClickable: { clickable: boolean; readonly takesTouch: boolean };
    IVisible: { visible: boolean; readonly visibility?: VisibilityController };
    /** Sets both coordinates with one call. */
    IFastPosition: { setPosition(x: number, y: number): void };
    /** Sets width and height with one call. */
    IFastResize: { setSize(width: number, height: number): void };
    IAnchored: { anchorX: number; anchorY: number };
    /** Has a natural size as soon as there is something to show. */
    ICoreSize: { getCoreSize(scale?: number): Size | undefined };
    ITintable: { tint: number };
    /** Reads its skins, styles and formats from a theme. */
    IQVThemeComponent: { theme: string };
    /** Accepts the names of `SupportedBlendModes`. */
    IBlendable: { blendMode: string };
  }
}
