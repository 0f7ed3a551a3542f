import { cpSync, mkdirSync, mkdtempSync, readFileSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Plugin } from 'vite';
import { root } from './install.mjs';
import { readBuild, script } from './pagePlugin.ts';

const read = (name: string) => readFileSync(join(root, 'src/container/phone', name), 'utf8');

/** Writes the container's files, except for the client: start page, version file, shell and framework. */
async function writeShell(folder: string): Promise<void> {
  const settings = readBuild({ versions: {} });
  const { version, label, data, containerFramework } = settings;
  const { updateConfigUrl, ...client } = JSON.parse(read('client.json'));
  const description = JSON.stringify({ ...client, siteId: data.siteId }).replaceAll('<', '\\u003c');
  const files = {
    'main.html': read('main.html')
      .replace('%APP_NAME%', () => data.appName)
      .replace('%FRAMEWORK%', () => containerFramework.file)
      .replace("'%CLIENT_DATA%'", () => description),
    'version.json': JSON.stringify({ current: version, label, updateConfigUrl }),
    'container.js': await script('phone/shell', settings),
    [containerFramework.file]: await script('phone/browser/framework', settings),
  };
  mkdirSync(folder, { recursive: true });
  for (const [name, content] of Object.entries(files)) writeFileSync(join(folder, name), content);
}

/** Creates the folder for the phone container: "container/www" next to the client's folder. */
export const containerPlugin = (): Plugin => ({
  name: 'container',
  writeBundle: {
    // Runs after the packs have been copied.
    order: 'post',
    sequential: true,
    async handler({ dir }) {
      const folder = join(dir!, '../container/www');
      rmSync(folder, { recursive: true, force: true });
      await writeShell(folder);
      cpSync(dir!, join(folder, 'application'), { recursive: true });
    },
  },
});

/** Creates a temporary container folder with an existing client. It is deleted when this process ends. */
export async function buildContainer(client: string): Promise<string> {
  // `npm test` has already built both.
  if (client === process.env['BUILT_CLIENT']) return join(client, '../container/www');
  const folder = mkdtempSync(join(tmpdir(), 'container-'));
  process.once('exit', () => rmSync(folder, { recursive: true, force: true }));
  await writeShell(folder);
  symlinkSync(client, join(folder, 'application'));
  return folder;
}
