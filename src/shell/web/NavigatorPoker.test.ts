// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { holdServices } from '../../services/NetworkServices';
import { NavigatorPoker } from './NavigatorPoker';

class Navigator extends NavigatorPoker {
  protected override openPopUp = () => Promise.resolve();
}

it.each([
  ['follows a link as soon as the lobby has opened', false, undefined, ['table']],
  ['forgets one that an open lobby does not take', true, undefined, []],
  [
    'keeps it when the server ends the session',
    false,
    { action: 'loggedOut', serverCode: '8003' },
    ['table'],
  ],
  ['forgets it when the player logs out', false, { action: 'loggedOut' }, []],
])('%s', async (_name, opened, meanwhile, followed) => {
  vi.spyOn(console, 'log').mockReturnValue(undefined);
  const session = Object.assign(new EventCaller(), { sessionId: 'one' });
  holdServices({ session, connection: new EventCaller(), networks: { lobby: { opened } } } as never);
  const navigator = new Navigator();
  navigator.start();
  await navigator.open('/go/table?id=7');
  if (meanwhile) session.callEvent(SimpleCall.ACTION, meanwhile);
  const handleInternalLink = vi.fn((_id: string) => true);
  for (let times = 0; times < 2; times++) navigator.addInternalLinkHandler({ handleInternalLink });
  expect(handleInternalLink.mock.calls.map(([id]) => id)).toEqual(followed);
});

it('follows a link that waits after a reload of the page, and none twice', async () => {
  vi.spyOn(console, 'log').mockReturnValue(undefined);
  const session = Object.assign(new EventCaller(), { sessionId: 'one' });
  holdServices({ session, connection: new EventCaller(), networks: {} } as never);
  const load = () => {
    window.dispatchEvent(new Event('pagehide'));
    const navigator = new Navigator();
    navigator.start();
    return navigator;
  };
  await load().open('/go/table?id=7');
  load();
  const handleInternalLink = vi.fn((_id: string) => true);
  for (let times = 0; times < 3; times++) load().addInternalLinkHandler({ handleInternalLink });
  expect(handleInternalLink.mock.calls.map(([id]) => id)).toEqual(['table']);
});
