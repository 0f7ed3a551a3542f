/*
 * Draws one row per transition string, with a labelled bar at the left and a popout at the right.
 * A tap on the bar flips a flag that belongs to that row and passes the popout, its layout and the
 * string to PopoutAnimation, so the label is exactly the value being tried.
 */
import { Text } from 'pixi.js';
import { PopoutAnimation } from '../../src/display/animation/PopoutAnimation';
import { PopoutStyle } from '../../src/display/animation/PopoutStyle';
import { InteractiveContainer } from '../../src/display/objects/InteractiveContainer';
import { MouseCall } from '../../src/display/objects/MouseCall';
import { SimpleShape } from '../../src/display/objects/SimpleShape';
import type { GalleryEntry } from '../GalleryEntry';
import { sharedStyle } from '../sharedStyle';

const TEXTS = [
  PopoutStyle.ZERO.show,
  'fade,600',
  'slide',
  'slide,400,60,left',
  'scale',
  'scale,600,40,0.5',
  'instantly',
];

/** Tap a bar to hide and show its popout. The text is the name of the transition. */
export default {
  group: 'controls',
  title: 'Popout transitions',
  show({ root }) {
    TEXTS.forEach((text, index) => {
      // Bars are 90 high and rows are 110 apart, which leaves a gap of 20: the third row starts at
      // 20 + 2 * 110 = 240.
      const layout = { x: 340, y: 20 + index * 110, direction: 'bottom' };
      const button = new InteractiveContainer();
      const bar = new SimpleShape({ figure: 'rect|16', color: 0x25334f });
      bar.setSize(280, 90);
      const style = sharedStyle({ fontFamily: 'sans-serif', fontSize: 25, fill: 0xf3f6fc });
      const label = new Text({ text, style });
      label.position.set(20, 30);
      button.addChild(bar, label);
      button.setPosition(20, layout.y);
      const popout = new SimpleShape({ figure: 'rect|16', color: 0xf5c451 });
      popout.setSize(280, 90);
      popout.setPosition(layout.x, layout.y);
      // The popout is drawn at its layout position from the start, so the first tap must hide it.
      let shown = true;
      button.addEvent(MouseCall.CLICK, () => {
        shown = !shown;
        PopoutAnimation[shown ? 'show' : 'hide'](popout, layout, text);
      });
      root.addChild(button, popout);
    });
  },
} satisfies GalleryEntry;
