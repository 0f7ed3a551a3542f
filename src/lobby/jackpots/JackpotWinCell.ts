/*
 * Lays out one row of a list of jackpot wins: the winner on the left, three lines of text in the
 * middle, the knocked-out player on the right. drawProperties copies the row's fields into labels
 * and the avatar, and drawLayout measures those labels. The properties must therefore be drawn
 * before the layout. Without a row the parts are hidden, so an empty cell shows none of its
 * previous texts.
 */
import { ListCell } from '../../controls/lists/ListCell';
import { autoLabel, measure, middle, picture } from '../widgetParts';
import { JackpotWinAvatar } from './JackpotWinAvatar';

const text = () => autoLabel({ useTextHint: true, useCutOff: true });

/**
 * One win of a jackpot: the winner, the tournament, the amount, the time, and the player who was knocked out.
 * The names are already escaped.
 */
export class JackpotWinCell extends ListCell {
  private readonly _avatar = new JackpotWinAvatar();
  private readonly _knockout = picture('iconKnockedout');
  private readonly _busted = text();
  private readonly _lines = [text(), text(), text()] as const;
  /**
   * The order is the stacking order, so the busted player's name lies above the knockout icon.
   */
  private readonly _parts = [this._avatar, this._knockout, this._busted, ...this._lines];
  private _wallet = '';

  override configurate(): void {
    super.configurate();
    // The avatar reads its sizes and paddings from the same style as the cell.
    this._avatar.style = this.style;
    for (const part of this._parts) this.addChild(Object.assign(part, { theme: this.theme }));
    this.drawProperties();
    this.drawLayout();
  }

  /** The wallet for the amount. If it is empty, the row's wallet is used. */
  get wallet(): string {
    return this._wallet;
  }

  set wallet(value: string) {
    this._wallet = value;
    this.invalidateProperties();
    this.invalidateSize();
  }

  override drawProperties(): void {
    super.drawProperties();
    for (const part of this._parts) part.visible = !!this._data;
    if (!this._data) return;
    const { format } = this;
    // The lines are named by position here, and drawLayout stacks them from top to bottom in the
    // same order.
    const [tournament, amount, date] = this._lines;
    this._avatar.show({
      format: `${format}.nickname`,
      nickname: this.rowText('nickname'),
      avatarUrl: this.rowText('avatar'),
      wreathUrl: this.rowText('frame'),
      goldAvatar: !!this._data['isBigWin'],
    });
    // Each entry holds a label, the suffix of its format and its text. The busted player shares
    // the winner's nickname format.
    for (const [label, name, labelFormat] of [
      [this._busted, 'nickname', this.rowText('busted')],
      [tournament, 'tournamentName', this.rowText('tournament')],
      [amount, 'amount', `{currency|${this.rowText('amount')}|${this._wallet || this.rowText('wallet')}}`],
      [date, 'date', `{date|DF_jackpotWin|${this.rowText('date')}}`],
    ] as const)
      Object.assign(label, { format: `${format}.${name}`, labelFormat });
  }

  override drawLayout(): void {
    super.drawLayout();
    const { width, height, _avatar: avatar, _knockout: icon, _busted: busted } = this;
    if (!width || !height || !this._configurator) return;
    const { left, right, gap } = this.paddingOf();
    avatar.setSize(...this.sizeOf('avatarSize'));
    avatar.setPosition(left, middle(height, avatar.height));
    icon.setSize(...this.sizeOf('knockoutIconSize'));
    icon.setPosition(width - right - icon.width, middle(height, icon.height));
    // The name may not be wider than the icon, over which it is centred.
    measure(busted, icon.width);
    busted.setPosition(icon.x + middle(icon.width, busted.width), middle(height, busted.height));
    const x = left + avatar.width + gap;
    // The lines fill the space between the avatar and the icon. With an icon at 540, a gap of 10
    // and x at 80, they get 450.
    for (const line of this._lines) measure(line, icon.x - gap - x);
    // Centres the three lines as one block, so their heights must be measured first.
    let y = middle(
      height,
      this._lines.reduce((sum, line) => sum + line.height, 0),
    );
    for (const line of this._lines) {
      line.setPosition(x, y);
      y += line.height;
    }
  }
}
