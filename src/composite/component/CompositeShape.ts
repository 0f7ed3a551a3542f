/*
 * Provides a filled shape whose fill and tint can be given as texts. Each setter keeps the value
 * as written for its getter and hands the extracted colour to SimpleShape.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { DisplayUtils } from '../../display/objects/DisplayUtils';
import { SimpleShape } from '../../display/objects/SimpleShape';
import type { TypeTable } from '../params/vocabulary';

const TYPES: TypeTable = { shapeColor: 'string', tint: 'string' };

/** Element "Shape": a filled shape. Its colours may be texts. */
export class CompositeShape extends SimpleShape {
  private _colorText: string | number = '';
  private _tintText: string | number = '';

  get types(): TypeTable {
    return TYPES;
  }

  override get shapeColor(): any {
    return this._colorText;
  }

  override set shapeColor(value: string | number) {
    this._colorText = value;
    super.shapeColor = DisplayUtils.extractColor(value, 0);
  }

  override get tint(): any {
    return this._tintText;
  }

  override set tint(value: string | number) {
    this._tintText = value;
    // White is passed here and 0 for the fill, because a tint multiplies colours: white leaves the
    // fill as it is, while 0 would turn it black.
    super.tint = DisplayUtils.extractColor(value, 0xffffff);
  }
}

Interfaces.mark(CompositeShape, 'ICompositePrimitive', 'ITintable');
