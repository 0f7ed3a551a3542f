/** The services that live as long as the client. Each adds its own member here, by declaration merging. */
export interface Services {}

/** Where everybody finds the client-wide services. Empty until the start-up has built them. */
export const NetworkServices = {} as Readonly<Services>;

/** For the start-up, and for tests. */
export function holdServices(services: Partial<Services>): void {
  Object.assign(NetworkServices, services);
}
