import { Sprite, type Texture } from 'pixi.js';

/** The picture of a skin that is a single one. */
export const textureOf = (skin: unknown): Texture | undefined =>
  skin instanceof Sprite ? skin.texture : undefined;
