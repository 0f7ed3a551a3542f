/*
 * Runs the real settings classes against a fake page storage and fake timers. The `LocalConfig`
 * tests create their own instances, while `AppSettings` and `CardSetting` use the shared one,
 * which lives on from test to test. So each test starts with an emptied storage and ends by
 * letting pending saves run.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { AppInfo } from '../environment/AppInfo';
import { QVLog } from '../log/QVLog';
import type { INode } from '../xml/INode';
import { XPath } from '../xml/XPath';
import { AppSettings } from './AppSettings';
import { CardSetting } from './CardSetting';
import { LocalConfig } from './LocalConfig';
import { LocalConfigEvent } from './LocalConfigEvent';
import { PokerSettings } from './PokerSettings';

/**
 * Prefix of this site's keys. Keys under "s2/mobile/" play another site, which must not be
 * touched.
 */
const SITE = 's1/mobile/';

/** Page storage that can be full. */
class FakeStorage {
  items = new Map<string, string>();
  /**
   * Makes `setItem` throw, as a browser does when the quota is used up.
   */
  full = false;
  /**
   * `PageStorage.keys` walks through the storage with `length` and `key`, so both must follow the
   * same map.
   */
  get length() {
    return this.items.size;
  }
  key = (index: number) => [...this.items.keys()][index] ?? null;
  getItem = (key: string) => this.items.get(key) ?? null;
  removeItem = (key: string) => void this.items.delete(key);
  setItem = (key: string, value: string) => {
    if (this.full) throw new Error('QuotaExceededError');
    this.items.set(key, value);
  };
}

const storage = new FakeStorage();
// Must happen before a `LocalConfig` is created, because its `PageStorage` takes the storage once
// and keeps it. For the same reason, tests empty this object instead of replacing it.
vi.stubGlobal('localStorage', storage);

/** Returns the stored records of this site. */
const stored = () =>
  Object.fromEntries(
    [...storage.items]
      .filter(([key]) => key.startsWith(SITE))
      .map(([key, text]) => [key.slice(SITE.length), text]),
  );

/**
 * Writes past `LocalConfig`, so nothing becomes pending and no event is sent.
 */
function store(records: Record<string, string>): void {
  for (const [name, text] of Object.entries(records)) storage.items.set(SITE + name, text);
}

/**
 * The `settingi` element is the child that `initConfig` steps into, so the paths in the tests
 * start below it.
 */
const file = (text: string): INode => ({ settingi: XPath.XMLStringToJSON(`<settingi>${text}</settingi>`)! });

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'error').mockReturnValue();
  QVLog.clearLogs();
  storage.items.clear();
  storage.full = false;
});

