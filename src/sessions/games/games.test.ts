/*
 * Checks how the supported games, the appearance of lobby rows and the filters turn configuration
 * and stored choices into what the player gets. Several tests write to `AppSettings` and then read
 * through a new instance or a second call, as after a restart. The settings are shared by the
 * whole file, so they are cleared after each test.
 */
import { afterEach, describe, expect, it, vi } from 'vitest';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { AppSettings } from '../../core/settings/AppSettings';
import { XPath } from '../../core/xml/XPath';
import { ClientAppearanceDataParser } from '../../net/parsers/lobby/ClientAppearanceDataParser';
import { ClientAppearanceManager as Appearance } from './ClientAppearanceManager';
import { Filtration } from './Filtration';
import { SupportedGames } from './SupportedGames';

vi.stubGlobal('console', { ...console, log: () => undefined });

// Without this, the offer stored by the first test would still limit a `SupportedGames` created
// later.
afterEach(() => {
  AppSettings.save();
  AppSettings.removeRecords('');
});

it('supports the games that both sides support, even after a restart', () => {
  const offer = [
    { name: 'RAZZ', limitType: 'LIMIT' },
    { name: 'TEXAS_HOLDEM', limitType: 'NO_LIMIT|POT_LIMIT' },
    { name: 'OMAHA', limitType: '' },
  ];
  // Nothing is stored yet, so this is the whole built-in list: eight Omahas, four Chinese games
  // and eleven others.
  expect(new SupportedGames().getSupportedGamesList()).toHaveLength(23);
  // This instance is dropped on purpose: the next one can know the offer only from the settings.
  new SupportedGames().excludeUnsupportedGames({ games: offer });
  const games = new SupportedGames();
  // RAZZ is offered but isn't in the client's list. OMAHA comes first because the client's order
  // counts.
  expect(games.getSupportedGamesList()).toEqual(['OMAHA', 'TEXAS_HOLDEM']);
  expect(
    ['TEXAS_HOLDEM_POT_LIMIT', 'OMAHA_', 'RAZZ', 'BADUGI'].filter(name => games.isGameSupported(name)),
  ).toEqual(['TEXAS_HOLDEM_POT_LIMIT']);
  // The empty offer must survive too, and must not bring back the 23 games.
  games.excludeUnsupportedGames({ games: [] });
  expect(new SupportedGames().getSupportedGamesList()).toEqual([]);
});

describe('the appearance', () => {
  // The fragments have several elements side by side, so they need one root to be an XML document.
  const apply = (inside: string) =>
    Appearance.initAppearanceConfig(
      ClientAppearanceDataParser.parseClientAppearanceConfig(XPath.XMLStringToJSON(`<C>${inside}</C>`)),
    );
  // The ids are in mixed case, while the tests ask for "bold" and "CANCELED_NOT_PAID": neither
  // case nor the longer status may prevent a match.
  const CONFIG = `
    <MyGames pinTable="HARD_PIN" pinTournament="SOFT_PIN" backgroundColor="#00f"/>
    <TablesTags><Tag id="Bold" weight="bold"/><Tag id="soft" pinType="SOFT_PIN"/></TablesTags>
    <TableAttributes>
      <Tag id="SEATS_3_MAX" icon="3"/><Tag id="BOOST" icon="b" color="#f00"/><Tag id="CAP" pinType="HARD_PIN"/>
    </TableAttributes>
    <TournamentStatuses><Tag id="x" name="Canceled" color="#888"/></TournamentStatuses>`;

  // The player's own table takes HARD_PIN from `pinTable`, with the weight 40. In the fourth row
  // his tournament gets SOFT_PIN, although the attribute CAP asks for HARD_PIN.
  it.each([
    [['&pin'], [], false, false, 'SOFT_PIN', 11],
    [[], [], false, true, 'HARD_PIN', 40],
    [[], ['CAP'], false, false, 'HARD_PIN', 12],
    [['soft'], ['CAP'], true, true, 'SOFT_PIN', 21],
    [[], [], false, false, 'NOT_PINNED', 10],
  ])('pins %j %j, tournament %s, mine %s: %s', (tags, attributes, tournament, mine, pinType, weight) => {
    apply(CONFIG);
    expect(Appearance.getPin(tags, attributes, tournament, mine)).toEqual({ pinType, weight });
  });

  it('orders and styles rows, even from the stored record', () => {
    apply(CONFIG);
    Appearance.init();
    // The attributes are passed in the reverse of their order in the configuration.
    expect(Appearance.getAttributesWeight(['BOOST', 'SEATS_3_MAX'], [], 'tableattributes')).toBe('de');
    // Each part has its own source: the colour comes from BOOST, the background from MyGames, and
    // the bold type from the tag.
    expect(Appearance.getAttributesStyles(['bold'], ['BOOST'], 'tableattributes', true)).toEqual({
      color: '#f00',
      backgroundColor: '#00f',
      bold: true,
    });
    expect(Appearance.getStatusStyles('CANCELED_NOT_PAID')).toEqual({ color: '#888' });
  });

  it('names only the changed animations', () => {
    // The first letter of a file is the animation's id, so "b1" and "b2" are two files of the same
    // animation.
    const media = (...files: string[]) =>
      `<MediaStorage>${files.map(file => `<Animation id="${file[0]}" fileId="${file}"/>`).join('')}</MediaStorage>`;
    const changes: unknown[] = [];
    apply(media('a1', 'b1', 'c1'));
    // Added after the first configuration, so that its three animations aren't recorded.
    Appearance.status.addEvent('change', (_type, _status, ids) => changes.push(ids));
    apply(media('b2', 'c1', 'd1'));
    apply(media('b2', 'c1', 'd1'));
    // b has a new file, d is new and a is gone, while c is unchanged. The third, identical
    // configuration adds no second entry.
    expect(changes).toEqual([['b', 'd', 'a']]);
  });
});

