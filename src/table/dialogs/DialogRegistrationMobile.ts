/*
 * Collects a payment method, a number of entries and, if needed, a password, and sends them as one
 * order. Nearly every change ends in `refreshEntries`, which limits the entries, picks a method
 * that can pay for them, refills the list and updates the button. The selected method is
 * remembered by its type, not its index, because the options can change while the dialog is open.
 * Listeners and the record last from opening to closing, and the instance is then used again.
 */
import { TButton } from '../../controls/buttons/TButton';
import { TextInput } from '../../controls/inputs/TextInput';
import { List } from '../../controls/lists/List';
import { StepSelector } from '../../controls/selectors/StepSelector';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { DataService } from '../../data/DataService';
import { Dialog, type ActionScope } from '../../dialogs/window/Dialog';
import type { OpenRecord } from '../../dialogs/window/IDialog';
import { letTapPass } from '../../display/input/letTapPass';
import type { ActionData } from '../../display/objects/ActionSupport';
import { showElements } from '../../framework/components/showElements';
import type { TournamentDetails } from '../../net/parsers/records/NetworkDataParser.details';
import type { RegistrationOption } from '../../net/parsers/records/NetworkDataParser.registration';
import { TableTypes } from '../../net/vocabulary/tables/TableTypes';
import { TournamentRegistrationTypes } from '../../net/vocabulary/tournaments/TournamentRegistrationTypes';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import type { TargetBalance } from '../../sessions/balance/TargetBalance';
import { refill } from '../../sessions/lobby/Lobby';
import { required } from '../../sessions/table/state/records';
import { balanceText } from './balanceText';
import { canPay, hasEnough, mayPayWithPoints } from './payments';

interface RegistrationRecord extends OpenRecord {
  /** The owner updates it while the dialog is open. */
  registration?: ArrayCollection<RegistrationOption>;
  details?: Pick<TournamentDetails, 'id' | 'tournamentType' | 'mode' | 'isMultiEntry'>;
  balance?: TargetBalance;
  askPass?: boolean;
  /** Number of entries that the player already has. */
  entries?: number;
  preRegType?: string;
  wrongPasswordError?: unknown;
}

/** Sent together with "ok". */
export interface RegistrationOrder {
  tournamentId: string;
  tournamentType: string;
  regType: string;
  entries: number;
  password: string;
}

/**
 * Names of four elements in one key, so that they are shown and hidden together.
 */
const PASSWORD_PARTS = 'message|inputPass|passwordIcon|separatorPassword';

/**
 * Registration for a tournament: payment method, number of entries and password. After "ok", the owner must
 * close it.
 */
export class DialogRegistrationMobile extends Dialog {
  /** Key in the dialog's data, used by the cells. */
  static readonly SELECTED_ENTRIES = 'selectedEntries';

  private readonly _whileOpen = new Subscriptions(this);
  /** The options that the player may use. */
  private readonly _shown = new ArrayCollection<RegistrationOption>();
  private _record: RegistrationRecord = {};
  /**
   * May differ from the highlighted item: while nothing can be paid, the list shows its first
   * option, but this type is kept for when the balance arrives.
   */
  private _selectedType: string | undefined;
  /**
   * Counts from 1, so it is the index of the selector plus 1.
   */
  private _selectedEntries = 1;
  private _askPassword = false;
  /**
   * Set by "ok". From then on an empty list of options no longer counts as an error.
   */
  private _registered = false;

  override get id(): string {
    return InteractionIds.DIALOG_REGISTRATION;
  }

  override destructor(): void {
    this._whileOpen.clear();
    super.destructor();
  }

