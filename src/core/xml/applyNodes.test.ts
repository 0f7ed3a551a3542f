/*
 * Checks how attributes and child elements of a parsed node are copied into plain objects, first
 * with values converted to fit the target, then as raw text.
 */
import { expect, it } from 'vitest';
import { ObjectUtils } from '../utils/ObjectUtils';
import { XPath } from './XPath';

it('sets the declared properties of an object from attributes and children', () => {
  const node = XPath.XMLStringToJSON(
    '<button visible="false" width="120" name="7" other="1"><label>a&lt;br&gt;b</label><icon id="1"/><other/></button>',
  )!;
  // The attribute "7" leaves name at 'a' because name is passed as excluded, and other is dropped
  // because the target has no such property.
  const target = { visible: true, width: 0, name: 'a', label: '', icon: null };
  ObjectUtils.applyAttributesToTarget(node, target, ['name']);
  ObjectUtils.applyChildrenToTarget(node, target);
  expect(target).toEqual({
    visible: false,
    width: 120,
    name: 'a',
    label: 'a\nb',
    icon: XPath.node(node, 'icon'),
  });

  // The text '120' stays unconverted here, and attributes that raw lacks are added only when false
  // is passed.
  const raw: Record<string, unknown> = { width: 0 };
  ObjectUtils.applyAttributesToObject(node, raw);
  expect(raw).toEqual({ width: '120' });
  ObjectUtils.applyAttributesToObject(node, raw, false);
  expect(raw).toEqual({ visible: 'false', width: '120', name: '7', other: '1' });
});
