import type { Container } from 'pixi.js';
import { Label } from '../../controls/labels/Label';
import type { Background } from '../../framework/components/Background';
import { BallonClipAnimated } from './BallonClipAnimated';
import { SeatLabel } from './SeatLabel';

/** Suffix of the style for a label with the full width. */
const WIDE = 'Wide';

/** Label of a seat that briefly shows the last action or a change of the stack. */
export class SeatActionLabel extends SeatLabel {
  /** Text format of the flashing text. "_" and its style are appended. */
  actionFormat = '';
  /** Icons beside the text. Hidden behind a flashing or wide text. */
  marks: readonly (Container | undefined)[] = [];
  private _wide = false;
  private flash: Label | undefined;
  /** Background of the flashing text. Its skin is the skin of the label with the style appended. */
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
    // Otherwise the old text would be redrawn in the new format.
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
