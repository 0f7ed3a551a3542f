/*
 * Turns filter elements from XML into plain style objects that are told apart by their `type`. The
 * table of fields drives the parsing: it decides which types are known, which attributes are read,
 * and whether each is read as text or as a number. A new attribute therefore needs an entry in the
 * table as well as in its interface, since the final cast hides any difference between the two.
 */
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';

export interface DropShadowStyle {
  type: 'dropShadow';
  blur: number;
  color: number;
  alpha: number;
  quality: number;
  distance: number;
  /** In degrees. */
  rotation: number;
  /** Length texts in pixels, "hl" or "sp". */
  offsetX: string;
  offsetY: string;
  pixelSizeX: number;
  pixelSizeY: number;
  blendMode?: number;
}

export interface BlurStyle {
  type: 'blur';
  blur: number;
  quality: number;
}

export interface GradientStop {
  alpha: number;
  color: number;
  /** From 0 to 1. */
  offset: number;
}

export interface GradientStyle {
  type: 'colorGradient';
  /** 0 is linear, 1 radial and 2 conic. */
  gradientType?: number;
  alpha?: number;
  /** In degrees. */
  angle?: number;
  /** 0 means no limit. */
  maxColors?: number;
  blendMode?: number;
  stops?: GradientStop[];
}

export interface ColorOverlayStyle {
  type: 'colorOverlay';
  color: number;
  alpha: number;
  blendMode?: number;
}

export interface OutlineStyle {
  type: 'outline';
  color: number;
  alpha: number;
  thickness: number;
}

export type FilterStyle = DropShadowStyle | BlurStyle | GradientStyle | ColorOverlayStyle | OutlineStyle;

/**
 * Attributes of each type with their default values. Null means that there is no default, so the field is
 * missing.
 */
const FIELDS: Record<FilterStyle['type'], Record<string, number | string | null>> = {
  dropShadow: {
    blur: 0,
    color: 0,
    alpha: 0.7,
    quality: 1,
    distance: 0,
    rotation: 0,
    offsetX: '0',
    offsetY: '0',
    pixelSizeX: 1,
    pixelSizeY: 1,
    blendMode: null,
  },
  blur: { blur: 0, quality: 1 },
  colorGradient: { gradientType: null, alpha: null, angle: null, maxColors: null, blendMode: null },
  colorOverlay: { color: 0, alpha: 1, blendMode: null },
  outline: { color: 0, alpha: 1, thickness: 1 },
};

/** Parses filter elements. Skips elements of unknown types. */
export function parseFilters(elements: readonly INode[]): FilterStyle[] {
  return elements.flatMap(element => {
    const type = XPath.string(element, '@type');
    // An own-property check, so that a type such as "constructor" doesn't match something
    // inherited from Object.
    if (!Object.hasOwn(FIELDS, type)) return [];
    const style: Record<string, unknown> = { type };
    // A text default selects the text reader. Numbers and null select the number reader, so an
    // optional field is numeric.
    for (const [name, byDefault] of Object.entries(FIELDS[type as FilterStyle['type']])) {
      const path = `@${name}`;
      const value =
        typeof byDefault === 'string'
          ? XPath.string(element, path, byDefault)
          : XPath.number(element, path, byDefault);
      // A gradient with only alpha="0.5" becomes { type: 'colorGradient', alpha: 0.5 }, and the
      // filter fills in the rest.
      if (value !== null) style[name] = value;
    }
    const stops = type === 'colorGradient' ? XPath.list(element, 'stop') : [];
    // Without stop elements the field stays missing instead of being an empty list, which lets the
    // gradient filter use its default stops.
    if (stops.length) style['stops'] = stops.map(parseStop);
    return [style as unknown as FilterStyle];
  });
}

const parseStop = (stop: INode): GradientStop => ({
  alpha: XPath.number(stop, '@alpha', 1),
  color: XPath.color(stop, '@color', 0xffffff),
  offset: XPath.number(stop, '@offset', 1),
});
