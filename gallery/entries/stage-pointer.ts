/*
 * Covers the scene with one interactive field and writes a line for every listed pointer event
 * that reaches it. The newest lines replace the opening hint in a single text object.
 */
import { Graphics, Text } from 'pixi.js';
import { InteractiveContainer } from '../../src/display/objects/InteractiveContainer';
import { MouseCall } from '../../src/display/objects/MouseCall';
import type { ClickData } from '../../src/display/objects/ClickData';
import { HitArea } from '../../src/display/objects/HitArea';
import type { GalleryEntry } from '../GalleryEntry';
import { sharedStyle } from '../sharedStyle';

const EVENTS = [
  MouseCall.DOWN,
  MouseCall.UP,
  MouseCall.CLICK,
  MouseCall.DOUBLE_CLICK,
  MouseCall.CLAMP_CLICK,
  MouseCall.WHEEL,
];

/** A field that shows the pointer events that it receives. */
export default {
  group: 'stage',
  title: 'Pointer events',
  show({ root, width, height }) {
    const field = new InteractiveContainer();
    field.name = 'field';
    field.setSize(width, height);
    // The hit area spans the whole field, so taps count beside the text too. It is set once, from
    // the size at opening.
    field.hitArea = new HitArea(0, 0, width, height);
    const style = sharedStyle({
      fontFamily: 'sans-serif',
      fontSize: 27,
      fill: 0xffffff,
      lineHeight: 40,
    });
    const text = new Text({ text: 'Tap, tap twice, hold or turn the wheel', style });
    text.position.set(40, 40);
    field.addChild(new Graphics().rect(0, 0, width, height).fill(0x14202a), text);
    const lines: string[] = [];
    for (const type of EVENTS) {
      field.addEvent(type, (_type: string, _target: unknown, data: ClickData | null) => {
        // An event may come without click data, and then only its type is written.
        lines.push(data ? `${type} ${data.stageX}, ${data.stageY}` : type);
        text.text = lines.slice(-20).join('\n');
      });
    }
    root.addChild(field);
  },
} satisfies GalleryEntry;
