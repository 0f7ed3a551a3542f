import { Interfaces } from '../../core/events/Interfaces';
import { QVLog } from '../../core/log/QVLog';
import { Dialog, type ActionScope } from '../../dialogs/window/Dialog';
import type { OpenRecord } from '../../dialogs/window/IDialog';
import { SimpleMessageBuilder } from '../../format/SimpleMessageBuilder';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';

/** Dialog that is open while the client restores a lost connection. */
export class DialogConnection extends Dialog {
  override get id(): string {
    return InteractionIds.DIALOG_CONNECTION;
  }

  /** The answer ends the session, or the player's stay at the table. */
  override get answersForGood(): boolean {
    return true;
  }

  private get progress() {
    return Interfaces.cast(this._elements.get('progress'), 'ISimpleClip');
  }

  override configurateDialog(): void {
    super.configurateDialog();
    this.progress?.stop();
  }

  override prepareForOpen(record: OpenRecord): void {
    super.prepareForOpen({ title: SimpleMessageBuilder.getClientName(), ...record });
    this.progress?.reset();
    this.progress?.play();
    for (const [name, restorable] of [
      ['message', false],
      ['messageRestorable', true],
    ] as const) {
      const text = this._elements.get(name);
      if (text) text.visible = !!record['restorable'] === restorable;
    }
    QVLog.info('Show dialog connection', this);
  }

  /**
   * The dialog stays open after an action. Its owner closes it once the connection is back, because the
   * player may decide to stay.
   */
  override processActionData(): ActionScope {
    return 'global';
  }

  override prepareForClose(): void {
    super.prepareForClose();
    this.progress?.stop();
    QVLog.info('Hide dialog connection', this);
  }
}
