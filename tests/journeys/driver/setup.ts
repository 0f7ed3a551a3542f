import type { TestProject } from 'vitest/node';
import { buildSite } from '../../../tools/buildSite';

declare module 'vitest' {
  interface ProvidedContext {
    /** The folder of the built client. */
    client: string;
  }
}

/** Builds the client once for all journeys, in its release version. */
export default async function setup(project: TestProject): Promise<void> {
  project.provide('client', await buildSite());
}
