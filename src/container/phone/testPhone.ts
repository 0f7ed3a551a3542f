/*
 * Gives tests a fake phone whose files live in a map. The file functions and the returned `disk`
 * share that map, so a test can prepare files or inspect the results directly.
 */
import { vi } from 'vitest';
import { ContainerConsole } from '../../core/container/ContainerConsole';
import { logTargets } from '../../core/log/logTargets';
import type { Native, NativeFiles } from './Native';

/** Files in memory. A folder has the value `null`. */
function filesIn(disk: Map<string, Blob | null>): NativeFiles {
  // `has` is needed because a folder's `null` would look as empty as the `undefined` of a missing
  // path.
  const get = (path: string) =>
    disk.has(path) ? Promise.resolve(disk.get(path)) : Promise.reject({ code: 1 });
  const write = async (path: string, content: Blob | null) => {
    await get(path.slice(0, path.lastIndexOf('/')));
    disk.set(path, content);
  };
  return {
    applicationFolder: 'app://phone/',
    dataFolder: 'file://data/',
    documentsFolder: 'file://data/',
    typeOf: async path => ((await get(path)) ? 'FILE' : 'DIRECTORY'),
    list: async folder =>
      [...disk].flatMap(([path, content]) => {
        const name = path.slice(folder.length + 1);
        const inside = path.startsWith(`${folder}/`) && !name.includes('/');
        return inside ? { name, type: content ? ('FILE' as const) : ('DIRECTORY' as const) } : [];
      }),
    createFolder: path => write(path, null),
    read: async address => (await get(decodeURIComponent(address)))!,
    write,
    // A missing file counts as empty text, so this also creates files.
    append: async (path, text) => write(path, new Blob([(await disk.get(path)?.text()) ?? '', text])),
    remove: async removed => {
      await get(removed);
      for (const path of disk.keys()) if (`${path}/`.startsWith(`${removed}/`)) disk.delete(path);
    },
  };
}

/** Creates a phone with files and the given services. */
export function testPhone(services: Partial<Record<keyof Native, unknown>> = {}) {
  const disk = new Map<string, Blob | null>([['file://data', null]]);
  const showable = () => ({ show: vi.fn(), hide: vi.fn() });
  const phone = {
    files: filesIn(disk),
    device: { platform: 'Android', version: '13', apiLevel: 33 },
    splash: showable(),
    statusBar: showable(),
    convertFilePath: (path: string) => path,
    ...services,
  } as Native;
  vi.stubGlobal('PAGE_BUILD', { containerFramework: { global: 'phone' } });
  vi.stubGlobal('phone', phone);
  for (const stream of ['log', 'error'] as const) vi.spyOn(console, stream).mockReturnValue();
  logTargets().length = 0;
  // Earlier tests may have left lines in the log, so `log` starts at this index.
  const before = ContainerConsole.getLogs().length;
  return { phone, disk, log: () => ContainerConsole.getLogs().slice(before).join('\n') };
}
