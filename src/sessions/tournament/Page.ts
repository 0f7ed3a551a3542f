import { SimpleCall } from '../../core/events/SimpleCall';
import { LoadingArrayCollection, type RowRange } from '../../core/lists/LoadingArrayCollection';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { PlayerInfoDataParser } from '../../net/parsers/lobby/PlayerInfoDataParser';

export interface PageSource {
  /** Returns undefined if there is nothing to request. */
  request(range: RowRange | undefined): Promise<INode> | undefined;
  take(answer: INode): void;
  fail(reason: unknown): void;
}

/** A long list. It only loads and refreshes the rows that a view last requested. */
export class Page {
  readonly rows = new LoadingArrayCollection();
  private _range: RowRange | undefined;
  private _waiting = false;
  /** True if the view needs other rows than the current request loads. */
  private _outdated = false;

  constructor(private readonly _source: PageSource) {
    this.rows.addEvent(SimpleCall.REFRESH, (_type, _rows, range: Partial<RowRange> | null) => {
      const { from, to } = range ?? {};
      if (from === undefined || to === undefined) return;
      this._range = { from, to };
      this.update();
    });
  }

  destructor(): void {
    this.rows.destructor();
  }

  /** Loads the rows. There is only one request at a time, because an answer settles all waiting requests. */
  update(): void {
    const { rows, _range: range, _source: source } = this;
    this._outdated = this._waiting;
    if (this._waiting) return;
    const settle = (apply: () => void) => {
      this._waiting = false;
      if (rows.destroyed) return;
      apply();
      if (this._outdated) this.update();
    };
    const reply = source.request(range);
    this._waiting = !!reply;
    void reply?.then(
      answer =>
        settle(() => {
          source.take(answer);
          if (range) rows.requestUpdateComplete(range.from, range.to);
        }),
      reason => settle(() => source.fail(reason)),
    );
  }
}

/** Puts a page of players into their list. Missing players get a placeholder row. */
export function takePlayers(answer: INode, rows: LoadingArrayCollection): void {
  const total = XPath.number(answer, '@total', 0);
  const offset = XPath.number(answer, '@offset', 0);
  rows.lock();
  while (rows.length > total) rows.removeItemAt(rows.length - 1);
  while (rows.length < total) rows.addItem({ isWaitingForData: true });
  for (const [index, node] of XPath.getChildren(answer).entries()) {
    const place = offset + index;
    if (place < total)
      rows.setItemAt({ ...PlayerInfoDataParser.parsePlayerInfo(node), rank: String(place + 1) }, place);
  }
  rows.unlock();
}
