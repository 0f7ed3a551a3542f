/*
 * Draws one status text and centers it, together with its icon if there is one. show sets the
 * content and drawLayout arranges it. With an icon, the text sizes itself and its RESIZE event
 * starts a new arrangement; without one, the text simply fills the whole area.
 */
import { EmoticonTextField } from '../../controls/symbols/EmoticonTextField';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Content } from '../../framework/components/Content';
import { AutosizableBackground } from './AutosizableBackground';

/**
 * Space between icon and text, counted only while the icon is visible.
 */
const GAP = 3;

/** One of the two texts of a status line, with an optional icon. */
export class StatusText extends Content {
  readonly text = new EmoticonTextField();
  private readonly icon: AutosizableBackground | undefined;
  private arranging = false;

  constructor(theme: string, withIcon: boolean) {
    super();
    Object.assign(this.text, { theme, useStatusIcons: true, isAutoSize: withIcon, vAlign: 'center' });
    // Reduces the font size if needed, because the status of a large tournament is too long for portrait.
    this.text.autoScale = true;
    if (withIcon) {
      this.icon = this.addChild(Object.assign(new AutosizableBackground(), { theme }));
      this.text.addEvent(SimpleCall.RESIZE, this.drawLayout, this);
    }
    this.addChild(this.text);
  }

  show(label: string, skin: string): void {
    this.text.dataLabel = label;
    if (this.icon) this.icon.visible = !!skin;
    if (this.icon && skin) this.icon.skin = skin;
    this.drawLayout();
  }

  override drawLayout(): void {
    const { text, icon, width, height } = this;
    if (width <= 0 || this.arranging) return;
    if (!icon) {
      text.maxWidth = width;
      return text.setSize(width, height);
    }
    // Redrawing the text can raise RESIZE, which calls this method again. The flag stops that
    // recursion.
    this.arranging = true;
    icon.redraw();
    const beside = icon.visible ? icon.width + GAP : 0;
    text.maxWidth = width - beside;
    text.redraw();
    // With a width of 200, an icon of 20 and a text of 100, `beside` is 23 and `left` is 39, so
    // the text starts at 62.
    const left = Math.round((width - beside - text.width) / 2);
    text.setPosition(left + beside, Math.round((height - text.height) / 2));
    icon.setPosition(left, text.y + Math.floor((text.height - icon.height) / 2));
    this.arranging = false;
  }
}
