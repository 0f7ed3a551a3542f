/*
 * Fills the elements of the menu's column from the data tree, the wallets and the player's
 * permissions, and decides which of them are visible. The constructor scans the elements once and
 * remembers the buttons that open sub-screens; selection, scrolling and visibility all rely on
 * that map. Values for the paths in `watched` go to the drawing methods, which look their elements
 * up by name and skip those the layout lacks. Visibility is kept on the elements themselves, so a
 * separator can be derived from its entries, but only after these have been set.
 */
import { TButton } from '../controls/buttons/TButton';
import { AvatarIcon } from '../controls/images/AvatarIcon';
import { Label } from '../controls/labels/Label';
import { ScrollableContent } from '../controls/scrolling/ScrollableContent';
import { AppSettings } from '../core/settings/AppSettings';
import { PokerSettings } from '../core/settings/PokerSettings';
import { ClientPermissions } from '../data/ClientPermissions';
import { Permissions as P } from '../data/Permissions';
import { ClientCurrency } from '../format/money/ClientCurrency';
import type { BuilderQVComponent } from '../framework/components/BuilderQVComponent';
import type { WalletSummary } from '../net/parsers/records/NetworkDataParser.wallets';
import { DataKeyGlobal } from '../net/vocabulary/keys/DataKeyGlobal';
import { DataKeyLobby } from '../net/vocabulary/keys/DataKeyLobby';
import { NetworkServices } from '../services/NetworkServices';
import { subScreens } from './subScreens';

export const ACTION_SCREEN = 'screen';

/**
 * Just the money type of each game is read, and each level may be missing.
 */
interface PrivateTableSettings {
  readonly gameSetting?: readonly { readonly moneyType?: { readonly moneyType?: string } }[];
}

/**
 * Written without a space, so names from the server lose theirs before they are compared with it.
 */
const PLAY_MONEY = 'PLAYMONEY';

const has = (permission: string) => ClientPermissions.checkPermission(permission);
/**
 * Decides between two entries: players with both kinds of games are permitted `btnUserTables`, the
 * others `btnMyTournaments`.
 */
const hasBothGames = () => has(P.ORVANE_FEATURES_RING_GAMES_BASE) && has(P.ORVANE_FEATURES_TOURNAMENTS);
/**
 * The disabling permission wins over everything. Otherwise the group view prevents creating
 * tables, unless the player also has direct access to tables.
 */
const mayCreateTables = () =>
  !has(P.DISABLE_CREATE_PRIVATE_TABLES) &&
  (has(P.USER_PERMISSION_DIRECT_ACCESS_TO_TABLES) || !has(P.ORVANE_FEATURES_CLIENT_TABLE_GROUP_VIEW));

/** Elements that only some players have, with their conditions. */
const PERMITTED: Readonly<Record<string, (menu: BuilderQVComponent) => boolean>> = {
  btnGifts: () => !has(P.PLAY_MONEY_ONLY),
  btnContests: () => has(P.ARTIFICIAL_CONTESTS),
  // This permission hides the entry, so it is negated.
  btnBonuses: () => !has(P.HIDE_LOCKED_BONUSES_BUTTON_FORCIBLY),
  // Needs exchange rates as well as the permission. Without data the comparison is with
  // `undefined` and gives false.
  btnCPExchange: menu =>
    menu.getServiceData(DataKeyLobby.CP_EXCHANGE_RATES)?.length > 0 && has(P.ARTIFICIAL_CP_EXCHANGE),
  btnPromoCode: () => has(P.ORVANE_FEATURES_PROMOTIONAL_CODES) && has(P.USER_PERMISSION_PROMO_CODE),
  userLevel: () => has(P.ORVANE_FEATURES_PLAYER_CP_LEVEL),
  btnMyTournaments: () => !hasBothGames(),
  btnUserTables: hasBothGames,
  btnPrivateTables: mayCreateTables,
};

/** Separators with the entries below them. A separator is visible if one of its entries is. */
const GROUPS = {
  sepTables: ['btnCashier', 'btnMyTables', 'btnPrivateTables'],
  sep0: ['btnContests', 'btnBonuses', 'btnCPExchange'],
  sepSettings: ['btnGameSettings', 'btnBuyIn', 'btnThemeSettings'],
};

