import { AppInfo } from '../../src/core/environment/AppInfo';
import { Interfaces } from '../../src/core/events/Interfaces';
import { PixelPadding } from '../../src/core/geometry/PixelPadding';
import { PopoutStyle } from '../../src/display/animation/PopoutStyle';
import { MouseCall } from '../../src/display/objects/MouseCall';
import { Resolution } from '../../src/display/stage/Resolution';
import { ControlsConfigurator } from '../../src/display/style/ControlsConfigurator';
import { GroundLabel } from '../../src/framework/components/GroundLabel';
import { PopoutController } from '../../src/display/popout/PopoutController';
import type { IPopoutComponent, PopoutPlace } from '../../src/display/popout/PopoutLayouter';
import type { ToolTipItem } from '../../src/display/popout/ToolTipItem';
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

/** A label whose skin points at the anchor. */
class Balloon extends GroundLabel implements IPopoutComponent {
  private readonly outside = new PixelPadding('8', '8', '8', '8');

  setPopoutDirection({ direction, position, pointer }: PopoutPlace): void {
    const side = pointer ? direction[0]!.toUpperCase() + direction.slice(1) : '';
    this.skin = `toolTipBg${side}`;
    this.redraw();
    if (Interfaces.check(this._skinEntity, 'IPointerSkin')) this._skinEntity.pointerPosition = position;
  }

  override getConfigurator(): ControlsConfigurator {
    return ControlsConfigurator.link('GroundLabel', this.style, this.theme);
  }

  getOutsidePadding(): PixelPadding {
    return this.outside;
  }

  prepare([item]: readonly ToolTipItem[]): void {
    this.dataLabel = String(item!['dataLabel']);
    this.redraw();
  }
}
Interfaces.mark(Balloon, 'IPopoutComponent');

const balloon = () =>
  Object.assign(new Balloon(), {
    theme: 'com',
    style: 'plate',
    skin: 'toolTipBg',
    format: 'toolTipText.text',
    isAutoSize: true,
    // The skins that point sideways need that much.
    minHeight: 88,
    label: 'What it says',
  });

/** Tap a button: its popout opens beside it, or on the other side where there is more room. On desktop each has a hint. */
export default {
  group: 'controls',
  title: 'Places of popouts',
  async show({ root, width, height }) {
    await loadClient();
    const popout = balloon();
    root.addChild(popout);
    popout.visible = false;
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
        root.addChild(popout);
        controller.show();
      });
    });
    return () => {
      for (const controller of controllers) controller.destructor();
      Resolution.toolTip = null;
    };
  },
} satisfies GalleryEntry;
