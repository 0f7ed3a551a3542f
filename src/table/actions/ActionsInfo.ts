import { AppInfo } from '../../core/environment/AppInfo';
import { BigMath } from '../../core/math/BigMath';
import { AppSettings } from '../../core/settings/AppSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import type { INode } from '../../core/xml/INode';
import { Screening } from '../../core/xml/Screening';
import { XPath } from '../../core/xml/XPath';
import { ComplexFormat } from '../../format/ComplexFormat';
import { FormatService } from '../../format/FormatService';
import { Lang } from '../../format/locale/Lang';
import { TableTags } from '../../net/vocabulary/tables/TableTags';
import type { PokerBets } from '../../sessions/table/state/PokerBets';
import type { GameDetails } from '../contracts/tableInfo';
import type { OfferedAction } from './ActionsOwner';
import { BUTTON_LABELS, QUICK_LABELS, RAISE_TO_KEYS } from './actionLabels';
import { QUICK_TESTS } from './quickLayouts';

/** Label and action of an action button. */
export interface GameButtonInfo {
  action: string;
  /** The label with the amount. */
  name: string;
  value: number;
  /** True if the amount is the whole stack or reaches the cap. */
  isAllIn: boolean;
  enabled: boolean;
  selected: boolean;
  clampAction: string;
  hint: string;
  /** The slot for this action in the configuration, or -1. */
  position: number;
}

type Rules = Pick<GameDetails, 'cap' | 'tags' | 'burnCards'>;

const CHANGE_CARDS_LABEL = '{tableGameButton|ChangeCards|$$tableActionStates}';
const ALL_IN_OR_FOLD_CODE = 13;
const ALL_IN_OR_FOLD_SLOT = 2;
const AMOUNT_CHARACTERS = 9;
/** Smaller, because the button also contains a check box. */
const QUICK_CALL_CHARACTERS = 8;
const LINE_BREAK = /\n|<br/;

export const usesRaiseTo = (): boolean => AppSettings.boolean(PokerSettings.TABLE_USE_RAISE_TO);

export const findAction = (offered: readonly OfferedAction[], name: string): OfferedAction | undefined =>
  offered.find(action => action.name === name);

/** Returns the amount for the pre-action "AllIn", which is not in the server's offer. */
export const allInAmount = (offered: readonly OfferedAction[]): number | undefined =>
  findAction(offered, 'Call')?.amount ?? findAction(offered, 'Raise')?.amount;

const isAllInOrFold = (details: Pick<Rules, 'tags'>) => !!details.tags?.includes(TableTags.ALL_IN_OR_FOLD);
const resized = (text: string, by: number) => ComplexFormat.getLabel(`{size|${text}|${by}}`);
const raiseToKey = (name: string) => (usesRaiseTo() ? RAISE_TO_KEYS.get(name) : undefined);

function labelOf({ name, boards = 0, waitingInfo }: OfferedAction, details: Rules): string {
  if (name === 'ChangeCards') return CHANGE_CARDS_LABEL;
  if (name === 'Discard' && details.burnCards) return Lang.lang('STR_CTRL_GAMECONTROL_BURN');
  if (name === 'AcceptMultiBoards' && boards > 1)
    return Lang.lang(`STR_CTRL_GAMECONTROL_ACCEPT_${boards}_BOARDS`);
  const key = raiseToKey(name) ?? BUTTON_LABELS.get(name)?.key;
  if (!key) return '';
  return Lang.lang(key) + (waitingInfo ? `\n${waitingInfo}` : '');
}

/** Returns the label key if the amount is all that the player can bet: "all-in" or "cap". */
function limitKey(added: number, bets: PokerBets, details: Rules): string | undefined {
  const balance = BigMath.round(bets.balance, 4);
  const capped = details.cap > 0;
  if (BigMath.round(added, 4) < (capped ? BigMath.round(bets.cap, 4) : balance)) return undefined;
  return capped && balance > 0 ? 'STR_CAP' : 'STR_CTRL_GAMECONTROL_ALL_IN';
}

/** Reduces the font size of a long amount, so that it fits into a narrow button. */
function fitAmount(text: string, room = AMOUNT_CHARACTERS): string {
  const excess = Screening.convertToRawString(text).length - room;
  return excess > 0 ? resized(text, -Math.min(excess * 3, 12)) : text;
}

