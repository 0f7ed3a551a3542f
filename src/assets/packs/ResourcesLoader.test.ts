// @vitest-environment happy-dom
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, test, vi } from 'vitest';
import { AppInfo } from '../../core/environment/AppInfo';
import { BitmapFonts } from '../fonts/BitmapFonts';
import { ImageResource } from './ImageResource';
import type { LoadConditionRecord } from './LoadCondition';
import type { PackEntry } from './LoadInstruction';
import { decideEntry, listFiles, type PackDescription } from './packFiles';
import { ResourceManager } from './ResourceManager';
import { ResourcesLoader } from './ResourcesLoader';

// Vitest hoists this call above the imports, so modules that import Resolution get an empty object
// and the real one never runs here.
vi.mock('../../display/stage/Resolution', () => ({ Resolution: {} }));

/**
 * Runs the real listing and conditions but keeps only the addresses. The "?v=1" does not reach the
 * results, because the folder is built from the file name up to its first dot: "res/p/resources",
 * or "res/p" for an absolute pack.
 */
const files = (description: PackDescription, conditions: LoadConditionRecord[] = []) =>
  listFiles('res/p/resources.json?v=1', description, entry => decideEntry(entry, conditions)).map(
    ({ path }) => path,
  );
const entry = (name: string, type: string, more: Partial<PackEntry> = {}) => ({ name, type, ...more });

test('loads each file of a pack for two themes once, and each theme has its own', async () => {
  // The first key carries the client version because `load` adds it to a description address
  // without a query. The other two have no query, since this description has neither `version` nor
  // `nocache`.
  const answers: Record<string, string> = {
    '/res/p/resources.json?v=69.0.196': '{"themes":["nova","com"],"resources":[{"name":"a","type":"xml"}]}',
    '/res/p/resources/com/a.xml': '<com/>',
    '/res/p/resources/nova/a.xml': '<nova/>',
  };
  const fetched: string[] = [];
  const server = createServer(({ url = '', method }, response) => {
    // The test page sends additional requests to ask for permission.
    if (method === 'GET') fetched.push(url);
    // The test page has another origin than this server, so the browser environment needs the
    // header to let it read the answers. Addresses outside the table get a 404.
    response.writeHead(answers[url] ? 200 : 404, { 'Access-Control-Allow-Origin': '*' }).end(answers[url]);
  });
  // Port 0 lets the system pick a free port, which is read back below once the server listens.
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve));
  vi.stubGlobal('ClientVersion', { version: '69.0.196' });
  const { loader } = ResourceManager;
  // The listener is added before `load` so that the event cannot be missed. If "complete" is not
  // raised, the promise stays pending until the test times out.
  await new Promise(resolve => {
    loader.addEvent('complete', resolve);
    loader.load([`http://127.0.0.1:${(server.address() as AddressInfo).port}/res/p/resources.json`]);
  });
  server.close();
  expect(loader.loading).toBe(false);
  // Both lists are sorted because the order of requests does not matter. Comparing whole lists
  // also catches a file that is requested twice.
  expect(fetched.toSorted()).toEqual(Object.keys(answers).toSorted());
  const root = (theme: string) => ResourceManager.getJson<Document>(theme, 'a')?.documentElement.tagName;
  // No pack was loaded for "other", so its lookup ends at the "com" file.
  expect([root('com'), root('nova'), root('other')]).toEqual(['com', 'nova', 'com']);
  expect(ResourceManager.getThemes()).toEqual(['nova', 'com']);
});

