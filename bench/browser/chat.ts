/*
 * Measures whether adding a chat line gets slower as the chat grows, by comparing a log of 5000
 * lines with one of 50. One row sends server messages through the parser, the log and a complete
 * table chat, and the other adds lines directly to a bare list. Both rows share one stage, which
 * must be ready before any control is created. Each row returns two medians, the long chat first.
 */
import { SkinsManager } from '../../src/assets/skins/SkinsManager';
import { AppInfo } from '../../src/core/environment/AppInfo';
import { CoreClientType } from '../../src/core/environment/CoreClientType';
import { ScrollBarCall } from '../../src/controls/scrolling/ScrollBar';
import { AppSettings } from '../../src/core/settings/AppSettings';
import { XPath } from '../../src/core/xml/XPath';
import { DataService } from '../../src/data/DataService';
import { CanvasStage } from '../../src/display/stage/CanvasStage';
import { Resolution } from '../../src/display/stage/Resolution';
import { ControlsConfigurator } from '../../src/display/style/ControlsConfigurator';
import { QVStyleSheet } from '../../src/display/style/QVStyleSheet';
import { TreeLayout } from '../../src/framework/layout/TreeLayout';
import { GameChangesDataParser } from '../../src/net/parsers/table/GameChangesDataParser';
import { DataKeyTable } from '../../src/net/vocabulary/keys/DataKeyTable';
import { PokerChatMessages } from '../../src/sessions/table/chatlog/PokerChatMessages';
import type { ITableSession } from '../../src/sessions/table/ITableSession';
import { ChatMessagesList } from '../../src/table/chat/ChatMessagesList';
import { MobileTableChat } from '../../src/table/chat/MobileTableChat';
import type { FigureRow } from '../measure';

/**
 * The lengths differ by a factor of 100, so work that grows with the log would go far beyond the
 * limit of 1.5.
 */
const [LONG, SHORT] = [5000, 50];
/**
 * An odd number, so that the median is a real middle value with 20 rounds on each side.
 */
const ROUNDS = 41;
const LINES_A_ROUND = 10;

const LAYOUT = `<layout id="TableChat">
  <node id="active" target="chatMessagesList" width="650" height="400" />
</layout>`;

let written = 1e6;
/** Creates a new text for each line, so that no list can reuse earlier results. */
const line = (id: number) => ({ id, level: 'PLAYER', simpleText: `player: that was hand ${written++}` });
/**
 * `toSorted` leaves the measured times in their order. With 41 times the index is 41 >> 1 = 20.
 */
const median = (times: number[]) => times.toSorted((a, b) => a - b)[times.length >> 1]!;

function fill(list: ChatMessagesList, count: number): void {
  list.clear();
  // The ids go down, so the newest line comes first: 50 lines have the ids 49 to 0.
  list.restoreMessages(Array.from({ length: count }, (_, index) => line(count - 1 - index)));
}

/**
 * Returns the mean time of one line in milliseconds. A single line may be too short for the clock,
 * so ten are timed together. Each id follows the last one in the list, which therefore must be
 * filled before.
 */
function timeOfLine(list: ChatMessagesList): number {
  const start = performance.now();
  for (let count = 0; count < LINES_A_ROUND; count++) list.addMessage(line(list.lastMessageId + 1));
  return (performance.now() - start) / LINES_A_ROUND;
}

/**
 * Sets up what the chat needs from the program, in order: the client type, the stage, the
 * resolution, and then the styles, formats and layout that controls look up by the theme `com`.
 */
async function createStage(): Promise<CanvasStage> {
  AppInfo.construct(CoreClientType.MOBILE, 'bench', 'Bench');
  const stage = await CanvasStage.create(0, ['main']);
  Resolution.construct(stage);
  Resolution.render();
  stage.setViewport(720, 1280, 720, 1280);
  // This page loads no packs, and the scroll bar works without a thumb.
  SkinsManager.getSkin = () => undefined;
  AppSettings.boolean = () => true;
  const styles =
    '<styles><control class="ChatMessagesList" checkLimit="false" /><control class="ChatMessagesList" style="table" /></styles>';
  ControlsConfigurator.initialize('com', XPath.XMLStringToJSON(styles)!, {});
  const format = '<format id="text|enemyText" />';
  QVStyleSheet.initialize(
    'com',
    XPath.XMLStringToJSON(`<formats><style id="cellText|chatCellText">${format}</style></formats>`),
  );
  // The layout gives the list the same 650 by 400 that `openChat` gives the chat.
  TreeLayout.init('com', [XPath.XMLStringToJSON(LAYOUT)!]);
  return stage;
}

