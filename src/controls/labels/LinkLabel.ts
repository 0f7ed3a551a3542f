/*
 * Adds a data source, pictures from the server and its own routing of link addresses to the label.
 * Listeners of "link" come first, and without them UrlNavigator opens the address if a referrer is
 * known.
 */
import { UrlNavigator } from '../../core/addresses/UrlNavigator';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { DataSourceMixin } from '../../display/binding/DataSourceMixin';
import { ServerImageSymbolProcessor } from '../images/ServerImageSymbolProcessor';
import { Label } from './Label';

/**
 * Text that can contain pictures from the server. Its "event:" links report the screen on which they were
 * clicked.
 */
export class LinkLabel extends DataSourceMixin(Label) {
  uiReferrer = '';
  uiReferrerContext = '';

  constructor() {
    super();
    this.addSpecialSymbolProcessor(ServerImageSymbolProcessor.instance);
  }

  override dispatchEventWithLinkUrl(url: string, target: string | undefined): boolean {
    // "shop" with the context "offers" gives "shop:offers". A context without a referrer gives
    // ":offers", which still counts as one.
    const sourceReferrer = this.uiReferrer + (this.uiReferrerContext ? `:${this.uiReferrerContext}` : '');
    if (this.hasEvents(SimpleCall.LINK)) this.callEvent(SimpleCall.LINK, { url, target, sourceReferrer });
    else if (sourceReferrer) void UrlNavigator.open(url, { sourceReferrer, ...(target && { target }) });
    else return false;
    // True means that the link was handled here, false that it was neither reported nor opened.
    return true;
  }
}

Interfaces.mark(LinkLabel, 'IUIReferrerHolder');