test('lists the files of a pack with their addresses', () => {
  const chips = {
    version: 1773741799774,
    nocache: 'a392ca7.0cc6488',
    downloadType: 'absolute',
    resources: [entry('atlas_chipsnormal', 'atlas', { id: 'ChipsNormal', size: 300, atlasesCount: 2 })],
  };
  const query = '?version=1773741799774_a392ca7.0cc6488';
  const list = listFiles('resources/chips_mobile/resources.json', chips, () => 'load');
  // The 300 bytes of the entry are split over its two pages, 150 each. The JSON file counts as 0,
  // so the progress does not include the same bytes twice.
  expect(list).toMatchObject([
    { path: `resources/chips_mobile/atlas_chipsnormal_0.png${query}`, index: 0, estimatedSize: 150 },
    { path: `resources/chips_mobile/atlas_chipsnormal_1.png${query}`, index: 1, estimatedSize: 150 },
    { path: `resources/chips_mobile/atlas_chipsnormal.json${query}`, loadingInfo: { size: 0 } },
  ]);
  // The description names no theme, so the common one is used. The shared id is what later joins
  // the three files into one resource.
  expect(new Set(list.map(({ id, theme }) => `${theme} ${id}`))).toEqual(new Set(['com ChipsNormal']));

  BitmapFonts.registerDefaultSizes([20], [34]);
  const fonts = [entry('Sans_bold_20', 'font'), entry('Sans_bold_21', 'font'), entry('emoticons_34', 'font')];
  // Entries are listed from last to first, so the emoticons lead. Size 21 is not registered and
  // drops out, while a name with "emoticons" passes whatever its size.
  expect(files({ resources: fonts })).toEqual([
    'res/p/resources/com/emoticons_34.png',
    'res/p/resources/com/emoticons_34.xml',
    'res/p/resources/com/Sans_bold_20.png',
    'res/p/resources/com/Sans_bold_20.xml',
  ]);
});

// Ranks decide: "ogg" has 1 and "flac" 0, but on Apple systems "flac" is raised to 3 and wins.
test.each([
  ['windows', 'select.ogg'],
  ['ios', 'select.flac'],
])('for a sound in several formats, %s loads %s', (os, file) => {
  vi.spyOn(AppInfo, 'os').mockImplementation(names => [names].flat().includes(os));
  // "m4a" and "wav" are not in the ranked formats, so both get -1, which still beats the starting
  // value of -Infinity. The list is walked backwards and a tie keeps the earlier find, so
  // "bet.wav" stays.
  const sounds = ['select.flac', 'select.ogg', 'bet.m4a', 'bet.wav'].map(name => entry(name, 'sound'));
  expect(files({ resources: sounds })).toEqual(['bet.wav', file].map(name => `res/p/resources/com/${name}`));
});

test('conditions exclude entries', () => {
  const phone: LoadConditionRecord[] = [{ type: 'device', value: 'phone' }];
  const decide = (name: string) => decideEntry(entry(name, 'image'), phone);
  // "bg_tab" has a device word but not "phone". "bg" has no device word, so the condition does not
  // apply to it and the entry loads by default.
  expect(['bg_tab', 'bg_phone_tab', 'bg'].map(decide)).toEqual(['skip', 'load', 'load']);

  const theme: LoadConditionRecord[] = [{ type: 'theme', value: 'nova', def: 'com' }];
  // The "com" entries only count as defaults here. "com/a" gives way to "nova/a", which has the
  // same id, but "com/b" stays because "old/b" is skipped before it could replace anything.
  const resources = [
    entry('com/a', 'json', { id: 'a', theme: 'com' }),
    entry('nova/a', 'json', { id: 'a', theme: 'nova' }),
    entry('com/b', 'json', { id: 'b', theme: 'com' }),
    entry('old/b', 'json', { id: 'b', theme: 'old' }),
  ];
  // The entry of the wanted theme replaces the one of the fallback theme.
  expect(files({ resources, downloadType: 'absolute' }, theme)).toEqual([
    'res/p/com/b.json',
    'res/p/nova/a.json',
  ]);
});

test('the files of an atlas form one resource, which all joined themes share', () => {
  const loader = new ResourcesLoader();
  const base = { id: 'A', theme: 'com|nova', loadingInfo: entry('a', 'atlas') };
  const page = { width: 4 };
  loader.createResource({ ...base, path: 'a.json', downloadMethod: 'json' }, { id: 'A' });
  loader.createResource({ ...base, path: 'a_1.png', downloadMethod: 'image', index: 1 }, page);
  // The cast reaches the private map, which is otherwise handed out only with "complete".
  const resources = (loader as any).resources as Map<string, Map<string, ImageResource>>;
  const record = resources.get('com')!.get('A')!;
  expect(resources.get('nova')!.get('A')).toBe(record);
  // Page 1 arrives without page 0, so its index leaves a gap in `sources`. The pages keep their
  // places in whatever order they load.
  expect(record).toMatchObject({ type: 'atlas', data: { id: 'A' }, sources: [undefined, page] });
});

test('a "#" in a theme is escaped in the address', () => {
  // The theme becomes a folder of the address, since the pack is not absolute. Only the path is
  // escaped; the instruction keeps the theme with its "#".
  const description = { themes: ['move#poker'], resources: [entry('config', 'json')] };
  expect(files(description)).toEqual(['res/p/resources/move%23poker/config.json']);
});
