import { SimpleCall } from '../../core/events/SimpleCall';
import { LoadingArrayCollection, type RowRange } from '../../core/lists/LoadingArrayCollection';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { PlayerInfoDataParser } from '../../net/parsers/lobby/PlayerInfoDataParser';

export interface PageSource {
  /** Nothing where there is nothing to ask for. */
  request(range: RowRange | undefined): Promise<INode> | undefined;
  take(answer: INode): void;
  fail(reason: unknown): void;
}

/** A long list of which only the rows that a view last asked for are fetched and kept fresh. */
export class Page {
  readonly rows = new LoadingArrayCollection();
  private _range: RowRange | undefined;
  private _waiting = false;
  /** Something else is wanted than what was asked for. */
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

  /** One request at a time: an answer settles all that wait, whatever each of them asked for. */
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

/** Puts a page of players into their list; whoever is not there yet has a row that waits. */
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
