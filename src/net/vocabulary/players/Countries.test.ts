/*
 * Checks the shipped country settings against the English names and the lookups of Countries.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { parseConfig } from '../../../../tools/xml.mjs';
import { AppSettings } from '../../../core/settings/AppSettings';
import { Countries } from './Countries';

const resource = (path: string) =>
  readFileSync(new URL(`../../../../resources/${path}`, import.meta.url), 'utf8');

test('each shipped country has a name, and its position in the list selects its flag', () => {
  // Must run before the first use of Countries.instance, because its constructor reads the list
  // only once.
  AppSettings.initConfig(parseConfig(resource('configs/com/settingi.countries.xml')), '1');
  const names = JSON.parse(resource('locale_com/en.countries.json')) as Record<string, string>;
  const codes = AppSettings.list('countries/country').map(node => String(node.$!['id']));
  // Without this, an empty list would pass the next two checks.
  expect(codes.length).toBeGreaterThan(240);
  expect(codes.filter(code => !names[Countries.instance.getCountryNameByCode(code)])).toEqual([]);
  expect(codes.map(code => Countries.instance.getCountryIdByCode(code))).toEqual(
    codes.map((_, place) => String(place)),
  );
  expect(names[Countries.instance.getCountryNameByCode('380')]).toBe('Italy');
  expect(Countries.instance.getCountryIdByCode('999')).toBe('');
  // An inherited property name of plain objects must count as an unknown code.
  expect(Countries.instance.getCountryNameByCode('constructor')).toBe('');
});
