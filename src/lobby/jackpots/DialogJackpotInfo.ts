/*
 * Fills a dialog layout from one jackpot record. prepareForOpen picks the wallet whose pool is
 * shown first, then update writes the record into the named elements and starts the indicator's
 * count. A choice in the combo box changes only the wallet and redraws the pools through
 * drawPools. Both paths read the stored record, so update has to save it before drawing.
 * drawLayout also adapts the window height on devices that aren't mobile.
 */
import { ComboBox } from '../../controls/popouts/ComboBox';
import { beginAtTop } from '../../controls/scrolling/beginAtTop';
import { AppInfo } from '../../core/environment/AppInfo';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { DataServiceSeparator } from '../../data/dataRoots';
import { DataService } from '../../data/DataService';
import type { OpenRecord } from '../../dialogs/window/IDialog';
import type { ActionData } from '../../display/objects/ActionSupport';
import { SupportedBlendModes } from '../../display/skins/SupportedBlendModes';
import { Resolution } from '../../display/stage/Resolution';
import { ClientCurrency } from '../../format/money/ClientCurrency';

import { PokerInteraction } from '../../net/dialogs/PokerInteraction';
import type { parseBountyJackpotInformation } from '../../net/parsers/records/NetworkDataParser.promotions';
import { Dialog, type ActionScope } from '../../dialogs/window/Dialog';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { colourOf } from '../widgetParts';
import { CullingContent } from './CullingContent';
import { JackpotIndicator } from './JackpotIndicator';
import { chanceText } from './jackpotTexts';

type Information = ReturnType<typeof parseBountyJackpotInformation>;
type Shown = { readonly bountyJackpotInformation?: Information };

/** Field, grid and title of each kind of prize. The first row shows which kind the jackpot pays. */
const PRIZE_KINDS = [
  ['prizePercent', 'probabilityGrid', '{locale|STR_JACKPOT_PRIZE_PROBABILITY_TITLE}'],
  ['prizeAmount', 'prizesProbabilityGrid', '{locale|STR_JACKPOT_PRIZES_PROBABILITY_TITLE}'],
  ['prizeMultiplier', 'prizeMultiplierGrid', '{locale|STR_JACKPOT_PRIZES_MULTIPLIER_TITLE}'],
] as const;
const TINTED = ['indicatorLightsMultiply', 'bigWinMultiply'];

/**
 * Copies each row and adds the wallet to it, so the source records stay unchanged. A null row
 * becomes an object with just the wallet.
 */
const rowsIn = (wallet: string, rows: readonly (object | null)[]) =>
  new ArrayCollection(rows.map(row => ({ ...row, wallet })));

/**
 * Information about a bounty jackpot: its amount and chance, the share of buy-ins that goes into it, its
 * prizes and its winners.
 */
export class DialogJackpotInfo extends Dialog {
  static readonly GENERAL_WALLET = 'wallet';
  static readonly POOL_WALLET = 'poolWallet';
  static readonly DIALOG_MIN_HEIGHT = 600;

  private _selectedWallet = '';
  private _bountyJackpotInformation: Information | undefined;

  override get id(): string {
    return PokerInteraction.DIALOG_JACKPOT_INFO;
  }

  override configurateDialog(): void {
    for (const name of TINTED) this.set(name, { blendMode: SupportedBlendModes.MULTIPLY });
    this.combo?.addEvent(SimpleCall.ACTION, this.comboboxActionEvent, this);
  }

  override prepareForOpen(record: OpenRecord & Shown): void {
    super.prepareForOpen(record);
    const { buyInSettings: groups = [], jackpotInformation: jackpot } = record.bountyJackpotInformation ?? {};
    // Prefers the jackpot's own wallet if it has a buy-in group, then the first group, then the
    // earlier choice. This must come before update, whose drawPools reads it. A later update on
    // its own keeps the wallet picked in the combo box.
    this._selectedWallet =
      (groups.find(({ wallet }) => wallet === jackpot?.wallet) ?? groups[0])?.wallet ?? this._selectedWallet;
    this.update(record);
    beginAtTop(this._elements.values());
  }

