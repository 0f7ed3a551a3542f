import {
  Container,
  Graphics,
  Mesh,
  Sprite,
  TilingSprite,
  type ContainerOptions,
  type GraphicsContext,
  type GraphicsOptions,
  type MeshGeometry,
  type MeshOptions,
  type ObservablePoint,
  type PointData,
  type SpriteOptions,
  type Texture,
  type TextureShader,
  type TilingSpriteOptions,
} from 'pixi.js';

/**
 * Base classes for display objects. At run time, they are the renderer's own classes. Only their types
 * differ, so that subclasses may replace fields with accessors and accessors with fields.
 *
 * A subclass that replaces an accessor can use the renderer's accessor through `super`: `super.visible =
 * value`.
 * Names with one underscore are shared with the renderer: `_width` and `_height` of sprites (the displayed
 * size), `_position`, `_scale`, `_pivot`, `_origin`, `_skew`, `_rotation`, `_bounds`, `_texture`, `_anchor`,
 * `_context`.
 */
export interface RetypedMembers {
  x: number;
  y: number;
  width: number;
  height: number;
  visible: boolean;
  alpha: number;
  rotation: number;
  angle: number;
  tint: number;
  name: string;
  label: string;
  destroyed: boolean;
  renderable: boolean;
}

export interface SpriteMembers {
  texture: Texture;
  roundPixels: boolean;
  get anchor(): ObservablePoint;
  set anchor(value: PointData | number);
  containsPoint(point: PointData): boolean;
}

export interface TilingSpriteMembers extends SpriteMembers {
  applyAnchorToTexture: boolean;
  /** Makes the renderer read the size again. */
  onViewUpdate(): void;
  tileRotation: number;
  get tilePosition(): ObservablePoint;
  set tilePosition(value: PointData);
  get tileScale(): ObservablePoint;
  set tileScale(value: PointData | number);
}

export type BaseContainer = Container & RetypedMembers;
export type BaseGraphics = Graphics & RetypedMembers;
export type BaseMesh = Mesh<MeshGeometry, TextureShader> & RetypedMembers & { texture: Texture };
// The original type has private `_width` and `_height`, so subclasses couldn't use these names.
export type BaseSprite = Container & RetypedMembers & SpriteMembers;
export type BaseTilingSprite = Container & RetypedMembers & TilingSpriteMembers;

export const BaseContainer = Container as new (options?: ContainerOptions) => BaseContainer;
export const BaseGraphics = Graphics as new (options?: GraphicsOptions | GraphicsContext) => BaseGraphics;
export const BaseMesh = Mesh as new (options: MeshOptions) => BaseMesh;
export const BaseSprite = Sprite as new (options?: SpriteOptions | Texture) => BaseSprite;
export const BaseTilingSprite = TilingSprite as unknown as new (
  options?: TilingSpriteOptions | Texture,
) => BaseTilingSprite;
