/*
 * Shows the picture of one news item and turns a tap on it into an "action" event with the item's
 * link. Setting data replaces the item, its link and its picture together. A press stores its
 * horizontal position, which the following click compares with its own to tell a tap from a swipe.
 */
import { ListSwitcher } from '../../controls/selectors/ListSwitcher';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { MouseCall } from '../../display/objects/MouseCall';
import type { NewsItem } from '../../net/parsers/lobby/NewsDataParser';
import { CoveredImage } from './CoveredImage';

/** One banner in the lobby's carousel. Raises "action" with its link. */
export class NewsBanner extends CoveredImage {
  action = 'redirect';
  private _data: NewsItem | null = null;

  override configurate(): void {
    super.configurate();
    let pressedAt = 0;
    this.addEvent(MouseCall.DOWN, (_type, _banner, { stageX }) => (pressedAt = stageX));
    this.addEvent(MouseCall.CLICK, (_type, _banner, { stageX }) => {
      // Ignore flicks, because they switch to the next banner.
      const tapped = Math.abs(stageX - pressedAt) < ListSwitcher.REACTION_DELTA;
      // News without a link has an empty action, so a tap on it raises nothing.
      if (tapped && this.action) this.callEvent(SimpleCall.ACTION, { action: this.action });
    });
  }

  get data(): NewsItem | null {
    return this._data;
  }

  set data(value: NewsItem | null) {
    this._data = value;
    this.action = value?.bannerLink ?? '';
    this.imageUrl = this.bannerUrl;
  }

  get newsId(): string {
    return this._data?.id ?? '';
  }

  get bannerUrl(): string {
    return this._data?.bannerUrl ?? '';
  }
}

Interfaces.mark(NewsBanner, 'IActionElement');
