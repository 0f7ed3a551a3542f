/*
 * Provides an editable text element whose text format follows its theme, component and state. A
 * state change arrives at drawState, which redraws the format, and getTextStyle finds the one for
 * the current state, falling back to the plain format if the state has none of its own. The theme
 * must be set before any format is looked up, so the constructor assigns it before configurate.
 */
import { QVTextEditor } from '../../controls/inputs/QVTextEditor';
import { Interfaces } from '../../core/events/Interfaces';
import { DataRootMixin } from '../../display/binding/DataRootMixin';
import { DataVisibleMixin } from '../../display/binding/DataVisibleMixin';
import type { TextFormat } from '../../display/style/textFormat';
import { SimpleStateMixin } from '../mixins/SimpleStateMixin';
import type { TypeTable } from '../params/vocabulary';
import { formatForState } from './textFormats';

const TYPES: TypeTable = {
  format: 'string',
  password: 'boolean',
  readonly: 'boolean',
  maxChars: 'number',
  restrict: 'string',
  keyboardInputOffset: 'number',
  value: 'string',
  multiline: 'boolean',
  inputMode: 'string',
  unfocusEvent: 'string',
  typedOver: 'boolean',
};

/** Element "Editor": a text editor. Its text format depends on its state. */
export class CompositeEditor extends SimpleStateMixin(DataVisibleMixin(DataRootMixin(QVTextEditor))) {
  constructor(
    private readonly _component: string,
    theme: string,
  ) {
    super();
    this.theme = theme;
    this.configurate();
  }

  get types(): TypeTable {
    return TYPES;
  }

  override drawState(): void {
    this.drawFormat();
  }

  override drawFormat(): void {
    // Without a format id there is nothing to look up, so the inherited drawing is skipped.
    if (this.format) super.drawFormat();
  }

  override getTextStyle(): TextFormat | undefined {
    return formatForState(this.theme, this._component, this.format, this.state);
  }
}

Interfaces.mark(CompositeEditor, 'ICompositePrimitive');
