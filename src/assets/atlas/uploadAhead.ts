import type { ImageSource } from 'pixi.js';
import { isUploaded } from '../../display/renderer/isUploaded';
import { Resolution } from '../../display/stage/Resolution';

/** Pictures of fewer pixels take no notable part of a frame. */
const LARGE = 512 * 512;

let lastFrame: Promise<unknown> = Promise.resolve();

/** Every caller gets a frame that no other has. */
const nextFreeFrame = () => (lastFrame = lastFrame.then(() => new Promise(requestAnimationFrame)));

/**
 * Decodes a large picture in one frame and uploads it in another. Otherwise whoever draws it first waits for both, and
 * a new screen for all its pictures at once.
 */
export async function uploadAhead(page: ImageSource, isWanted: () => boolean): Promise<void> {
  const { resource, pixelWidth, pixelHeight } = page;
  if (!(resource instanceof HTMLImageElement) || pixelWidth * pixelHeight < LARGE) return;
  const { renderer } = Resolution.stage;
  const isMissing = () => isWanted() && !isUploaded(renderer, page);
  await nextFreeFrame();
  if (!isMissing()) return;
  // Where this fails, the picture is uploaded when it is drawn.
  const picture = await createImageBitmap(resource).catch(() => undefined);
  if (!picture) return;
  await nextFreeFrame();
  if (isMissing()) {
    page.resource = picture;
    renderer.texture.initSource(page);
    page.resource = resource;
  }
  picture.close();
}