/** Content of the menu's column: the player's name and money, and the entries that they may use. */
export class MenuEntries {
  /** Handler for each watched path of the data tree. */
  readonly watched: Readonly<Record<string, (value: any) => void>> = {
    [DataKeyLobby.CONTESTS_COUNT]: count => this.setData(count, 'btnContests'),
    [DataKeyLobby.MY_BONUSES_COUNT]: count => this.setData(count, 'btnBonuses'),
    // One count feeds three buttons, because which of them is visible depends on the permissions.
    [DataKeyLobby.MY_TABLES]: count =>
      this.setData(count, 'btnMyTables', 'btnMyTournaments', 'btnUserTables'),
    [DataKeyLobby.PLAYER_INFO]: info => this.drawPlayer(info),
    // The value is ignored: `drawBalance` reads the wallets itself, so it can also be called when
    // a setting or the preferred wallet changes.
    [DataKeyLobby.USER_WALLETS]: () => this.drawBalance(),
    [DataKeyLobby.PRIVATE_TABLE]: settings => this.drawPrivateTables(settings),
    [DataKeyGlobal.LEVEL_PROGRESS]: progress => this.drawLevelProgress(progress),
  };

  /** Buttons that open sub-screens, from top to bottom, with the ids of the sub-screens. */
  private readonly _screenButtons = new Map<TButton, string>();

  /**
   * The menu's elements must already exist, since buttons added later would not be registered.
   */
  constructor(private readonly _menu: BuilderQVComponent) {
    for (const element of _menu.elements.values()) {
      if (!(element instanceof TButton)) continue;
      // An action looks like "screen|id". Without a separator the id becomes empty.
      const [action, id = ''] = element.action.split('|');
      if (action !== ACTION_SCREEN) continue;
      this._screenButtons.set(element, id);
      // Hides a button whose sub-screen is not registered in `subScreens`.
      element.visible = id in subScreens;
    }
  }

  /** Returns the position of a sub-screen's button, or -1 if it has none. */
  placeOf(id: string): number {
    // A map keeps its insertion order, so the position follows the order of the menu's elements.
    return [...this._screenButtons.values()].indexOf(id);
  }

  /**
   * With `undefined` no button stays selected.
   */
  select(id: string | undefined): void {
    for (const [button, own] of this._screenButtons) button.selected = own === id;
    this.showSelected();
  }

  /** Scrolls to the selected entry, because a link may select one that is not visible. */
  showSelected(): void {
    const column = this._menu.element('entries', ScrollableContent);
    const entry = [...this._screenButtons.keys()].find(({ selected }) => selected);
    // The position of an entry is relative to its parent, so the calculation holds only for direct
    // children of the scrolled content.
    if (!column?.vision || entry?.parent !== column.content) return;
    // Limits of the scroll position, which is negative when scrolled down: at `highest` the entry
    // touches the bottom of the view, at `lowest` the top. In a view of 400, an entry at 500 with
    // height 50 gives -150 and -500. From position 0 the column moves to -150, while -200 stays as
    // it is.
    const [highest, lowest] = [column.vision.height - entry.y - entry.height, -entry.y];
    // The lower limit is applied last, so an entry taller than the view is aligned at its top.
    column.vPosition = Math.max(lowest, Math.min(column.vPosition, highest));
  }

  isVisible(name: string): boolean {
    return !!this._menu.elements.get(name)?.visible;
  }

  /**
   * The entries come before the separators, because a separator reads the visibility its entries
   * have at that moment.
   */
  drawPermissions(): void {
    for (const [name, permitted] of Object.entries(PERMITTED)) this.setVisible(name, permitted(this._menu));
    // `this` is passed to `some` because `isVisible` is handed over as an unbound method.
    for (const [name, group] of Object.entries(GROUPS))
      this.setVisible(name, group.some(this.isVisible, this));
  }

  /**
   * At the tables, the ways back to the lobby and out of the table replace the logout.
   */
  drawNavigation(atTables: boolean): void {
    this.setVisible('btnLogout', !atTables);
    this.setVisible('btnLobby', atTables);
    this.setVisible('btnLeaveTable', atTables);
  }

  drawAvatar(): void {
    const avatar = this._menu.element('userAvatar', AvatarIcon);
    // Without a selected avatar the address is emptied, so no earlier picture remains set.
    if (avatar) avatar.imageUrl = NetworkServices.avatars.selectedAvatar?.imageId ?? '';
  }

