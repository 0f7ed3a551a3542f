// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { useControls } from '../../controls/testControls';
import { QVLog } from '../../core/log/QVLog';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { openSession } from '../../format/testSession';
import { NotificationPriority } from '../../net/connection/NotificationPriority';
import { NotificationState } from '../../net/vocabulary/views/NotificationState';
import type { NotificationMobile } from './NotificationMobile';
import { NotificationNodeMobile } from './NotificationNodeMobile';

/**
 * Equal minimum and maximum widths fix the notices at 300, whatever their text.
 */
const scene = useControls('<control class="NotificationNodeMobile" minWidth="300" maxWidth="300"/>');

test('the first three notices stay at the top until they are closed, also after a countdown', () => {
  vi.spyOn(QVLog, 'info').mockReturnValue();
  openSession();
  const stack = scene.show(new NotificationNodeMobile());
  stack.setSize(600, 1000);
  // Uses the id as the message too. The default time of -2 is the same as in showNotification.
  const show = (id: string, priority: number = NotificationPriority.MEDIUM, time = -2) =>
    stack.showNotification(id, NotificationState.INFO, priority, id, time);
  const shown = () => {
    // Each round raises a frame event for the delayed shift and then lets time pass for the
    // animation. The waits add up to 2000, twice the 1000 given to the first notice, so its
    // countdown is over before the positions are compared.
    for (let frame = 0; frame < 20; frame++) {
      scene.stage.callEvent(ResolutionCall.ENTER_FRAME);
      scene.wait(100);
    }
    const notices = stack.children as NotificationMobile[];
    // A fourth notice is parked with alpha 0 and drops out here. The rest come in child order,
    // from back to front.
    return notices.filter(({ alpha }) => alpha > 0).map(({ id, x, y }) => [id, x, y]);
  };
  show('start', NotificationPriority.HIGH, 1000);
  for (const id of ['old', 'news', 'latest']) show(id);
  // "start" leads through its higher priority although it was shown first; among the others the
  // newest is in front. x is half of the stack's width of 600, and "old" is missing because it is
  // fourth.
  expect(shown()).toEqual([
    ['news', 300, -10],
    ['latest', 300, 5],
    ['start', 300, 20],
  ]);
  // The last child is drawn on top, so it is the front notice.
  const front = (stack.children as NotificationMobile[]).at(-1)!;
  front.callEvent('action', { action: 'close', notificationId: 'start' });
  // With "start" gone, each remaining notice moves up one slot and "old" becomes visible at the
  // back.
  expect(shown()).toEqual([
    ['old', 300, -10],
    ['news', 300, 5],
    ['latest', 300, 20],
  ]);
});
