/*
 * Lets the player fill in a private table and asks the server to create it. Settings from the
 * lobby go to the controller, and each selection refills the lists after it, so the selectors and
 * the controller's stored choices stay equal. The chosen game also sets whether a password is
 * possible or required, which in turn decides if the create button is enabled. Creating blocks the
 * form until an answer, a refusal or the time limit, and then opens the table or shows an error.
 */
import { TButton } from '../../controls/buttons/TButton';
import { TextInput } from '../../controls/inputs/TextInput';
import { ComboBox } from '../../controls/popouts/ComboBox';
import { ScrollableContent } from '../../controls/scrolling/ScrollableContent';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { Delay } from '../../core/time/Delay';
import type { INode } from '../../core/xml/INode';
import { Screening } from '../../core/xml/Screening';
import { XPath } from '../../core/xml/XPath';
import type { ActionData } from '../../display/objects/ActionSupport';
import { Background } from '../../framework/components/Background';
import { ANSWER_LIMIT } from '../../lobby/OpeningLock';
import { DataKeyLobby } from '../../net/vocabulary/keys/DataKeyLobby';
import { NotificationState } from '../../net/vocabulary/views/NotificationState';
import { NetworkServices } from '../../services/NetworkServices';
import type { PrivateTable } from '../../sessions/lobby/LobbyRequests';
import { refusalOf } from '../../sessions/lobby/replies';
import { refusalText } from '../../sessions/refusalText';
import { MobilePages } from '../../shell/pages/MobilePages';
import { WaitingType } from '../../shell/pages/WaitingType';
import { SystemSubScreen } from '../SystemSubScreen';
import {
  type Choice,
  CreatePrivateTableController,
  type GameChoice,
  type PrivateTableSettings,
  type Step,
  STEPS,
} from './CreatePrivateTableController';

/** Selector and label for each step. */
const LINES: Readonly<Record<Step, readonly [selector: string, label: string]>> = {
  moneyType: ['comboModes', 'labelMode'],
  gameType: ['comboGame', ''],
  limitType: ['comboLimit', 'labelLimit'],
  stakes: ['comboStakes', 'labelStakes'],
  seats: ['comboSeats', 'labelSeats'],
  actionTimeout: ['comboSpeed', 'labelSpeed'],
};
/** Use one code for all errors, so that the player reads that no table was created. */
const REFUSED = '030';
const REASON = 'Create Private Table';

/** Form for a player's private table. When the server has created the table, it opens. */
export class SubScreenPrivateTable extends SystemSubScreen {
  static readonly ACTION_CREATE_TABLE = 'createTable';

  private readonly _controller = new CreatePrivateTableController();
  /**
   * True while a request is pending. It stops a second request, and tells `prepareForHide` that
   * the waiting state must be ended.
   */
  private _isCreating = false;

  protected override prepareForShow(): void {
    this.password.text = '';
    this.checkBox.selected = false;
    // The last step is left out, because no list depends on it.
    for (const step of STEPS.slice(0, -1))
      this._whileShown.on(this.selector(step), { [SimpleCall.SELECT]: () => this.follow(step) });
    this._whileShown.on(this.password, {
      [SimpleCall.CHANGE]: this.refreshCreateBtn,
      // Completing the password obeys the same condition as the button, so an empty required
      // password creates nothing.
      [SimpleCall.COMPLETE]: () => void (this.element('create', TButton).enabled && this.create()),
    });
    this._whileShown.on(this.checkBox, { [SimpleCall.ACTION]: this.eventListenerProtect });
    this.watch(DataKeyLobby.PRIVATE_TABLE);
    // Fills the form from settings that have already arrived. If there are none yet, this does
    // nothing and the watch above delivers them later.
    this.updateData('', this.getData(DataKeyLobby.PRIVATE_TABLE));
  }

  protected override prepareForHide(): void {
    if (this._isCreating) this.setWaiting(false);
  }

  /**
   * New settings clear the controller's choices, so all lists are filled again from the values
   * still selected on screen.
   */
  protected override updateData(_path: string, settings: PrivateTableSettings | undefined): void {
    if (!settings) return;
    this._controller.setGameSettings(settings);
    this.follow();
  }

  protected override eventListenerAction(type: string, element: unknown, data: ActionData): void {
    super.eventListenerAction(type, element, data);
    if (data.action === SubScreenPrivateTable.ACTION_CREATE_TABLE) void this.create();
  }

  private async create(): Promise<void> {
    if (this._isCreating || !this.canAsk()) return;
    // Set before the first await, so a second tap finds the flag and returns.
    this.setWaiting(true);
    const answer = this._lobby.requests.createPrivateTable(this.getTableConfig());
    let table: INode | void = undefined;
    // Stays in use when time runs out or when the error isn't a refusal from the server.
    let text = '{locale|STR_LOBBY_NO_ANSWER}';
    try {
      table = await Promise.race([answer, Delay.stop(ANSWER_LIMIT)]);
    } catch (reason) {
      const refusal = refusalOf(reason);
      const denialMessage = Screening.decodeXMLSymbols(refusal?.denialMessage);
      if (refusal) text = refusalText({ ...refusal, code: REFUSED, denialMessage });
    }
    // After the screen was left, a late answer must neither notify nor change the page.
    // `prepareForHide` has ended the waiting by then.
    if (!this._active) return;
    this.setWaiting(false);
    if (!table) return this.notify(NotificationState.ERROR, text);
    NetworkServices.networks.selectTableById(XPath.string(table, '@id'));
    this.leaveFor({ page: MobilePages.TABLES });
  }

