/*
 * Checks the flags together with the settings and the data tree. Before each test, the shared
 * instance gets the same session answer, and two flags come from the settings. The tests then
 * evaluate expressions, compare published values with freshly computed ones, and simulate a
 * restart.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { QVLog } from '../core/log/QVLog';
import { AppSettings } from '../core/settings/AppSettings';
import { ClientPermissions } from './ClientPermissions';
import { DataService } from './DataService';

const settings = {
  settingi: {
    permanentPermissions: [
      { flag: [{ $: { name: 'FORCED', value: 'true' } }, { $: { name: 'TAKEN', value: 'yes' } }] },
    ],
  },
};

beforeEach(() => {
  vi.spyOn(QVLog, 'info').mockImplementation(() => {});
  AppSettings.initConfig(settings, '1.0');
  ClientPermissions.instance.parse({
    webFeatures: ['DEPOSIT', 'TAKEN', 'LIVE_CASINO', 'A'],
    userPermissions: ['TRANSFER', 'A'],
    smSettings: null,
    orvaneFeatures: ['P2P_TRANSFERS'],
  });
});

// "TRANSFER" is false because user permissions are stored with their prefix. "TAKEN" is in the
// session answer, but the settings override it with a value that doesn't read as true. "TAKEN[!]"
// stays false, because the mark after the name only helps flags that are missing.
test.each([
  ['DEPOSIT', true],
  ['USER_PERMISSION_TRANSFER', true],
  ['TRANSFER', false],
  ['TAKEN', false],
  ['TAKEN[!]', false],
  ['ABSENT', false],
  ['ABSENT[!]', true],
  ['[!]ABSENT', true],
  ['!ABSENT', true],
  ['[!]A[OR][!]USER_PERMISSION_A', false],
  ['FORCED[And](ABSENT[or]A)', true],
  ['FORCED [and] A', false],
  ['ARTIFICIAL_CASINO', true],
  ['ARTIFICIAL_P2P_TRANSFER', true],
  ['ARTIFICIAL_WAITING_LIST', false],
])('%s is %s', (expression, result) => {
  expect(ClientPermissions.checkPermission(expression)).toBe(result);
});

test('the caller can evaluate operands first', () => {
  // Undefined for other operands lets the flag decide. In "!$no" the calculator removes the "!"
  // first, so this function gets "$no" and its false is then negated.
  const primary = (operand: string) => (operand.startsWith('$') ? operand === '$yes' : undefined);
  const check = (expression: string) => ClientPermissions.checkPermission(expression, primary);
  expect(['$yes[and]A', '$no[or]ABSENT', '!$no'].map(check)).toEqual([true, false, true]);
});

test('publishes flags with their current values, and keeps them for the next start', async () => {
  const watcher = DataService.watchData('#$DEPOSIT');
  expect([watcher.release(), DataService.getData('permission.ARTIFICIAL_P2P_TRANSFER')]).toEqual([
    true,
    true,
  ]);
  // The record changes a computed flag without publishing it, so the data tree keeps the old value
  // while `check` already returns the new one.
  AppSettings.setRecord('P2P_TRANSFER_DISABLED', 'true');
  expect(DataService.getData('permission.ARTIFICIAL_P2P_TRANSFER')).toBe(true);
  expect(ClientPermissions.instance.check('ARTIFICIAL_P2P_TRANSFER')).toBe(false);
  AppSettings.removeRecord('P2P_TRANSFER_DISABLED');
  // Read the record now, because the next `parse` overwrites it.
  const record = AppSettings.string(ClientPermissions.KEY);
  ClientPermissions.instance.parse(null);
  expect(watcher.release()).toBeUndefined();

  // New module instances have no flags yet, so what the second instance knows about "A" must come
  // from the record.
  vi.resetModules();
  const restarted = await import('../core/settings/AppSettings');
  restarted.AppSettings.setRecord(ClientPermissions.KEY, record);
  const { ClientPermissions: Restarted } = await import('./ClientPermissions');
  expect([Restarted.instance.check('USER_PERMISSION_A'), Restarted.instance.check('B')]).toEqual([
    true,
    false,
  ]);
});
