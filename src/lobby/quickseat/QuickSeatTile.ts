/*
 * Lays a button over the whole quick-seat header and passes its taps on as the tile's own event.
 */
import { Button } from '../../controls/buttons/Button';
import { SimpleCall } from '../../core/events/SimpleCall';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { QuickSeatHeader } from './QuickSeatHeader';

/** Block in the lobby's home part. Raises "action" when it is tapped. */
export class QuickSeatTile extends QuickSeatHeader {
  private readonly _rim = Object.assign(new Button(), {
    skin: 'quickSeatTile',
    action: PokerActions.LOBBY_QUICK_SEAT,
  });

  override configurate(): void {
    super.configurate();
    this.addChild(this._rim).addEvent(SimpleCall.ACTION, () => this.callEvent(SimpleCall.ACTION));
  }

  /**
   * The button gets the tile's current size at each drawing, so that the whole tile stays
   * tappable.
   */
  override drawLayout(): void {
    super.drawLayout();
    this.name = `quickSeat_${this.data?.id}`;
    this._rim.setSize(this.width, this.height);
  }
}
