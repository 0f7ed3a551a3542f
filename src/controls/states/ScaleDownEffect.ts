import { ScaleEffect } from './ScaleEffect';

/** Effect of a press: the target shrinks. */
export class ScaleDownEffect extends ScaleEffect {
  constructor(scale: number, duration: number) {
    super(1, [[scale, duration]], 'none');
  }
}
