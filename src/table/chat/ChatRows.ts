/** What a chat list shows. Lines of a table's log are numbered from 0; those of a dialog have no number. */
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

/** The lines of a chat with their heights and places, oldest first. It knows nothing of cells. */
export class ChatRows {
  all: ChatRow[] = [];

  get height(): number {
    const last = this.all.at(-1);
    return last ? last.cellY + last.cellHeight : 0;
  }

  /** The row has no height yet. */
  append(data: ListLine): ChatRow {
    const row = { data, rowIndex: this.all.length, cellY: this.height, cellHeight: 0 };
    this.all.push(row);
    return row;
  }

  /** Takes lines newest first. They have neither heights nor places yet. */
  prepend(lines: readonly ListLine[]): ChatRow[] {
    const rows = lines.map(data => ({ data, rowIndex: 0, cellY: 0, cellHeight: 0 })).toReversed();
    this.all = [...rows, ...this.all];
    return rows;
  }

  /** Answers the rows that had to go. */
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

  /** The index of the first row that ends below this height. */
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
