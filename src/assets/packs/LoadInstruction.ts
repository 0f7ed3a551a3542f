import type { DownloadMethod } from './DownloadMethod';

/** Entry of a pack description. It may have more fields. */
export interface PackEntry {
  /** File name inside the pack. Some types add the extension. */
  name: string;
  type: string;
  /** Resource id. If missing, the name is the id. */
  id?: string;
  /** Size in bytes, for the progress. */
  size?: number;
  /** Number of page images, if it is an atlas with several. */
  atlasesCount?: number;
  theme?: string;
  uploadToGPU?: boolean;
  [field: string]: unknown;
}

/** File to load. */
export interface LoadInstruction {
  path: string;
  downloadMethod: DownloadMethod;
  /** Entry that the file belongs to. */
  loadingInfo: PackEntry;
  /** Id of the resource that the file belongs to. */
  id?: string;
  /** Page number in an atlas. */
  index?: number;
  /** Bytes of this file, if its entry has several files. */
  estimatedSize?: number;
  /** One theme, or several joined by "|". */
  theme?: string;
}

/** Returns the expected size of a file in bytes, or 0 if it is unknown. */
export function expectedSize({ estimatedSize, loadingInfo }: LoadInstruction): number {
  for (const size of [estimatedSize, loadingInfo.size]) if (typeof size === 'number' && size > 0) return size;
  return 0;
}
