// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest';
import { useControls } from '../../controls/testControls';
import { ScrollerMobile } from '../../controls/scrolling/ScrollerMobile';
import { AppSettings } from '../../core/settings/AppSettings';
import { XPath } from '../../core/xml/XPath';
import { ClientPermissions } from '../../data/ClientPermissions';
import { DataService } from '../../data/DataService';
import { Resolution } from '../../display/stage/Resolution';
import { QVStyleSheet } from '../../display/style/QVStyleSheet';
import { TreeLayout } from '../../framework/layout/TreeLayout';
import type { ITableSession } from '../../sessions/table/ITableSession';
import { TableChatMessages } from '../../sessions/table/chatlog/TableChatMessages';
import { ChatSupport } from './ChatSupport';
import { MobileTableChat } from './MobileTableChat';

/**
 * A view of 260 shows ten messages of 26. With 80 messages, the lowest scroll position is 260 -
 * 2080 = -1820.
 */
const LAYOUT = `<layout id="TableChat"><node id="active" target="chatMessagesList" width="400" height="260" /></layout>`;
const world = useControls();

/**
 * Log whose parser reads only the level. The text is the same in each message, so the tests can
 * calculate with one row height.
 */
class Log extends TableChatMessages {
  protected getStackLevelChangeMessage = () => '';

  protected override createMainParsersMap() {
    return {
      Line: (_writer: unknown, node: never) =>
        ({ level: XPath.string(node, '@level'), simpleText: 'text' }) as never,
    };
  }
}

let log: Log;
let chat: MobileTableChat;
/**
 * Gives each test its own data root. Otherwise the last viewed id of one test would change the
 * unread count of the next.
 */
let roots = 0;

/**
 * Reports each message separately, as if they arrived one after the other.
 */
function say(count: number, level = 'PLAYER'): void {
  for (let i = 0; i < count; i++) {
    const node = XPath.XMLStringToJSON(`<Line level="${level}"/>`)!;
    log.addMessage(node);
    DataService.changed(`chat${roots}.chatMessages`);
  }
}
const shown = () => [chat.chatMessagesList.firstMessageId, chat.chatMessagesList.lastMessageId];
const badge = () => [chat.buttonOpen.icon, chat.buttonOpen.status];
const scroller = () => chat.chatMessagesList.children.find(child => child instanceof ScrollerMobile)!;

/**
 * Leaves the drag open. The list holds back new messages until the test calls stopScrolling.
 */
function scrollTo(position: number): void {
  world.stage.pass();
  chat.chatMessagesList.startScrolling();
  // The first move event may have the same position.
  scroller().updateScrolling();
  scroller().vPosition = position;
}

beforeEach(() => {
  vi.spyOn(AppSettings, 'boolean').mockImplementation(key => key !== 'chatShowDealerMessages');
  // Without this permission the chat creates no input, and the tests for sending need one.
  vi.spyOn(ClientPermissions, 'checkPermission').mockReturnValue(true);
  vi.spyOn(QVStyleSheet, 'getFormat').mockReturnValue(undefined as never);
  vi.spyOn(Resolution, 'back', 'get').mockReturnValue({ add() {}, remove() {} } as never);
  vi.spyOn(Resolution, 'focus', 'get').mockReturnValue({
    add() {},
    remove() {},
    reaches: () => true,
  } as never);
  TreeLayout.init('com', [XPath.XMLStringToJSON(LAYOUT)!]);
  log = new Log({} as ITableSession);
  // The log must exist before the chat is shown, because the chat reads it while it is configured.
  DataService.setData(`chat${++roots}.chatMessages`, log);
  chat = new MobileTableChat();
  chat.setDataRoot(`chat${roots}`);
  world.show(chat, { theme: 'com', skin: 'chat', width: 800, height: 600 });
});

// Messages of the level SUMMARY are visible, but don't count. The 13 others are shown as 10.
// Opening the chat stores the last viewed id 17, so afterwards only the message with the id 18 is
// unread.
it('counts unread messages of players and the administrator once, up to ten', () => {
  say(3);
  say(5, 'SUMMARY');
  expect(badge()).toEqual(['iconMenuChatPlayer', '3']);
  say(1, 'ADMIN');
  say(9);
  expect(badge()).toEqual(['iconMenuChatAdmin', '10']);
  chat.show();
  chat.hide();
  say(1);
  expect(badge()).toEqual(['iconMenuChatPlayer', '1']);
});

