/*
 * Draws one table of results or tickets and rebuilds it when its data or filter changes. The
 * setters store the value and invalidate; drawProperties then clears the old parts, asks
 * resultsBoard or ticketsBoard for columns and rows, and creates titles, separators and cells.
 * drawLayout only measures and places these parts, so it can run again without creating them anew.
 * Titles and cells are matched to their columns by index, so an empty cell must keep its slot.
 */
import { Label } from '../../controls/labels/Label';
import { ScrollableContent } from '../../controls/scrolling/ScrollableContent';
import { EmoticonTextField } from '../../controls/symbols/EmoticonTextField';
import { Interfaces } from '../../core/events/Interfaces';
import { Background } from '../../framework/components/Background';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { autoLabel, measure, middle, picture } from '../../lobby/widgetParts';
import { ContestInfo } from '../../sessions/lobby/promotions/ContestInfo';
import { QVTextField } from '../../text/field/QVTextField';
import { type BoardRow, cellText, type Column, HEADERS, resultsBoard, ticketsBoard } from './leaderboards';

interface DrawnRow {
  /** The player's own row has two backgrounds. */
  readonly grounds: readonly Background[];
  /** One entry for each column. An empty cell has no text field. */
  readonly cells: readonly (QVTextField | undefined)[];
}

const HEADER_HEIGHT = 44;

/** One table of a contest, with a fixed header and scrollable rows. */
export class ContestLeaderboardList extends ComplexQVComponent {
  /** Changes of these two properties are used for the next contest. */
  isCashdropV2 = false;
  runtimeOffset = 0;
  skin = '';

  private readonly _header = picture();
  private readonly _body = new ScrollableContent();
  private _data: ContestInfo | undefined;
  private _inputText = '';
  private _columns: readonly Column[] = [];
  private _titles: Label[] = [];
  private _separators: Background[] = [];
  private _rows: DrawnRow[] = [];
  private _message: Label | undefined;

  override configurate(): void {
    super.configurate();
    this._header.skin = `${this.skin}Header`;
    this._body.style = this.style;
    // The header goes in first, so the titles that drawProperties adds later lie above it.
    this.addChild(this._header);
    this.addChild(this._body);
    this.drawProperties();
  }

  get data(): ContestInfo | undefined {
    return this._data;
  }

  set data(value: ContestInfo | undefined) {
    // The same object is ignored even if its content has changed, so an update needs another
    // ContestInfo object.
    if (value === this._data) return;
    if (value?.contestId !== this._data?.contestId) this._body.vPosition = 0;
    this._data = value;
    this.invalidateProperties();
  }

  /** First digits of the tickets to show. */
  get inputText(): string {
    return this._inputText;
  }

  set inputText(value: string) {
    if (value === this._inputText) return;
    this._inputText = value;
    this._body.vPosition = 0;
    this.invalidateProperties();
  }

  get isTicketsGrid(): boolean {
    return this.name === 'ticketsList';
  }

  override invalidateComplexLabel(): void {
    this.invalidateProperties();
  }

  override drawProperties(): void {
    const { _data: info, skin } = this;
    // Read before clear, which sets the position to 0.
    const scrolled = this._body.vPosition;
    this.clear();
    if (!info) return;
    const { columns, rows, empty } =
      this.isTicketsGrid && info.isLottery
        ? ticketsBoard(info, this._inputText)
        : resultsBoard(info, this.isCashdropV2);
    this._header.visible = rows.length > 0 && columns.some(([field]) => HEADERS[field]);
    // Must be set before createRow, which reads it. Without rows there are no columns, so no
    // titles are created either.
    this._columns = rows.length ? columns : [];
    for (const [field] of this._columns) {
      // A column without a header text still gets a title with an empty text, which keeps title
      // and column indexes equal.
      const labelFormat = HEADERS[field] ? `{locale|${HEADERS[field]}}` : '';
      this._titles.push(this.addChild(autoLabel({ format: `${skin}HeaderText.${field}`, labelFormat })));
      if (this.hasSource(`${skin}Separator`))
        this._separators.push(this.addChild(picture(`${skin}Separator`)));
    }
    this._rows = rows.map((row, at) => this.createRow(row, at));
    if (!rows.length && empty)
      this._message = this.addChild(
        autoLabel({ format: `${skin}InternalText.noParticipants`, labelFormat: `{locale|${empty}}` }),
      );
    this.drawLayout();
    // Keep the scroll position when the same contest is updated.
    this._body.vPosition = scrolled;
  }

