// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { useControls } from '../controls/testControls';
import { EventCaller } from '../core/events/EventCaller';
import { QVLog } from '../core/log/QVLog';
import { ObjectBuilder } from '../framework/builder/ObjectBuilder';
import { holdServices } from '../services/NetworkServices';
import { ClanScreen } from './ClanScreen';

const scene = useControls();

class BareScreen extends ClanScreen {
  protected readonly _actions = {};

  get id(): string {
    return 'Bare';
  }

  protected connect(): void {}

  protected override drawClan(): void {}

  override recreateLayout(): void {}
}

it.each([
  ['soon', 3990, false, '7', 0],
  ['late', 4010, false, '7', 1],
  ['from the pool', 10, true, '7', 1],
  ['for another clan', 10, false, '8', 1],
])("a screen that returns %s asks for the clan's data as needed", (_how, pause, clean, clanId, updates) => {
  vi.spyOn(QVLog, 'info').mockReturnValue();
  vi.spyOn(ObjectBuilder, 'build').mockReturnValue(undefined as never);
  const updateInfo = vi.fn();
  const queue = { addQueueHandler() {}, removeQueueHandler() {} };
  const network = Object.assign(new EventCaller(), { opened: true, dataRoot: 'clan', updateInfo, ...queue });
  holdServices({ networks: { openClan: () => network } } as never);
  const screen = scene.show(new BareScreen({ hasScreen: () => true } as never), {
    theme: 'com',
    clanId: '7',
  });
  screen.start();
  expect(updateInfo).toHaveBeenCalledOnce();
  // The pause counts from the stop, however long the visit was.
  scene.wait(5000);
  screen.stop(clean);
  scene.wait(pause);
  updateInfo.mockClear();
  screen.clanId = clanId;
  screen.start();
  expect(updateInfo).toHaveBeenCalledTimes(updates);
});
