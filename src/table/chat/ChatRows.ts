/** Message in a chat list. Messages of a table have an id, starting at 0. Those of a dialog have none. */
export interface ListLine {
  readonly id?: number;
  readonly level: string;
  readonly simpleText: string;
  readonly me?: boolean;
}

export interface ChatRow {
  readonly data: ListLine;
  rowIndex: number;
  cellY: number;
  cellHeight: number;
}

/** Messages of a chat with their heights and positions, sorted from old to new. */
export class ChatRows {
  all: ChatRow[] = [];

  get height(): number {
    const last = this.all.at(-1);
    return last ? last.cellY + last.cellHeight : 0;
  }

  /** Adds a message. The caller sets the height. */
  append(data: ListLine): ChatRow {
    const row = { data, rowIndex: this.all.length, cellY: this.height, cellHeight: 0 };
    this.all.push(row);
    return row;
  }

  /** Adds older messages, sorted from new to old. The caller sets their heights and positions. */
  prepend(lines: readonly ListLine[]): ChatRow[] {
    const rows = lines.map(data => ({ data, rowIndex: 0, cellY: 0, cellHeight: 0 })).toReversed();
    this.all = [...rows, ...this.all];
    return rows;
  }

  /** Removes older messages and returns them. */
  keepNewest(count: number): ChatRow[] {
    const dropped = this.all.splice(0, Math.max(0, this.all.length - count));
    if (dropped.length) this.place();
    return dropped;
  }

  place(): void {
    let y = 0;
    this.all.forEach((row, index) => {
      row.rowIndex = index;
      row.cellY = y;
      y += row.cellHeight;
    });
  }

  /** Returns the index of the first row whose end is below this position. */
  indexAt(y: number): number {
    let [low, high] = [0, this.all.length];
    while (low < high) {
      const middle = (low + high) >> 1;
      const { cellY, cellHeight } = this.all[middle]!;
      if (cellY + cellHeight > y) high = middle;
      else low = middle + 1;
    }
    return low;
  }
}
