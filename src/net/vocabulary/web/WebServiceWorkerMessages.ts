/** The requests of the service worker to the client. */
export const WebServiceWorkerMessages = {
  OPEN_LINK: 'OPEN_LINK',
} as const;

export type WebServiceWorkerMessages =
  (typeof WebServiceWorkerMessages)[keyof typeof WebServiceWorkerMessages];
