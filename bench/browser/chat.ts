import { SkinsManager } from '../../src/assets/skins/SkinsManager';
import { AppInfo } from '../../src/core/environment/AppInfo';
import { CoreClientType } from '../../src/core/environment/CoreClientType';
import { XPath } from '../../src/core/xml/XPath';
import { CanvasStage } from '../../src/display/stage/CanvasStage';
import { Resolution } from '../../src/display/stage/Resolution';
import { ControlsConfigurator } from '../../src/display/style/ControlsConfigurator';
import { QVStyleSheet } from '../../src/display/style/QVStyleSheet';
import { ChatMessagesList } from '../../src/table/chat/ChatMessagesList';
import type { FigureRow } from '../measure';

const [LONG, SHORT] = [5000, 50];
const ROUNDS = 41;
const LINES_A_ROUND = 10;

let written = 1e6;
/** No two are alike, so that neither list lives on what was measured before. */
const line = (id: number) => ({ id, level: 'PLAYER', simpleText: `player: that was hand ${written++}` });
const median = (times: number[]) => times.toSorted((a, b) => a - b)[times.length >> 1]!;

function fill(list: ChatMessagesList, count: number): void {
  list.clear();
  list.restoreMessages(Array.from({ length: count }, (_, index) => line(count - 1 - index)));
}

function timeOfLine(list: ChatMessagesList): number {
  const start = performance.now();
  for (let count = 0; count < LINES_A_ROUND; count++) list.addMessage(line(list.lastMessageId + 1));
  return (performance.now() - start) / LINES_A_ROUND;
}

/** The lists keep all their lines: one that drops its oldest has nothing to fear from a long chat. */
export const figures: readonly FigureRow[] = [
  {
    name: `a new line in a chat of ${LONG}, beside one of ${SHORT}`,
    unit: 'ms',
    limit: 1.5,
    async figures() {
      AppInfo.construct(CoreClientType.MOBILE, 'bench', 'Bench');
      const stage = await CanvasStage.create(0, ['main']);
      Resolution.construct(stage);
      Resolution.render();
      stage.setViewport(720, 1280, 720, 1280);
      // Nothing is loaded here, and the scroller can do without its thumbs.
      SkinsManager.getSkin = () => undefined;
      const styles = '<styles><control class="ChatMessagesList" checkLimit="false" /></styles>';
      ControlsConfigurator.initialize('com', XPath.XMLStringToJSON(styles)!, {});
      const format = '<format id="text|enemyText" />';
      QVStyleSheet.initialize(
        'com',
        XPath.XMLStringToJSON(`<formats><style id="cellText">${format}</style></formats>`),
      );
      const create = () => {
        const list = Object.assign(new ChatMessagesList(), {
          theme: 'com',
          cellSkin: 'cell',
          width: 650,
          height: 400,
        });
        stage.addElement(list);
        return list;
      };
      const [long, short] = [create(), create()];
      const times: [number[], number[]] = [[], []];
      fill(long, LONG);
      if (long.children[0]!.children.every(({ height }) => height < LONG * 12))
        throw new Error('The lines have no text');
      for (let round = 0; round < ROUNDS; round++) {
        fill(short, SHORT);
        times[0].push(timeOfLine(long));
        times[1].push(timeOfLine(short));
      }
      return [median(times[0]), median(times[1])];
    },
  },
];
