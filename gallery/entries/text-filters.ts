/*
 * Parses a list of filter definitions from XML and shows each on a row of its own, applied to a
 * square and to a word. The filtered objects never join the scene: each is drawn once into a
 * picture, the picture is added and the object is destroyed. The cleanup therefore has only the
 * pictures and their textures to free.
 */
import { Graphics, Sprite, Text } from 'pixi.js';
import { XPath } from '../../src/core/xml/XPath';
import { FilterStyleManager } from '../../src/display/filters/FilterStyleManager';
import { CacheContainer } from '../../src/display/objects/CacheContainer';
import type { GalleryEntry } from '../GalleryEntry';
import { sharedStyle } from '../sharedStyle';

const FILTERS = `<filters>
  <filter type="dropShadow" color="0xff6f61" alpha="1" blur="0" offsetX="30" offsetY="30sp"/>
  <filter type="dropShadow" color="0x000000" blur="6" quality="3" offsetY="8"/>
  <filter type="blur" blur="16" quality="4"/>
  <filter type="colorGradient"/>
  <filter type="colorGradient" angle="90"><stop color="gold" offset="0"/><stop color="#35d0a5"/></filter>
  <filter type="colorOverlay" color="0x35d0a5" alpha="0.5"/>
  <filter type="outline" color="0xf5c451" thickness="4"/>
</filters>`;

/** All filters for text formats, on a square and on a word. Like in text fields, they are drawn only once. */
export default {
  group: 'texts',
  title: 'Filters',
  show({ root }) {
    const ground = root.addChild(new Graphics().rect(0, 0, 720, 1500).fill(0x16806f));
    ground.label = 'felt';
    const styles = FilterStyleManager.parseFilters(XPath.list(XPath.XMLStringToJSON(FILTERS), 'filter'));
    for (const [row, style] of styles.entries()) {
      const square = new Graphics().rect(0, 0, 100, 100).fill(0x5aa9ff);
      const word = new Text({
        text: `${style.type} A♠ 10♦`,
        style: sharedStyle({ fontFamily: 'Roboto Condensed', fontSize: 51, fill: 0x5aa9ff }),
      });
      // Rows are 200 apart, so the seventh starts at 1260 and still fits on the ground of 1500.
      // The positions must be set before the screenshot, since the picture is given none
      // afterwards.
      square.position.set(60, 60 + row * 200);
      word.position.set(260, 80 + row * 200);
      for (const target of [square, word]) {
        // Each target gets a filter of its own, although both come from the same style.
        target.filters = [FilterStyleManager.createFilter(style)!];
        root.addChild(CacheContainer.getScreenshot(target)!);
        target.destroy();
      }
    }
    return () => {
      // The ground is a Graphics and is left out by this test. filter makes a new array, so
      // destroying pictures does not disturb the loop.
      const pictures = root.children.filter(child => child instanceof Sprite);
      for (const picture of pictures) picture.destroy({ texture: true, textureSource: true });
    };
  },
} satisfies GalleryEntry;
