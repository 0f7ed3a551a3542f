import { GroundLabel } from '../src/framework/components/GroundLabel';

/** A label on a skin with states. Stands in for buttons and tabs. */
export class StateLabel extends GroundLabel {
  state = '';

  /** It has the styles of plain labels. */
  override toClassName(): string {
    return GroundLabel.name;
  }

  override getSkin(skin: string): ReturnType<GroundLabel['getSkin']> {
    return super.getSkin(skin, this.state);
  }
}
