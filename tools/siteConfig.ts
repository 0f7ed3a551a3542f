import { join } from 'node:path';
import type { Plugin, UserConfig } from 'vite';
import { containerPlugin } from './buildContainer.ts';
import { root } from './install.mjs';
import { PackSet } from './PackSet.ts';
import { packsPlugin } from './packsPlugin.ts';
import { pagePlugin } from './pagePlugin.ts';
import { watchPlugin } from './watchPlugin.ts';

export interface SiteOptions {
  /** Builds the gallery instead of the client. */
  gallery?: boolean;
  /** The gallery entries to include, so that errors in other entries don't matter. The default is all. */
  entries?: readonly string[];
  /** Uses the previous version of a pack that can't be made. */
  lenient?: boolean;
  outDir?: string;
  minify?: boolean;
}

const onlyEntries = (names: readonly string[]): Plugin => ({
  name: 'only-entries',
  enforce: 'pre',
  transform: {
    filter: { id: /gallery\/main\.ts$/ },
    handler: code =>
      code.replace("'./entries/*.ts'", JSON.stringify(names.map(name => `./entries/${name}.ts`))),
  },
});

/** Returns the Vite configuration of the client or the gallery. */
export function siteConfig(options: SiteOptions): UserConfig {
  const { gallery = false, entries, lenient = false, minify = true } = options;
  const packs = new PackSet(gallery);
  return {
    base: './',
    root: join(root, gallery ? 'gallery' : '.'),
    publicDir: false,
    // Keep the address and the password on the screen.
    clearScreen: false,
    cacheDir: join(root, 'node_modules/.vite', gallery ? 'gallery' : 'client'),
    plugins: [
      packsPlugin(packs, lenient),
      watchPlugin(packs),
      !gallery && pagePlugin(packs),
      !gallery && !options.outDir && containerPlugin(),
      entries && onlyEntries(entries),
    ],
    build: {
      outDir: options.outDir ?? join(root, 'dist', gallery ? 'gallery' : 'client'),
      emptyOutDir: true,
      target: 'es2022',
      // With relative addresses, the preload helper fails if a chunk loads another one later.
      modulePreload: false,
      minify,
      reportCompressedSize: minify,
      chunkSizeWarningLimit: 8000,
      // Styles and layouts find classes by name.
      rolldownOptions: {
        ...(!gallery && { input: join(root, 'src/app/main.ts') }),
        output: { keepNames: true },
        // Drawing the packs takes long, and the packs plugin already reports its progress.
        checks: { pluginTimings: false },
      },
    },
  };
}
