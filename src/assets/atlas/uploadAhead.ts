import type { ImageSource } from 'pixi.js';
import { isUploaded } from '../../display/renderer/isUploaded';
import { Resolution } from '../../display/stage/Resolution';

/** Pictures of fewer pixels take no notable part of a frame. */
const LARGE = 512 * 512;

let lastFrame: Promise<unknown> = Promise.resolve();

/**
 * Decodes a large picture beside the page's own thread, and uploads it in a frame of its own. Otherwise whoever draws
 * it first waits for both, and a new screen for all its pictures at once.
 */
export async function uploadAhead(page: ImageSource, isWanted: () => boolean): Promise<void> {
  const { resource, pixelWidth, pixelHeight } = page;
  if (!(resource instanceof HTMLImageElement) || pixelWidth * pixelHeight < LARGE) return;
  const { renderer } = Resolution.stage;
  const isMissing = () => isWanted() && !isUploaded(renderer, page);
  try {
    // The browser still has the file.
    const file = await fetch(resource.src, { cache: 'force-cache' });
    if (!file.ok || !isMissing()) return;
    const picture = await createImageBitmap(await file.blob());
    await (lastFrame = lastFrame.then(() => new Promise(requestAnimationFrame)));
    if (isMissing()) {
      page.resource = picture;
      renderer.texture.initSource(page);
      page.resource = resource;
    }
    picture.close();
  } catch {
    // Then it is uploaded when it is drawn.
  }
}
