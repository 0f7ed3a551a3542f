import type { DownloadMethod } from './DownloadMethod';

/** One entry of a pack description; other fields travel with it. */
export interface PackEntry {
  /** The file name inside the pack; without its extension for the types that imply one. */
  name: string;
  type: string;
  /** The resource id; the name when absent. */
  id?: string;
  /** Bytes, for the progress. */
  size?: number;
  /** An atlas of this many page images. */
  atlasesCount?: number;
  theme?: string;
  uploadToGPU?: boolean;
  [field: string]: unknown;
}

/** One file to fetch. */
export interface LoadInstruction {
  path: string;
  downloadMethod: DownloadMethod;
  /** The entry that the file belongs to. */
  loadingInfo: PackEntry;
  /** The resource id that the file belongs to. */
  id?: string;
  /** The page of an atlas. */
  index?: number;
  /** Bytes of this one file, when its entry has several. */
  estimatedSize?: number;
  /** One theme, or several joined by "|". */
  theme?: string;
}

/** The bytes that a file is expected to have; 0 when nobody knows. */
export function expectedSize({ estimatedSize, loadingInfo }: LoadInstruction): number {
  for (const size of [estimatedSize, loadingInfo.size]) if (typeof size === 'number' && size > 0) return size;
  return 0;
}
