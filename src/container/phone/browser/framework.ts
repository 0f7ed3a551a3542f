// The container's framework for a browser. A build for a phone replaces it with the phone's own framework.
import { ContainerCall } from '../../../core/container/ContainerCall';
import { browserPhone } from './browserPhone';

const BEHIND = 'phone-back';

const raise = (type: string) => document.dispatchEvent(new Event(type));

const folder = new URL('.', (document.currentScript as HTMLScriptElement).src).href;
Reflect.set(globalThis, PAGE_BUILD.containerFramework.global, browserPhone(folder));

for (const type of ['online', 'offline']) window.addEventListener(type, () => raise(type));
document.addEventListener('visibilitychange', () =>
  raise(document.hidden ? ContainerCall.NATIVE_PAUSE : ContainerCall.NATIVE_RESUME),
);

// Once the client is ready, use the browser's back button as the phone's back button.
document.addEventListener(
  ContainerCall.APP_READY,
  () => {
    history.replaceState(BEHIND, '');
    history.pushState(null, '');
  },
  { once: true },
);
window.addEventListener('popstate', ({ state }) => {
  if (state !== BEHIND) return;
  history.pushState(null, '');
  raise(ContainerCall.NATIVE_BACK);
});

const ready = () => raise(ContainerCall.NATIVE_DEVICE_READY);
if (document.readyState === 'loading') document.addEventListener('DOMContentLoaded', ready);
else ready();
