import { createRequire } from 'node:module';
import { svg } from './drawings';

interface IconSet {
  icons: Record<string, { body: string }>;
}

let set: IconSet | undefined;

/**
 * Returns the icon that marks a special feature of a table in the lobby. The id is "tag-" and the name of an
 * icon.
 */
export function drawTag(id: string): string | undefined {
  if (!id.startsWith('tag-')) return undefined;
  set ??= createRequire(import.meta.url)('@iconify-json/ph/icons.json') as IconSet;
  const icon = set.icons[id.slice('tag-'.length)]?.body;
  if (!icon) return undefined;
  return svg(
    128,
    128,
    `<rect width="128" height="128" rx="34" fill="#33456a"/><g transform="translate(20 20) scale(.34375)" color="#c9d6f2">${icon}</g>`,
  );
}
