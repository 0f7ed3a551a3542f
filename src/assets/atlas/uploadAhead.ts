import type { ImageSource } from 'pixi.js';
import { Delay } from '../../core/time/Delay';
import { isUploaded } from '../../display/renderer/isUploaded';
import { Resolution } from '../../display/stage/Resolution';

/** Pictures of fewer pixels take no notable part of a frame. */
const LARGE = 512 * 512;

const nextFrame = () => new Promise(requestAnimationFrame);

/** One picture after another. */
let queue: Promise<unknown> = Promise.resolve();

/**
 * Decodes a large picture, and uploads it a moment later. Otherwise whoever draws it first waits for both, and
 * a new screen for all its pictures at once.
 */
export function uploadAhead(page: ImageSource, isWanted: () => boolean): void {
  const { resource, pixelWidth, pixelHeight } = page;
  if (!(resource instanceof HTMLImageElement) || pixelWidth * pixelHeight < LARGE) return;
  const { renderer } = Resolution.stage;
  const isMissing = () => isWanted() && !isUploaded(renderer, page);
  const upload = async () => {
    await nextFrame();
    if (!isMissing()) return;
    const picture = await createImageBitmap(resource);
    // After this frame, yet before the next is drawn: that one may need the picture.
    await Delay.stop(0);
    if (isMissing()) {
      page.resource = picture;
      renderer.texture.initSource(page);
      page.resource = resource;
    }
    picture.close();
  };
  // What fails here is uploaded when it is drawn.
  queue = queue.then(upload).catch(() => {});
}
