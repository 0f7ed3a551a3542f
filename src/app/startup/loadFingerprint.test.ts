/*
 * Checks that `fingerprintToken` gives the login a string in each tested state of the operator's
 * script: ready, absent, throwing, or present without its method. The permission is mocked as
 * granted, since without it the function returns before it looks at the script.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { ClientPermissions } from '../../data/ClientPermissions';
import { fingerprintToken } from './loadFingerprint';

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

const broken = () => {
  throw new Error('blocked');
};

it.each([
  ['works', { getBlackbox: () => ({ blackbox: 'abc' }) }, 'abc'],
  ['is missing', undefined, ''],
  ['throws', { getBlackbox: broken }, ''],
  ['has only half loaded', {}, ''],
])('the login always gets a text, even if the script fails: it %s', (_name, script, token) => {
  vi.stubGlobal('console', { ...console, log: () => undefined, warn: () => undefined });
  vi.stubGlobal('deviceFingerprint', script);
  vi.spyOn(ClientPermissions, 'checkPermission').mockReturnValue(true);
  expect(fingerprintToken()).toBe(token);
});
