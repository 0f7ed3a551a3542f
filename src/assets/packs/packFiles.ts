import { AppInfo } from '../../core/environment/AppInfo';
import { DEVICE_TYPES } from '../../core/environment/DeviceType';
import { Themes } from '../../display/style/Themes';
import { BitmapFonts } from '../fonts/BitmapFonts';
import { DownloadMethod } from './DownloadMethod';
import { FileExtension } from './FileExtension';
import { ConditionResult, LoadCondition, type LoadConditionRecord } from './LoadCondition';
import type { LoadInstruction, PackEntry } from './LoadInstruction';
import { ResourceType } from './ResourceType';

/** Content of a "resources.json". The entries of a theme may also be under the name of the theme. */
export interface PackDescription {
  themes?: string[];
  /** Used if `themes` is missing. Several themes may be joined by "|". */
  theme?: string;
  resources?: PackEntry[];
  version?: number | string;
  nocache?: string;
  /**
   * "absolute" if the files are in the folder of the description. Otherwise each theme has its own folder.
   */
  downloadType?: string;
  size?: number;
  loadAllFontSizes?: boolean;
  [theme: string]: unknown;
}

type File = Pick<LoadInstruction, 'downloadMethod' | 'index' | 'estimatedSize'> & {
  suffix: string;
  /** True if its bytes are counted with another file of the entry. */
  companion?: boolean;
};

const { IMAGE, JSON, XML, BLOB, BINARY } = DownloadMethod;
const { PNG, FNT, SVG } = FileExtension;

const page: File = { suffix: PNG, downloadMethod: IMAGE };

/** Files of an entry by its type. Other types are loaded as plain bytes. */
const FILES: Partial<Record<string, readonly File[]>> = {
  [ResourceType.ATLAS]: [page, { suffix: FileExtension.JSON, downloadMethod: JSON, companion: true }],
  [ResourceType.IMAGE]: [{ suffix: '', downloadMethod: IMAGE }],
  [ResourceType.MSDF_FONT]: [page, { suffix: FNT, downloadMethod: XML, companion: true }],
  [ResourceType.FONT]: [page, { suffix: FileExtension.XML, downloadMethod: XML, companion: true }],
  [ResourceType.JSON]: [{ suffix: FileExtension.JSON, downloadMethod: JSON }],
  [ResourceType.LOTTIE]: [{ suffix: FileExtension.JSON, downloadMethod: JSON }],
  [ResourceType.XML]: [{ suffix: FileExtension.XML, downloadMethod: XML }],
  [ResourceType.ZIP]: [{ suffix: '', downloadMethod: BLOB }],
  [ResourceType.VECTOR_BUNDLE]: [{ suffix: '', downloadMethod: BLOB }],
  [ResourceType.GIF]: [{ suffix: '', downloadMethod: BLOB }],
  [ResourceType.APNG]: [{ suffix: '', downloadMethod: BLOB }],
  [ResourceType.WEBP]: [{ suffix: '', downloadMethod: BLOB }],
  [ResourceType.VECTOR_IMAGE]: [{ suffix: SVG, downloadMethod: IMAGE }],
};
const RAW: readonly File[] = [{ suffix: '', downloadMethod: BINARY }];

const SOUNDS: string[] = [ResourceType.SOUND, ResourceType.BACKGROUND_SOUND];
/** Formats from least to best supported. */
const SOUND_FORMATS = ['flac', 'ogg', 'mp3'];

