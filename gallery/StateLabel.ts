import { GroundLabel } from '../src/framework/components/GroundLabel';

/** A label with a skin that has states. It replaces buttons and tabs in samples. */
export class StateLabel extends GroundLabel {
  state = '';

  /** Uses the styles of normal labels. */
  override toClassName(): string {
    return GroundLabel.name;
  }

  override getSkin(skin: string): ReturnType<GroundLabel['getSkin']> {
    return super.getSkin(skin, this.state);
  }
}
