import { QVLog } from '../../core/log/QVLog';
import { ObjectUtils } from '../../core/utils/ObjectUtils';
import { StringUtils } from '../../core/utils/StringUtils';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { PokerProtocol as P } from '../../net/vocabulary/protocol/PokerProtocol';
import { recordOf } from '../../sessions/table/state/records';
import type { AnswerMap, TableCore } from './TableCore';

const UNKNOWN_ANSWER = `\n\n=== [Unknown ASYNC response] ${'='.repeat(40)}\n`;

/**
 * Passes the changes and answers of a table's session to their handlers. If a handler fails, the table
 * continues.
 */
export class TableFeed {
  answers: AnswerMap | undefined;
  private restoreFailed = false;

  constructor(private readonly game: TableCore) {}

  paced(item: INode): void {
    const { game } = this;
    const net = game.session;
    const name = XPath.nodeName(item);
    // Stop the animations first. Otherwise their ends would affect the new state.
    if (name === P.SD_GAME_STATE) this.run(() => game.clearDistributors());
    const release = game.pacing.hold(net, item);
    const handler = Object.hasOwn(game.changes, name) ? game.changes[name] : undefined;
    if (!handler) return release();
    if (name !== P.SD_GAME_STATE) {
      // Handlers may modify the change, so they get a copy.
      const change = recordOf(ObjectUtils.deepCloneObject(item));
      const show = () => this.run(() => handler.call(game, change, release), release);
      // Show the end of a hand immediately, because the session then forgets the winners.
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
      // Join again only once. Otherwise a state that always fails would be requested forever.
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
