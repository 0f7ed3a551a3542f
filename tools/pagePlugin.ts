/*
 * Builds the web page around the client: HTML, scripts, styles, icons, manifest and version file.
 * readBuild combines build.json with the pack versions into one settings object, from which the
 * HTML and the makers in `files` take their values. The dev server makes such a file when it is
 * requested, while a production build makes them together in generateBundle and emits them as
 * assets. Both wait for packs.made first, because the resource addresses contain the pack
 * versions.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import sharp from 'sharp';
import { build, type Plugin } from 'vite';
import type { PageBuild } from '../src/container/PageBuild';
import type { PackSet } from './PackSet.ts';

const root = fileURLToPath(new URL('..', import.meta.url));
const read = (name: string) => readFileSync(join(root, name), 'utf8');

const SCRIPTS = ['page', 'launcher', 'serviceWorker'];
const ICONS = [60, 70, 76, 120, 150, 152, 167, 180, 192, 512];

type Content = string | Uint8Array;

type Settings = PageBuild & { scriptHosts: string[] };

/**
 * Reads build.json again at each call, so a running dev server picks up changes. Settings that are
 * not named in the destructuring end up in `data`. The build date is the time of the call, so
 * files that must agree on it need the same settings object.
 */
export function readBuild({ versions }: Pick<PackSet, 'versions'>): Settings {
  const { version, tagScript, scriptHosts, frameSites, containerScripts, containerFramework, ...data } =
    JSON.parse(read('src/container/build.json'));
  // The label leaves out the middle number: version 3.12.7 gets the label 3.7.
  const [major, , patch] = version.split('.');
  // The version in the query changes the address when a pack changes, so that caches don't answer
  // with the old file. A pack without its own version uses the client's.
  const addresses = (packs: string[]) =>
    packs.map(pack => `resources/${pack}/resources.json?version=${versions[pack] ?? version}`);
  return {
    version,
    label: `${major}.${patch}`,
    buildDate: Date.now(),
    tagScript,
    scriptHosts,
    frameSites,
    containerScripts,
    containerFramework,
    data: {
      ...data,
      launchResources: addresses(data.launchResources),
      gameResources: addresses(data.gameResources),
    },
  };
}

/** Returns the content security policy of the page. */
function policy({ tagScript, scriptHosts }: Settings, dev: boolean): string {
  // Only the origin of the tag script goes into the policy, without its path. The condition is
  // needed because new URL throws if there is no valid address.
  const hosts = [...(tagScript ? [new URL(tagScript).origin] : []), ...scriptHosts];
  return [
    "default-src 'self'",
    "base-uri 'none'",
    "form-action 'none'",
    "object-src 'none'",
    "font-src 'self'",
    "manifest-src 'self'",
    'connect-src * ws: wss: data: blob:',
    'frame-src *',
    'img-src * data: blob:',
    "media-src 'self' data: blob:",
    "worker-src 'self' data: blob:",
    "style-src 'self' 'unsafe-inline'",
    // Vector animations and archives need WebAssembly.
    ["script-src 'self' 'wasm-unsafe-eval'", ...(dev ? ["'unsafe-inline'"] : []), ...hosts].join(' '),
  ].join('; ');
}

function page(html: string, settings: Settings, dev: boolean): string {
  const values: Partial<Record<string, string>> = {
    APP_NAME: settings.data.appName,
    VERSION: settings.version,
    POLICY: policy(settings, dev),
  };
  // A mark without a value stays in the text, so a misspelled name remains visible as %NAME%.
  return html.replace(/%([A-Z_]+)%/g, (mark, name: string) => values[name] ?? mark);
}

/**
 * The PNG files named here are made from ICONS, so 192 and 512 must stay in that list.
 */
function manifest({ version, data }: PageBuild): string {
  const icon = (name: string, sizes: string, type: string) => ({
    src: `icons/${name}?version=${version}`,
    sizes,
    type,
  });
  return JSON.stringify({
    name: data.appName,
    short_name: data.appName,
    start_url: './index.htm',
    scope: '.',
    background_color: '#2a2d2c',
    theme_color: '#000000',
    display: 'standalone',
    orientation: 'any',
    icons: [
      icon('icon.svg', 'any', 'image/svg+xml'),
      icon('192.png', '192x192', 'image/png'),
      icon('512.png', '512x512', 'image/png'),
    ],
  });
}

