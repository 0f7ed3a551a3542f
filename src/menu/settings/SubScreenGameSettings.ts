/*
 * Adapts the settings for tables and money to the player's permissions, to the supported games and
 * to each other. On opening, the stored switches decide which dependent elements are enabled, and
 * later actions pass through the same `enableDependent`. The options of the radio groups and of
 * the setting for the displayed wallet are supplied here, and the base class supplies the others.
 */
import { Label } from '../../controls/labels/Label';
import { RadioGroup } from '../../controls/selectors/RadioGroup';
import { Interfaces } from '../../core/events/Interfaces';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { AppSettings } from '../../core/settings/AppSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Permissions } from '../../data/Permissions';
import type { ActionData } from '../../display/objects/ActionSupport';
import { ClientCurrency } from '../../format/money/ClientCurrency';
import { GameTypes } from '../../net/vocabulary/tables/GameTypes';
import { SupportedGames } from '../../sessions/games/SupportedGames';
import { SystemSubScreen } from '../SystemSubScreen';

/** Switches, each with a setting that is only used while the switch is on. */
const DEPENDENT = new Map<string, string>([
  [PokerSettings.CHAT_DRAW_CHAT_BALLOONS, PokerSettings.CHAT_DRAW_CHAT_BALLOONS_MAIN],
  [ClientCurrency.SETTING_DISPLAY_MONEY_ONE_WALLET, ClientCurrency.SETTING_DISPLAY_MONEY_IN_WALLET],
]);

/** Settings for the tables and for the display of money. */
export class SubScreenGameSettings extends SystemSubScreen {
  static readonly RADIO_GROUPS = [
    'setting_tableMultiTimeAsk',
    'setting_tableInsuranceAsk',
    'setting_tableStraddleRestraddleAsk',
  ];

  /**
   * Filled again for each request instead of being replaced, so the element that shows it can keep
   * the same collection.
   */
  private readonly _displayMoneyProvider = new ArrayCollection<object>([]);

  protected override prepareForShow(): void {
    this.setVisible(
      ClientPermissions.checkPermission(Permissions.ORVANE_FEATURES_HUD),
      'setting_tableShowHud',
    );
    // Opening causes no action of a switch, so the first state has to come from the stored
    // settings.
    for (const key of DEPENDENT.keys()) this.enableDependent(key, AppSettings.boolean(key));
    this.element('formTitleStraddleRestraddleLabel', Label).labelFormat =
      SupportedGames.instance.isGameSupported(GameTypes.SEKA21)
        ? '{locale|STR_OPTIONS_STRADDLE_RESTRADDLE_SEKA_BLIND}'
        : '{locale|STR_OPTIONS_STRADDLE_RESTRADDLE}';
  }

  protected override getSettingProvider(key: string, name: string): ArrayCollection {
    if (SubScreenGameSettings.RADIO_GROUPS.includes(name)) return this.element(name, RadioGroup).dataProvider;
    if (key !== ClientCurrency.SETTING_DISPLAY_MONEY_IN_WALLET) return super.getSettingProvider(key, name);
    // Fill the collection before returning it, because the wallets may have changed since the last
    // request.
    ClientCurrency.instance.fillDisplayWallets(this._displayMoneyProvider);
    return this._displayMoneyProvider;
  }

  protected override eventListenerAction(type: string, element: unknown, data: ActionData): void {
    super.eventListenerAction(type, element, data);
    // The action's name serves as the key of the switch. Actions that aren't keys of `DEPENDENT`
    // have no dependent setting. An element that can't be selected counts as switched off.
    this.enableDependent(data.action, !!Interfaces.cast(element, 'ISelectable')?.selected);
  }

  private enableDependent(key: string, enabled: boolean): void {
    // The configuration may have no such element, and then nothing changes.
    const element = Interfaces.cast(this._settingsElements.get(DEPENDENT.get(key) ?? ''), 'IEnableElement');
    if (element) element.enabled = enabled;
  }
}
