// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { useControls } from '../../controls/testControls';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { VarService } from '../../display/style/VarService';
import { NotificationPriority } from '../../net/connection/NotificationPriority';
import { NotificationState } from '../../net/vocabulary/views/NotificationState';
import type { NotificationMobile } from './NotificationMobile';
import { NotificationNodeMobile, type NoticePlace } from './NotificationNodeMobile';

const HEIGHT = 1000;
const scene = useControls(
  '<control class="NotificationNodeMobile" minWidth="300" maxWidth="300" headerOffset="100" footerOffset="132" endOffset="16"/>',
);

function showStack() {
  const stack = scene.show(new NotificationNodeMobile());
  stack.setSize(600, HEIGHT);
  const { MEDIUM, IMMEDIATE } = NotificationPriority;
  stack.showNotification('news', NotificationState.INFO, MEDIUM, 'News');
  return {
    stack,
    news: stack.children[0] as NotificationMobile,
    addPayment: () => stack.showNotification('payment', NotificationState.TIME, IMMEDIATE, 'See your chips'),

    /** Where what shows lies after some time at a place. */
    after(place: NoticePlace, time: number) {
      for (let passed = 0; passed < time; passed += 250) {
        stack.lieAt(place, () => false);
        for (let frame = 0; frame < 5; frame++) {
          scene.stage.callEvent(ResolutionCall.ENTER_FRAME);
          scene.wait(50);
        }
      }
      const toasts = stack.children as NotificationMobile[];
      const shown = toasts.filter(({ alpha, y }) => alpha && y > 0 && y < HEIGHT);
      return Object.fromEntries(shown.map(({ id, y }) => [id, y]));
    },
  };
}

test('a lost payment is told at the top of a table, whatever the player does there, and then what waits', () => {
  const { addPayment, after } = showStack();
  addPayment();
  for (const place of ['aside', 'offers', 'table'] as const)
    expect(after(place, 2000)).toEqual({ payment: 20 });
  const { news, ...others } = after('table', 4000);
  expect(news).toBeGreaterThan(HEIGHT / 2);
  expect(others).toEqual({});
  // Nor does it come back in a menu that opens there.
  expect(Object.keys(after('end', 1000))).toEqual(['news']);
});

test('what makes way for a turn comes back unless there was time to read it, and takes no more touches', () => {
  const { after, news } = showStack();
  const shown = () => [after('aside', 1000), Object.keys(after('table', 1000))];
  after('table', 4000);
  expect(news.clickable).toBe(true);
  after('aside', 250);
  expect(news.clickable).toBe(false);
  expect(shown()).toEqual([{}, ['news']]);
  after('table', 2000);
  expect(shown()).toEqual([{}, []]);
  expect(after('page', 1000)).toHaveProperty('news');
});

test('over the open chat only that is told which has happened at other tables', () => {
  const { after, stack } = showStack();
  stack.showNotification(
    'satOut',
    NotificationState.TIME,
    NotificationPriority.HIGH,
    'Oak',
    -2,
    'toTables|7',
  );
  expect(after('chat', 7000)).toEqual({ satOut: 20 });
  expect(after('chat', 2000)).toEqual({});
});

test("nothing counts as read at a table that lies below an operator's page", () => {
  const { after } = showStack();
  const web = vi.spyOn(Resolution, 'web', 'get');
  web.mockReturnValue({ active: {}, opened: true, switching: false, resize() {} });
  after('table', 9000);
  web.mockReturnValue(undefined);
  expect(after('table', 1000)).toHaveProperty('news');
  expect(after('table', 9000)).toEqual({});
});

test('a notice at the end of a page makes room for the strip of tables', () => {
  const { after } = showStack();
  const { news: before } = after('end', 1000);
  VarService.instance.setVar('TablesSelectorHeight', '150');
  const { news } = after('end', 1000);
  VarService.instance.setVar('TablesSelectorHeight', '0');
  expect(before! - news!).toBe(150);
});

test('over a wide menu a notice leaves both its main button and its close button free', () => {
  vi.spyOn(Resolution, 'isPortrait').mockReturnValue(false);
  const { after, news } = showStack();
  expect(after('menu', 1000)).toEqual({ news: 20 });
  expect(news.x + news.width / 2).toBe(600 - 100 - 16);
});
