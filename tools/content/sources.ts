import { readdirSync, readFileSync } from 'node:fs';
import { join, relative } from 'node:path';
import { clientPacks, drawingsOf, root, type Entry } from '../packs/sources.mjs';

/** All files that the checker reads. */
export interface Sources {
  /** Configuration, texts and code, by path in the project. */
  files: Map<string, string>;
  /** The entries that drawing modules create. */
  drawn: { file: string; theme: string; entry: Entry }[];
  /** Drawing modules that fail. */
  broken: { file: string; error: string }[];
  /** Dialogs that the settings list, but that do not exist yet. */
  planned: readonly string[];
}

const READ = /^resources\/.*\.(xml|json)$|^src\/(?!.*(\.test\.ts|\/test[A-Z]\w*\.ts)$).*\.ts$/;

export async function readSources(): Promise<Sources> {
  const paths = ['resources', 'src']
    .flatMap(top => readdirSync(join(root, top), { recursive: true, withFileTypes: true }))
    .map(entry => relative(root, join(entry.parentPath, entry.name)).replaceAll('\\', '/'))
    .filter(path => READ.test(path))
    .toSorted();
  const read = (path: string) => readFileSync(join(root, path), 'utf8');
  const sources: Sources = {
    files: new Map(paths.map(path => [path, read(path)])),
    drawn: [],
    broken: [],
    planned: read('tools/content/planned.txt').match(/^\w+/gm) ?? [],
  };
  for (const pack of clientPacks) {
    const file = `art/${pack}/pack.mjs`;
    try {
      for (const [theme, entries] of Object.entries(await drawingsOf(pack))) {
        sources.drawn.push(...entries.map(entry => ({ file, theme, entry })));
      }
    } catch (error) {
      sources.broken.push({ file, error: String(error) });
    }
  }
  return sources;
}
