import { DataLabelMixin } from '../src/display/binding/DataLabelMixin';
import { Background } from '../src/framework/components/Background';

/** A skin in one of its states, which the data may choose. Stands in for the controls that have states. */
export class StatePicture extends DataLabelMixin(Background) {
  state = '';

  override getDataLabelFormatStyle(): string {
    return '';
  }

  override drawDataLabel(): void {
    this.state = this._dataLabel?.value ?? '';
    this.invalidateStyles();
    this.invalidateSize();
  }

  override getSkin(skin: string): ReturnType<Background['getSkin']> {
    return super.getSkin(skin, this.state);
  }
}
