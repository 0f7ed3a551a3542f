const RETRIES = 5;
const RETRY_DELAY = 100;

/** Calls the client's launch entry, again and again while it isn't there or fails. */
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