afterEach(() => {
  // Must come before the real timers return. Otherwise the shared `LocalConfig` would carry
  // pending changes into the next test.
  vi.runAllTimers();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

describe('LocalConfig', () => {
  // Collects the names from each refresh event, one array per event, so tests can check both the
  // content and the number of batches.
  function open(records: Record<string, string> = {}) {
    store(records);
    const config = new LocalConfig();
    config.storageId = SITE;
    const refreshes: string[][] = [];
    config.addEvent('refresh', (_type, _target, names: string[]) => void refreshes.push(names));
    return { config, refreshes };
  }

  // Columns: title, stored records before, the change, stored records after, and the names in each
  // expected refresh event.
  it.each<
    [string, Record<string, string>, (config: LocalConfig) => void, Record<string, string>, string[][]]
  >([
    ['sets', {}, config => config.setRecord('a', 1), { a: '1' }, [['a']]],
    [
      'does nothing when the same value is set',
      { a: '1' },
      config => config.setRecord('a', '1'),
      { a: '1' },
      [],
    ],
    ['sets an empty text', {}, config => config.setRecord('a', ''), { a: '' }, [['a']]],
    ['removes', { a: '1' }, config => config.removeRecord('a'), {}, [['a']]],
    ['setting null removes a record', { a: '1' }, config => config.setRecord('a', null), {}, [['a']]],
    [
      'sets a record that was just removed',
      { a: '1' },
      config => {
        config.removeRecord('a');
        // Setting cancels the pending deletion, so the name is written and announced once.
        config.setRecord('a', 2);
      },
      { a: '2' },
      [['a']],
    ],
    [
      'keeps exceptions',
      { 'f/g': '1', 'f/g/k': '2', 'f/g/l': '3' },
      config => config.removeRecords('f/g', ['f/g/k']),
      { 'f/g/k': '2' },
      [],
    ],
  ])('%s, in one batch after 50 ms', (_name, before, change, after, announced) => {
    const { config, refreshes } = open(before);
    change(config);
    // Taken before the timer fires: pending changes must be visible to readers before they are
    // stored.
    const seen = { ...config.getRecords('') };
    // One millisecond short of the save delay, so nothing may have been announced yet.
    vi.advanceTimersByTime(49);
    expect(refreshes).toEqual([]);
    vi.advanceTimersByTime(1);
    // Two rows expect no event: an unchanged value isn't written again, and `removeRecords`
    // deletes directly in the storage.
    expect([stored(), refreshes]).toEqual([after, announced]);
    expect(seen).toEqual(after);
  });

  it('refuses objects', () => {
    // An array has the type "object" and is refused. Null has that type too, but it is accepted
    // and removes the record.
    expect(() => open().config.setRecord('a', [] as never)).toThrow("You can't store object");
  });

  it('lists its records without money data and device token', () => {
    store({ 'session/deviceToken': 'secret', volume: '5' });
    // Stored without the site prefix, because the filter looks for "rates" at the very start of a
    // key. The device token is recognised by the end of its key.
    storage.items.set('ratesCache', '{}');
    expect(LocalConfig.instance.toRecordsString()).toBe(`${SITE}volume=5`);
  });

  it('keeps records in memory if the storage refuses them', () => {
    const { config, refreshes } = open();
    storage.full = true;
    config.setRecord('a', 1);
    // The write fails, but the value moves to the memory of `PageStorage`. Reading and announcing
    // work as usual.
    config.save();
    expect([config.getRecord('a'), config.getRecords(''), refreshes]).toEqual(['1', { a: '1' }, [['a']]]);
    expect(QVLog.getLog('com')).toContain('QuotaExceededError');
    storage.full = false;
    // Once the storage accepts the new value, the copy in memory is dropped. A leftover copy would
    // hide the stored one.
    config.setRecord('a', 2);
    config.save();
    expect(stored()).toEqual({ a: '2' });
  });

  it('in a secondary window, drops only the pending changes that another window has announced', () => {
    const main = new EventTarget();
    // With a main window other than the global object, the constructor takes the branch of a
    // secondary window. So this must be mocked before `open` is called.
    vi.spyOn(AppInfo, 'main', 'get').mockReturnValue(main as Window);
    // The constructor also registers a "pagehide" listener on its own window.
    vi.stubGlobal('addEventListener', vi.fn());
    const { config, refreshes } = open({ a: 'theirs', c: 'old' });
    config.setRecord('a', 'mine');
    config.setRecord('b', 'mine');
    config.removeRecord('c');
    // Drops the pending "mine" of "a", so the stored "theirs" is read again. The changes to "b"
    // and "c" stay pending.
    main.dispatchEvent(new LocalConfigEvent(['a']));
    expect([config.getRecord('a'), config.getRecord('b')]).toEqual(['theirs', 'mine']);
    vi.advanceTimersByTime(50);
    expect(stored()).toEqual({ a: 'theirs', b: 'mine' });
    // The first event passes on the announcement of "a". Saving then raises one event itself and a
    // second when its own announcement comes back from the main window. "c" precedes "b" because
    // deletions are written before new values.
    expect(refreshes).toEqual([['a'], ['c', 'b'], ['c', 'b']]);
  });

  it('in the main window, announces the changes that other windows have stored', () => {
    const self = new EventTarget();
    // Bound, because the methods of an `EventTarget` need their own object as `this`.
    vi.stubGlobal('addEventListener', self.addEventListener.bind(self));
    const { refreshes } = open({ a: '1' });
    // Only the first key passes the prefix check. A browser sends a null key when the whole
    // storage is cleared.
    for (const key of [`${SITE}a`, 's2/mobile/a', null]) {
      // The value equals the stored one, as after a write by another window, so the name is only
      // queued for announcement and nothing is written.
      self.dispatchEvent(Object.assign(new Event('storage'), { key, newValue: '1' }));
    }
    vi.advanceTimersByTime(50);
    expect(refreshes).toEqual([['a']]);
  });
});

describe('AppSettings', () => {
  beforeEach(() => {
    AppSettings.status.storageId = SITE;
  });

  /** Starts a client with stored records, as a new page does. */
  function start(records: Record<string, string>, steps: string, version = '2.1'): Record<string, string> {
    store(records);
    AppSettings.status.storageId = SITE;
    AppSettings.initConfig(file(`<localSettings version="4">${steps}</localSettings>`), version);
    // Needs no timer step, because `initConfig` ends with an immediate save.
    return stored();
  }

  it('deletes the records of an older version except a few, and leaves other sites alone', () => {
    storage.items.set('s2/mobile/table/x', '1');
    const kept = { 'session/@nick': 'Ann', 'session/logoutOwed': 'true' };
    // Going from version 3 to 4 deletes "table/x" and keeps the session records.
    expect(start({ version: '3', ...kept, 'table/x': '1' }, '')).toEqual({
      version: '4',
      ...kept,
      'client/@versions': '{"previous":"2.1","current":"2.1"}',
    });
    expect(storage.items.get('s2/mobile/table/x')).toBe('1');
    // The records of the first start are still stored, so its version 2.1 is now the previous one.
    expect(start({}, '', '2.2')['client/@versions']).toBe('{"previous":"2.1","current":"2.2"}');
  });

  // Columns: title, upgrade steps, records before, records after.
  it.each<[string, string, Record<string, string>, Record<string, string>]>([
    ['moves and inverts', '<migrate from="a" to="b" invert="true"/>', { a: '0' }, { b: '1' }],
    ['does not move empty records', '<migrate from="a" to="b"/>', { a: '' }, { a: '' }],
    [
      'resets a group once',
      '<resetGroup id="g" version="3"/>',
      { 'g/a': '1', b: '1' },
      { b: '1', 'version|g': '3' },
    ],
    [
      'resets once for each version',
      '<reset id="a" version="3"/>',
      { a: '1', 'version|a': '3' },
      { a: '1', 'version|a': '3' },
    ],
    [
      'resets for a higher version',
      '<reset id="a" version="4"/>',
      { a: '1', 'version|a': '3' },
      { 'version|a': '4' },
    ],
    ['resets only the given value', '<reset id="a" from="2" version="3"/>', { a: '1' }, { a: '1' }],
    ['removes', '<remove id="a"/>', { a: '1' }, {}],
    ['saves defaults', '<save id="a" value="5"/><save id="b" value="5"/>', { a: '7' }, { a: '7', b: '5' }],
  ])('%s', (_name, steps, before, after) => {
    // The stored version equals that of the file, so nothing is cleared and the steps alone change
    // the records.
    const found = start({ version: '4', ...before }, steps);
    // Present after every start here, so they are taken out to keep the rows short.
    delete found.version;
    delete found['client/@versions'];
    expect(found).toEqual(after);
  });

  it('reads the record first, then the settings file, then the default', () => {
    AppSettings.initConfig(file('<a>2</a><flag>yes</flag><l s="x|y"/><m1>p</m1><m1>q</m1><m2>r</m2>'), '1');
    // A file without `localSettings` writes nothing, not even the client versions.
    expect(stored()).toEqual({});
    const read = () => [AppSettings.string('a'), AppSettings.number('a'), AppSettings.boolean('flag', true)];
    expect(read()).toEqual(['2', 2, true]);
    AppSettings.setRecord('a', '');
    AppSettings.setRecord('flag', 'yes');
    AppSettings.setRecord('m2', 'mine');
    // The empty record hides the 2 of the file and reads as 0. The flag is false despite its
    // default, because "yes" isn't "true".
    expect(read()).toEqual(['', 0, false]);
    AppSettings.removeRecord('a');
    expect(read()).toEqual(['2', 2, false]);
    expect([AppSettings.array('l/@s'), AppSettings.array('none'), AppSettings.string('none', null)]).toEqual([
      ['x', 'y'],
      undefined,
      null,
    ]);
    // The file has "m1" twice and the first text is taken. For "m2" the player's record replaces
    // "r".
    expect(AppSettings.getRecords('m')).toEqual({ m1: 'p', m2: 'mine' });
    expect(QVLog.getLog('com')).toContain("[data] In 'settingi.xml' m1 node is duplicated [2]");
  });

  it('finds the card face of a table theme on desktops, and the common one elsewhere', () => {
    const { CARD_FACE } = PokerSettings;
    AppSettings.initConfig(
      file(`<${CARD_FACE}>all</${CARD_FACE}><${CARD_FACE}_classic>old</${CARD_FACE}_classic>`),
      '1',
    );
    AppInfo.mobile = false;
    // "edge#poker" is cut to "edge", whose card theme is "classic", so the special node is found.
    // The file has no node for "move", and null gives no theme, so both fall back to the common
    // one.
    expect(['edge#poker', 'move', null].map(CardSetting.face)).toEqual(['old', 'all', 'all']);
    AppInfo.mobile = true;
    // On mobile the table theme is ignored, so the same table now gets the common face.
    expect(CardSetting.face('edge#poker')).toBe('all');
  });
});
