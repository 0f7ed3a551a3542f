import { IconLabel } from '../../controls/labels/IconLabel';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { SkinObject } from '../../display/skins/SkinObject';
import { GameStyles } from '../../net/vocabulary/tables/HudNames';
import { locale, styled } from '../../wording/texts';
import { HudIcon } from '../seats/informers/HudIcon';
import { readHudConfig } from './hudConfig';

/** Row with the name and image of a playing style and its aggression, or of a player's luck. */
export class HudIconLabel extends IconLabel {
  private readonly _hudIcon = new HudIcon();

  override destructor(): void {
    this._hudIcon.destructor();
    super.destructor();
  }

  override configurate(): void {
    // The row only uses properties that every element has.
    this._iconEntity = this._hudIcon as unknown as SkinObject;
    this._hudIcon.addEvent(SimpleCall.RESIZE, this.invalidateSize, this);
    this.addChild(Object.assign(this._hudIcon, { style: this.style, clickable: false }));
    super.configurate();
  }

  /** `value` and `aggression` are keys of the operator's configuration. */
  show(value: string | undefined, aggression?: string): void {
    Object.assign(this._hudIcon, { value, aggression });
    this.labelFormat = this.getHudLabel(value, aggression);
  }

  override drawStylesIcon(): void {}

  override storeIcon(): void {}

  /** Without a size in the style, the image keeps its original size. */
  override drawLayoutIcon(): void {
    if (this._iconSize) super.drawLayoutIcon();
  }

  private getHudLabel(value: string | undefined, aggression: string | undefined): string {
    const words = readHudConfig(this);
    if (!words) return '';
    const stress = (text: string) => styled(text, `${this.format}Value`);
    const name = words(value, 'name');
    const isStyle = GameStyles.some(style => style === value);
    const first = isStyle ? locale('STR_HUD_PREFLOP_STYLE', stress(`'${name}'`)) : stress(name);
    return aggression ? `${first}\n${locale('STR_HUD_POSTFLOP', stress(words(aggression, 'name')))}` : first;
  }
}