  drawBalance(): void {
    const label = this._menu.element('labelBalance', Label);
    if (!label) return;
    const wallets: readonly WalletSummary[] = this._menu.getServiceData(DataKeyLobby.USER_WALLETS) ?? [];
    // Players restricted to play money get that wallet, whatever their preferred one is.
    const code = has(P.PLAY_MONEY_ONLY) ? PLAY_MONEY : ClientCurrency.instance.preferredWallet?.code;
    // Falls back to the first wallet if the wanted code is not in the list. With an empty list
    // there is no entry, and both label and button are hidden.
    const entry = wallets.find(({ wallet }) => wallet === code) ?? wallets[0];
    const hidden = AppSettings.boolean(PokerSettings.HIDE_BALANCE);
    const button = this._menu.element('moneyInfoButton', TButton);
    label.visible = !!entry;
    // The label always gets the real amount, and the third parameter tells it as text whether the
    // balance is hidden.
    if (entry) label.labelParams = [entry.available, entry.wallet, String(hidden)];
    if (button) Object.assign(button, { visible: !!entry, selected: hidden });
  }

  /**
   * Without progress, with a manual level or for play money only, the bar and its button are
   * hidden and the bar's data is cleared.
   */
  drawLevelProgress(progress?: { readonly manual?: boolean }): void {
    const shown = !!progress && !progress.manual && !has(P.PLAY_MONEY_ONLY);
    for (const name of ['levelProgressBar', 'buttonLevel']) this.setVisible(name, shown);
    this.setData(shown ? progress : null, 'levelProgressBar');
  }

  /** `progress` goes from 0 (the whole column) to 1 (only the icons). */
  setProgress(progress: number): void {
    for (const [name, element] of this._menu.elements) {
      // The cast only satisfies the type checker. An element may lack these methods, hence the
      // optional calls below.
      const folding = element as Partial<Record<'setProgress' | 'setSizeProgress', (share: number) => void>>;
      if (name.startsWith('btn')) folding.setProgress?.(progress);
      else if (name === 'levelProgressBar') folding.setSizeProgress?.(progress);
      else if (name === 'profile') element.alpha = 1 - progress;
    }
  }

  private drawPlayer(info: { nickname?: string; level?: number } | undefined): void {
    // Until the server's element is parsed, it has no nickname.
    if (info?.nickname === undefined) return;
    const label = this._menu.element('labelNick', Label);
    if (label) label.labelParams = [info.nickname];
    // The level is wrapped in an object, because `setData` replaces the element's whole `data`.
    this.setData({ level: info.level }, 'userLevel');
  }

  /**
   * Refines the visibility from `drawPermissions`: the button also needs a game in a currency that
   * the player can use.
   */
  private drawPrivateTables(settings: PrivateTableSettings | undefined): void {
    if (!mayCreateTables()) return this.setVisible('btnPrivateTables', false);
    // Until the settings arrive, the button keeps its present visibility.
    if (!settings) return;
    const offered =
      settings.gameSetting?.map(game => game.moneyType?.moneyType?.replace(' ', '')).join() ?? '';
    // Unrestricted players can use "CASH" even if no wallet has that code.
    const own = has(P.PLAY_MONEY_ONLY)
      ? [PLAY_MONEY]
      : ['CASH', ...ClientCurrency.instance.wallets.map(({ code }) => code)];
    // `offered` is one string such as "CASH,PLAYMONEY", so this looks for the code as a part of
    // the text. If no game is offered, the string is empty and the button disappears.
    const usable = own.some(code => offered.includes(code));
    this.setVisible('btnPrivateTables', usable);
  }

  /**
   * Permission alone is not enough for a button that opens a sub-screen: it stays hidden if that
   * screen is not registered. Other elements follow `visible` directly.
   */
  private setVisible(name: string, visible: boolean): void {
    const element = this._menu.elements.get(name);
    const id = element instanceof TButton ? this._screenButtons.get(element) : undefined;
    if (element) element.visible = visible && (id === undefined || id in subScreens);
  }

  private setData(data: unknown, ...names: string[]): void {
    for (const name of names) {
      const element = this._menu.elements.get(name);
      // Elements without a `data` property are skipped, so none gets a property it doesn't know.
      if (element && 'data' in element) element.data = data;
    }
  }
}
