import { ContainerConsole } from '../../../core/container/ContainerConsole';
import { FileService, reasonOf } from '../files/FileService';
import { native, type CapturedFile } from '../Native';
import { EventCaller, SimpleCall } from '../ZqvCoreLibs';

interface CaptureFailure {
  readonly code?: number;
  readonly message?: string;
}

const toDataAddress = (file: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader();
    reader.addEventListener('loadend', () =>
      typeof reader.result === 'string' ? resolve(reader.result) : reject(reader.error),
    );
    reader.readAsDataURL(file);
  });

/** Takes one photo. Raises "complete" with its data address, "cancel" or "error". */
export class CameraManager extends EventCaller {
  constructor() {
    super();
    // The system may restart the application while the camera is open. The result then arrives here.
    document.addEventListener(
      'pendingcaptureresult',
      event => void this.receive((event as CustomEvent).detail),
    );
    document.addEventListener('pendingcaptureerror', event => this.fail((event as CustomEvent).detail));
  }

  get isAvailable(): boolean {
    return !!native().camera;
  }

  takePhoto(): void {
    (native().camera?.captureImage({ limit: 1 }) ?? Promise.reject(new Error('There is no camera'))).then(
      files => this.receive(files),
      (failure: CaptureFailure) => this.fail(failure),
    );
  }

  private async receive(files: readonly CapturedFile[]): Promise<void> {
    let photo: string;
    try {
      photo = await toDataAddress(
        await FileService.readFileAsBlob(FileService.pathToUrl(files[0]!.fullPath)),
      );
    } catch (error) {
      ContainerConsole.error(`Not load image to base64! Error: ${reasonOf(error)}`, this);
      return this.callEvent(SimpleCall.ERROR, error);
    }
    this.callEvent(SimpleCall.COMPLETE, photo);
  }

  private fail({ code, message }: CaptureFailure): void {
    if (code === 3 && message === 'Canceled.') return this.callEvent(SimpleCall.CANCEL);
    ContainerConsole.error(`Use capture image plugin failed! Error: ${message}`, this);
    this.callEvent(SimpleCall.ERROR, message);
  }
}