  override drawLayout(): void {
    const { width, height, _configurator: style, _message: message } = this;
    if (!width || !style) return;
    if (message) {
      measure(message, width);
      message.setPosition(middle(width, message.width), 0);
    }
    const { top, left, right, bottom, gap } = this.paddingOf();
    const inner = this.paddingOf('cellInnerPadding');
    const headerHeight = this._header.visible ? style.number('headerHeight', HEADER_HEIGHT) : 0;
    const rowWidth = width - left - right - gap * (this._columns.length - 1);
    const room = rowWidth - inner.left - inner.right - inner.gap;
    let x = left + inner.left;
    // The percentages divide the room left after padding. With x starting at 20, a room of 356, a
    // share of 25 percent and an inner gap of 4, the first column is 89 wide and its end is 113,
    // where its separator and the next column stand. The running x stays unrounded, so rounding
    // errors don't add up.
    const places = this._columns.map(([, percent]) => {
      const place = { x: Math.round(x), width: (room * percent) / 100 };
      x += place.width + inner.gap;
      return { ...place, end: x };
    });
    // Returns the height after measuring, because wrapping to the column width can change it.
    const fit = (label: QVTextField, column: number) => {
      const place = places[column]!;
      Object.assign(label, { x: place.x, minWidth: place.width });
      measure(label, place.width);
      return label.height;
    };

    this._header.setPosition(0, top);
    this._header.setSize(width, headerHeight);
    this._titles.forEach((title, column) => (title.y = top + middle(headerHeight, fit(title, column))));
    this._separators.forEach((separator, column) =>
      Object.assign(separator, { x: places[column]!.end, y: top, height: headerHeight }),
    );
    let y = 0;
    for (const { grounds, cells } of this._rows) {
      const text = Math.max(...cells.map((cell, column) => (cell ? fit(cell, column) : 0)));
      // The tallest cell decides the height: a text of 20 with inner padding of 6 above and below
      // gives a row of 32. A row without text gets a height of 0, without padding.
      const high = text && text + inner.top + inner.bottom;
      for (const cell of cells) if (cell) cell.y = y + middle(high, cell.height) + inner.top - inner.bottom;
      for (const ground of grounds) {
        ground.setPosition(left, y);
        ground.setSize(rowWidth, high);
      }
      y += high + gap;
    }
    // The body starts at x 0, so the same places serve both titles and cells. Its height in the
    // next step depends on the y set here.
    this._body.setPosition(0, top + headerHeight + gap);
    this._body.setSize(width, height - this._body.y - bottom);
    // The gap after the last row is taken off: two rows of 32 with a gap of 2 make y 68, so the
    // content is 66 plus the bottom padding. Without rows, the maximum keeps a negative gap out of
    // the sum.
    this._body.innerSize.setSize(width, Math.max(0, y - gap) + bottom);
  }

  private createRow(row: BoardRow, at: number): DrawnRow {
    const { skin, theme, _columns: columns } = this;
    const add = <T extends Background | QVTextField>(part: T) =>
      this._body.content.addChild(Object.assign(part, { theme }));
    // The first row has index 0 and gets EvenBg. MeBg is added after the striped background and
    // the cells after both, so the text lies on top.
    const skins = [at % 2 ? 'OddBg' : 'EvenBg', ...(row['me'] ? ['MeBg'] : [])];
    const grounds = skins.map(each => add(picture(skin + each)));
    const cells = columns.map(([field], column) => {
      const labelFormat = cellText(row, field, this.runtimeOffset);
      if (!labelFormat) return undefined;
      const own = row['me'] && field !== 'prizes' && field !== 'hhbCards';
      const text = { format: `${skin}InternalText.${own ? 'me' : field}`, labelFormat };
      // Wrap long prizes, so that they are shown in full.
      const wordWrap = field === 'comment' || column === columns.length - 1;
      if (field !== 'hhbCards') return add(autoLabel({ ...text, wordWrap }));
      const cardSize = this._configurator!.size('cardSize');
      return add(
        Object.assign(new EmoticonTextField(), { isAutoSize: true, useCards: true, cardSize }, text),
      );
    });
    return { grounds, cells };
  }

  private clear(): void {
    // Calling splice empties the arrays while their parts are collected, so no destroyed part
    // stays referenced. With no data, drawProperties stops after this, which leaves an empty
    // table.
    const rows = this._rows.splice(0).flatMap(({ grounds, cells }) => [...grounds, ...cells]);
    for (const part of [...rows, ...this._titles.splice(0), ...this._separators.splice(0), this._message]) {
      part?.removeFromParent();
      part?.destructor();
    }
    this._message = undefined;
    this._columns = [];
    this._header.visible = false;
    this._body.interruptScrolling();
    this._body.vPosition = 0;
  }
}

Interfaces.mark(ContestLeaderboardList, 'ISkinned');
