import { Sprite, type Texture } from 'pixi.js';

/** Returns the texture of a skin that consists of a single picture. */
export const textureOf = (skin: unknown): Texture | undefined =>
  skin instanceof Sprite ? skin.texture : undefined;
