/*
 * Maps each style type to a filter class, so that a parsed style becomes a filter by looking up
 * its `type` and passing the whole style to the constructor.
 */
import { parseFilters, type FilterStyle } from './filterStyles';
import { RootBlurFilter } from './RootBlurFilter';
import { RootColorOverlayFilter } from './RootColorOverlayFilter';
import { RootDropShadowFilter } from './RootDropShadowFilter';
import { RootGradientFilter } from './RootGradientFilter';
import { RootOutlineFilter } from './RootOutlineFilter';

const FILTERS = {
  dropShadow: RootDropShadowFilter,
  blur: RootBlurFilter,
  colorGradient: RootGradientFilter,
  colorOverlay: RootColorOverlayFilter,
  outline: RootOutlineFilter,
};

export type RootFilter = InstanceType<(typeof FILTERS)[FilterStyle['type']]>;

/** Parses filter styles and creates their filters. */
export class FilterStyleManager {
  static readonly parseFilters = parseFilters;

  /** Returns undefined if the type is unknown. */
  static createFilter(style: FilterStyle): RootFilter | undefined {
    // The cast adds undefined to the type, because a style that didn't come from the parser can
    // have a type without an entry here.
    const Filter = FILTERS[style.type] as (new (style: FilterStyle) => RootFilter) | undefined;
    return Filter && new Filter(style);
  }
}
