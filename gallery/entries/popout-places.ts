/*
 * Spreads nine buttons over the scene, one for each popout direction. All of them share one
 * popout, but each has its own controller, which ties the popout to that button and its direction.
 * A tap asks the button's controller whether it is open and then hides or shows the popout. The
 * returned function destroys the controllers and clears the shared tooltip.
 */
import { ToolTip } from '../../src/controls/popouts/ToolTip';
import { AppInfo } from '../../src/core/environment/AppInfo';
import { PopoutStyle } from '../../src/display/animation/PopoutStyle';
import { MouseCall } from '../../src/display/objects/MouseCall';
import { Resolution } from '../../src/display/stage/Resolution';
import { GroundLabel } from '../../src/framework/components/GroundLabel';
import { PopoutController } from '../../src/display/popout/PopoutController';
import type { GalleryEntry } from '../GalleryEntry';
import { loadClient } from '../loadClient';

const DIRECTIONS = [
  'bottom|left',
  'bottom|center|pointMiddle',
  'top|center|pointMiddle',
  'top|right|pointMiddle',
  'left|center|pointMiddle',
  'right|center|pointMiddle',
  'right|top',
  'center',
  'resolution',
];

const balloon = () => Object.assign(new ToolTip(), { theme: 'com', skin: 'toolTip' });

/**
 * Tap a button to open its popout. It appears on the side with more space. On desktop, each button also has a
 * tooltip.
 */
export default {
  group: 'controls',
  title: 'Popout positions',
  async show({ root, width, height }) {
    await loadClient();
    const popout = balloon();
    root.addChild(popout);
    popout.prepare([
      { type: 'text', textStyle: 'title', label: 'A popout' },
      { type: 'text', textStyle: 'text', label: 'What it says' },
    ]);
    // The hints get a balloon of their own, so they don't replace the content prepared for the
    // popout.
    if (AppInfo.desktop) Resolution.toolTip = balloon();
    const controllers: PopoutController[] = [];
    const columns = 3;
    DIRECTIONS.forEach((direction, index) => {
      const button = Object.assign(new GroundLabel(), {
        theme: 'com',
        skin: 'plate',
        format: 'buttonSmallText.up',
      });
      button.label = direction.replaceAll('|', ' ');
      button.hint = `A hint of ${direction.replaceAll('|', ' ')}`;
      const [column, row] = [index % columns, Math.floor(index / columns)];
      button.setSize(200, 80);
      // The buttons reach the edges of the scene. At a width of 800 the columns start at 0, 300
      // and 600. The rows are divided by a fixed 2, so the grid fits three rows, which is nine
      // directions.
      button.setPosition((column * (width - 200)) / (columns - 1), (row * (height - 80)) / 2);
      root.addChild(button);
      const controller = new PopoutController(
        popout,
        new PopoutStyle({ show: 'slide', direction }),
        button,
        root,
      );
      controllers.push(controller);
      button.addEvent(MouseCall.CLICK, () => {
        if (controller.opened) return controller.hide();
        // Adding a child again moves it to the end, so the popout is drawn above the buttons,
        // which joined the root after it.
        root.addChild(popout);
        controller.show();
      });
    });
    return () => {
      for (const controller of controllers) controller.destructor();
      // The tooltip belongs to Resolution and not to this scene, so it would outlive the entry
      // without this line.
      Resolution.toolTip = null;
    };
  },
} satisfies GalleryEntry;
