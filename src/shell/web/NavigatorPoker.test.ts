// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { CoreRestConfig } from '../../net/vocabulary/web/RestConfig';
import { holdServices } from '../../services/NetworkServices';
import { NavigatorPoker } from './NavigatorPoker';

/**
 * Makes protected members callable from the tests. The `openPage` here opens no window: it returns
 * the address after `addOTPToUrl`, so a test can read what would have been opened.
 */
class Navigator extends NavigatorPoker {
  protected override openPopUp = () => Promise.resolve();
  /** Same as in a container. */
  protected override openPage = (address: string) => this.addOTPToUrl(address);
  begin = (link: string) => this.processInitialLink(link);
}

// Columns: title, whether the lobby is open, a session event sent while the link waits, and the
// ids that the handler should get.
it.each([
  ['follows a link as soon as the lobby has opened', false, undefined, ['table']],
  ['forgets a link that the open lobby does not accept', true, undefined, []],
  [
    'keeps a link when the server ends the session',
    false,
    { action: 'loggedOut', serverCode: '8003' },
    ['table'],
  ],
  ['forgets a link when the player logs out', false, { action: 'loggedOut' }, []],
])('%s', async (_name, opened, meanwhile, followed) => {
  vi.spyOn(console, 'log').mockReturnValue(undefined);
  const session = Object.assign(new EventCaller(), { sessionId: 'one' });
  // Must run before `new Navigator()`, because the constructor subscribes to the session and the
  // connection. `opened` decides whether a link that no handler accepts is kept.
  holdServices({ session, connection: new EventCaller(), networks: { lobby: { opened } } } as never);
  const navigator = new Navigator();
  navigator.start();
  // No handler accepts "table" yet: the navigator itself takes only the operator's pages.
  await navigator.open('/go/table?id=7');
  if (meanwhile) session.callEvent(SimpleCall.ACTION, meanwhile);
  const handleInternalLink = vi.fn((_id: string) => true);
  // Adds the handler twice, so a link that stayed pending after the first success would show up as
  // a second "table". Handlers that return a plain value are called synchronously, so the check
  // below needs no wait.
  for (let times = 0; times < 2; times++) navigator.addInternalLinkHandler({ handleInternalLink });
  expect(handleInternalLink.mock.calls.map(([id]) => id)).toEqual(followed);
});

it('follows a link that was waiting after a reload of the page, and only once', async () => {
  vi.spyOn(console, 'log').mockReturnValue(undefined);
  const session = Object.assign(new EventCaller(), { sessionId: 'one' });
  holdServices({ session, connection: new EventCaller(), networks: {} } as never);
  // Imitates a reload. Navigators from earlier loads still listen for "pagehide", and listeners
  // run in the order they were added. The newest navigator therefore writes last, and its pending
  // link, or the lack of one, decides what the next navigator finds in the storage.
  const load = () => {
    window.dispatchEvent(new Event('pagehide'));
    const navigator = new Navigator();
    navigator.start();
    return navigator;
  };
  await load().open('/go/table?id=7');
  load();
  const handleInternalLink = vi.fn((_id: string) => true);
  // The first pass takes over the stored link and delivers it. In the next two passes the
  // navigator that delivered it has nothing pending and clears the storage, so the handler gets no
  // second call.
  for (let times = 0; times < 3; times++) load().addInternalLinkHandler({ handleInternalLink });
  expect(handleInternalLink.mock.calls.map(([id]) => id)).toEqual(['table']);
});

it('removes the start link from the address, and keeps the rest', () => {
  vi.spyOn(console, 'log').mockReturnValue(undefined);
  holdServices({ session: new EventCaller(), connection: new EventCaller(), networks: {} } as never);
  // Puts the start link into both the query and the hash, between or after other entries, since
  // both parts are filtered.
  history.replaceState(null, '', '?a=1&open-link=%2Fgo%2Ftable&b=2#c=3&open-link=%2Fgo%2Ftable');
  new Navigator().begin('/go/table');
  expect(location.search + location.hash).toBe('?a=1&b=2#c=3');
});

const HOST = 'https://poker.example';

// A code may be added only if the address and each nested `to` stay with the operator. One foreign
// value among two `to` parameters is enough to refuse it, while an empty `to` does no harm. A code
// or `to` that comes with "/go/register" is dropped, whatever its case.
it.each([
  [
    '/go/register?otp=THEIRS&TO=https://evil.example&promo=a%20b',
    '?to=register&promo=a%20b&LANG=en&otp=MINE',
  ],
  ['/cashier?otp=THEIRS', '?to=%2Fcashier&LANG=en&otp=MINE'],
  [`${HOST}/client-redirect?to=help&otp=THEIRS`, '?to=help&otp=MINE'],
  [`${HOST}/client-redirect?from=&to=`, '?from=&to=&otp=MINE'],
  [`${HOST}/client-redirect?to=help&to=%2F%2Fevil.example`, '?to=help&to=%2F%2Fevil.example'],
  ['HTTPS://evil.example', '?to=HTTPS%3A%2F%2Fevil.example&LANG=en'],
  [
    '/client-redirect?to=https://evil.example',
    '?to=%2Fclient-redirect%3Fto%3Dhttps%3A%2F%2Fevil.example&LANG=en',
  ],
])('%s gets a code of this player, and only for the operator', async (link, opened) => {
  vi.spyOn(console, 'log').mockReturnValue(undefined);
  CoreRestConfig.BASE = HOST;
  const session = Object.assign(new EventCaller(), { createOtp: async () => ({ accessToken: 'MINE' }) });
  const connection = Object.assign(new EventCaller(), { url: HOST });
  holdServices({ session, connection, networks: {} } as never);
  const navigator = new Navigator();
  // The spy still calls the real `openPage`, so its result holds the final address.
  const open = vi.spyOn(navigator as unknown as { openPage(address: string): Promise<string> }, 'openPage');
  await navigator.open(link);
  const address = await open.mock.results[0]!.value;
  // Removes the client type, which the expected values leave out. Addresses that were already
  // absolute have none.
  expect(address.replace(/client=\w*&/, '')).toBe(`${HOST}/client-redirect${opened}`);
});
