// The lists of items that filters offer.
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import type { IList } from '../../core/lists/IList';
import { AppSettings } from '../../core/settings/AppSettings';
import { ClientSettings } from '../../core/settings/ClientSettings';
import { XPath } from '../../core/xml/XPath';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Permissions } from '../../data/Permissions';
import { CurrencyModeTypes } from '../../format/money/CurrencyModeTypes';
import { GameTypes } from '../../net/vocabulary/tables/GameTypes';
import { FILTER_WORDS as W } from './Filtration.names';
import { SupportedGames } from './SupportedGames';

/**
 * The open index lets items carry further fields that this module reads or writes, such as
 * `permissions`, `modes` and `weight`.
 */
export interface FilterItem {
  /** Several values are joined with "|". */
  value?: string | null;
  /** Identifies the item in a saved choice. */
  key?: string;
  /**
   * Items made from XML attributes hold a text here, so readers compare with "true" after a
   * conversion to a string.
   */
  default?: string | boolean;
  labelFormat?: string;
  [field: string]: unknown;
}

export interface WalletConfig {
  readonly code: string;
  readonly name?: string | undefined;
  readonly currency?: string | undefined;
  readonly trial?: boolean;
  readonly points?: boolean;
  readonly face?: boolean;
}

type Provider = IList | null | undefined;

const allowed = (permission: string) => ClientPermissions.checkPermission(permission);

/**
 * The array is a new one, so the provider can lose items while a caller loops over the result. A
 * missing provider gives an empty array.
 */
export const itemsOf = (provider: Provider): FilterItem[] =>
  Array.from({ length: provider?.length ?? 0 }, (_, index) => provider!.getItemAt(index) as FilterItem);

const realOf = (wallets: readonly WalletConfig[]) => wallets.filter(({ trial, points }) => !trial && !points);

/**
 * Selecting this item means selecting each value: for EUR and USD its value is "EUR|USD". It also
 * marks itself as the default.
 */
const allItem = (values: readonly string[]): FilterItem => ({
  labelFormat: '{locale|STR_MAINSCREEN_BTN_ALL}',
  value: values.join('|'),
  special: W.ALL,
  default: 'true',
  key: W.ALL,
});

/**
 * Throws without a `type`. A list in the settings takes precedence over the generated one, except
 * for the play money type. `addAll` and the permissions below have no effect on such a list.
 */
export function generateFiltersWallets(
  wallets: readonly WalletConfig[],
  type: string,
  addAll = false,
): ArrayCollection<FilterItem> {
  if (!type)
    throw new Error('To automatically generate a provider, you need to select the currency provider mode.');
  const configured = type !== W.WALLET_PROVIDER_PLAY && AppSettings.node(W.FILTERS_WALLETS);
  if (configured)
    return new ArrayCollection<FilterItem>(
      XPath.getChildren(configured).map(node => ({ ...XPath.getAttributes(node) })),
    );

  const short = type === W.WALLET_PROVIDER_SHORT;
  const tokens = allowed(Permissions.ORVANE_FEATURES_TOKENS);
  const real = allowed(Permissions.PLAY_MONEY_ONLY) || type === W.WALLET_PROVIDER_PLAY ? [] : realOf(wallets);
  // The short form starts empty because it merges all real wallets into one "cash" item further
  // down.
  const items = short ? [] : walletItems(real, addAll);
  const playMoney =
    !allowed(Permissions.REAL_MONEY_ONLY) && !tokens && !type.includes(W.WALLET_PROVIDER_CASH);
  if (playMoney && wallets.some(({ code }) => code === CurrencyModeTypes.PLAYMONEY)) {
    const labelFormat = `{locale|${short ? 'STR_PLAYMONEY_SHORT' : 'STR_WINDOW_TITLE_PLAY_MONEY'}}`;
    items.push({ labelFormat, value: CurrencyModeTypes.PLAYMONEY, key: 'play', special: 'single' });
  }
  if (short) {
    if (tokens)
      items.push({ labelFormat: '{locale|STR_TOKENS}', value: CurrencyModeTypes.TOKENS, key: 'tokens' });
    // With the tokens permission, tokens have an item of their own and are left out here: EUR, USD
    // and tokens give "EUR|USD".
    const value = real
      .flatMap(({ code }) => (tokens && code === CurrencyModeTypes.TOKENS ? [] : code))
      .join('|');
    // Goes before the play money and token items that were added above. Without real wallets the
    // item is omitted, as its value would be empty.
    if (value)
      items.unshift({
        labelFormat: '{locale|STR_WINDOW_TITLE_REAL_MONEY}',
        value,
        key: 'cash',
        default: 'true',
      });
  }
  return new ArrayCollection(items);
}

