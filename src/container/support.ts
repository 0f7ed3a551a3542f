import { ContainerMarkers } from '../core/environment/buildMarkers';

/** Writes a log line. The client's log copies it later. */
export function preloadTrace(message: string): void {
  const now = new Date();
  const line = `${now.toLocaleString()}.${String(now.getMilliseconds()).padStart(3, '0')} ${message}`;
  globalThis.preloadLog = `${globalThis.preloadLog ?? ''}\n${line}`;
  console.log(line);
}

const userAgent = navigator.userAgent.toLowerCase();

export const inContainer = userAgent.includes(ContainerMarkers.PHONE);
/** True in a phone container that has the native bridge. */
export const inContainerShell = userAgent.includes(ContainerMarkers.PHONE_BRIDGE);

/** True if the page must still load the container's framework. */
export const lacksFramework = () => !(PAGE_BUILD.containerFramework.global in globalThis);

/** Shows an error, because the client can't start without this file. */
export function showLoadFailure(): void {
  document.getElementById('launcher')?.remove();
  const message = document.getElementById('errorMessage');
  if (message) message.innerHTML = 'Loading failed <br> Please check connection';
}

/**
 * Adds a script with the client's version in its address. Scripts run in the order in which they were added.
 */
export function addScript(parent: Element, address: string): HTMLScriptElement {
  const script = document.createElement('script');
  script.async = false;
  script.src = `${address}?version=${PAGE_BUILD.version}`;
  script.addEventListener('load', () => globalThis.preloadTrace(`script loaded ${address}`));
  script.addEventListener('error', () => globalThis.preloadTrace(`script failed ${address}`));
  globalThis.preloadTrace(`Add script ${address}`);
  parent.append(script);
  return script;
}
