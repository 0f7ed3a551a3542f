/**
 * Services that live as long as the client. Each service adds its own member here, by declaration merging.
 */
export interface Services {}

/** The client-wide services. Empty until start-up has built them. */
export const NetworkServices = {} as Readonly<Services>;

/** Sets services. Only start-up and tests call it. */
export function holdServices(services: Partial<Services>): void {
  Object.assign(NetworkServices, services);
}
