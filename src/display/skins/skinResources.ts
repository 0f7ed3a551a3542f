import type { Texture } from 'pixi.js';
import type { IDestructor, IEventCaller } from '../../core/events/Interfaces';
import type { Size } from '../../core/geometry/Size';

/** What stands behind a skin, and may become usable only later. */
export interface SkinSourceResource extends IEventCaller, IDestructor {
  readonly id: string;
  readonly valid: boolean;
  validate(): boolean | Promise<boolean>;
}

/** Raises "update" whenever its texture changes. */
export interface ImageSkinResource extends SkinSourceResource {
  /** Without one, the resource draws itself once it is told a size. */
  readonly texture?: Texture | null | undefined;
  /** The pixels of the texture in a unit of its size; 1 when absent. */
  readonly density?: number;
  /** Made for one image alone, and goes with it. */
  readonly dynamic: boolean;
  getCoreSize(): Size;
  renderSize(width: number, height: number): void;
}

export interface ScalableSkinResource extends SkinSourceResource {
  /** The same icon drawn at growing sizes. */
  readonly textures: readonly Texture[];
  /** The one that gives the core size. */
  readonly defaultIndex: number;
}
