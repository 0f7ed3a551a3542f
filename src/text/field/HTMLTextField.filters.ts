import { QVLog } from '../../core/log/QVLog';
import type { FilterStyle } from '../../display/filters/filterStyles';
import { FilterStyleManager, type RootFilter } from '../../display/filters/FilterStyleManager';
import { CacheContainer } from '../../display/objects/CacheContainer';
import type { StageRenderer } from '../../display/renderer/createRenderer';
import { Resolution } from '../../display/stage/Resolution';
import type { HTMLTextField } from './HTMLTextField';

/** Symbols that need no filter. */
const BLANKS: readonly string[] = [' ', '\u00a0'];

/** Applies the filters of the text's style. Reuses existing ones. */
export function applyFilters(field: HTMLTextField): void {
  const styles = field._textStyle.filtersConfig as readonly FilterStyle[] | undefined;
  const last = field._styleFilters;
  if (!styles?.length || !hasInk(field)) {
    if (last) field._contentContainer.filters = [];
    field._styleFilters = undefined;
    return;
  }
  const filters = new Map<object, RootFilter>();
  for (const style of styles) {
    const filter = last?.get(style) ?? FilterStyleManager.createFilter(style);
    if (filter) filters.set(style, filter);
  }
  const isSame = last?.size === filters.size && styles.every(style => last.has(style));
  if (!isSame) field._contentContainer.filters = [...filters.values()];
  field._styleFilters = filters;
  for (const filter of filters.values()) filter.update();
}

const hasInk = ({ _filledLines }: HTMLTextField): boolean =>
  _filledLines.some(line => line.symbols.some(({ symbol }) => !BLANKS.includes(symbol.grapheme)));

/**
 * Replaces the filtered text with a picture of it. A picture works in only one renderer and has the
 * resolution of the stage at that time, so it is created again if one of them changes.
 */
export function takePicture(field: HTMLTextField, renderer: StageRenderer): void {
  const resolution = renderer.resolution * (Resolution.stage.scaleX || 1);
  if (renderer === field._pictureRenderer && resolution === field._pictureResolution) return;
  dropPicture(field);
  field._pictureRenderer = renderer;
  field._pictureResolution = resolution;
  try {
    field._picture = CacheContainer.getScreenshot(field._contentContainer, renderer);
  } catch (error) {
    QVLog.warn(`caching is failed ${field._label} name:${field.name} ${String(error)}`, field);
  }
  if (!field._picture) return;
  field._contentContainer.visible = false;
  field.addChildAt(field._picture, 1);
}

export function dropPicture(field: HTMLTextField): void {
  field._picture?.destroy({ texture: true, textureSource: true });
  field._picture = field._pictureRenderer = undefined;
  field._contentContainer.visible = true;
}
