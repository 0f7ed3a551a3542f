import { QVLog } from '../../core/log/QVLog';
import { ObjectUtils } from '../../core/utils/ObjectUtils';
import { StringUtils } from '../../core/utils/StringUtils';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { PokerProtocol as P } from '../../net/vocabulary/protocol/PokerProtocol';
import { recordOf } from '../../sessions/table/state/records';
import type { AnswerMap, TableCore } from './TableCore';

const UNKNOWN_ANSWER = `\n\n=== [Unknown ASYNC response] ${'='.repeat(40)}\n`;

/** Hands what a table's session announces to the handlers, and sees to it that no failure stops the table. */
export class TableFeed {
  answers: AnswerMap | undefined;
  private restoreFailed = false;

  constructor(private readonly game: TableCore) {}

  paced(item: INode): void {
    const { game } = this;
    const net = game.session;
    const name = XPath.nodeName(item);
    // What they report at their end is none of the state's.
    if (name === P.SD_GAME_STATE) this.run(() => game.clearDistributors());
    const release = game.pacing.hold(net, item);
    const handler = Object.hasOwn(game.changes, name) ? game.changes[name] : undefined;
    if (!handler) return release();
    if (name !== P.SD_GAME_STATE) {
      // Handlers may change what they get, while the session keeps the original.
      const change = recordOf(ObjectUtils.deepCloneObject(item));
      const show = () => this.run(() => handler.call(game, change, release), release);
      // The session forgets the winners as soon as it has announced the end of the hand.
      return name === P.XML_END_HAND || net.details.isHistory ? show() : game.pacing.waitForRoom(show);
    }

    const failedBefore = this.restoreFailed;
    this.restoreFailed = false;
    const restore = () => {
      game.fitSeats();
      return handler.call(game, recordOf(item), release);
    };
    this.run(restore, () => {
      this.restoreFailed = true;
      release();
      if (!game.isShowing(net)) return;
      game.tableCompleted();
      // Once only: a state that always fails would be asked for without end.
      if (!failedBefore) net.joinTable();
    });
  }

  immediate(item: INode): void {
    const { answers } = this;
    if (!answers) return;
    const name = XPath.nodeName(item);
    if (Object.hasOwn(answers, name)) this.run(() => answers[name]?.call(this.game, recordOf(item)));
    else QVLog.warn(UNKNOWN_ANSWER + name, this.game);
  }

  private run(handle: () => unknown, recover?: () => void): void {
    const fail = (error: unknown) => {
      QVLog.error(StringUtils.extractError(error), this.game);
      recover?.();
    };
    try {
      const result = handle();
      if (result instanceof Promise) result.catch(fail);
    } catch (error) {
      fail(error);
    }
  }
}
