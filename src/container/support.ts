import { ContainerMarkers } from '../core/environment/buildMarkers';

/** Writes a line that the client's log takes over later. */
export function preloadTrace(message: string): void {
  const now = new Date();
  const line = `${now.toLocaleString()}.${String(now.getMilliseconds()).padStart(3, '0')} ${message}`;
  globalThis.preloadLog = `${globalThis.preloadLog ?? ''}\n${line}`;
  console.log(line);
}

const userAgent = navigator.userAgent.toLowerCase();

export const inContainer = userAgent.includes(ContainerMarkers.PHONE);
/** The phone container with its native bridge. */
export const inContainerShell = userAgent.includes(ContainerMarkers.PHONE_BRIDGE);

/** Whether the page still has to load what the container is built on. */
export const lacksFramework = () => !(PAGE_BUILD.containerFramework.global in globalThis);

/** Without this file there is no client. */
export function showLoadFailure(): void {
  document.getElementById('launcher')?.remove();
  const message = document.getElementById('errorMessage');
  if (message) message.innerHTML = 'Loading failed <br> Please check connection';
}

/** Adds a script that runs in the order of its adding, each under the client's version. */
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
