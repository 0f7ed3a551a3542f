import { CanvasUtils } from '../../assets/images/CanvasUtils';
import { AppInfo } from '../../core/environment/AppInfo';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { Resolution } from '../../display/stage/Resolution';
import { phoneContainer, type SharingManager } from '../../services/containers';

/** In pixels of the page. */
type Area = Readonly<Record<'x' | 'y' | 'width' | 'height', number>>;

const [FAILED, SHARED, COPIED, CANCELLED] = [0, 1, 2, 3];
const PNG = 'image/png';
/** In milliseconds. The browser reads the address of a download after `click` has returned. */
const ADDRESS_LIFE_MS = 60_000;

/** Gives the player a picture of the stage: through a share sheet if there is one, otherwise as a file. */
export class ScreenshotUtils {
  static makeScreenshot({ x, y, width, height }: Area): HTMLCanvasElement {
    const { stage } = Resolution;
    const ratio = stage.devicePixelRatio;
    const picture = Object.assign(document.createElement('canvas'), {
      width: width * ratio,
      height: height * ratio,
    });
    // Draw a new frame, because the stage's surface doesn't keep the last one.
    stage.requestRender();
    const size = [picture.width, picture.height] as const;
    picture.getContext('2d')?.drawImage(stage.renderer.canvas, x * ratio, y * ratio, ...size, 0, 0, ...size);
    return picture;
  }

  /**
   * Never fails. Returns 0 for an error, 1 if the picture was shared or saved, 2 if it was saved and copied,
   * and 3 if the player cancelled.
   */
  static async shareScreenshot(area: Area, name: string): Promise<number> {
    try {
      const picture = ScreenshotUtils.makeScreenshot(area);
      const image = await new Promise<Blob | null>(resolve => picture.toBlob(resolve, PNG));
      if (!image || !CanvasUtils.readable) return FAILED;
      const container = phoneContainer();
      if (container) return await shareInContainer(container.socialSharingManager, picture.toDataURL(PNG));
      return await (AppInfo.shareImageAvailable() ? share(image, name) : save(image, name));
    } catch {
      return FAILED;
    }
  }
}

function shareInContainer(sheet: SharingManager, address: string): Promise<number> {
  const listening = new Subscriptions();
  return new Promise<number>(resolve => {
    listening.on(sheet, {
      [SimpleCall.ERROR]: () => resolve(FAILED),
      [SimpleCall.COMPLETE]: () => resolve(SHARED),
    });
    sheet.socialShare(address);
  }).finally(() => listening.clear());
}

const share = (image: Blob, name: string): Promise<number> =>
  navigator.share({ files: [new File([image], name, { type: PNG })] }).then(
    () => SHARED,
    (error: Error) => (error.name === 'AbortError' ? CANCELLED : FAILED),
  );

async function save(image: Blob, name: string): Promise<number> {
  const href = URL.createObjectURL(image);
  const link = document.body.appendChild(
    Object.assign(document.createElement('a'), { href, download: name }),
  );
  link.click();
  link.remove();
  setTimeout(() => URL.revokeObjectURL(href), ADDRESS_LIFE_MS);
  if (!navigator.clipboard || AppInfo.browser.firefox || AppInfo.browser.type === 'safari') return SHARED;
  // The file is saved, so an error of the clipboard doesn't matter.
  return navigator.clipboard.write([new ClipboardItem({ [PNG]: image })]).then(
    () => COPIED,
    () => SHARED,
  );
}
