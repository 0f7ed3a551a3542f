/*
 * Shows the payment methods of an offer in a single list that is refilled for the selected tab. A
 * new offer first looks for the player's current method on the same tab, then on the tab of the
 * single rebuy, and at last takes the first method that can pay. The list index is the only record
 * of the selection, so the list and the options must keep the same order.
 */
import { TButton } from '../../controls/buttons/TButton';
import { List } from '../../controls/lists/List';
import { ContentSwitcher } from '../../controls/selectors/ContentSwitcher';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import type { ActionScope } from '../../dialogs/window/Dialog';
import { letTapPass } from '../../display/input/letTapPass';
import type { ActionData } from '../../display/objects/ActionSupport';
import { refill } from '../../sessions/lobby/Lobby';
import { required } from '../../sessions/table/state/records';
import { DialogRebuy } from './DialogRebuy';
import type { RebuyOffer, RebuyOption } from './payments';

/**
 * Text for the first tab if the offer has no payment method, chosen by rebuy or add-on and by the
 * kind of tournament.
 */
const NO_WAYS = {
  REBUY: {
    windfall: 'STR_DLG_MESSAGEBOX_ERROR_REBUY_TYPES_WINDFALL',
    sng: 'STR_DLG_MESSAGEBOX_ERROR_REBUY_TYPES_SNG',
    other: 'STR_DLG_MESSAGEBOX_ERROR_REBUY_TYPES_TOURNAMENT',
  },
  ADDON: {
    windfall: 'STR_DLG_MESSAGEBOX_ERROR_ADDON_TYPES_WINDFALL',
    sng: 'STR_DLG_MESSAGEBOX_ERROR_ADDON_TYPES_SNG',
    other: 'STR_DLG_MESSAGEBOX_ERROR_ADDON_TYPES_TOURNAMENT',
  },
};

const tabLabel = (verb: string, chips: number) => `${verb} - {number|${chips}} {locale|STR_SEAT_CHIPS}`;

const payable = (options: readonly RebuyOption[], wanted: string | undefined) =>
  options.find(({ enabled, type }) => enabled && type === wanted);

/** Rebuy dialog with tabs for a single and a double rebuy, and a list of payment methods. */
export class DialogRebuyMobile extends DialogRebuy {
  private readonly _rebuyData = new ArrayCollection<RebuyOption>();
  /**
   * Undefined until the first offer after an opening, which means that there is no selection to
   * keep.
   */
  private _offer: RebuyOffer | undefined;

  /** Keeps the player's selection if the dialog is already open, because a redrawn table shows it again. */
  override prepareForOpen(record: Parameters<DialogRebuy['prepareForOpen']>[0]): void {
    if (!this.opened) {
      this._offer = undefined;
      // Without an offer this empties the list, so methods from an earlier opening can't remain if
      // the base class has nothing to fill in.
      this.showTab();
    }
    super.prepareForOpen(record);
    // Follows the super call, which clears `_whileOpen`.
    this._whileOpen.on(this.tabs, { [SimpleCall.SELECT]: () => this.showTab() });
    this._whileOpen.on(this.list, { [SimpleCall.SELECT]: this.drawButtons });
  }

  override processActionData(data: ActionData): ActionScope | Promise<ActionScope> {
    if (data.action !== 'switchTab') return super.processActionData(data);
    // Called without a type, so the new tab starts with its first payable method.
    this.showTab();
    return 'internal';
  }

  protected get selectedOption(): RebuyOption | undefined {
    // An index of -1 gives undefined, which disables the accept button.
    return this.shownOptions[this.list.selectedIndex];
  }

  protected get shownOptions(): readonly RebuyOption[] {
    return this._rebuyData.toArray();
  }

  /** Shows a new offer. Keeps the player's selection if it is still possible. */
  protected showOffer(offer: RebuyOffer): void {
    // Read before the offer and the list are replaced, since the index would then point into the
    // new options.
    const type = this._offer && this.selectedOption?.type;
    // The double tab stays only if the same method can pay the double price. At prices of 10 and
    // 20, a method with 15 left moves to the single tab.
    const doubled = this.tabs.selectedIndex === 1 && offer.mayDouble && !!payable(offer.double, type);
    const kind = this._details?.isWindfall
      ? 'windfall'
      : this._details?.type === 'SNG_TABLE'
        ? 'sng'
        : 'other';
    const refusal = `{locale|${NO_WAYS[this._isAddon ? 'ADDON' : 'REBUY'][kind]}}`;
    this._offer = offer;
    this.setLabel('rebuyTab', offer.single.length ? tabLabel(this.verb, offer.chips) : refusal);
    this.setLabel('rebuy2xTab', tabLabel('{locale|STR_DLG_BUYCHIPS_BTN_DOUBLE_REBUY}', offer.chips * 2));
    required(this.element('rebuy2xTab', TButton), 'tab of the double rebuy').visible = offer.mayDouble;
    // Set before `showTab`, which picks the options by this index.
    this.tabs.selectedIndex = Number(doubled);
    this.showTab(type);
  }

  private showTab(type?: string): void {
    const { list } = this;
    const options = this._offer?.[this.tabs.selectedIndex ? 'double' : 'single'] ?? [];
    refill(this._rebuyData, options);
    list.dataProvider = this._rebuyData;
    const chosen = payable(options, type) ?? options.find(({ enabled }) => enabled);
    list.selectedIndex = chosen ? options.indexOf(chosen) : -1;
    // Applies only if the method to keep gave way to another one. On an opening or a change of tab
    // there is no type, so nothing happens here.
    if (type && chosen && chosen.type !== type) letTapPass(this);
    this.drawButtons();
  }

  private get list(): List {
    return required(this.element('rebuyList', List), 'list of the ways to pay');
  }

  private get tabs(): ContentSwitcher {
    return required(this.element('tabsContentSwitcher', ContentSwitcher), 'tabs of the rebuy');
  }
}