/** Returns the files in a pack description, starting with the last theme and the last entry. */
export function listFiles(
  url: string,
  description: PackDescription | null | undefined,
  test: (entry: PackEntry) => ConditionResult,
): LoadInstruction[] {
  if (typeof description !== 'object' || !description) return [];
  const { loadAllFontSizes } = description;
  const { themes } = description;
  const names = Array.isArray(themes) && themes.length ? themes : [description.theme || Themes.COMMON];
  const versions = [description.version, description.nocache].filter(Boolean);
  const query = versions.length ? `?version=${versions.join('_')}` : '';
  const absolute = description.downloadType === 'absolute';
  const folders = url.split('/');
  const file = folders.pop()!;
  if (!absolute) folders.push(file.split('.')[0]!);
  const folder = folders.join('/');

  let listed: { entry: PackEntry; theme: string; files: LoadInstruction[] }[] = [];
  for (const theme of names.toReversed()) {
    const defaults: PackEntry[] = [];
    for (const entry of entriesOf(description, theme).toReversed()) {
      const result = test(entry);
      if (result === ConditionResult.SKIP) continue;
      const path = `${folder}/${escapeHash(absolute ? entry.name : `${theme}/${entry.name}`)}`;
      if (entry.type === ResourceType.FONT && !loadAllFontSizes && !isFontSizeWanted(path)) continue;
      if (result === ConditionResult.DEFAULT) defaults.push(entry);
      listed.push({ entry, theme, files: filesOf(entry, theme, path, query) });
    }
    for (const entry of defaults) {
      const replaced = listed.some(other => other.entry !== entry && idOf(other.entry) === idOf(entry));
      if (replaced) listed = listed.filter(other => other.entry !== entry || other.theme !== theme);
    }
  }
  return chooseSounds(listed.flatMap(({ files }) => files));
}

/** Decides about an entry. The first condition that applies to it counts. */
export function decideEntry(entry: PackEntry, conditions: readonly LoadConditionRecord[]): ConditionResult {
  const { LOAD, SKIP, DEFAULT } = ConditionResult;
  for (const { type, value, def } of conditions) {
    if (type === LoadCondition.THEME) {
      if (!entry.theme || entry.theme === value) return LOAD;
      return entry.theme === def ? DEFAULT : SKIP;
    }
    if (type === LoadCondition.DEVICE) {
      const words = entry.name.split('_');
      if (DEVICE_TYPES.some(device => words.includes(device))) return words.includes(value) ? LOAD : SKIP;
    }
    if (type === LoadCondition.INCLUDE && entry.name.includes(value)) return LOAD;
    if (type === LoadCondition.EXCLUDE && entry.name.includes(value)) return SKIP;
  }
  return LOAD;
}

/** Escapes the "#" in themes such as "move#poker". In an address, it would cut off the rest. */
const escapeHash = (path: string): string => path.replaceAll('#', '%23');

function entriesOf(description: PackDescription, theme: string): PackEntry[] {
  const entries = description[theme] ?? description.resources;
  return Array.isArray(entries) ? entries : [];
}

function idOf(entry: PackEntry): string {
  return entry.id || entry.name;
}

function filesOf(entry: PackEntry, theme: string, path: string, query: string): LoadInstruction[] {
  let files = FILES[entry.type] ?? RAW;
  const { atlasesCount: count, size = 0 } = entry;
  if (entry.type === ResourceType.ATLAS && typeof count === 'number') {
    const pages = Array.from({ length: count }, (_, index): File => {
      return { ...page, suffix: `_${index}${PNG}`, index, estimatedSize: size / count };
    });
    files = [...pages, ...files.slice(1)];
  }
  return files.map(({ suffix, companion, ...file }) => ({
    ...file,
    id: idOf(entry),
    theme,
    path: path + suffix + query,
    loadingInfo: companion ? { ...entry, size: 0 } : entry,
  }));
}

/** True if this size of a bitmap font is needed. Emoticons are always needed. */
function isFontSizeWanted(path: string): boolean {
  const size = Number.parseInt(path.slice(path.lastIndexOf('_') + 1), 10);
  return path.includes('emoticons') || BitmapFonts.fontSizes.includes(size);
}

/** Chooses one format for each sound: "flac" on Apple systems, otherwise the best supported one. */
function chooseSounds(instructions: LoadInstruction[]): LoadInstruction[] {
  const chosen = new Map<string, { instruction: LoadInstruction; rank: number }>();
  const apple = AppInfo.os(['ios', 'mac']);
  const sounds = instructions.filter(({ loadingInfo }) => SOUNDS.includes(loadingInfo.type));
  for (const instruction of sounds) {
    const [name = '', format = ''] = instruction.id!.split('.');
    const rank = apple && format === 'flac' ? SOUND_FORMATS.length : SOUND_FORMATS.indexOf(format);
    if (rank > (chosen.get(name)?.rank ?? -Infinity)) chosen.set(name, { instruction, rank });
  }
  const kept = new Set([...chosen.values()].map(({ instruction }) => instruction));
  return instructions.filter(item => !SOUNDS.includes(item.loadingInfo.type) || kept.has(item));
}
