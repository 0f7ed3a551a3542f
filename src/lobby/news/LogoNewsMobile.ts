/*
 * Swaps the carousel's window for a background picture when there is no news, while the base class
 * hides the whole component.
 */
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import { NewsMobile } from './NewsMobile';

/** News carousel that shows a logo if there is no news. */
export class LogoNewsMobile extends NewsMobile {
  override configurate(): void {
    this.updateConfigurator();
    const name = this._configurator!.string('backgroundRenderer');
    const Renderer = name && ObjectBuilder.getClass(name);
    // This must come before super.configurate(), which gives the background its skin and adds it
    // as a child.
    if (Renderer) this._background = new Renderer();
    super.configurate();
  }

  showLogo(): void {
    this.showNews(false);
    this._autoSwitch.stop();
    // Clears the filtered news but keeps the source, so a later change of the source brings the
    // carousel back.
    this._news = null;
  }

  hideLogo(): void {
    this.showNews(true);
  }

  protected override showNews(any: boolean): void {
    this._window.visible = any;
    this._background.visible = !any;
  }
}
