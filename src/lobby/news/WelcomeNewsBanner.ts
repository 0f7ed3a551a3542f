/*
 * Shows the picture of one news item and makes it clickable if the item has a link. Setting the
 * data replaces the listeners of the previous item, derives action and cursor from the link, and
 * picks the picture address from the format. For an item with two pictures, the banner also
 * listens to the stage and changes the address when the orientation changes.
 */
import { ServerAsset } from '../../assets/download/ServerAsset';
import { ServerAssets } from '../../assets/download/ServerAssets';
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { MouseCall } from '../../display/objects/MouseCall';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { News } from '../../net/vocabulary/lobby/News';
import { CoveredImage } from './CoveredImage';
import type { WebNewsItem } from './NewsParser';

/**
 * Banner for one item of web news, with the picture for the current orientation. Raises "action" for its
 * link.
 */
export class WelcomeNewsBanner extends CoveredImage {
  action = '';
  /**
   * Holds the listeners that belong to the current item, including one on the shared stage, so
   * they must be cleared with each new item and in the destructor.
   */
  private readonly _whileShown = new Subscriptions(this);
  private _data: WebNewsItem | null = null;

  override destructor(): void {
    this._whileShown.clear();
    super.destructor();
  }

  get data(): WebNewsItem | null {
    return this._data;
  }

  /** If the picture couldn't be loaded, setting the same item tries again. */
  set data(value: WebNewsItem | null) {
    // Items are replaced rather than changed, so comparing references is enough.
    if (value === this._data && !this._uploadFail) return;
    this._data = value;
    const link = value?.content?.['targetUrl'];
    this.action = link ? `redirect|${link}` : '';
    this.cursor = link && AppInfo.desktop ? 'pointer' : 'default';
    // Without this, a second item with a link would add a second click listener, and one click
    // would raise the action twice.
    this._whileShown.clear();
    if (link)
      this._whileShown.on(this, {
        [MouseCall.CLICK]: () => this.callEvent(SimpleCall.ACTION, { action: this.action }),
      });
    // Both pictures are requested in advance, so the other one needn't wait for the first turn to
    // be loaded.
    if (value?.format === News.format.ORIENTED_BANNER) {
      this._whileShown.on(Resolution.stage, { [ResolutionCall.ORIENTATION]: this.onTurn });
      for (const url of [this.addressOf('verticalBanner'), this.addressOf('horizontalBanner')])
        if (url) void ServerAssets.receive(ServerAsset.IMAGE, url);
    }
    // Has to come after _data is set, because the address is derived from it. No item gives an
    // empty address.
    this.imageUrl = this.address;
  }

  private get address(): string {
    const format = this._data?.format;
    if (format === News.format.BANNER) return this.addressOf('image');
    if (format !== News.format.ORIENTED_BANNER) return '';
    return this.addressOf(Resolution.isPortrait() ? 'verticalBanner' : 'horizontalBanner');
  }

  private addressOf(name: string): string {
    const content = this._data?.content;
    // The id takes precedence over the URL. An empty id falls through to the URL as well, because
    // of ||.
    return SkinsManager.getServerAssetUrl(content?.[`${name}Id`] || content?.[`${name}Url`]);
  }

  private onTurn(): void {
    // Animation is off just for this change, so the picture for the new orientation replaces the
    // old one directly.
    this.animated = false;
    this.imageUrl = this.address;
    this.animated = true;
  }
}

Interfaces.mark(WelcomeNewsBanner, 'IActionElement');
