import { Lang } from '../../../format/locale/Lang';
import { XPath } from '../../../core/xml/XPath';
import { ClientCurrency } from '../../../format/money/ClientCurrency';
import { CurrencyModeTypes } from '../../../format/money/CurrencyModeTypes';
import { FormatService } from '../../../format/FormatService';
import type { Wallet } from '../../../format/money/Wallet';
import { CAIconType } from '../../vocabulary/appearance/CAIconType';
import { FormatIds } from '../../vocabulary/keys/FormatIds';
import { TableTypes } from '../../vocabulary/tables/TableTypes';
import type { Source } from '../fields';
import { type GameStyle, LobbyServices } from '../LobbyServices';

/** Options for all rows of an answer. */
export interface RowOptions {
  /** True if the rows need fields for filtering and sorting. */
  includeFiltrationData?: boolean;
  isTableGroup?: boolean;
  runtimeOffset?: number;
  /** On the server's clock. */
  now?: number;
  doNotParseTags?: boolean;
  gameAndLimitFieldRequired?: boolean;
  /** Wallet codes in sort order. */
  modesSort?: readonly string[] | undefined;
  /** The wallet in which all amounts are shown. */
  displayWallet?: string | undefined;
  defaultTableType?: string;
  /** The formats that have their own filter option. Rows may have others. */
  formats?: readonly string[];
}

/** The basic fields of each row, without those for filtering and sorting. */
export interface GameRow {
  type: string;
  game: string;
  mode: string;
  isChina: boolean;
  attrs: string[];
  status?: string;
}

/** Longer names come first, because they contain the last one. */
export const LIMITS: readonly string[] = ['NO_LIMIT', 'POT_LIMIT', 'LIMIT'];

/** If a game doesn't define a rule, its row matches all options of the filter. */
const ANY_FANTASY = 'NONE|CLASSIC|UNLIMITED|CLASSIC_PROGRESSIVE|UNLIMITED_PROGRESSIVE';
const ANY_SCORING = 'SCORING_1_6|SCORING_2_4';
const ANY_ROYALTY = 'NONE|RUSSIAN|AMERICAN';

/** Converts an amount for sorting, if all amounts are shown in one wallet. */
export function convertToSort(
  amount: number,
  wallet: string,
  displayWallet: string | undefined,
  isHardWallet = true,
): number {
  if (!amount || !displayWallet || !isHardWallet) return amount;
  return ClientCurrency.instance.convertWallet(amount, wallet, displayWallet);
}

export function convertToCurrencySort(
  wallets: readonly Wallet[],
  code: string,
  displayWallet: string | undefined,
): number {
  if (code === CurrencyModeTypes.CASH || displayWallet) return -1;
  return wallets.findIndex(wallet => wallet.code === code);
}

function splitGame(game: string): { gameType: string; limitType?: string } {
  for (const limit of LIMITS) {
    const position = game.indexOf(limit);
    if (position > 0) return { gameType: game.slice(0, position - 1), limitType: game.slice(position) };
  }
  return { gameType: game };
}

function currencyOf(mode: string): string | undefined {
  const currencies = ClientCurrency.instance;
  const preferred = mode === CurrencyModeTypes.CASH ? currencies.preferredWallet?.shortName : undefined;
  if (preferred) return preferred;
  return currencies.wallets.some(({ code, shortName }) => code === mode || shortName === mode)
    ? mode
    : undefined;
}

function readFilterData(node: Source, row: GameRow, options: RowOptions) {
  const { mode, attrs } = row;
  const currencies = ClientCurrency.instance;
  const { gameType, limitType } = splitGame(row.game);
  const currency = currencyOf(mode);
  const currencySortSource = currencies.isWalletHard(mode) ? mode : '';
  const tags = XPath.string(node, '@tags');
  return {
    gameType,
    ...(limitType && { limitType }),
    ...(limitType && options.gameAndLimitFieldRequired && { gameAndLimit: row.game }),
    ...(row.isChina && {
      fantasy: XPath.string(node, '@fantasy', ANY_FANTASY),
      scoring: XPath.string(node, '@scoring', ANY_SCORING),
      royaltySort: XPath.string(node, '@royalty', ANY_ROYALTY),
    }),
    pocket: XPath.string(node, '@pocket'),
    ...(currency && { currency }),
    // Each filter needs its own list.
    ...(tags && {
      tags: tags.split(','),
      tagsForExclusion: tags.split(','),
      tagsNeverHide: tags.split(','),
    }),
    attrsForExclusion: [...attrs],
    attrsNeverHide: [...attrs],
    gamesForExclusion: [gameType],
    currencySortSource,
    currencySort: convertToCurrencySort(currencies.wallets, currencySortSource, options.displayWallet),
    ...(options.modesSort && { modeSort: options.modesSort.indexOf(mode) }),
    playerPerFlop: XPath.number(node, '@players-per-2nd-round', 0),
    typeSort: Lang.lang(`STR_${row.type}`),
  };
}

export type FilterData = ReturnType<typeof readFilterData> & { gameSort: string };

/** Marks a row's formats that have no filter option of their own, so that they share one option. */
export function parseOtherFormats(row: GameRow, { formats }: RowOptions): void {
  if (!formats) return;
  const others = row.attrs.filter(format => !formats.includes(format));
  Object.assign(row, {
    isOtherFormatTable: others.length === row.attrs.length,
    otherFormats: others.join('|'),
  });
}

/** Adds the fields that the filters and sort orders of all lists use. */
export function parseCommonData<R extends GameRow>(
  node: Source,
  row: R,
  options: RowOptions,
): asserts row is R & FilterData {
  Object.assign(row, readFilterData(node, row, options));
  parseOtherFormats(row, options);
  Object.assign(row, { gameSort: FormatService.format(FormatIds.CELL_GAME_INFO, row) });
}

export interface Highlights {
  pinType: string;
  pinnedSort: number;
  textColor?: string | undefined;
  /** "true" or "false". */
  textBold: string;
  backgroundColor?: string | undefined;
  textColor_status?: string | undefined;
  textBold_status?: string | undefined;
}

/** Adds the operator's pin and colours to a row. */
export function parseHighlights<R extends GameRow & { tags?: string[] }>(
  row: R,
  isMine: boolean,
  kind: 'table' | 'tournament',
): asserts row is R & Highlights {
  const appearance = LobbyServices.appearance.value;
  const { tags = [], attrs, type, status = '' } = row;
  const isTournament = kind === 'tournament';
  const group = isTournament ? CAIconType.TournamentAttributes : CAIconType.TableAttributes;
  const pin = appearance.getPin(tags, attrs, isTournament, isMine);
  const isWindfall = type === TableTypes.WINDFALL_TOURNAMENT;
  const style = appearance.getAttributesStyles(tags, attrs, group, isMine && !isWindfall);
  const highlights: Highlights = {
    pinType: pin.pinType,
    pinnedSort: pin.weight,
    textColor: style?.color,
    textBold: String(!!style?.bold),
    backgroundColor: style?.backgroundColor,
  };
  if (isTournament) {
    const ofStatus: GameStyle | null | undefined = appearance.getStatusStyles(status);
    highlights.textColor_status = ofStatus?.color;
    highlights.textBold_status = ofStatus?.bold === undefined ? undefined : String(ofStatus.bold);
  }
  Object.assign(row, highlights);
}

/** Returns the tags that may have icons, without duplicates. Marks, names and logos are skipped. */
export function extractIcons(text: string, separator: string): string[] {
  return [...new Set(text.split(separator))].filter(key => key && !/^(?:#|&name_|&tlogo_)/.test(key));
}
