// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { useControls } from '../../controls/testControls';
import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { holdServices } from '../../services/NetworkServices';
import { TableCall } from './TableCall';

const scene = useControls();

it('a letter that the strip lets pass does not answer a call that stands there', () => {
  const tablesSelector = Object.assign(new InteractiveContainer(), {
    freeRoom: { x: 0, y: 0, width: 300, height: 40 },
  });
  const application = { x: 0, y: 0, tablesSelector, system: { hide() {} } };
  const waitingTables = new EventCaller();
  holdServices({ waitingTables } as never);
  const button = vi.fn<(element: InteractiveContainer) => void>();
  Object.assign(scene.stage, { addElement: button });
  const toTables = vi.fn();
  new TableCall(application as never, { toTables }).start();
  waitingTables.callEvent(SimpleCall.REFRESH, [{ table: { tableId: '7' }, end: performance.now() + 5000 }]);
  const answered = [false, true].map(takesTouches => {
    tablesSelector.clickable = takesTouches;
    button.mock.lastCall![0].callEvent(SimpleCall.ACTION);
    return toTables.mock.calls.length;
  });
  expect(answered).toEqual([0, 1]);
});
