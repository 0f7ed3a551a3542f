/**
 * Describes the result of packing an atlas: encoded pages, and a frame record that locates each
 * picture on them.
 */
export interface AtlasPicture {
  f: { x: number; y: number; w: number; h: number };
  /**
   * Full size before trimming; like t, it is present only if transparent borders were cut off.
   */
  s?: { w: number; h: number };
  t?: { x: number; y: number; w: number; h: number };
  l?: { x?: number[]; y?: number[] };
  ob?: Record<string, number>;
}
export function makeAtlas(
  atlas: { id: string; theme: string; skins: Record<string, unknown>; ratio?: number },
  folder: string,
): Promise<{ pages: Buffer[]; description: { skinsIds: string[]; skinsInfo: Record<string, any> } }>;
