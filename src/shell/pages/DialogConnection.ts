import { Interfaces } from '../../core/events/Interfaces';
import { QVLog } from '../../core/log/QVLog';
import { Dialog, type ActionScope } from '../../dialogs/window/Dialog';
import type { OpenRecord } from '../../dialogs/window/IDialog';
import { SimpleMessageBuilder } from '../../format/SimpleMessageBuilder';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';

/** Shows while a lost connection is being restored. */
export class DialogConnection extends Dialog {
  override get id(): string {
    return InteractionIds.DIALOG_CONNECTION;
  }

  /** It ends the session, or the player's stay at the table. */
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

  /** Its owner closes it when the line is back: who gives up, and then stays after all, still reads that it is away. */
  override processActionData(): ActionScope {
    return 'global';
  }

  override prepareForClose(): void {
    super.prepareForClose();
    this.progress?.stop();
    QVLog.info('Hide dialog connection', this);
  }
}
