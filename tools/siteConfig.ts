import { join } from 'node:path';
import type { Plugin, UserConfig } from 'vite';
import { containerPlugin } from './buildContainer.ts';
import { root } from './install.mjs';
import { PackSet } from './PackSet.ts';
import { packsPlugin } from './packsPlugin.ts';
import { pagePlugin } from './pagePlugin.ts';
import { watchPlugin } from './watchPlugin.ts';

export interface SiteOptions {
  /** The developers' page instead of the client. */
  gallery?: boolean;
  /** The gallery's entries that are wanted, so that no other can break the build; all by default. */
  entries?: readonly string[];
  /** A pack that can't be made goes in as it last was. */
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

/** How the client or the gallery is built and served. */
export function siteConfig(options: SiteOptions): UserConfig {
  const { gallery = false, entries, lenient = false, minify = true } = options;
  const packs = new PackSet(gallery);
  return {
    base: './',
    root: join(root, gallery ? 'gallery' : '.'),
    publicDir: false,
    // Whoever starts the client reads the address and the password there.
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
      // With relative addresses its helper fails wherever a part that loads later needs another one.
      modulePreload: false,
      minify,
      reportCompressedSize: minify,
      chunkSizeWarningLimit: 8000,
      // Styles and layouts look classes up by their names.
      rolldownOptions: {
        ...(!gallery && { input: join(root, 'src/app/main.ts') }),
        output: { keepNames: true },
        // Drawing takes its time, and says so itself.
        checks: { pluginTimings: false },
      },
    },
  };
}
