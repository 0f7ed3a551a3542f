import { ContainerCall } from '../core/container/ContainerCall';
import { page } from '../core/environment/page';

const RETRIES = 5;
const RETRY_DELAY = 100;

/** On a phone, waits for the event that says that the container's services are ready. */
export function launchWhenReady(): void {
  const container = page.Container3D as { readonly logsService?: unknown } | undefined;
  if (!container || container.logsService) return launch();
  document.addEventListener(ContainerCall.NATIVE_DEVICE_READY, () => launch(), { once: true });
}

/** Starts the client. Retries while the client is not loaded yet, or fails. */
export function launch(retries = RETRIES): void {
  try {
    globalThis.launchApp!();
  } catch (error) {
    const stack = (error as Error).stack ?? String(error);
    console.error(stack);
    if (retries <= 0) return;
    globalThis.preloadTrace(`[error] Trying to launch app, attempts left: ${retries - 1}\n${stack}`);
    setTimeout(launch, RETRY_DELAY, retries - 1);
  }
}