/** Makes labels smaller on phones, so that the amount fits. Straddles have long labels and two amounts. */
function fitForPhone(name: string, label: string, value: string): string {
  // The label also contains the number of selected cards.
  if (name === 'ChangeCards') return `<font size='-4'>${label}</font>`;
  if (!/straddle$/i.test(name)) return value ? resized(label, -7) + value : label;
  label = resized(label, -7);
  if (!value) return label;
  label = resized(label, -1);
  value = resized(value.includes('+') ? resized(value, -5) : value, -5);
  return LINE_BREAK.test(label) ? resized(label, -5) + resized(value, -4) : label + value;
}

/** Creates the labels and actions of buttons from the server's offer. */
export class ActionsInfo {
  /** Returns the index in `QB_ACTIONS` for the offered pre-actions, or -1. */
  static getQBState(offered: readonly OfferedAction[], details: Pick<Rules, 'tags'>): number {
    if (isAllInOrFold(details)) return ALL_IN_OR_FOLD_CODE;
    return QUICK_TESTS.find(([names]) => names.every(name => findAction(offered, name)))?.[1] ?? -1;
  }

  static getButtonInfo(
    format: string,
    action: OfferedAction,
    mode: string,
    display: string,
    bets: PokerBets,
    details: Rules,
    positions?: INode | null,
  ): GameButtonInfo {
    const { name, boards = 0 } = action;
    const { amount, dead, plus = '+' } = BUTTON_LABELS.get(name) ?? {};
    const added = name === 'Show' ? action.amount : amount && bets[amount];
    const info: GameButtonInfo = {
      action: name === 'AcceptMultiBoards' && boards > 1 ? `${name}|${boards}` : name,
      name: labelOf(action, details),
      value: 0,
      isAllIn: false,
      enabled: name !== 'Discard' && (action.enabled ?? true),
      selected: action.selected ?? false,
      clampAction: '',
      hint: action.hint ?? '',
      position: positions ? XPath.number(positions, `${name}/@position`, -1) : -1,
    };
    let valueText = '';
    if (added) {
      info.value = raiseToKey(name) ? BigMath.sum(added, bets.myBet) : added;
      const limit = name === 'AcceptBuyInsurance' ? undefined : limitKey(added, bets, details);
      if (limit) {
        info.name = Lang.lang(limit);
        info.isAllIn = true;
        if (isAllInOrFold(details)) info.position = ALL_IN_OR_FOLD_SLOT;
      }
      const money = (value: number) => ActionsInfo.currency(value, mode, display);
      const text = money(info.value) + (dead && bets[dead] ? plus + money(bets[dead]) : '');
      const blank = format.search(LINE_BREAK) === 0 ? '' : ' ';
      valueText = blank + ActionsInfo.formatButtonLabel(format, AppInfo.mobile ? fitAmount(text) : text);
    }
    info.name = AppInfo.mobile ? fitForPhone(name, info.name, valueText) : info.name + valueText;
    return info;
  }

  /** Returns the label of a pre-action, and its short form if it has an amount. */
  static getQBName(
    format: string,
    action: string,
    offered: readonly OfferedAction[],
    mode: string,
    display: string,
    myBet: number,
  ): [label: string, short: string] {
    const raiseTo = raiseToKey(action);
    const key = raiseTo ?? QUICK_LABELS.get(action);
    const label = action === 'ChangeCards' ? CHANGE_CARDS_LABEL : key ? Lang.lang(key) : '';
    const record = findAction(offered, action);
    const amount =
      action === 'AllIn' ? allInAmount(offered) : record?.min === 0 ? record.amount : record?.min;
    if (!amount) return [label, ''];
    const money = ActionsInfo.currency(raiseTo ? BigMath.sum(amount, myBet) : amount, mode, display);
    const fitted = AppInfo.mobile && action === 'Call' ? fitAmount(money, QUICK_CALL_CHARACTERS) : money;
    const value = ` ${ActionsInfo.formatButtonLabel(format, fitted)}`;
    return [label + value, `${label.slice(0, 4)}.${value}`];
  }

  static currency(value: number, mode: string, display: string): string {
    return FormatService.format('currency', value, mode, `display=${display}`);
  }

  static formatButtonLabel(format: string, value: string): string {
    // Use a function, because "$" has a special meaning in a replacement text.
    return format.replace('%n', () => value);
  }
}
