/*
 * Checks the shipped dialog settings against `InteractionIds`, so that a mistyped or repeated id
 * in the XML fails a test.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { InteractionIds } from '../vocabulary/views/InteractionIds';

const FILE = new URL('../../../resources/configs/com/settingi.interaction.xml', import.meta.url);

test('each entry of the shipped settings creates a known dialog, without duplicates', () => {
  const settings = XPath.XMLStringToJSON(readFileSync(FILE, 'utf8'));
  const entries = XPath.list(settings, 'interaction/dialog') as INode[];
  const ids = entries.map(entry => XPath.string(entry, '@id'));
  // Keeps the ids whose first position is a different one, which are the repeated ones.
  expect(ids.filter((id, index) => ids.indexOf(id) !== index)).toEqual([]);
  expect(ids.filter(id => !Object.values<unknown>(InteractionIds).includes(id))).toEqual([]);
  // Without entries both checks above would pass, so the list must not be empty.
  expect(ids).not.toEqual([]);
});
