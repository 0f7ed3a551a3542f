/*
 * Shows texts in which cards and pictures stand between the letters. Two processors turn such
 * symbols into locations with a size: the one for cards names a display class to draw them, and
 * the one for images supplies a texture. Every text gets both processors, and the skins made for
 * pictures are collected in one list until the scene closes.
 */
import { SkinsManager } from '../../src/assets/skins/SkinsManager';
import { Interfaces } from '../../src/core/events/Interfaces';
import type { BitmapImage } from '../../src/display/skins/BitmapImage';
import { InteractiveContainer } from '../../src/display/objects/InteractiveContainer';
import { QVTextField } from '../../src/text/field/QVTextField';
import type { ImageStyles } from '../../src/text/markup/SpecialSymbolConfig';
import type { SpecialSymbolProcessor } from '../../src/text/markup/SpecialSymbolProcessor';
import { SymbolLocation } from '../../src/text/markup/SymbolLocation';
import type { GalleryEntry } from '../GalleryEntry';
import { loadClient } from '../loadClient';
import { plate } from '../plate';

const PICTURE = new URL('resources/fonts_emoticons_bmp/resources/com/emoticons_34.png', location.href).href;

const LABELS = [
  'Anna shows [As][Kh], bets <b>$120</b> and <u>waits [Qd] gjp</u>.',
  '[As][Kh] wins: gjpq',
  '<big><big>Larger [As] text</big></big> <small>and smaller [Kh] text</small>',
  `Before<img src="${PICTURE}" width="120" height="60"/>after, and <img src="${PICTURE}" align="right"/>`,
  'No cards <text>here: [As]</text>, but there: [As] \u{1f600}',
];

/** A card with its own text. */
class Card extends InteractiveContainer {
  private readonly _text = new QVTextField();

  /**
   * The card's name is its original text without the brackets, so [As] gives the label As. The
   * symbol must come from a processor, since its configuration is read without a check.
   */
  set data({ symbol }: SymbolLocation) {
    const card = symbol.specialSymbolConfig!.originalText!.slice(1, -1);
    Object.assign(this._text, {
      format: 'buttonPrimaryText.up',
      hAlign: 'center',
      vAlign: 'center',
      label: card,
    });
  }

  /**
   * The plate is added before the text, so that the text lies on top of it.
   */
  override drawSize(): void {
    this._text.setSize(this.width, this.height);
    this.addChild(plate(0, 0, this.width, this.height, 0xffffff), this._text);
  }
}
// TypeScript interfaces do not exist at run time, so the class is marked by name for code that
// looks for the interface.
Interfaces.mark(Card, 'IDataElement');

/**
 * The pattern takes one rank and one lowercase suit in brackets: [As] and [Kh] match, but [10s]
 * does not, as a ten is written T.
 */
const cards: SpecialSymbolProcessor = {
  processorId: 'cards',
  symbolId: 'card',
  checkers: [/\[[2-9TJQKA][shdc]\]/],
  tryChangeText: () => null,
  getSymbolLocation(symbol) {
    // The advance is 4 more than the width, which leaves a small gap between neighbouring cards
    // such as [As][Kh].
    const size = {
      width: 40,
      height: 44,
      xAdvance: 44,
      fontBaseLine: 44,
      fontLineHeight: 44,
      yJustify: true,
    };
    return Object.assign(new SymbolLocation(symbol), size, { skin: 'card', renderer: Card });
  },
};

/**
 * Each picture skin that is created, for the cleanup to give back.
 */
const images: BitmapImage[] = [];

/** Pictures have no size until they are loaded. */
const pictures: SpecialSymbolProcessor = {
  processorId: 'image',
  symbolId: 'image',
  checkers: [],
  tryChangeText: () => null,
  // Each call creates another skin, even for the same address, so each one is put in the list at
  // once, before it is known whether it is loaded.
  getSymbolLocation(symbol) {
    const location = new SymbolLocation(symbol);
    const { src, width, height } = symbol.specialSymbolConfig!.styles as ImageStyles;
    const image = SkinsManager.createSkin('image', src!) as BitmapImage;
    images.push(image);
    // Without a loaded picture there is no texture to give. The location then carries the image as
    // its validCaller and no size, and the lines below apply only to a valid image.
    if (!image.valid) return Object.assign(location, { validCaller: image });
    location.symbolTexture = image.texture;
    // The size in the markup wins; a missing or zero value becomes 100 by 50. The first picture in
    // LABELS is therefore 120 by 60 and the right-aligned one 100 by 50.
    location.width = location.xAdvance = width || 100;
    location.height = location.realBaseline = location.fontBaseLine = location.fontLineHeight = height || 50;
    return location;
  },
};

export default {
  group: 'texts',
  title: 'Symbols in texts',
  async show({ root, width }) {
    await loadClient();
    let y = 20;
    for (const label of LABELS) {
      const text = Object.assign(new QVTextField(), { format: 'label.text', label, wordWrap: true });
      for (const processor of [cards, pictures]) text.addSpecialSymbolProcessor(processor);
      text.setSize(width - 40, 200);
      text.setPosition(20, y);
      root.addChild(plate(20, y, width - 40, 200), text);
      y += 216;
    }
    // splice(0) empties the list while handing over its skins, so none is stored twice when the
    // scene is shown and closed again.
    return () => images.splice(0).forEach(image => SkinsManager.storeSkin(image));
  },
} satisfies GalleryEntry;
