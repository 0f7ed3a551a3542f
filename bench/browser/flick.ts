import { List } from '../../src/controls/lists/List';
import { AppInfo } from '../../src/core/environment/AppInfo';
import { CoreClientType } from '../../src/core/environment/CoreClientType';
import { ArrayCollection } from '../../src/core/lists/ArrayCollection';
import { QVTicker } from '../../src/core/time/QVTicker';
import { XPath } from '../../src/core/xml/XPath';
import { SkinsManager } from '../../src/assets/skins/SkinsManager';
import { RootSprite } from '../../src/display/objects/RootSprite';
import type { SkinObject } from '../../src/display/skins/SkinObject';
import { CanvasStage } from '../../src/display/stage/CanvasStage';
import { Resolution } from '../../src/display/stage/Resolution';
import { ControlsConfigurator } from '../../src/display/style/ControlsConfigurator';
import type { BenchRow } from '../measure';

const STYLES = '<styles><control class="List" cellHeight="112" separatorHeight="12"/></styles>';
/** A fast flick, which shows a new row in every frame. */
const STEP = 124;
/** The list scrolls down and up again within the length of the shorter list. */
const FRAMES = 90;

/** Returns a function that draws the next frame of a scrolling list. */
function flicked(stage: CanvasStage, length: number): () => void {
  const list = Object.assign(new List(), { theme: 'com', cellSkin: 'row' });
  list.dataProvider = new ArrayCollection(Array.from({ length }, (_, i) => ({ label: `Table ${i % 100}` })));
  list.setSize(672, 1000);
  stage.addElement(list);
  const { scroller } = list;
  const made = new Set(list.cells);
  const end = scroller!.height - scroller!.content!.height;
  let frame = 0;
  const next = () => {
    scroller!.vPosition = end + STEP * Math.abs((frame++ % (2 * FRAMES)) - FRAMES);
    Resolution.render();
    if (!list.cells.every(cell => made.has(cell))) throw new Error('A full list made another cell');
  };
  // Run it first, because otherwise only the first list would include the compile time.
  for (let i = 0; i < 20 * FRAMES; i++) next();
  return next;
}

export async function setup(): Promise<readonly BenchRow[]> {
  AppInfo.construct(CoreClientType.MOBILE, 'bench', 'Bench');
  const stage = await CanvasStage.create(0, ['main']);
  Resolution.construct(stage);
  QVTicker.instance.removeEvent('frame', Resolution.render, Resolution);
  Resolution.render();
  stage.setViewport(8, 8, 8, 8);
  // Turn off drawing. It runs in another process, and waiting for it would hide the time of the frame itself.
  Object.assign(WebGL2RenderingContext.prototype, { clear() {}, drawElements() {}, bufferSubData() {} });
  ControlsConfigurator.initialize('com', XPath.XMLStringToJSON(STYLES)!, {});
  SkinsManager.getSkin = () => new RootSprite() as unknown as SkinObject;
  SkinsManager.storeSkin = skin => skin?.removeFromParent();
  return [
    {
      name: 'frame of a flicked list of 100,000 rows, against one of 100',
      limit: 1.2,
      ours: flicked(stage, 100_000),
      theirs: flicked(stage, 100),
    },
  ];
}
