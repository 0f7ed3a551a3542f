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
 * The renderer's classes as display bases extend them. They are the renderer's own classes at run time; only their
 * types differ, so that a subclass may replace a field by an accessor or an accessor by a field.
 *
 * A subclass that replaces an accessor reaches the renderer's own through `super`: `super.visible = value`.
 * Names with one underscore are shared with the renderer: `_width` and `_height` of sprites (the displayed size),
 * `_position`, `_scale`, `_pivot`, `_origin`, `_skew`, `_rotation`, `_bounds`, `_texture`, `_anchor`, `_context`.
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
  /** Has the renderer read the size again. */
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
// Sprites keep `_width` and `_height` private, so a subclass of the plain type could not use these names.
export type BaseSprite = Container & RetypedMembers & SpriteMembers;
export type BaseTilingSprite = Container & RetypedMembers & TilingSpriteMembers;

export const BaseContainer = Container as new (options?: ContainerOptions) => BaseContainer;
export const BaseGraphics = Graphics as new (options?: GraphicsOptions | GraphicsContext) => BaseGraphics;
export const BaseMesh = Mesh as new (options: MeshOptions) => BaseMesh;
export const BaseSprite = Sprite as new (options?: SpriteOptions | Texture) => BaseSprite;
export const BaseTilingSprite = TilingSprite as unknown as new (
  options?: TilingSpriteOptions | Texture,
) => BaseTilingSprite;
