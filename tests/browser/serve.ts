import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { build } from 'vite';
import type { TestProject } from 'vitest/node';
import { startPractice, type Practice } from '../../practice/startPractice';

declare module 'vitest' {
  interface ProvidedContext {
    /** The address of the gallery, ending in a slash. */
    gallery: string;
  }
}

/** Serves the built client, beside the services that it asks. */
export const serveClient = (): Promise<Practice> =>
  startPractice({ clientFolder: fileURLToPath(new URL('../../dist/client', import.meta.url)) });

/** Builds the gallery as it is now and serves it; answers the address and how to stop. */
export async function serveGallery(): Promise<{ address: string; close: () => Promise<void> }> {
  const folder = mkdtempSync(join(tmpdir(), 'gallery-'));
  await build({ mode: 'gallery', logLevel: 'error', build: { outDir: folder } });
  const { url: address, close } = await startPractice({ clientFolder: folder });
  return {
    address,
    close: async () => {
      await close();
      rmSync(folder, { recursive: true, force: true });
    },
  };
}

/** Serves the gallery for the browser tests. */
export default async function setup(project: TestProject): Promise<() => Promise<void>> {
  const { address, close } = await serveGallery();
  project.provide('gallery', address);
  return close;
}
