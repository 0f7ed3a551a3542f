/*
 * Shows one text for each kind of link: a page, a link over several lines, events and a script
 * address. Taps on page links are left to what openLinks sets up, while event links report to a
 * listener that writes into a line below the texts.
 */
import { SimpleCall } from '../../src/core/events/SimpleCall';
import { QVTextField } from '../../src/text/field/QVTextField';
import type { GalleryEntry } from '../GalleryEntry';
import { loadClient } from '../loadClient';
import { openLinks } from '../openLinks';

const page = (text: string) => `<a href="https://example.com/terms">${text}</a>`;

const LABELS = {
  page: `Read the ${page('terms')} first.`,
  lines: `A link ${page('that is so long that it needs more than one line')} and goes on.`,
  event: 'Take a <a href="event:seat/3" target="table">seat </a><a href="event:lobby">or leave</a>.',
  script: 'No <a href="javascript:document.title=1">script</a> runs.',
};

/**
 * Links in texts. A tap opens a page in a new window, or shows the link's action in the line at the bottom.
 */
export default {
  group: 'texts',
  title: 'Links',
  async show({ root, width }) {
    await loadClient();
    openLinks();
    // Created before the loop, because the listener below writes to it; it gets its place only
    // when the final y is known.
    const told = Object.assign(new QVTextField(), { name: 'told', format: 'label.good', isAutoSize: true });
    let y = 40;
    for (const [name, label] of Object.entries(LABELS)) {
      const settings = { name, label, format: 'label.heading', wordWrap: true, hAlign: 'center' };
      const text = Object.assign(new QVTextField(), settings);
      // Only this text has a listener, so the other links cannot change the line.
      if (name === 'event') {
        text.addEvent(SimpleCall.LINK, (_type, _target, { linkText }) => (told.label = linkText));
      }
      text.setSize(width - 200, 120);
      text.setPosition(100, y);
      root.addChild(text);
      y += 140;
    }
    // Four texts of 140 each, from 40 on, put the line at y 600.
    told.setPosition(100, y);
    root.addChild(told);
  },
} satisfies GalleryEntry;