/** Bundles a script of the page into a single file, because these scripts run without the client. */
export async function script(name: string, settings: Settings): Promise<string> {
  // This inner build ignores the project's Vite configuration and returns the code in memory
  // instead of writing it. `define` replaces PAGE_BUILD in the source with the settings, so the
  // script has them without a request.
  const built = await build({
    configFile: false,
    root,
    logLevel: 'error',
    publicDir: false,
    define: { PAGE_BUILD: JSON.stringify(settings) },
    build: {
      write: false,
      target: 'es2022',
      lib: { entry: `src/container/${name}.ts`, formats: ['iife'], name: 'script', fileName: 'script' },
      // Log messages contain class names.
      rolldownOptions: { output: { keepNames: true } },
    },
  });
  // A library build returns one result for each format, and `iife` is the only one here.
  const [result] = built as { output: { code: string }[] }[];
  return result!.output[0]!.code;
}

/**
 * Maps paths relative to the page to the functions that make their content. The dev server and
 * generateBundle both use it, so a new entry is served and released without further changes.
 */
const files: Record<string, (settings: Settings) => Content | Promise<Content>> = {
  'page.css': () => read('src/container/page.css'),
  'manifest.json': manifest,
  'icons/icon.svg': () => read('src/container/icon.svg'),
  'version.txt': ({ version, label, buildDate }) => {
    // The fixed language and time zone keep the text independent of the computer that builds it.
    const date = new Date(buildDate).toLocaleString('en-US', {
      dateStyle: 'long',
      timeStyle: 'medium',
      hourCycle: 'h23',
      timeZone: 'UTC',
    });
    return `version: ${version}\nlabel: ${label}\ndate: ${date}\n`;
  },
};
for (const name of SCRIPTS) files[`${name}.js`] = settings => script(name, settings);
for (const size of ICONS) {
  files[`icons/${size}.png`] = () =>
    sharp(Buffer.from(read('src/container/icon.svg')))
      .resize(size)
      .png()
      .toBuffer();
}

/** Creates the client's page: scripts, styles, icons, and the client itself as "app.js". */
export function pagePlugin(packs: PackSet): Plugin {
  const settled = () => packs.made.then(() => readBuild(packs));
  return {
    name: 'page',
    transformIndexHtml: { order: 'pre', handler: async html => page(html, await settled(), true) },
    configureServer({ middlewares }) {
      middlewares.use((request, response, next) => {
        // Without the query and the leading slash, the path has the form of the keys in `files`,
        // such as "icons/192.png".
        const name = new URL(request.url ?? '/', 'http://localhost').pathname.slice(1);
        if (name === 'app.js') {
          response.setHeader('Content-Type', 'text/javascript');
          response.end("import '/src/app/main.ts';");
        } else if (name !== 'serviceWorker.js' && files[name]) {
          const types = { css: 'text/css', js: 'text/javascript', svg: 'image/svg+xml' };
          const type = types[name.split('.').pop() as keyof typeof types];
          if (type) response.setHeader('Content-Type', type);
          // `next` as the second handler receives the errors of both earlier steps, so a failed
          // script or icon is reported instead of leaving the request open.
          settled()
            .then(files[name])
            .then(content => response.end(content), next);
        } else next();
      });
    },
    async generateBundle(_options, bundle) {
      const emit = (fileName: string, source: Content) => this.emitFile({ type: 'asset', fileName, source });
      // The files of a build share this one object, so version.txt and the scripts carry the same
      // build date.
      const settings = await settled();
      const entry = Object.values(bundle).find(chunk => chunk.type === 'chunk' && chunk.isEntry)!;
      // The launcher loads the client as "app.js" with its version, but chunks import it by its own name.
      emit('app.js', `import './${entry.fileName}';\n`);
      // Web servers look for "index.html" by default.
      for (const name of ['index.htm', 'index.html']) emit(name, page(read('index.html'), settings, false));
      // This page starts the client in debug mode, which can replay the log of a table.
      const chooser = '<input type="file" id="fileSelector" hidden /></body>';
      emit('debug.html', page(read('index.html'), settings, false).replace('</body>', chooser));
      if (settings.data.firebaseConfig['apiKey']) emit('pushWorker.js', await script('pushWorker', settings));
      await Promise.all(Object.entries(files).map(async ([name, make]) => emit(name, await make(settings))));
    },
  };
}
