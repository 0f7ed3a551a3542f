import { DataSprite } from '../../display/binding/DataSprite';

/** Holds all that a button draws, so that a press can scale it without moving the button. */
export class ButtonContainer extends DataSprite {
  override containDataElements(): boolean {
    return true;
  }
}
