/*
 * Puts three overlapping buttons on the root, the web layer and the overlay layer, so that both
 * the drawing order and the button that receives a tap can be seen. Each button fades on its own.
 */
import { Graphics } from 'pixi.js';
import { InteractiveContainer } from '../../src/display/objects/InteractiveContainer';
import { MouseCall } from '../../src/display/objects/MouseCall';
import { Resolution } from '../../src/display/stage/Resolution';
import { StageLayerMobile } from '../../src/display/stage/StageLayerMobile';
import type { GalleryEntry } from '../GalleryEntry';

const COLORS = { main: 0x2f6fa3, web: 0x3f9a5b, overlay: 0xb0503f };

function button(name: string, color: number, y: number): InteractiveContainer {
  const result = new InteractiveContainer();
  result.name = name;
  result.setSize(300, 200);
  // Buttons are 200 high and start 150 apart, at 100, 250 and 400, so neighbours overlap by 50.
  result.setPosition(100, y);
  const face = new Graphics().roundRect(0, 0, 300, 200, 20).fill(color);
  result.addChild(face);
  // Only the drawn face fades; the container and its size stay as they are. A second tap restores
  // the full alpha.
  result.addEvent(MouseCall.CLICK, () => void (face.alpha = face.alpha === 1 ? 0.4 : 1));
  return result;
}

/** Overlapping buttons on each layer. A tap fades a button. */
export default {
  group: 'stage',
  title: 'Layers',
  show({ root }) {
    const { stage } = Resolution;
    root.addChild(button('main', COLORS.main, 100));
    const web = button('web', COLORS.web, 250);
    const overlay = button('overlay', COLORS.overlay, 400);
    stage.addElement(web, StageLayerMobile.WEB);
    stage.addElement(overlay, StageLayerMobile.OVERLAY);
    // The web and overlay buttons hang on the stage and not on the root, so they would outlive the
    // entry unless removed here.
    return () => {
      for (const element of [web, overlay]) {
        element.removeFromParent();
        element.destructor();
      }
    };
  },
} satisfies GalleryEntry;