function walletItems(wallets: readonly WalletConfig[], addAll: boolean): FilterItem[] {
  const named = AppSettings.boolean(ClientSettings.USE_WALLET_NAMES);
  const items = wallets.map(({ code, name = '', currency = '' }): FilterItem => ({
    labelFormat: named ? name : `{wallet|${code}|shortName}`,
    labelFullFormat: `{locale|STR_CURRENCY} ${currency}`,
    value: code,
    key: code,
  }));
  // The item for all is already the default, so no wallet is marked in this case. With a single
  // wallet it would offer nothing new.
  if (addAll && items.length > 1) return [allItem(wallets.map(({ code }) => code)), ...items];
  // If no wallet has `face`, `findIndex` gives -1, which finds no item, and the first one is used.
  // An empty list has no default.
  const preferred = items[wallets.findIndex(({ face }) => face)] ?? items[0];
  if (preferred) preferred.default = 'true';
  return items;
}

export function generateGames(
  type: string,
  addAll = false,
  activeGames?: readonly string[] | null,
): ArrayCollection<FilterItem> {
  if (!type)
    throw new Error('To automatically generate a provider, you need to select the game provider mode..');
  const onlyChinese = type === W.GAMES_PROVIDER_CHINESE;
  // Types other than "single" and "chinese" include the Chinese games only if both permissions are
  // given. The type "chinese" shows them without this check.
  const alsoChinese =
    type !== W.GAMES_PROVIDER_SINGLE &&
    allowed(Permissions.ORVANE_FEATURES_CHINESE_POKER_RING_GAMES) &&
    allowed(Permissions.ORVANE_FEATURES_CHINESE_POKER_TOURNAMENTS);
  // A list of active games that is missing, empty or made of empty texts doesn't restrict
  // anything.
  const games = SupportedGames.instance
    .getSupportedGamesList()
    .filter(game => (GameTypes.CHINESE_GAMES.includes(game) ? onlyChinese || alsoChinese : !onlyChinese))
    .filter(game => !activeGames?.some(Boolean) || activeGames.includes(game));
  // A game that isn't in `GAMES_ORDER` has the weight -1 and comes first. Games of equal weight
  // keep their order, as the sort is stable.
  const items: FilterItem[] = games
    .map(game => ({
      value: game,
      key: game,
      labelFormat: `{locale|STR_FILTER_${game}}`,
      weight: SupportedGames.GAMES_ORDER.indexOf(game),
    }))
    .toSorted((a, b) => a.weight - b.weight);
  return new ArrayCollection(addAll ? [{ ...allItem(games), weight: -1 }, ...items] : items);
}

/** Replaces the mode "CASH" with all wallets that hold real money. */
export function validateProviderModeCash(provider: Provider, wallets: readonly WalletConfig[]): void {
  const modes = realOf(wallets)
    .map(({ code }) => code)
    .join('|');
  for (const item of itemsOf(provider)) if (item.modes === 'CASH') item.modes = modes;
}

/**
 * Saved choices are written as "key:a|b", so a key with a separator would be read back as two
 * keys. Keys must be set for all items or none, because `choiceText` looks only at the first
 * selected key to choose the format.
 */
export function checkProviderForKeys(provider: Provider, owner: string): void {
  const keys = itemsOf(provider).map(({ key }) => key);
  if (keys.some(key => key && W.SAVE_KEY_CHECK.test(key)))
    throw new Error(`The key cannot contain /[|:]/ characters! [${owner}]`);
  if (keys.some(Boolean) && !keys.every(Boolean)) {
    throw new Error(
      `When using the key field in the date provider, do not forget set it for all elements of the provider! [${owner}]`,
    );
  }
}

/** Removes the items that the player isn't allowed to see. */
export function checkPermissions(provider: ArrayCollection | null | undefined): void {
  // Goes from the last item to the first, so that a removal doesn't shift the indices still to
  // come. In the other direction, removing 1 and then 3 would hit the former item 4.
  for (const [index, { permissions }] of [...itemsOf(provider).entries()].toReversed()) {
    if (permissions && !allowed(String(permissions))) provider!.removeItemAt(index);
  }
}

export const getIndexByKey = (provider: Provider, key: string): number =>
  itemsOf(provider).findIndex(item => item.key === key);
