import type { Filter } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import type { IRootFilter } from './IRootFilter';

/**
 * Blend modes by their number in filter styles. Filters support only these. All others are drawn as "normal".
 */
const BLEND_MODES = ['normal', 'add', 'multiply', 'screen'] as const;

export const blendModeOf = (value = 0) => BLEND_MODES[value] ?? 'normal';

interface Styled<S> extends IRootFilter {
  options: Partial<S>;
  update(): void;
}

/** Creates a filter class that has a style. The style is applied when it is set and with each update. */
export function styledFilter<S extends object, F extends Filter>(
  Base: new () => F,
): abstract new (style?: S | null) => F & Styled<S> {
  abstract class StyledFilter extends (Base as new () => Filter) {
    private _options: Partial<S>;

    constructor(style?: S | null) {
      super();
      this._options = { ...style };
      this.update();
    }

    get options(): Partial<S> {
      return this._options;
    }

    set options(value: Partial<S>) {
      if (value === this._options) return;
      this._options = { ...value };
      this.update();
    }

    abstract update(): void;
  }
  Interfaces.mark(StyledFilter, 'IRootFilter');
  return StyledFilter as unknown as abstract new (style?: S | null) => F & Styled<S>;
}
