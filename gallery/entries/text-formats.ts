import { ResourceManager } from '../../src/assets/packs/ResourceManager';
import { XPath } from '../../src/core/xml/XPath';
import { FormatIdType } from '../../src/display/style/FormatIdType';
import { QVStyleSheet } from '../../src/display/style/QVStyleSheet';
import { QVTextField } from '../../src/text/field/QVTextField';
import type { GalleryEntry } from '../GalleryEntry';
import { loadClient } from '../loadClient';
import { plate } from '../plate';

/** All text formats of the common theme. Formats of a style that look the same share a line. */
export default {
  group: 'texts',
  title: 'Text formats',
  async show({ root, width, height }) {
    await loadClient();
    const config = XPath.firstChildNode(ResourceManager.getJson('com', 'config'));
    const looks = new Map<string, string[]>();
    for (const style of XPath.list(config, 'formats/style')) {
      const id = XPath.string(style, '@id');
      for (const format of XPath.list(style, 'format')) {
        const field = XPath.string(format, '@id');
        // Skip the formats of links, because they only change the text around them.
        if (field.startsWith('a_')) continue;
        const look = JSON.stringify(QVStyleSheet.getFormat(FormatIdType.BY_STYLE, 'com', id, field));
        const fields = looks.get(id + look);
        if (fields) fields.push(field);
        else looks.set(id + look, [id, field]);
      }
    }

    const columns = width > 1000 ? 3 : 2;
    const columnWidth = (width - 20) / columns;
    const bottoms = Array.from({ length: columns }, () => 20);
    for (const [id, ...fields] of looks.values()) {
      const column = bottoms.indexOf(Math.min(...bottoms));
      const text = new QVTextField();
      // A format without a size is for a part of a text.
      const isPart = !QVStyleSheet.getFormat(FormatIdType.BY_STYLE, 'com', id, fields[0])?.size;
      text.format = isPart ? 'label.text' : `${id}.${fields[0]}`;
      text.isAutoSize = true;
      text.maxWidth = columnWidth - 20;
      text.wordWrap = true;
      text.label = isPart
        ? `part: <span class='${id}_${fields[0]}'>${id} ${fields[0]}</span>`
        : `${id} ${fields[0]}`;
      root.addChild(text);
      text.setPosition(20 + column * columnWidth, bottoms[column]!);
      if (text.fontColor >> 16 < 0x60 && (text.fontColor & 0xff) < 0x60) {
        // This format is for bright backgrounds.
        root.addChildAt(plate(text.x, text.y, text.width, text.height, 0xf5c451), 0);
      }
      bottoms[column]! += text.height + 8;
    }
    root.scale.set(Math.min(1, height / Math.max(...bottoms)));
  },
} satisfies GalleryEntry;
