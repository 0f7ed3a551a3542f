/*
 * Lays out the emojis in a grid and animates its opening and closing. open() shows a narrow
 * background, creates the items, then stretches the background and fades the cells in; close()
 * plays this backwards and destroys the items at the end. The row length is shared by all
 * measurements, so setEmojisInRow() has to run before the panel is measured or opened. A click on
 * an item raises its action and then asks the owner to close the panel.
 */
import { gsap } from 'gsap';
import { EmojiSupport } from '../../../controls/symbols/EmojiSupport';
import { MouseCall } from '../../../display/objects/MouseCall';
import { Resolution } from '../../../display/stage/Resolution';
import { Content } from '../../../framework/components/Content';
import { PokerActions } from '../../../net/vocabulary/views/PokerActions';
import { EmojiItem } from './EmojiItem';
import { PickerPanel } from './PickerPanel';

/**
 * Width of the background at the start of the opening and at the end of the closing animation.
 */
const BG_MIN_WIDTH_MOBILE = 240;
const DEFAULT_EMOJIS_IN_ROW = 10;
// In seconds. Multiplied by "animationsModification" of the style.
const BG_ANIMATION_DURATION = 1;
/**
 * The cells start to appear after 60% of the background's stretch. Both times are scaled by the
 * same factor, so this share stays the same.
 */
const EMOJIS_SHOW_ANIMATION_DELAY = 0.6;
const EMOJIS_SHOW_ANIMATION_DURATION = 0.23;
const BG_ANIMATION_HIDE_DURATION = 0.67;

/**
 * Several actions can share an image. Only the first of them is offered, so that no image appears
 * twice.
 */
const ENTRIES = Object.entries(EmojiSupport.USER_SMILES)
  .map(([action, image]) => ({ action, image }))
  .filter(({ image }, index, all) => all.findIndex(other => other.image === image) === index);

/** Picker with rows of emojis that the player can send. Its items only exist while it is open. */
export class EmojisPanel extends PickerPanel {
  private readonly cells = new Content();
  private items: EmojiItem[] = [];
  private inRow = DEFAULT_EMOJIS_IN_ROW;

  override destructor(): void {
    gsap.killTweensOf(this.cells);
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    this.inRow = this.count('emojisInRow');
    Object.assign(this.background, { skin: 'emojisPanel', visible: false });
    this.addChild(this.background, this.cells);
  }

  setEmojisInRow(containerWidth: number): void {
    // Measure with the default first. Otherwise the outcome would depend on the row length of the
    // previous call.
    this.inRow = DEFAULT_EMOJIS_IN_ROW;
    const { left, right } = this.paddingOf('outsidePadding');
    const fits = this.getPanelMaxWidth() + left + right <= containerWidth;
    this.inRow = this.count(fits ? 'emojisInRowOnWidePanel' : 'emojisInRowOnSquarePanel');
  }

  getPanelMaxWidth(): number {
    const { left, right } = this.paddingOf();
    return this.span(this.inRow) + left + right;
  }

  getPanelHeight(): number {
    const { top, bottom } = this.paddingOf();
    // An unfinished row takes full height: 23 entries in rows of 10 need 3 rows.
    return this.span(Math.ceil(ENTRIES.length / this.inRow)) + top + bottom;
  }

  open(): void {
    if (this.opened) return;
    this.opened = true;
    // The panel may still be closing.
    this.cleanUp();
    this.showBackground(BG_MIN_WIDTH_MOBILE, this.getPanelHeight());
    this.drawItems();
    this.stretchBackground(this.getPanelMaxWidth(), this.seconds(BG_ANIMATION_DURATION), 'back.out(1)');
    this.cells.alpha = 0;
    this.fadeCells(1, EMOJIS_SHOW_ANIMATION_DURATION, EMOJIS_SHOW_ANIMATION_DELAY, 'none');
    this.playSound('soundPanelOpen');
  }

  close(instantly = false): void {
    if (!this.opened) return;
    // Set before the animation ends, so that a second close() does nothing while open() can
    // already start again.
    this.opened = false;
    if (instantly) this.cleanUp();
    else {
      const duration = this.seconds(BG_ANIMATION_HIDE_DURATION);
      // The items stay alive while they fade and are removed when the background has shrunk.
      this.stretchBackground(BG_MIN_WIDTH_MOBILE, duration, 'back.in(1)', () => this.cleanUp());
      this.fadeCells(0, BG_ANIMATION_HIDE_DURATION, 0, 'back.out(1)');
    }
    this.playSound('soundPanelClose');
  }

  private drawItems(): void {
    const { inRow, cells } = this;
    const { top, gap } = this.paddingOf();
    const size = this.pixels('emojiSize');
    // Centre of a cell, since the hit area of an item lies around its origin. With size 40 and gap
    // 5, place 2 has its centre at 45 * 2 + 20 = 110.
    const middle = (place: number) => (size + gap) * place + size / 2;
    cells.setSize(this.span(inRow), this.span(Math.ceil(ENTRIES.length / inRow)));
    cells.setPosition(this.centred(cells.width), top);
    this.items = ENTRIES.map((entry, index) => {
      const item = new EmojiItem(entry, this.theme, this.pixels('emojiHitAreaSize'));
      // With 10 in a row, index 23 goes to column 3 of row 2, both counted from 0.
      item.setPosition(middle(index % inRow), middle(Math.floor(index / inRow)));
      item.addEvent(MouseCall.CLICK, () => this.select(item));
      item.addEvent(MouseCall.OVER, () => this.playSound('soundItemHover'));
      return cells.addChild(item);
    });
  }

  private select({ action }: EmojiItem): void {
    // The items remain on screen during the closing animation, and a second click would send
    // another emoji.
    for (const item of this.items) item.clickable = false;
    this.playSound('soundItemSelection');
    this.choose(PokerActions.SEND_EMOJI, action);
  }

  private cleanUp(): void {
    // Stops the animations first, so that neither a running stretch nor its callback acts on the
    // next opening.
    gsap.killTweensOf([this.background, this.cells]);
    this.background.visible = false;
    // splice(0) empties the list while handing out its items, so calling this again has nothing
    // left to destroy.
    for (const item of this.items.splice(0)) this.cells.removeChild(item).destructor();
    this.cells.setSize(0, 0);
  }

  private fadeCells(alpha: number, duration: number, delay: number, ease: string): void {
    // A fade-in that is still waiting for its delay would otherwise run against the fade-out.
    gsap.killTweensOf(this.cells);
    const times = { duration: this.seconds(duration), delay: this.seconds(delay) };
    Resolution.registerAnimation(gsap.to(this.cells, { alpha, ease, ...times }));
  }

  /** Returns the length of a row with this number of cells. */
  private span(cells: number): number {
    // There are gaps between the cells only: 3 cells of 40 with gap 5 take 120 + 10 = 130.
    return this.pixels('emojiSize') * cells + this.paddingOf().gap * (cells - 1);
  }

  private count(key: string): number {
    // A value of 0 also falls back to the default, which keeps the division by the row length
    // valid.
    return this._configurator?.number(key) || DEFAULT_EMOJIS_IN_ROW;
  }

  private seconds(plain: number): number {
    // Without a configurator the times stay as they are. With one, 0.6 is the default factor, so 1
    // second becomes 0.6.
    return plain * (this._configurator?.number('animationsModification', 0.6) ?? 1);
  }
}
