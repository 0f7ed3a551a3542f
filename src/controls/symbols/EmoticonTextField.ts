/*
 * Connects a text field with the processors that show codes as pictures. The flags in `_uses`
 * decide which processors are registered, and a changed flag clears the list and builds it again
 * in a fixed order. The processors are shared instances, so text fields differ in which ones they
 * register, not in how a processor is configured.
 */
import type { PixelSize } from '../../core/geometry/PixelSize';
import { QVTextField } from '../../text/field/QVTextField';
import type { TextSymbol } from '../../text/markup/TextSymbol';
import { BitmapFontServiceSymbolProcessor } from './BitmapFontServiceSymbolProcessor';
import { BitmapFontSmilesSymbolProcessor } from './BitmapFontSmilesSymbolProcessor';
import { BitmapFontStatusSymbolProcessor } from './BitmapFontStatusSymbolProcessor';
import { CardsSymbolProcessor } from './CardsSymbolProcessor';
import { SkinSymbolProcessor } from './SkinSymbolProcessor';
import { SymbolID } from './symbolIds';

/**
 * Text that shows codes such as "Ah" or "(time)" as pictures. Each type of code can be switched on or off.
 */
export class EmoticonTextField extends QVTextField {
  /** The size of card images. A change takes effect with the next layout. */
  cardSize: PixelSize | undefined = undefined;

  /**
   * Change these flags through `use`; otherwise the registered processors no longer match them.
   */
  private readonly _uses = {
    cards: true,
    emoticons: true,
    serviceIcons: false,
    statusIcons: false,
    skins: false,
  };

  constructor() {
    super();
    this.clickable = true;
    // The flags are initialised only after `super()` has returned, so the processors can't be
    // registered earlier.
    this.refreshProcessors();
  }

  get useCards(): boolean {
    return this._uses.cards;
  }

  set useCards(value: boolean) {
    this.use('cards', value);
  }

  get useEmoticons(): boolean {
    return this._uses.emoticons;
  }

  set useEmoticons(value: boolean) {
    this.use('emoticons', value);
  }

  get useServiceIcons(): boolean {
    return this._uses.serviceIcons;
  }

  set useServiceIcons(value: boolean) {
    this.use('serviceIcons', value);
  }

  get useStatusIcons(): boolean {
    return this._uses.statusIcons;
  }

  set useStatusIcons(value: boolean) {
    this.use('statusIcons', value);
  }

  get useSkins(): boolean {
    return this._uses.skins;
  }

  set useSkins(value: boolean) {
    this.use('skins', value);
  }

  override modifySpecialSymbol(symbol: TextSymbol): void {
    super.modifySpecialSymbol(symbol);
    const config = symbol.specialSymbolConfig;
    if (this.cardSize && config?.processorId === SymbolID.CARD) config.styles = this.cardSize;
  }

  private use(kind: keyof EmoticonTextField['_uses'], value: boolean): void {
    if (value === this._uses[kind]) return;
    this._uses[kind] = value;
    this.refreshProcessors();
  }

  /** The order matters: the first processor that finds a code handles it. */
  private refreshProcessors(): void {
    const { cards, emoticons, serviceIcons, statusIcons, skins } = this._uses;
    // Processors from the previous call would otherwise stay active, and a flag couldn't switch
    // one off.
    this.clearSpecialSymbolProcessors();
    // The first two processors use the same card pattern. With `cards` on, the images come first
    // and win; with `cards` off, the glyphs take over, even if `emoticons` is off, too.
    for (const Processor of [
      cards && CardsSymbolProcessor,
      (emoticons || !cards) && BitmapFontSmilesSymbolProcessor,
      serviceIcons && BitmapFontServiceSymbolProcessor,
      statusIcons && BitmapFontStatusSymbolProcessor,
      skins && SkinSymbolProcessor,
    ]) {
      if (Processor) this.addSpecialSymbolProcessor(Processor.instance);
    }
  }
}
