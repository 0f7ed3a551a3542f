import type { TestProject } from 'vitest/node';
import { startPractice, type Practice } from '../../practice/startPractice';
import { buildSite } from '../../tools/buildSite';

declare module 'vitest' {
  interface ProvidedContext {
    /** The address of the gallery. It ends with a slash. */
    gallery: string;
  }
}

let client: Promise<string> | undefined;

/** Serves the built client and the services that it needs. */
export const serveClient = async (): Promise<Practice> =>
  startPractice({ clientFolder: await (client ??= buildSite()) });

/** Builds and serves the current gallery. Returns its address and a function that stops the server. */
export async function serveGallery(): Promise<{ address: string; close: () => Promise<void> }> {
  const { url: address, close } = await startPractice({ clientFolder: await buildSite({ gallery: true }) });
  return { address, close };
}

/** Serves the gallery for the browser tests. */
export default async function setup(project: TestProject): Promise<() => Promise<void>> {
  const { address, close } = await serveGallery();
  project.provide('gallery', address);
  return close;
}