// Each message restarts the timer. After 300 ms in total, only 150 ms have passed since the last
// one, so the list is still empty. Of the ids 0 to 99, the last 81 remain.
it('collects messages for 200 ms, skips hidden levels, and contains at most 81 messages', () => {
  chat.show();
  say(1);
  world.wait(150);
  say(99);
  say(1, 'DEALER');
  world.wait(150);
  expect(shown()).toEqual([-1, -1]);
  world.wait(60);
  expect(shown()).toEqual([19, 99]);
});

// The end of the drag adds the 30 waiting messages at once. The list doesn't follow the bottom
// then, so it also keeps more than 81 rows.
it('adds no messages during a drag, and then keeps the visible ones at their position', () => {
  say(80);
  chat.show();
  scrollTo(-1000);
  say(30);
  world.wait(500);
  expect(shown()).toEqual([0, 79]);
  scroller().stopScrolling();
  expect([...shown(), scroller().vPosition]).toEqual([0, 109, -1000]);
});

// With 80 messages the top third ends at about -607, so -700 loads nothing and -600 loads 80 more.
// The third visit gets the remaining 40. The last one requests nothing, because the id 0 is
// loaded.
it('loads older messages in the top third, until the first one is loaded', () => {
  say(200);
  chat.show();
  const visit = (position: number) => {
    scrollTo(position);
    scroller().stopScrolling();
    // The list checks the position 2 ms after the stop, not immediately.
    world.wait(10);
    return [shown()[0], scroller().vPosition];
  };
  // A message has a height of 26.
  expect([visit(-700), visit(-600), visit(-10), visit(0)]).toEqual([
    [120, -700],
    [40, -600 - 80 * 26],
    [0, -10 - 40 * 26],
    [0, 0],
  ]);
});

// If the waiting message were added after the list was cleared, the list would contain only the id
// 80, and opening would load nothing else.
it.each([true, false])('shows older messages after the chat was closed with a new one (drag: %s)', drag => {
  say(80);
  chat.show();
  if (drag) scrollTo(-1000);
  say(1);
  chat.hide();
  chat.show();
  expect(shown()).toEqual([1, 80]);
});

// A closed chat has an empty list, so only the last viewed id 4 shows that the log has become
// shorter.
it.each([true, false])('starts again after the log was cleared (open: %s)', open => {
  say(5);
  chat.show();
  if (!open) chat.hide();
  log.clearHands();
  DataService.changed(`chat${roots}.chatMessages`);
  say(2);
  world.wait(210);
  expect(badge()[1]).toBe(open ? '0' : '2');
  chat.show();
  expect(shown()).toEqual([0, 1]);
});

it('sends the typed text without spaces around it, and ignores an empty text', () => {
  const sent: unknown[] = [];
  chat.addEvent('action', (_type, _chat, { message }) => sent.push(message));
  chat.show();
  for (const text of [' a<b ', '   ']) {
    chat.input!.text = text;
    chat.input!.callEvent('complete');
    expect(chat.input!.text).toBe('');
  }
  expect(sent).toEqual(['a<b']);
});

// The listener changes the event data during the call, and the chat reads it afterwards.
it('keeps a text that could not be sent', () => {
  chat.addEvent('action', (_type, _chat, data) => (data['unsent'] = true));
  chat.show();
  chat.input!.text = 'later';
  chat.input!.callEvent('complete');
  expect(chat.input!.text).toBe('later');
});

// Both chip sections have the same flag. Only the sign after the braces decides which text
// remains.
it('removes the sections of a message, and keeps the inverted ones', () => {
  const simpleText =
    '{{#stamp}}{format|1:00|t}{{/stamp}}{{#chip}}(dealer){{/chip}}{{^chip}}{format|D:|a}{{/chip}} hi';
  expect(ChatSupport.plain({ simpleText }).simpleText).toBe('{format|D:|a} hi');
});