  override update({ bountyJackpotInformation: information }: Shown): void {
    if (!information) return;
    this._bountyJackpotInformation = information;
    const {
      jackpotInformation: jackpot,
      bigWin = null,
      recentWins,
      prizeSettings,
      buyInSettings,
      chancePercent,
    } = information;
    const { wallet } = jackpot;
    for (const name of TINTED) this.set(name, { tint: colourOf(jackpot.bannerColor, 0) });
    this.publish(DialogJackpotInfo.GENERAL_WALLET, wallet);
    this.drawPools();
    for (const name of ['poolTitle', 'gridJackpotPool'])
      this.set(name, { visible: buyInSettings.length > 0 });
    this.set('bigWin', { data: bigWin, wallet });
    for (const name of ['bigWin', 'bigWinMultiply', 'bigWinTitle']) this.set(name, { visible: !!bigWin });
    this.set('jackpotWinsList', { dataProvider: rowsIn(wallet, recentWins), visible: recentWins.length > 0 });
    this.set('jackpotNoWinners', { visible: !recentWins.length });

    // A field that is missing or 0 in the first row doesn't count. If that row has only
    // prizeAmount, prizesProbabilityGrid is the one grid shown. Without rows all three are hidden
    // and the title falls back to the multiplier one.
    const paid = PRIZE_KINDS.filter(([field]) => prizeSettings[0]?.[field]);
    this.set('probabilityTitle', { labelFormat: (paid[0] ?? PRIZE_KINDS[2])[2] });
    // Each grid sorts its list, so each needs its own copy.
    for (const kind of PRIZE_KINDS)
      this.set(kind[1], { dataProvider: rowsIn(wallet, prizeSettings), visible: paid.includes(kind) });
    this.set('jackpotChance', { labelFormat: chanceText(chancePercent) });

    const indicator = this.element('jackpot', JackpotIndicator);
    if (!indicator) return;
    // Set the size of the reels first, because a later change would stop their animation.
    this.drawLayout();
    indicator.data = jackpot;
    // The order matters: show empties the reels because of this flag, and the value set afterwards
    // then counts up from 0. With the old text still on the reels, the difference from the data
    // just assigned would be 0.
    indicator.resetData = true;
    indicator.show(1, true);
    indicator.value = jackpot.amount;
  }

  override processActionData(data: ActionData): ActionScope | Promise<ActionScope> {
    // Only closing and going back reach the base class. Other actions are answered with 'internal'
    // here.
    return data.action === PokerInteraction.ACTION_CLOSE || data.action === PokerActions.BACK
      ? super.processActionData(data)
      : 'internal';
  }

  override drawLayout(): void {
    super.drawLayout();
    // Which children are in view depends on the sizes just set by the base class.
    this.element('jackpotBody', CullingContent)?.updateScrolling();
    const layout = this._layout;
    if (AppInfo.mobile || !layout) return;
    const { height: most } = Resolution;
    // Takes 70% of the stage height, but at least 600 and never more than the stage. A stage of
    // 1000 gives 700, one of 800 gives 600 instead of 560, and one of 500 gives 500.
    const height = Math.round(Math.min(Math.max(most * 0.7, DialogJackpotInfo.DIALOG_MIN_HEIGHT), most));
    // Without a change in height, the window is neither resized nor centred again.
    if (height === layout.height) return;
    layout.setSize(layout.width, height);
    this.centerPosition();
  }

  generateWallets(): { label: string; value: string }[] {
    // Offers only wallets that the client also has, so this list can be shorter than the groups.
    return (this._bountyJackpotInformation?.buyInSettings ?? [])
      .filter(({ wallet }) => ClientCurrency.instance.wallets.some(({ code }) => code === wallet))
      .map(({ wallet }) => ({ label: wallet, value: wallet }));
  }

  comboboxActionEvent(): void {
    // Object() turns a missing item into an empty object, so reading its value can't throw. The
    // result is then the text "undefined", and drawPools uses the first group if no wallet
    // matches.
    this._selectedWallet = String(Object(this.combo?.selectedItem).value);
    this.drawPools();
  }

  private get combo(): ComboBox | undefined {
    return this.element('comboMode', ComboBox);
  }

  /**
   * A layout may leave elements out. The properties then go to a temporary object and have no
   * effect.
   */
  private set(name: string, properties: object): void {
    Object.assign(this._elements.get(name) ?? {}, properties);
  }

  private publish(key: string, wallet: string | null): void {
    DataService.setData(this.getDataRoot() + DataServiceSeparator + key, wallet);
  }

  private drawPools(): void {
    const groups = this._bountyJackpotInformation?.buyInSettings ?? [];
    // Falls back to the first group if the selected wallet has none. The published pool wallet,
    // the grid and the combo box all follow this group rather than _selectedWallet.
    const group = groups.find(({ wallet }) => wallet === this._selectedWallet) ?? groups[0];
    const wallets = this.generateWallets();
    this.publish(DialogJackpotInfo.POOL_WALLET, group?.wallet ?? null);
    if (group) this.set('gridJackpotPool', { dataProvider: rowsIn(group.wallet, group.walletBuyInSettings) });
    // findIndex gives -1 if the client lacks the group's wallet, and Math.max turns that into the
    // first entry. With fewer than two wallets there is nothing to choose, so the box is hidden.
    this.set('comboMode', {
      dataProvider: new ArrayCollection(wallets),
      selectedIndex: Math.max(
        0,
        wallets.findIndex(({ value }) => value === group?.wallet),
      ),
      visible: wallets.length > 1,
    });
  }
}
