import type { Texture } from 'pixi.js';
import type { IDestructor, IEventCaller } from '../../core/events/Interfaces';
import type { Size } from '../../core/geometry/Size';

/** Source of a skin. It may become valid later. */
export interface SkinSourceResource extends IEventCaller, IDestructor {
  readonly id: string;
  readonly valid: boolean;
  validate(): boolean | Promise<boolean>;
}

/** Raises "update" when its texture changes. */
export interface ImageSkinResource extends SkinSourceResource {
  /** If missing, the resource draws itself when its size is set. */
  readonly texture?: Texture | null | undefined;
  /** The number of texture pixels for each unit of its size. The default is 1. */
  readonly density?: number;
  /** True if the resource belongs to a single image and is destroyed with it. */
  readonly dynamic: boolean;
  getCoreSize(): Size;
  renderSize(width: number, height: number): void;
}

export interface ScalableSkinResource extends SkinSourceResource {
  /** The same icon in increasing sizes. */
  readonly textures: readonly Texture[];
  /** The index of the texture that defines the natural size. */
  readonly defaultIndex: number;
}
