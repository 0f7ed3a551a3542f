/*
 * Checks the merged "settingi" configuration, built from its XML parts as for the packs. It finds
 * repeated settings, and player settings whose names the client's lists lack.
 */
import { fileURLToPath } from 'node:url';
import { expect, it } from 'vitest';
import { OnServerSettings } from '../../src/core/settings/OnServerSettings';
import { PokerSettings } from '../../src/core/settings/PokerSettings';
import { filesById, readConfig } from './config.mjs';

const files = filesById(fileURLToPath(new URL('../../resources/configs/com', import.meta.url)), '.xml');
/**
 * Child elements are arrays of nodes by name. Other values, such as the root's attributes, are
 * dropped.
 */
const namesOf = (paths: string[]) =>
  Object.entries((readConfig(paths) as { settingi: Record<string, unknown[]> }).settingi).filter(
    ([, nodes]) => Array.isArray(nodes),
  );

it('includes each setting only once', () => {
  // A setting in two parts becomes one array with two nodes.
  const twice = namesOf(files['settingi']!).filter(([, nodes]) => nodes.length > 1);
  expect(twice.map(([name]) => name)).toEqual([]);
});

it('uses only names that the client reads for player settings', () => {
  const names = namesOf(files['settingi']!.filter(path => path.endsWith('.player.xml')));
  // Without any names, the check below would pass without testing anything.
  expect(names).not.toEqual([]);
  const known = new Set<string>([...Object.values(PokerSettings), ...Object.values(OnServerSettings)]);
  expect(names.map(([name]) => name).filter(name => !known.has(name))).toEqual([]);
});