/**
 * Keeps the promise and not the stage, so that a second caller shares the setup even while it is
 * still running.
 */
let created: Promise<CanvasStage> | undefined;
const prepareStage = () => (created ??= createStage());

/**
 * Opens a table's chat with `count` lines in its log. Returns a function that adds a line from a server
 * message.
 */
function openChat(stage: CanvasStage, count: number): (text: string) => void {
  // Holds just enough of a session for the log and the chat. The cast below hides this from the
  // type checker, so chat code that reads another field finds it undefined.
  const table = { gameState: null, status: { mySeat: 0 }, details: {}, serverTime: { time: 0 } };
  const log = new PokerChatMessages(table as unknown as ITableSession);
  // Takes the path of a real message, so the parsing is part of the measured time. The text goes
  // into the XML as it is and must not contain markup.
  const take = (text: string) => {
    const line = `<ChatMessage sender="player" level="PLAYER" seat="1">${text}</ChatMessage>`;
    log.addMessage(GameChangesDataParser.parseChange(XPath.XMLStringToJSON(line)!));
  };
  for (let line = 0; line < count; line++) take(`hand ${line}`);
  // The count is part of the path, so the two chats read separate logs. Two chats with the same
  // count would share one path.
  const root = `chat${count}`;
  DataService.setData(`${root}.${DataKeyTable.CHAT_MESSAGES}`, log);
  const chat = Object.assign(new MobileTableChat(), { theme: 'com', skin: 'chat', style: 'table' });
  chat.setDataRoot(root);
  chat.setSize(650, 400);
  stage.addElement(chat);
  chat.show();
  const list = chat.chatMessagesList;
  return text => {
    take(text);
    // Do not wait for the pause in which the chat collects lines.
    list.callEvent(ScrollBarCall.STOP_SCROLLING);
    // Ids start at 0, so a log of 5001 lines must end with id 5000 in the list. Without this
    // check, the row could time lines that the list has not yet received.
    if (list.lastMessageId !== log.messageCount - 1) throw new Error('The line has not come');
  };
}

/** These lists keep all lines. A list that deletes old lines would not slow down in a long chat. */
export const figures: readonly FigureRow[] = [
  {
    name: `adding a server's line to a table's chat of ${LONG}, against one of ${SHORT}`,
    unit: 'ms',
    limit: 1.5,
    async figures() {
      const stage = await prepareStage();
      const chats = [openChat(stage, LONG), openChat(stage, SHORT)];
      const times: number[][] = [[], []];
      // Both chats take turns within a round, so that a slow moment of the machine does not fall
      // on only one of them. The lines stay: after 41 rounds of 10 the logs have grown from 5000
      // and 50 to 5410 and 460.
      for (let round = 0; round < ROUNDS; round++)
        chats.forEach((take, index) => {
          const start = performance.now();
          for (let line = 0; line < LINES_A_ROUND; line++) take(`that was hand ${written++}`);
          times[index]!.push((performance.now() - start) / LINES_A_ROUND);
        });
      return [median(times[0]!), median(times[1]!)];
    },
  },
  {
    name: `adding a line to a list of ${LONG}, against one of ${SHORT}`,
    unit: 'ms',
    limit: 1.5,
    async figures() {
      const stage = await prepareStage();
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
      // At least one child must be 5000 * 12 = 60,000 high, which means 12 for each line. Lines
      // without text would be lower, and the row would measure almost nothing.
      if (long.children[0]!.children.every(({ height }) => height < LONG * 12))
        throw new Error('The lines have no text');
      for (let round = 0; round < ROUNDS; round++) {
        // Brings the short list back to 50 lines before the clock starts. Otherwise it would reach
        // 460 lines by the end. The long list may grow, because 410 more lines are only about 8
        // percent.
        fill(short, SHORT);
        times[0].push(timeOfLine(long));
        times[1].push(timeOfLine(short));
      }
      return [median(times[0]), median(times[1])];
    },
  },
];
