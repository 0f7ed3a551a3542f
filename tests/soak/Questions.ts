/*
 * Keeps the client's dialogs as plain records, so that a test can list and answer them without a
 * display. `showDialog` stores a question, adds it as a child and usually registers it with the
 * shared `Resolution.back`; `hideDialog` undoes all of this. `answer` passes the action to the
 * real dialog's code, which may close the question, and then reports the action as an event.
 */
import { InteractionNode } from '../../src/dialogs/layer/InteractionNode';
import { Dialog } from '../../src/dialogs/window/Dialog';
import type { OpenRecord } from '../../src/dialogs/window/IDialog';
import type { BackTarget } from '../../src/display/input/BackList';
import { SimpleCall } from '../../src/core/events/SimpleCall';
import { InteractiveContainer } from '../../src/display/objects/InteractiveContainer';
import { Resolution } from '../../src/display/stage/Resolution';
import { InteractionIds } from '../../src/net/vocabulary/views/InteractionIds';
import { DialogConnection } from '../../src/shell/pages/DialogConnection';

export class Question extends InteractiveContainer implements BackTarget {
  readonly temporary = false;
  readonly IDialog = true;

  constructor(
    readonly id: string,
    readonly variation: string,
    readonly back: () => void,
  ) {
    super();
  }
}

/** The dialogs of a page or table, without their pictures. The test can answer them. */
export class Questions extends InteractionNode {
  override name = 'interaction';
  /**
   * The key is the id plus the variation, so one id can be open in several variations.
   */
  private readonly _open = new Map<string, Question>();

  get open(): readonly Question[] {
    return [...this._open.values()];
  }

  answer({ id, variation }: Question, action: string): void {
    // The question is looked up before the real dialog's code runs, because closing removes it
    // from the map.
    const data = { action, id, variation, subTargets: [this._open.get(id + variation)] };
    // The real dialog decides whether it closes.
    const { prototype } = id === InteractionIds.DIALOG_CONNECTION ? DialogConnection : Dialog;
    // The real method runs on an object that has only `close`, so it can use nothing else of the
    // dialog.
    void prototype.processActionData.call(
      { close: () => this.hideDialog(id, variation) } as never,
      data as never,
    );
    this.callEvent(SimpleCall.ACTION, data);
  }

  override configurate(): void {}

  override showDialog(descriptor: OpenRecord | string, variation = ''): boolean {
    const id = typeof descriptor === 'string' ? descriptor : (descriptor.id ?? '');
    // A dialog that is already open isn't added twice, and the caller gets false.
    if (this._open.has(id + variation)) return false;
    const question = new Question(id, variation, () => this.hideDialog(id, variation));
    this._open.set(id + variation, this.addChild(question));
    // "Back" doesn't close the dialog about the connection, because the answer ends the session, or the
    // player's stay at the table.
    if (id !== InteractionIds.DIALOG_CONNECTION) Resolution.back.add(question);
    return true;
  }

  override hideDialog(id: string, variation = ''): boolean {
    const question = this._open.get(id + variation);
    if (!question) return false;
    Resolution.back.remove(question);
    this.removeChild(question);
    return this._open.delete(id + variation);
  }

  override hideDialogs(...keep: string[]): boolean {
    // `keep` holds ids without variations, so every variation of a kept dialog stays open.
    const closing = this.open.filter(({ id }) => !keep.includes(id));
    for (const { id, variation } of closing) this.hideDialog(id, variation);
    return closing.length > 0;
  }

  override isDialogOpened(id = '', variation = ''): boolean {
    return id ? this._open.has(id + variation) : this._open.size > 0;
  }

  override updateDialog(): boolean {
    return false;
  }

  override showSimpleMessage(): boolean {
    return false;
  }

  override showTimeMessage(): boolean {
    return false;
  }

  override hideMessage(): boolean {
    return false;
  }

  override hideMessages(): void {}

  override destructor(): void {
    // Also takes the questions out of `Resolution.back`, which doesn't belong to this node.
    this.hideDialogs();
    super.destructor();
  }
}
