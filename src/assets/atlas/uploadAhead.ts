import type { ImageSource } from 'pixi.js';
import { Delay } from '../../core/time/Delay';
import { isUploaded } from '../../display/renderer/isUploaded';
import { Resolution } from '../../display/stage/Resolution';

/** Smaller pictures, in pixels, are uploaded fast enough when they are drawn. */
const LARGE = 512 * 512;

const nextFrame = () => new Promise(requestAnimationFrame);

/** Uploads run one after the other. */
let queue: Promise<unknown> = Promise.resolve();

/**
 * Decodes a large picture and uploads it shortly after. Otherwise the first frame that draws it would wait
 * for both, and a new screen would wait for all its pictures.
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
    // Wait until this frame is drawn, but not for the next one, which may need the picture.
    await Delay.stop(0);
    if (isMissing()) {
      page.resource = picture;
      renderer.texture.initSource(page);
      page.resource = resource;
    }
    picture.close();
  };
  // If this fails, the picture is uploaded when it is drawn.
  queue = queue.then(upload).catch(() => {});
}
