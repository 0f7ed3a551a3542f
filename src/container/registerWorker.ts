/** In milliseconds. A worker that doesn't start must not block the player. */
const LONGEST_WAIT = 5000;

/** Registers the service worker and waits until it is active. Without a worker, the page continues anyway. */
export async function registerWorker(): Promise<void> {
  const { serviceWorker } = navigator as Partial<Navigator>;
  if (!serviceWorker) {
    console.log('ServiceWorker is missing in navigator');
    return;
  }
  await Promise.race([register(serviceWorker), new Promise(resolve => setTimeout(resolve, LONGEST_WAIT))]);
}

async function register(workers: ServiceWorkerContainer): Promise<void> {
  try {
    const registration = await workers.register(`serviceWorker.js?version=${PAGE_BUILD.version}`);
    globalThis.BuildData.serviceWorker = registration;
    if (!registration.active) await activated(registration);
  } catch (error) {
    console.error(`Can not register ServiceWorker: ${String(error)}`);
  }
}

function activated(registration: ServiceWorkerRegistration): Promise<void> {
  return new Promise(resolve => {
    const follow = () => {
      const worker = registration.installing ?? registration.waiting;
      if (!worker) return resolve();
      worker.addEventListener('statechange', () => {
        if (worker.state === 'activated' || worker.state === 'redundant') resolve();
      });
    };
    if (registration.installing ?? registration.waiting) follow();
    else registration.addEventListener('updatefound', follow);
  });
}
