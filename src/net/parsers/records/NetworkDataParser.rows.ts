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

/** What holds for all rows of one answer. */
export interface RowOptions {
  /** Whether the rows can be filtered and sorted. */
  includeFiltrationData?: boolean;
  isTableGroup?: boolean;
  runtimeOffset?: number;
  /** The server's time. */
  now?: number;
  doNotParseTags?: boolean;
  gameAndLimitFieldRequired?: boolean;
  /** Wallet codes in the order in which they sort. */
  modesSort?: readonly string[] | undefined;
  /** The wallet that all amounts are shown in. */
  displayWallet?: string | undefined;
  defaultTableType?: string;
  /** The formats that a list tells apart; rows may have others. */
  formats?: readonly string[];
}

/** What every row has before it can be filtered and sorted. */
export interface GameRow {
  type: string;
  game: string;
  mode: string;
  isChina: boolean;
  attrs: string[];
  status?: string;
}

/** The longer names first: each holds the last one. */
export const LIMITS: readonly string[] = ['NO_LIMIT', 'POT_LIMIT', 'LIMIT'];

/** A row whose game leaves a rule open passes every choice of its filter. */
const ANY_FANTASY = 'NONE|CLASSIC|UNLIMITED|CLASSIC_PROGRESSIVE|UNLIMITED_PROGRESSIVE';
const ANY_SCORING = 'SCORING_1_6|SCORING_2_4';
const ANY_ROYALTY = 'NONE|RUSSIAN|AMERICAN';

/** An amount that compares with those of other wallets, as far as all are shown in one. */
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
    // Each is a filter's own list.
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

/** Marks the formats of a row that its list doesn't tell apart, so that they share one choice of the filter. */
export function parseOtherFormats(row: GameRow, { formats }: RowOptions): void {
  if (!formats) return;
  const others = row.attrs.filter(format => !formats.includes(format));
  Object.assign(row, {
    isOtherFormatTable: others.length === row.attrs.length,
    otherFormats: others.join('|'),
  });
}

/** Gives a row what the filters and sorts of all lists compare. */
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

/** Pins and colours a row as the operator wants it. */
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

/** The tags that may have icons: no marks, names or logos, and each once. */
export function extractIcons(text: string, separator: string): string[] {
  return [...new Set(text.split(separator))].filter(key => key && !/^(?:#|&name_|&tlogo_)/.test(key));
}
