/*
 * Shows the login form or the update screen and lets the player change the language. `create`
 * applies the session's language first, then fills the language box and builds the first screen,
 * so both start in the right language. `updateLocale` is the one path for a change, whether it
 * comes from the session or from the box. If the page can't be initialized, it is closed and built
 * again with the plain form.
 */
import { ComboBox } from '../../controls/popouts/ComboBox';
import { AppInfo } from '../../core/environment/AppInfo';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { CookieEditor } from '../../core/settings/CookieEditor';
import { InGameSettings } from '../../core/settings/InGameSettings';
import { XPath } from '../../core/xml/XPath';
import { DataService } from '../../data/DataService';
import type { ActionData } from '../../display/objects/ActionSupport';
import { ComplexFormatLocale } from '../../format/ComplexFormatLocale';
import { Lang } from '../../format/locale/Lang';
import { DataKeyCore } from '../../net/vocabulary/keys/DataKeyCore';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { NetworkServices } from '../../services/NetworkServices';
import { MobilePages } from '../../shell/pages/MobilePages';
import { MobileScreens } from '../../shell/pages/MobileScreens';
import { ScreensPage } from '../../shell/pages/ScreensPage';

const CHANGE_LOCALE = 'changeLocale';

/** The first page of the page stack: the login form with its next steps, and the language selection. */
export class LoginPage extends ScreensPage {
  /** True if the form may automatically open the operator's own login page, once. */
  canAutoLogin = false;
  /**
   * Puts the update screen in place of the form. Like `canAutoLogin`, it is reset after a failed
   * start.
   */
  showUpdateScreen = false;

  get id(): string {
    return MobilePages.LOGIN;
  }

  override create(): void {
    // Has to come before `configurateLocales`, which selects the entry that matches `Lang.locale`.
    this.updateLocale(NetworkServices.session.language?.selected);
    this.configurateLocales();
    super.create();
  }

  override close(clearState = false): void {
    // These messages were for the previous player.
    this.interaction?.hideDialogs();
    this.interaction?.hideMessages();
    super.close(clearState);
  }

  updateLocale(id: string | undefined): void {
    // Without an id, for instance when nothing is selected in the box, the current language stays.
    if (!id) return;
    AppSettings.setRecord(InGameSettings.CLIENT_LOCALE, id);
    // Encoded, because characters such as a semicolon would end the value of a cookie.
    CookieEditor.setCookie(InGameSettings.USER_LANGUAGE, encodeURIComponent(id));
    // The steps below depend on this value, and the labels are redrawn last, when the new language
    // is in place.
    Lang.locale = id;
    ComplexFormatLocale.construct();
    DataService.setData(DataKeyCore.LOCALE, Lang.locale.toLowerCase());
    this.application.refreshAppName();
    this.application.invalidateComplexLabel();
  }

  protected createMainScreen(): void {
    if (this.showUpdateScreen) this.add(MobileScreens.LOGIN_UPDATE);
    else this.add(MobileScreens.LOGIN_AUTH, { canAutoLogin: this.canAutoLogin });
  }

  /** Starts again, because there is no other page to show. */
  protected override initializeFailed(message = ''): void {
    QVLog.error(`[application] Login create failed.. ${message}`, this);
    this.close(true);
    this.destroyPool();
    // The restart shows the plain form and doesn't open the operator's page by itself, so the same
    // failure isn't simply repeated.
    this.showUpdateScreen = this.canAutoLogin = false;
    // Calls the base class directly, because the language and its box have been set up already.
    super.create();
  }

  /**
   * The debug dialog opens only while the session is idle. An install request is passed on only if
   * it comes from the current screen.
   */
  protected override eventListenerAction(type: string, target: unknown, data: ActionData): void {
    super.eventListenerAction(type, target, data);
    const { action } = data;
    if (action === CHANGE_LOCALE) this.updateLocale(this.comboboxLocales?.selectedItem?.id);
    else if (action === SimpleCall.DEBUG && !NetworkServices.session.working)
      this.interaction?.showDialog(InteractionIds.DIALOG_DEBUG);
    else if (action === PokerActions.INSTALL && target === this.currentScreen)
      this.callEvent(SimpleCall.ACTION, data);
  }

  private get comboboxLocales(): ComboBox | undefined {
    return this.element('comboboxLocales', ComboBox);
  }

  /** Offers the languages that both the client and the operator's site support. */
  private configurateLocales(): void {
    const items = AppSettings.list('localeList/item');
    const box = this.comboboxLocales;
    if (!items.length || !box) return;
    const idOf = (item: (typeof items)[number]) => XPath.string(item, '@id').toLowerCase();
    // Compared in lower case, so `en-US` and `en-us` are the same language. This is undefined if
    // the site names no languages, and then each entry that isn't hidden is offered.
    const codes = NetworkServices.session.language?.items?.map(({ code }) => code.toLowerCase());
    // On a debug domain, this reports languages of the site that the client's settings lack. It
    // doesn't change the offer.
    for (const code of (AppInfo.debugDomain && codes) || []) {
      if (items.some(item => idOf(item) === code)) continue;
      QVLog.error(`Locale with id: ${code}, has on web but missing in settingi.xml`, this);
    }
    const offered = items.filter(item => {
      if (XPath.boolean(item, '@hidden')) return false;
      if (!codes || codes.includes(idOf(item))) return true;
      if (AppInfo.debugLaunch) QVLog.error(`Locale with id: ${idOf(item)}, missing on web`, this);
      return false;
    });
    // The position is counted in the filtered list, because the box shows that one. With `en`,
    // `de` and `fr` offered, the locale `DE` gives 1.
    const current = offered.findIndex(item => idOf(item) === Lang.locale.toLowerCase());
    box.dataProvider = new ArrayCollection(offered.map(item => XPath.getAttributes(item)));
    // A current language that isn't offered gives -1, and the first entry is selected instead.
    box.selectedIndex = Math.max(current, 0);
    box.visible = items.length > 1;
  }
}
