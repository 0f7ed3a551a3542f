import { DataLabelMixin } from '../src/display/binding/DataLabelMixin';
import { Background } from '../src/framework/components/Background';

/** A skin in one of its states, which may come from data. It replaces controls with states in samples. */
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
