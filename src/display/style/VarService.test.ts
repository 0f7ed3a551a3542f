/*
 * Checks that VarService reports a variable only when its text changes, and how attributes of a
 * constant become dotted names.
 */
import { expect, it } from 'vitest';
import { XPath } from '../../core/xml/XPath';
import { VarService } from './VarService';

it('stores variables, removes empty ones and reports only changes', () => {
  const vars = new VarService();
  const changes: string[] = [];
  vars.addEvent('change', (_type, _target, path: string) => changes.push(path));
  // "b" was never set and already reads as empty, so clearing it changes nothing. Clearing "a"
  // deletes it and counts as a change.
  const answers = [vars.setVar('a', '1'), vars.setVar('a', '1'), vars.setVar('b'), vars.setVar('a')];
  expect([answers, vars.hasVar('a'), vars.getVar('a')]).toEqual([[true, false, false, true], false, '']);
  expect(changes).toEqual(['a', 'a']);
});

it('stores the constants of a theme', () => {
  VarService.writeConfigConstant('nova', XPath.XMLStringToJSON('<c id="gap" value="12" min="4"/>')!);
  VarService.writeConfigConstant('nova', XPath.XMLStringToJSON('<c id="line" top="1"/>')!);
  // "line" has no value attribute, so only "line.top" is stored.
  const paths = ['gap', 'gap.value', 'gap.min', 'gap.id', 'line', 'line.top'];
  expect(paths.map(path => VarService.instance.getVar(`config.nova.${path}`))).toEqual([
    '12',
    '12',
    '4',
    '',
    '',
    '1',
  ]);
});
