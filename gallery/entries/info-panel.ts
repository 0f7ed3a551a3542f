/*
 * Shows an information panel on a dialog background and feeds it sample data by source name. The
 * configuration is parsed from XML and taken in before the panel is built from one of its nodes.
 * Each tap sends the next of three states, and the background follows the panel's size.
 */
import { XPath } from '../../src/core/xml/XPath';
import { MouseCall } from '../../src/display/objects/MouseCall';
import { Background } from '../../src/framework/components/Background';
import { ComplexInfo } from '../../src/framework/info/ComplexInfo';
import type { GalleryEntry } from '../GalleryEntry';
import { loadClient, takeConfig } from '../loadClient';
import info from '../samples/info.xml?raw';

const details = { name: 'Sunday Special', level: 7, prize: 1250, low: 100, high: 200, state: 'running' };

/** The data of the panel in its different states. */
const STATES = [
  { details, place: { current: 12, remaining: 48 } },
  { details: { ...details, state: 'break' }, place: { current: 9, remaining: 31 } },
  { details: { ...details, level: 1, prize: 0 }, place: { current: 0, remaining: 0 } },
];

/** A panel whose configuration connects it to data. A tap changes the data. */
export default {
  group: 'controls',
  title: 'Information panel',
  async show({ root }) {
    await loadClient();
    const config = XPath.XMLStringToJSON(info, true)!;
    takeConfig('gallery', config);
    const panel = Object.assign(new ComplexInfo(), {
      theme: 'gallery',
      format: 'pillText',
      layoutId: 'TournamentInfo',
      config: XPath.node(config, 'panel'),
      isAutoSize: true,
      minWidth: 600,
      maxHeight: 640,
    });
    const back = Object.assign(new Background(), { theme: 'com', skin: 'panelDialog' });
    root.addChild(back, panel);
    back.setPosition(20, 20);
    panel.setPosition(44, 44);
    // The background starts 24 pixels before the panel on both axes, so 48 more leaves the same
    // margin on the far sides. The listener is added before the first data arrives, so a resize
    // caused by that data isn't missed.
    panel.addEvent('resize', () => back.setSize(panel.width + 48, panel.height + 48));
    let state = 0;
    const tell = () => {
      // The remainder makes the states repeat: the first call sends state 0, taps send 1 and 2,
      // and the third tap sends 0 again.
      for (const [key, value] of Object.entries(STATES[state++ % STATES.length]!))
        panel.setSource(key, value);
    };
    tell();
    panel.addEvent(MouseCall.CLICK, tell);
  },
} satisfies GalleryEntry;
