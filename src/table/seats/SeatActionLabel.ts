import type { Container } from 'pixi.js';
import { Label } from '../../controls/labels/Label';
import type { Background } from '../../framework/components/Background';
import { BallonClipAnimated } from './BallonClipAnimated';
import { SeatLabel } from './SeatLabel';

/** Of the style in which the text has the whole width. */
const WIDE = 'Wide';

/** A seat's label that gives way for a moment to what has just happened: an action, or money coming or going. */
export class SeatActionLabel extends SeatLabel {
  /** The text format of the flash; "_" and its style are appended. */
  actionFormat = '';
  /** What stands beside the text, and gives way to a flash or a wide text. */
  marks: readonly (Container | undefined)[] = [];
  private _wide = false;
  private flash: Label | undefined;
  /** Behind a flash whose style has a skin: that of the label, with the name of the style appended. */
  private flashGround: Background | undefined;
  private readonly clip = new BallonClipAnimated();

  override destructor(): void {
    this.clip.destructor();
    super.destructor();
  }

  set wide(value: boolean) {
    if (value === this._wide) return;
    this._wide = value;
    this.style = value ? this.style + WIDE : this.style.slice(0, -WIDE.length);
    this.invalidateSize();
    this.showMarks(this._textField?.visible ?? true);
  }

  animate(text: string, style = ''): void {
    const field = this._textField;
    if (!field) return;
    this.interrupt();
    const flash = (this.flash ??= this.createFlash());
    // Else the last text is drawn once more, in the new format.
    flash.label = '';
    flash.format = style ? `${this.actionFormat}_${style}` : this.actionFormat;
    flash.label = text;
    const hasGround = style !== '' && this.hasSource(this.skin + style);
    if (hasGround) (this.flashGround ??= this.addGround('', this.style)).skin = this.skin + style;
    const fields = hasGround && this.flashGround ? [this.flashGround, flash] : [flash];
    const toggle = (flashing: boolean) => () => {
      field.visible = !flashing;
      for (const shown of fields) shown.visible = flashing;
      this.showMarks(!flashing);
    };
    this.clip.show(fields, toggle(true), toggle(false));
    this.drawActionLayout();
  }

  interrupt(): void {
    this.clip.hide();
  }

  override drawLayoutAutoSize(): void {
    super.drawLayoutAutoSize();
    this.drawActionLayout();
  }

  private showMarks(shown: boolean): void {
    for (const mark of this.marks) if (mark) mark.alpha = shown && !this._wide ? 1 : 0;
  }

  private createFlash(): Label {
    const flash = Object.assign(new Label(), { theme: this.theme, isAutoSize: true, clickable: false });
    if (this.renderStrategyId) flash.renderStrategyId = this.renderStrategyId;
    return this.addChild(flash);
  }

  private drawActionLayout(): void {
    const { flash, flashGround, _textField: field, _skinEntity: skin } = this;
    if (!flash?.visible || !field || !skin) return;
    flash.autoScale = field.autoScale;
    flash.maxWidth = this.maxWidth;
    flash.maxHeight = field.maxHeight;
    flash.forceRedraw(true);
    flash.setPosition(field.x + (field.width - flash.width) / 2, field.y + (field.height - flash.height) / 2);
    flashGround?.setPosition(skin.x, skin.y);
    flashGround?.setSize(skin.width, skin.height);
  }
}
