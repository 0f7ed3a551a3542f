/*
 * Collects a password and sends it together with the request for which the dialog was opened.
 * prepareForOpen resets the field, listens to it and lets update fill _request, which
 * getActionData adds to the action with the typed text. After "ok" the field and the button are
 * disabled, and news comes in through update: it can allow another try, close the dialog or change
 * the request. prepareForClose empties the request, so that the next opening has no former id to
 * compare with.
 */
import { TextInput } from '../../controls/inputs/TextInput';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { Dialog, type ActionScope } from '../../dialogs/window/Dialog';
import type { OpenRecord } from '../../dialogs/window/IDialog';
import type { ActionData } from '../../display/objects/ActionSupport';
import { Resolution } from '../../display/stage/Resolution';
import { showElements } from '../../framework/components/showElements';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import { required } from '../../sessions/table/state/records';

interface PasswordRecord extends OpenRecord {
  message?: string;
  subMessage?: string;
  /** Id of a table, a group of tables or a tournament. */
  tableId?: string;
  uiReferrer?: string;
  entries?: number;
  observe?: boolean;
  closeOnAnyOpen?: boolean;
  /** Only in updates: id of the table or group that was opened. */
  openedId?: string;
}

const NO_REQUEST = { tableOrGroupId: '', uiReferrer: '', entries: -1, observe: false };

/**
 * Asks for a password. After "ok", waits until the owner closes the dialog or sends "enabled" for a wrong
 * password.
 */
export class DialogPassword extends Dialog {
  private _request = { ...NO_REQUEST };
  private _closeOnAnyOpen = false;
  private readonly _listening = new Subscriptions(this);

  override get id(): string {
    return InteractionIds.DIALOG_PASSWORD;
  }

  override destructor(): void {
    this._listening.clear();
    super.destructor();
  }

  override prepareForOpen(record: PasswordRecord): void {
    super.prepareForOpen(record);
    const { message = '', subMessage = '' } = record;
    const [main, sub] = ['message', 'subMessage'].map(name =>
      Interfaces.cast(this._elements.get(name), 'IComplexLabel'),
    );
    // A layout without a second label gets both texts in the first one, on separate lines.
    if (main) main.labelFormat = sub || !subMessage ? message : `${message}\n${subMessage}`;
    if (sub) sub.labelFormat = subMessage;
    showElements(this, { message: !!message });
    this.awaitInput(false);
    this._listening.clear();
    this._listening.on(this.input, {
      [SimpleCall.CHANGE]: () => (this.drawAccept(), this.showError(false)),
      [SimpleCall.COMPLETE]: this.eventListenerComplete,
      [SimpleCall.FOCUS]: () => this.showError(false),
    });
    this.update(record);
  }

  override prepareForClose(): void {
    // Comes first, so that emptying the field below can't run the handlers any more.
    this._listening.clear();
    // The dialog will be used again for the next table.
    Object.assign(this.input, { enabled: false, text: '' });
    this._request = { ...NO_REQUEST };
    this._closeOnAnyOpen = false;
    super.prepareForClose();
  }

  override update(data: PasswordRecord | string): void {
    const request = this._request;
    const record: PasswordRecord = typeof data === 'string' ? {} : data;
    // If missing, observe and uiReferrer keep their former values, but entries goes back to -1.
    const { observe = request.observe, uiReferrer = request.uiReferrer, entries = -1, tableId } = record;
    this.input.error = false;
    if (data === InteractionIds.DIALOG_UPDATE_ENABLED) this.awaitInput(true);
    if ('openedId' in record) {
      // The disabled button is the sign of waiting. With closeOnAnyOpen, any opened table then
      // ends the wait; otherwise the id must be the requested one.
      const awaited = this._closeOnAnyOpen && !this.buttonAccept?.enabled;
      if (awaited || record.openedId === request.tableOrGroupId) return this.close();
    }
    // With G stored, an update for another table closes the dialog, while one for G or without an
    // id goes on.
    if (tableId && request.tableOrGroupId && tableId !== request.tableOrGroupId && this.opened)
      return this.close();
    this._request = { observe, uiReferrer, entries, tableOrGroupId: tableId || request.tableOrGroupId };
    // Once set, the flag stays until the dialog closes; a later update can't take it back.
    this._closeOnAnyOpen ||= !!record.closeOnAnyOpen;
  }

  override getActionData(data: ActionData): ActionData {
    // The request and the password are assigned last, so they win over equal keys from the base
    // class.
    return Object.assign(super.getActionData(data), this._request, { password: this.input.text });
  }

  override processActionData(data: ActionData): ActionScope | Promise<ActionScope> {
    if (data.action === 'ok') {
      // Prevents changes and a second click while the answer is on its way. The text itself stays
      // until "enabled" or closing empties it.
      this.input.enabled = false;
      if (this.buttonAccept) this.buttonAccept.enabled = false;
    }
    return super.processActionData(data);
  }

  private drawAccept(): void {
    // A change of the text while the field is disabled must not enable the button, as update would
    // no longer see that the dialog is waiting.
    if (this.buttonAccept) this.buttonAccept.enabled = this.input.enabled && !!this.input.text;
  }

  private eventListenerComplete(): void {
    Resolution.stage.focus = null;
    void this.generateActionEvent('ok');
  }

  /**
   * The text must be emptied before drawAccept reads it, or the button would stay enabled for the
   * old password.
   */
  private awaitInput(wasWrong: boolean): void {
    Object.assign(this.input, { enabled: true, text: '' });
    this.drawAccept();
    this.showError(wasWrong);
  }

  private showError(wrong: boolean): void {
    this.input.error = wrong;
    showElements(this, { errorMessage: wrong });
  }

  private get input(): TextInput {
    return required(this.element('inputPass', TextInput), 'input in the dialog for a password');
  }
}
