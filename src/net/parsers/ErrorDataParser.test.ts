/*
 * Checks that error elements become records without fields for absent children, and that braces in
 * server texts are neutralised.
 */
import { expect, test } from 'vitest';
import { XPath } from '../../core/xml/XPath';
import { ErrorDataParser } from './ErrorDataParser';

const parse = (xml: string) => ErrorDataParser.parseError(XPath.XMLStringToJSON(xml, true));

test('an error only has the fields that its children have', () => {
  // Strict equality also fails on keys set to `undefined`, so the absent optional fields must be
  // missing altogether.
  expect(parse('<Error code="002"/>')).toStrictEqual({ code: '002', description: '' });
  expect(parse('<Error code="034"><DenialMessage/><NextTable>7</NextTable></Error>')).toMatchObject({
    denialMessage: '',
    nextTable: '7',
  });
});

test('the description may contain markup, but neither it nor a name can act as a template', () => {
  const { description, buddy } = parse(
    '<Error description="&lt;b&gt;{x}&lt;/b&gt;"><Buddy>{locale|STR_YES}</Buddy></Error>',
  );
  // The tags must survive while the braces inside them are replaced.
  expect(description).toMatch(/^<b>[^{}]+<\/b>$/);
  expect(buddy).not.toMatch(/[{|}]/);
});
