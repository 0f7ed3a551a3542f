import { TButton } from '../../controls/buttons/TButton';
import { TextInput } from '../../controls/inputs/TextInput';
import { ComboBox } from '../../controls/popouts/ComboBox';
import { ScrollableContent } from '../../controls/scrolling/ScrollableContent';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import type { INode } from '../../core/xml/INode';
import { Screening } from '../../core/xml/Screening';
import { XPath } from '../../core/xml/XPath';
import type { ActionData } from '../../display/objects/ActionSupport';
import { Background } from '../../framework/components/Background';
import { DataKeyLobby } from '../../net/vocabulary/keys/DataKeyLobby';
import { PokerProtocol } from '../../net/vocabulary/protocol/PokerProtocol';
import { NotificationState } from '../../net/vocabulary/views/NotificationState';
import { NetworkServices } from '../../services/NetworkServices';
import { ORDER_TEXTS, type Order } from '../../sessions/LineOrders';
import type { PrivateTable } from '../../sessions/lobby/LobbyRequests';
import { isAskedFor } from '../../sessions/lobby/tableOrders';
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

/** The selector of each step, and its label. */
const LINES: Readonly<Record<Step, readonly [selector: string, label: string]>> = {
  moneyType: ['comboModes', 'labelMode'],
  gameType: ['comboGame', ''],
  limitType: ['comboLimit', 'labelLimit'],
  stakes: ['comboStakes', 'labelStakes'],
  seats: ['comboSeats', 'labelSeats'],
  actionTimeout: ['comboSpeed', 'labelSpeed'],
};
/** Whatever code refuses, the player reads that there is no table. */
const REFUSED = '030';
const REASON = 'Create Private Table';
/** The order's name, and which table answers it. */
const CREATION = 'privateTable';
const isOwn = ({ $ = {} }: INode) => isAskedFor($);

/** The form for a table of the player's own. Once the server has made it, the player is taken there. */
export class SubScreenPrivateTable extends SystemSubScreen {
  static readonly ACTION_CREATE_TABLE = 'createTable';

  private readonly _controller = new CreatePrivateTableController();
  /** What the player has chosen or typed, whatever games without a choice have shown since. */
  private _wantsPassword = false;

  protected override prepareForShow(): void {
    if (this._isNewVisit) this.forgetPassword();
    for (const step of STEPS.slice(0, -1))
      this._whileShown.on(this.selector(step), { [SimpleCall.SELECT]: () => this.follow(step) });
    this._whileShown.on(this.password, {
      [SimpleCall.CHANGE]: this.takeWish,
      [SimpleCall.COMPLETE]: () => void (this.element('create', TButton).enabled && this.create()),
    });
    this._whileShown.on(this.checkBox, { [SimpleCall.ACTION]: this.eventListenerProtect });
    this.watch(DataKeyLobby.PRIVATE_TABLE);
    this.updateData('', this.getData(DataKeyLobby.PRIVATE_TABLE));
  }

  protected override prepareForHide(): void {
    if (!this._lobby.orders.find(CREATION)) return;
    this.setWaiting(false);
    this.forgetPassword();
  }

  protected override updateData(_path: string, settings: PrivateTableSettings | undefined): void {
    if (!settings) return;
    this._controller.setGameSettings(settings);
    this.follow();
  }

  protected override eventListenerAction(type: string, element: unknown, data: ActionData): void {
    super.eventListenerAction(type, element, data);
    if (data.action === SubScreenPrivateTable.ACTION_CREATE_TABLE) this.create();
  }

  private create(): void {
    if (!this.canAsk()) return;
    const { orders, requests } = this._lobby;
    const order = { name: CREATION, answer: PokerProtocol.AD_OPEN_TABLE, isOwn };
    if (!orders.place({ ...order, tell: this.tell })) return;
    this.setWaiting(true);
    requests.createPrivateTable(this.getTableConfig());
  }

  /** Who has closed the menu reads, too, that there is no table, or that nobody knows. */
  private readonly tell: Order['tell'] = (news, { reply, error }) => {
    const notify = (state: string, message: string) =>
      this.notify(state, message, this._screen?.name ?? CREATION);
    if (this._active) this.setWaiting(news === 'open');
    if (news === 'unanswered') notify(NotificationState.TIME, ORDER_TEXTS.unanswered);
    else if (error) {
      const refusal = refusalText({
        code: REFUSED,
        description: error.description,
        denialMessage: Screening.decodeXMLSymbols(error.denialMessage),
      });
      notify(NotificationState.ERROR, refusal);
    } else if (reply && this._active) {
      this.forgetPassword();
      NetworkServices.networks.selectTableById(XPath.string(reply, '@id'));
      this.leaveFor({ page: MobilePages.TABLES });
    }
  };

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

  /** Refills the lists after a choice, or all of them. Each keeps its value while that is offered; the games keep their place. */
  private follow(changed?: Step): void {
    if (changed) this._controller.setFormState(changed, this.chosen(changed));
    for (const step of STEPS.slice(changed ? STEPS.indexOf(changed) + 1 : 0)) {
      const { visible, data } = this._controller.fill(step);
      const selector = this.selector(step);
      const before = this.chosen(step);
      const index =
        step === 'gameType' ? selector.selectedIndex : data.findIndex(choice => choice.data === before);
      selector.dataProvider = new ArrayCollection(data);
      selector.selectedIndex = data[index] ? index : 0;
      this.updateVisibility(step, visible);
      this._controller.setFormState(step, this.chosen(step));
    }
    if (changed && changed !== 'moneyType' && changed !== 'gameType') return;
    this.updateVisibility('moneyType', this.game?.walletVisible ?? true);
    if (this.game) this.passwordProtectionMode(this.game);
    this.refreshCreateBtn();
  }

  private updateVisibility(step: Step, visible: boolean): void {
    const selector = this.selector(step);
    const count = selector.dataProvider?.length ?? 0;
    this.setVisible(visible && count > 0, ...LINES[step]);
    selector.enabled = count > 1;
  }

  private passwordProtectionMode({ enabledWithPass, enabledWithoutPass }: GameChoice): void {
    this.setVisible(enabledWithPass, 'password', 'lockBg');
    Object.assign(this.checkBox, {
      visible: enabledWithPass && enabledWithoutPass,
      enabled: enabledWithoutPass,
      selected: !enabledWithoutPass || (enabledWithPass && this._wantsPassword),
    });
  }

  /** The next table, or player, has one of its own. */
  private forgetPassword(): void {
    this.password.text = '';
    this._wantsPassword = false;
  }

  private takeWish(): void {
    this._wantsPassword = this.checkBox.selected;
    this.refreshCreateBtn();
  }

  /** No table without the password that is asked for: its field comes in sight, ready to be written in. */
  private eventListenerProtect(): void {
    this.takeWish();
    if (!this.checkBox.selected) return;
    const body = this.element('body', ScrollableContent);
    body.vPosition = Math.min(0, body.scroller.height - body.content.height);
    this.password.invite();
  }

  private refreshCreateBtn(): void {
    const { password } = this;
    const { selected } = this.checkBox;
    this.element('create', TButton).enabled = !selected || !!password.text;
    password.enabled = selected;
    password.alpha = this.element('lockBg', Background).alpha = selected ? 1 : 0.5;
  }

  private getTableConfig(): PrivateTable {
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

  private setWaiting(waiting: boolean): void {
    this._application.setWaiting(WaitingType.WAITING_TYPE_FOR_ANSWER, waiting, waiting, REASON);
    if (waiting) this.element('create', TButton).enabled = false;
    else this.refreshCreateBtn();
  }
}
