/*
 * Lays out a list row with a name and one of two fields at the right. `drawProperties` gives both
 * fields the same text and shows one of them: `players` if `playersText` has a value, otherwise
 * `status`. `drawLayoutFields` then measures the right fields first, because the name gets the
 * width that they leave.
 */
import { IconLabel } from '../../controls/labels/IconLabel';
import { ListCell } from '../../controls/lists/ListCell';
import { QVStyleSheet } from '../../display/style/QVStyleSheet';
import { FormatService } from '../../format/FormatService';
import { TableTypes } from '../../net/vocabulary/tables/TableTypes';
import { autoText } from '../widgetParts';

/** Maximum width of the right part, as a share of the inner width. */
const RIGHT_SHARE = 0.35;

/**
 * One of the player's games in a single line: the name at the left, and the seats, the place or the status at
 * the right.
 */
export class MobileSimpleTablesCell extends ListCell {
  private readonly _status = autoText({ name: 'status', useTextHint: false });
  private readonly _players = Object.assign(new IconLabel(), {
    name: 'players',
    isAutoSize: true,
    skin: 'iconMyTablesBg',
    clickable: false,
  });

  override configurate(): void {
    const { theme, style } = this;
    this._status.theme = theme;
    Object.assign(this._players, { theme, style });
    super.configurate();
    // The row has a single line, so a long name must not wrap.
    if (this._textEntity) this._textEntity.wordWrap = false;
    this.addElement(this._status);
    this.addElement(this._players);
    this.invalidateSize();
  }

  override drawStyles(): void {
    super.drawStyles();
    if (this._textEntity) this._textEntity.format = `${this._format}.left`;
    this._status.format = this._players.format = `${this._format}.right`;
  }

  /**
   * Empty, so the base cell's styling of an icon doesn't take place.
   */
  override drawStylesIcon(): void {}

  override getTextByDataFields(): string {
    const entry = this._data?.['nameNumber'];
    // The entry is added only if it is a finite number. A numeric string such as "2" doesn't
    // count.
    return this.rowText('name') + (Number.isFinite(entry) ? ` - {locale|STR_MAINGRID_ENTRY} ${entry}` : '');
  }

  override drawProperties(): void {
    super.drawProperties();
    const players = this.playersText;
    // Remove other characters, because the status becomes part of a template and of markup.
    const status = this.rowText('status').replace(/\W/g, '');
    // The status serves as both the translation key and the format's name: "Sit Out" becomes
    // `SitOut` and `STR_SitOut`. If it is empty, the format is too, and both labels are cleared.
    const [text, format] = players ? [players, 'playersValue'] : [`{locale|STR_${status}}`, status];
    this._status.labelFormat = this._players.labelFormat = format
      ? QVStyleSheet.formatTextByFormat(text, `${this._format}.${format}`)
      : '';
    const isPlace = this.rowText('type') === TableTypes.TOURNAMENT_TABLE;
    this._players.icon = isPlace ? 'iconMyTablesPlace' : 'iconMyTablesPlayers';
    this._status.visible = !players;
    this._players.visible = !!players;
  }

  override drawLayoutFields(): void {
    const { width, height, _textEntity: name, _status: status, _players: players } = this;
    const { left, right, gap } = this._padding.convert(this.conv, this);
    const offset = this.offsetIn(this._offsetsText);
    const inner = width - left - right - gap;
    const yOf = (field: { height: number }) => Math.round((height - field.height) / 2 + offset.y + 0.5001);
    for (const field of [status, players]) {
      // Rounds to whole pixels: an inner width of 250 gives 87.5 and so 88.
      field.maxWidth = Math.floor(inner * RIGHT_SHARE + 0.5001);
      // Redrawn after the maximum is set and before the position, which depends on the resulting
      // width.
      field.redraw();
      field.setPosition(width - right - field.width, yOf(field));
    }
    if (!name) return;
    // Only the visible field takes room. With an inner width of 300 and players 60 wide, the name
    // gets 240. The gap has already been subtracted from `inner`.
    name.maxWidth = inner - (status.visible ? status : players).width;
    name.redraw();
    name.setPosition(Math.floor(left + offset.x), yOf(name));
  }

  /** Returns an empty string if the row is not a table. */
  private get playersText(): string {
    const type = this.rowText('type');
    // A single table shows its two seat values, such as "4/6". A tournament table shows the rank
    // and the remaining places as formatted numbers.
    if (type === TableTypes.SINGLE_TABLE)
      return `${this.rowText('seatsSort0')}/${this.rowText('seatsSort1')}`;
    if (type !== TableTypes.TOURNAMENT_TABLE) return '';
    return ['rank', 'placeRemaining']
      .map(field => FormatService.format('number', this._data?.[field]))
      .join('/');
  }
}