  override prepareForOpen(record: RegistrationRecord): void {
    super.prepareForOpen(record);
    const { registration, details, balance, askPass, entries, wrongPasswordError } = record;
    const { list, input, _whileOpen: listen } = this;
    if (details?.mode)
      this.title = `{format|{locale|STR_TLOBBY_SELECT_REGISTRATION_TYPE} - {wallet|${details.mode}|shortName}|titleRegister}`;
    this._record = record;
    this._registered = false;
    this._selectedType = record.preRegType;
    // A player who already has entries is asked again only after a wrong password. With 2 entries
    // and no error the password parts stay hidden; with an error they appear. A password that the
    // balance marks as checked is never asked for.
    this._askPassword = !!askPass && (!entries || !!wrongPasswordError) && !balance?.passwordChecked;
    showElements(this, { [PASSWORD_PARTS]: this._askPassword });
    this.selector.selectedIndex = 0;
    this.enableRefresh(true);
    list.dataProvider = this._shown;

    // The old listeners go first, so that resetting the input below can't reach them, and so that
    // none is registered twice.
    listen.clear();
    this.awaitPassword(false);
    listen.on(balance, {
      [SimpleCall.CHANGE]: this.refreshEntries,
      [SimpleCall.UPDATE]: () => this.enableRefresh(true),
    });
    listen.on(registration, { [SimpleCall.CHANGE]: this.eventListenerOptions });
    listen.on(input, {
      [SimpleCall.CHANGE]: this.drawButton,
      [SimpleCall.COMPLETE]: this.eventListenerEnter,
    });
    listen.on(list, {
      [SimpleCall.SELECT]: () => {
        this._selectedType = list.selectedItem?.type;
        this.refreshEntries();
      },
    });
    // Comes last, because it uses the record, the preselected type and the selector index set
    // above.
    this.refreshEntries();
  }

  override prepareForClose(): void {
    super.prepareForClose();
    this._whileOpen.clear();
    // An empty record makes the details, the options and the balance read as missing until the
    // next opening.
    this._record = {};
    this.enableRefresh(true);
    // The dialog will be used again for the next tournament.
    Object.assign(this.input, { enabled: false, text: '' });
  }

  /** "enabled" means that the password was wrong. */
  override update(data: unknown): void {
    // Any other value is ignored.
    if (data !== InteractionIds.DIALOG_UPDATE_ENABLED) return;
    this._askPassword = true;
    showElements(this, { [PASSWORD_PARTS]: true });
    this.awaitPassword(true);
    // The input has just been emptied, so the button is disabled until the player types again.
    this.drawButton();
  }

  override getActionData(data: ActionData): ActionData {
    const { id: tournamentId = '', tournamentType = '', mode } = this._record.details ?? {};
    super.getActionData(data);
    if (data.action === 'refreshBalance') return Object.assign(data, { tournamentId, mode });
    // Only "ok" carries the order. "refreshBalance" gets the tournament and the mode, and other
    // actions go out as the base class left them.
    if (data.action !== InteractionIds.ACTION_OK) return data;
    const order: RegistrationOrder = {
      tournamentId,
      tournamentType,
      regType: this.selectedOption?.type ?? '',
      entries: this._selectedEntries,
      password: this._askPassword ? this.input.text : '',
    };
    return Object.assign(data, order);
  }

  override processActionData(data: ActionData): ActionScope | Promise<ActionScope> {
    if (data.action === 'entriesAction_change') {
      this.refreshEntries();
      return 'internal';
    }
    // Set before the action is passed on, so that options which disappear as a result of it don't
    // close the dialog with an error.
    if (data.action === InteractionIds.ACTION_OK) this._registered = true;
    else if (data.action === 'refreshBalance') this.enableRefresh(false);
    return super.processActionData(data);
  }

  private eventListenerOptions(): void {
    // Options that run out before an order mean that registration is impossible: the owner gets
    // 'errorRegisterTypes' and the dialog closes. Otherwise the list is just drawn again.
    if (this._record.registration?.length || this._registered) return this.refreshEntries();
    this.callEvent(SimpleCall.ACTION, { action: 'errorRegisterTypes' });
    this.close();
  }

  private eventListenerEnter(): void {
    // Brings the button up to date first, because its state decides whether Enter may send the
    // order.
    this.drawButton();
    if (!this.button.enabled || !this.takesTouch) return;
    // Otherwise another Enter key would send a second order.
    this.input.unfocus();
    void this.generateActionEvent(InteractionIds.ACTION_OK);
  }