describe('filters', () => {
  const WALLETS = [
    { code: 'EUR' },
    { code: 'USD', face: true },
    { code: 'PLAYMONEY', trial: true },
    { code: 'COMPPOINTS', points: true },
  ];

  // A star marks the default item, and "EUR|USD" is one item for both real-money wallets. Without
  // it, the default is USD, the wallet with `face`. COMPPOINTS is offered in none of these cases.
  it.each([
    ['full', true, '*EUR|USD EUR USD PLAYMONEY'],
    ['cash', false, 'EUR *USD'],
    ['short', false, '*EUR|USD PLAYMONEY'],
    ['play', true, 'PLAYMONEY'],
  ])('offer the wallets of kind %s', (type, addAll, expected) => {
    const items = Filtration.generateFiltersWallets(WALLETS, type, addAll).toArray();
    expect(items.map(item => (item.default ? '*' : '') + item.value).join(' ')).toBe(expected);
  });

  const items = [
    { key: 'a', value: 'A|B' },
    { key: 'b', value: 'B|C', default: 'true' },
    { key: 'c', other: 'D' },
  ];
  const control = (multiSelect: boolean) => ({
    IMultiSelector: true,
    multiSelect,
    dataProvider: new ArrayCollection(items),
    selectedIndex: -1,
    selectedIndices: [] as number[],
    // Computed on each read, so it also follows indices that a test assigns later.
    get selectedItems() {
      return this.selectedIndices.map(index => items[index]);
    },
  });

  // A choice is stored as keys after "key:" or as bare indices. Unknown keys and indices out of
  // range are skipped, so "0|2|7" leaves 0 and 2. If nothing usable is left, the default item at 1
  // is chosen, but "[empty]" keeps the choice empty.
  it.each([
    ['[empty]', -1, []],
    ['key:gone|c', 2, [2]],
    ['key:gone', 1, [1]],
    ['0|2|7', 0, [0, 2]],
    ['7', 1, [1]],
    ['abc', 1, [1]],
    ['', 1, [1]],
  ])('restore the choice "%s"', (saved, one, several) => {
    const [single, multi] = [control(false), control(true)];
    AppSettings.setRecord('choice', saved);
    for (const each of [single, multi]) Filtration.loadFilterValue(each, 'choice');
    expect([single.selectedIndex, multi.selectedIndices]).toEqual([one, several]);
  });

  it('save a choice by its keys, and return each value once', () => {
    const chosen = Object.assign(control(true), { selectedIndices: [0, 1, 2] });
    const values: string[] = [];
    Filtration.saveFilterValue(chosen, 'choice');
    // Only the last item has `other`, which gives D. The first two give their `value`, A|B and
    // B|C, where B must appear once.
    Filtration.getFilterValues(values, chosen, 'other');
    expect([AppSettings.string('choice'), values]).toEqual(['key:a|b|c', ['A', 'B', 'C', 'D']]);
  });
});
