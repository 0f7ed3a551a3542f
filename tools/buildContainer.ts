import { cpSync, mkdirSync, mkdtempSync, readFileSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Plugin } from 'vite';
import { root } from './install.mjs';
import { readBuild, script } from './pagePlugin.ts';

const read = (name: string) => readFileSync(join(root, 'src/container/phone', name), 'utf8');

/** Everything of the container's folder but the client: start page, version record, shell and framework. */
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

/** Makes the folder that goes into a phone's container, "container/www" beside the client's. */
export const containerPlugin = (): Plugin => ({
  name: 'container',
  writeBundle: {
    // After the packs were copied.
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

/** The container's folder around a client that is built already, for as long as this process runs. */
export async function buildContainer(client: string): Promise<string> {
  // A whole test run has built both.
  if (client === process.env['BUILT_CLIENT']) return join(client, '../container/www');
  const folder = mkdtempSync(join(tmpdir(), 'container-'));
  process.once('exit', () => rmSync(folder, { recursive: true, force: true }));
  await writeShell(folder);
  symlinkSync(client, join(folder, 'application'));
  return folder;
}