  private refreshEntries(): void {
    const { registration, balance } = this._record;
    const all = registration?.toArray() ?? [];
    const usable = all.filter(
      ({ type }) => type !== TournamentRegistrationTypes.COMP_POINTS || mayPayWithPoints(),
    );
    // Points are hidden from a player who may not use them, unless that would leave nothing. If
    // points are the only method, the list still shows them.
    const options = usable.length ? usable : all;
    // Skipped for an empty list, which would limit the selector to one entry and so lose the
    // number that the player chose.
    if (options.length) this.drawEntries(options);
    // Must follow `drawEntries`, which may lower the number of entries to be paid.
    const payable = options.filter(option => hasEnough(option, this._selectedEntries));
    // Prefers the remembered method, then the first one with enough for all entries, then simply
    // the first. If a method covers 1 entry but not 3, a step up to 3 moves the selection to one
    // that does.
    const chosen = payable.find(({ type }) => type === this._selectedType) ?? payable[0] ?? options[0];
    // Before the balance is loaded, no method is possible. Keep the selection.
    if (payable.length && chosen?.type !== this._selectedType) {
      this._selectedType = chosen?.type;
      if (this.opened) letTapPass(this);
    }
    refill(this._shown, options);
    this.list.selectedIndex = chosen ? options.indexOf(chosen) : -1;
    // If the element is missing, the assignment goes to a temporary object and has no effect.
    Object.assign(this._elements.get('balanceValue') ?? {}, {
      labelFormat: balance?.wallet ? balanceText(balance) : '',
    });
    this.drawButton();
  }

  private drawEntries(options: readonly RegistrationOption[]): void {
    const { selector } = this;
    const { isMultiEntry, tournamentType } = this._record.details ?? {};
    const several = isMultiEntry || tournamentType === TableTypes.WINDFALL_TOURNAMENT;
    // The highest limit among the options counts. Limits of 3 and 5 give 5 steps, and a selector
    // that stood at index 6 moves to index 4, which is 5 entries. The 1 keeps at least one step if
    // the limits are 0.
    const most = several ? Math.max(1, ...options.map(({ playerMaxEntries }) => playerMaxEntries)) : 1;
    const index = Math.min(selector.selectedIndex, most - 1);
    // The steps are rebuilt only if their number changes. The index was read before and is written
    // back afterwards, so the choice survives the new list.
    if (selector.dataProvider?.length !== most) {
      const steps = Array.from({ length: most }, (_, at) => ({ value: at + 1, labelFormat: String(at + 1) }));
      selector.dataProvider = new ArrayCollection(steps);
    }
    selector.selectedIndex = index;
    this._selectedEntries = index + 1;
    Object.assign(this._elements.get('entriesLabel') ?? {}, {
      labelParams: [index + 1, most],
      visible: most > 1,
    });
    selector.visible = most > 1;
    // Puts the number into the dialog's data, where the cells of the list can read it.
    DataService.setData(
      DataService.join(this.getDataRoot(), DialogRegistrationMobile.SELECTED_ENTRIES),
      index + 1,
    );
  }

  private drawButton(): void {
    const option = this.selectedOption;
    this.button.enabled =
      !!option && canPay(option, this._selectedEntries) && (!this._askPassword || !!this.input.text);
  }

  private awaitPassword(wasWrong: boolean): void {
    // Empties the input in both cases, and marks it as wrong only after a rejected password.
    Object.assign(this.input, { enabled: true, text: '', error: wasWrong });
    showElements(this, { errorMessage: wasWrong });
  }

  private enableRefresh(enabled: boolean): void {
    const button = Interfaces.cast(this._elements.get('buttonRefreshBalance'), 'IButton');
    if (button) button.enabled = enabled;
  }

  private get selectedOption(): RegistrationOption | undefined {
    // An index of -1 gives undefined, so the button stays disabled and the type in an order would
    // be ''.
    return this._shown.source?.[this.list.selectedIndex];
  }

  private get list(): List {
    return required(this.element('registerList', List), 'list of the ways to pay');
  }

  private get selector(): StepSelector {
    return required(this.element('entriesSelector', StepSelector), 'selector of entries');
  }

  private get input(): TextInput {
    return required(this.element('inputPass', TextInput), 'input for the password');
  }

  private get button(): TButton {
    return required(this.element('buttonRegister', TButton), 'button to register');
  }
}
