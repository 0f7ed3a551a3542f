import { Texture } from 'pixi.js';

const COLOR = 'rgba(179, 212, 253, 0.8)';

let texture: Texture | undefined;

/** Returns the texture that marks selected text. All texts share it. */
export function selectionTexture(): Texture {
  if (texture) return texture;
  const canvas = Object.assign(document.createElement('canvas'), { width: 200, height: 28 });
  const context = canvas.getContext('2d')!;
  context.fillStyle = COLOR;
  context.fillRect(0, 0, canvas.width, canvas.height);
  return (texture = Texture.from(canvas, true));
}