  private get password(): TextInput {
    return this.element('password', TextInput);
  }

  private get checkBox(): TButton {
    return this.element('checkBoxPassword', TButton);
  }

  private get game(): GameChoice | null {
    return this.selector('gameType').selectedItem;
  }

  private selector(step: Step): ComboBox {
    return this.element(LINES[step][0], ComboBox);
  }

  private chosen(step: Step): string {
    return (this.selector(step).selectedItem as Choice | null)?.data ?? '';
  }

  /**
   * Fills the lists after a choice, or all lists. Each list keeps its value if it is still available. The
   * list of games keeps its position.
   */
  private follow(changed?: Step): void {
    // Stored first, because the lists below are filtered by it.
    if (changed) this._controller.setFormState(changed, this.chosen(changed));
    // A change of limit refills stakes, seats and speed; without a change, all six lists are
    // filled.
    for (const step of STEPS.slice(changed ? STEPS.indexOf(changed) + 1 : 0)) {
      const { visible, data } = this._controller.fill(step);
      const selector = this.selector(step);
      // Must be read before the new data provider replaces the items.
      const before = this.chosen(step);
      const index =
        step === 'gameType' ? selector.selectedIndex : data.findIndex(choice => choice.data === before);
      selector.dataProvider = new ArrayCollection(data);
      // A value that is gone has index -1, which finds no item, so the first one is selected. With
      // 2/4 chosen before and the new stakes 1/2, 2/4, 5/10, index 1 is kept.
      selector.selectedIndex = data[index] ? index : 0;
      this.updateVisibility(step, visible);
      // The next round of the loop filters by this value, so it must be stored even if the player
      // didn't choose it.
      this._controller.setFormState(step, this.chosen(step));
    }
    // Later steps can't change the game, so the password and wallet rules below still hold.
    if (changed && changed !== 'moneyType' && changed !== 'gameType') return;
    this.updateVisibility('moneyType', this.game?.walletVisible ?? true);
    // Another wallet or game clears the check box unless a password is required. A full refill
    // keeps it.
    if (this.game) this.passwordProtectionMode(this.game, !changed && this.checkBox.selected);
    this.refreshCreateBtn();
  }

  /**
   * An empty list is hidden with its label, and a list with one choice is shown but can't be
   * changed.
   */
  private updateVisibility(step: Step, visible: boolean): void {
    const selector = this.selector(step);
    const count = selector.dataProvider?.length ?? 0;
    this.setVisible(visible && count > 0, ...LINES[step]);
    selector.enabled = count > 1;
  }

  /** With `isOn`, the table keeps its password if the game allows one. */
  private passwordProtectionMode({ enabledWithPass, enabledWithoutPass }: GameChoice, isOn: boolean): void {
    this.setVisible(enabledWithPass, 'password', 'lockBg');
    Object.assign(this.checkBox, {
      visible: enabledWithPass && enabledWithoutPass,
      enabled: enabledWithoutPass,
      selected: !enabledWithoutPass || (isOn && enabledWithPass),
    });
  }

  /** Scrolls to the password field, because the table can't be created until it is filled. */
  private eventListenerProtect(): void {
    this.refreshCreateBtn();
    if (!this.checkBox.selected) return;
    const body = this.element('body', ScrollableContent);
    // The position is zero or negative: a height of 400 with content of 700 gives -300, the
    // bottom. Content that fits stays at 0.
    body.vPosition = Math.min(0, body.scroller.height - body.content.height);
  }

  /**
   * Must run after each change of the check box or password, including changes made by code.
   */
  private refreshCreateBtn(): void {
    const { password } = this;
    const { selected } = this.checkBox;
    this.element('create', TButton).enabled = !selected || !!password.text;
    password.enabled = selected;
    password.alpha = this.element('lockBg', Background).alpha = selected ? 1 : 0.5;
  }

  private getTableConfig(): PrivateTable {
    // "2/4" gives the stakes 2 and 4. An ante such as "5" has no slash, so it is the first part
    // and is sent as `ante` alone.
    const [lowStake, highStake = ''] = this.chosen('stakes').split('/');
    return {
      gameType: this.chosen('gameType'),
      walletType: this.chosen('moneyType').toUpperCase(),
      limitType: this.chosen('limitType'),
      seats: this.chosen('seats'),
      ...(this._controller.forAnte ? { ante: lowStake } : { lowStake, highStake }),
      actionTimeout: this.chosen('actionTimeout'),
      disconnectionProtection: this.game?.disconnectionProtection ?? false,
      password: this.checkBox.selected ? this.password.text : '',
    };
  }

  /**
   * When waiting ends, the button isn't simply enabled: the password rule decides again.
   */
  private setWaiting(waiting: boolean): void {
    this._isCreating = waiting;
    this._application.setWaiting(WaitingType.WAITING_TYPE_FOR_ANSWER, waiting, waiting, REASON);
    if (waiting) this.element('create', TButton).enabled = false;
    else this.refreshCreateBtn();
  }
}
