/*
 * Turns the content of one downloaded file into the resource object for its id. The entry type
 * picks the class, with a plain resource for types that have no class of their own. Atlases and
 * fonts arrive as several files, so the caller passes the object so far as `known` and gets the
 * same one back with the new part added. Other types ignore `known` and build a new object.
 */
import { QVLog } from '../../core/log/QVLog';
import type { ArchiveData } from '../download/ArchiveData';
import type { AnimatedResource } from '../images/AnimatedResource';
import { animationClasses } from '../images/animationClasses';
import { DownloadMethod } from './DownloadMethod';
import { ImageResource } from './ImageResource';
import type { LoadInstruction } from './LoadInstruction';
import { ResourceType } from './ResourceType';
import { fileNameParts, SimpleResource } from './SimpleResource';

export type Resource = ImageResource | SimpleResource | AnimatedResource;

const SHEETS: string[] = [ResourceType.ATLAS, ResourceType.FONT, ResourceType.MSDF_FONT];

/** Returns the resource of a loaded file. `known` is the resource so far, if it has several files. */
export function makeRecord(instruction: LoadInstruction, content: any, known?: Resource): Resource {
  const { id = '', path, loadingInfo } = instruction;
  const { type } = loadingInfo;
  if (SHEETS.includes(type)) {
    const sheet = known instanceof ImageResource ? known : new ImageResource(type);
    addToSheet(sheet, instruction, content);
    return sheet;
  }
  if (type === ResourceType.IMAGE || type === ResourceType.VECTOR_IMAGE) {
    return Object.assign(new ImageResource(type), { data: loadingInfo, source: content });
  }
  if (type === ResourceType.VECTOR_BUNDLE) {
    // The content is the unpacked archive. Its images become the pages in archive order, and its
    // first "json" entry becomes the description.
    const entries: ArchiveData[] = content;
    return Object.assign(new ImageResource(type), {
      data: loadingInfo,
      sources: entries.flatMap(({ data }) => (data instanceof HTMLImageElement ? data : [])),
      svgData: entries.find(({ extension }) => extension === 'json')?.data,
    });
  }
  const Animation = animationClasses[type];
  if (!Animation) return new SimpleResource(path, content, type);
  const animation = new Animation(id);
  animation.name = fileNameParts(path)[0]!;
  animation.source = content;
  return animation;
}

/**
 * Puts one file in the field for its download method, so the files of a sheet can arrive in any
 * order.
 */
function addToSheet(sheet: ImageResource, { downloadMethod, index }: LoadInstruction, content: any): void {
  if (downloadMethod === DownloadMethod.IMAGE) {
    // Compared with undefined because 0 is a valid page index.
    if (index === undefined) sheet.source = content;
    else (sheet.sources ??= [])[index] = content;
  } else if (downloadMethod === DownloadMethod.XML) sheet.xmlFontData = content;
  else if (sheet.data) {
    // The first description is kept; a second one is only logged.
    QVLog.error(`Duplicate resource data: ${JSON.stringify(sheet.data)}`, '[- ResourcesLoader -]');
  } else sheet.data = content;
}
