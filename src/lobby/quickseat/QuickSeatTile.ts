import { Button } from '../../controls/buttons/Button';
import { SimpleCall } from '../../core/events/SimpleCall';
import { MaskSkin } from '../../display/objects/MaskSkin';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { QuickSeatHeader } from './QuickSeatHeader';

/** A block on the lobby's home part. Raises "action" when it is tapped. */
export class QuickSeatTile extends QuickSeatHeader {
  private readonly _rim = Object.assign(new Button(), {
    skin: 'quickSeatTile',
    action: PokerActions.LOBBY_QUICK_SEAT,
  });

  /** A little less round than the rim, which hides its rough edge. */
  private readonly _clip = new MaskSkin('rect|11');

  override configurate(): void {
    super.configurate();
    this.mask = this.addChild(this._clip);
    this.addChild(this._rim).addEvent(SimpleCall.ACTION, () => this.callEvent(SimpleCall.ACTION));
  }

  override drawLayout(): void {
    super.drawLayout();
    this.name = `quickSeat_${this.data?.id}`;
    for (const part of [this._rim, this._clip]) part.setSize(this.width, this.height);
  }
}
