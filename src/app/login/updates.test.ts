/*
 * Checks which update containerUpdate() picks for a container at version 1.0.0 while the server
 * offers 2.0.0. Each row sets the store type, the kind of server and the releases that a stubbed
 * store lookup returns. The last column is the expected label, or undefined if no update is due.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { PhoneContainer } from '../../services/containers';
import { holdServices } from '../../services/NetworkServices';
import type { ClientConnection } from '../../services/rest/ClientConnection';
import { containerUpdate } from './updates';

afterEach(() => void vi.unstubAllGlobals());

const release = (version: string) => ({ version, trackViewUrl: `store/${version}` });

// In the last row, 1.10.0 must win over 1.2.0 although it would sort before it as text, and it
// stands in the middle, so taking the first or last release would fail.
test.each([
  ['from the web site', undefined, false, [], '2.0.0'],
  ['on a test server', undefined, true, [], undefined],
  ['from a store without releases', 'appStore', false, [], undefined],
  ['from a store without a newer release', 'appStore', false, ['1.0.0'], undefined],
  ['from a store with newer releases', 'adHoc', false, ['1.1.0', '1.10.0', '1.2.0'], '1.10.0'],
])(
  'finds the update for container 1.0.0 %s, if 2.0.0 is offered',
  async (_name, storeType, isDebugUrl, releases, label) => {
    holdServices({ connection: { isDebugUrl } as ClientConnection });
    // Only 'find/app' returns releases, so the last row also proves that the app id replaces the
    // placeholder in the lookup address.
    vi.stubGlobal('fetch', (url: string) =>
      Response.json({ results: url === 'find/app' ? releases.map(release) : [] }),
    );
    const container = { storeType, appId: 'app', version: { version: '1.0.0' } } as PhoneContainer;
    const update = await containerUpdate(container, {
      current: '2.0.0',
      itunesLookupUrl: 'find/${bundleId}',
    });
    expect(update?.label).toBe(label);
    if (storeType && label) expect(update?.updateApplicationUrl).toBe(`store/${label}`);
  },
);
