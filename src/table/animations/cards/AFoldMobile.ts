import { PokerSounds } from '../../../assets/sound/PokerSounds';
import { Pixel } from '../../../core/geometry/Pixel';
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import { Resolution } from '../../../display/stage/Resolution';
import { DistributorConstants } from '../../contracts/DistributorConstants';
import { ACards } from './ACards';

/**
 * Folds the cards of a seat. They move together and fade out. Doesn't report its end, because nothing waits
 * for it.
 */
export class AFoldMobile extends ACards {
  /** Distance of the downward move, as a length. */
  cardsFoldAnimationOffset = '0';

  override distribute(request: INode, instantly = false): void {
    const row = this._elements.seats[XPath.number(request, '@seat')]?.cards;
    if (!row || instantly) return row?.clear();
    if (!XPath.boolean(request, '@soundOff')) this.audioPlayer.play(PokerSounds.SOUND_FOLD);
    const offset = Resolution.conv(new Pixel(this.cardsFoldAnimationOffset));
    this.playAll(this.marsFold(row, offset, DistributorConstants.TIME_FOLD));
  }
}
