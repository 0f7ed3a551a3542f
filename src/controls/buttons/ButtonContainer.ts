import { DataSprite } from '../../display/binding/DataSprite';

/**
 * Contains everything that a button draws, so that a press can scale the content but not the button itself.
 */
export class ButtonContainer extends DataSprite {
  override containDataElements(): boolean {
    return true;
  }
}
