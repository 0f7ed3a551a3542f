import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { build } from 'vite';
import { siteConfig, type SiteOptions } from './siteConfig.ts';

/** Builds the client or the gallery into a temporary folder, which is deleted when this process ends. */
export async function buildSite(options: SiteOptions = {}): Promise<string> {
  // `npm test` has already built both.
  const built = process.env[options.gallery ? 'BUILT_GALLERY' : 'BUILT_CLIENT'];
  if (built) return built;
  const outDir = mkdtempSync(join(tmpdir(), 'site-'));
  process.once('exit', () => rmSync(outDir, { recursive: true, force: true }));
  await build({ ...siteConfig({ ...options, outDir }), configFile: false, logLevel: 'error' });
  return outDir;
}
