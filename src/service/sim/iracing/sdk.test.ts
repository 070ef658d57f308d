/*
 * Feeds loadSdk made-up packages in place of the native one and checks which of them it accepts. A
 * usable object comes back ready for use, an unfit one as a text that tells why.
 */
import { expect, test } from 'vitest';
import { scriptedSdk } from '../../../../tests/lib/scriptedSdk.ts';
import { loadSdk } from './sdk.ts';

const { sdk } = scriptedSdk();
/**
 * The constructor returns an object, so "new" yields that one. Its last members win: waitForData
 * set to undefined hides the scripted one and counts as lacking.
 */
const offering = (members: object, ofPackage: object = {}) => ({
  ...ofPackage,
  // biome-ignore lint/complexity/useArrowFunction: called with "new"
  NativeSDK: function () {
    return { ...sdk, ...members };
  },
});

test.for([
  ['a package for this machine', offering({}), null],
  ['a package that exports one object', { default: offering({}) }, null],
  ['a package with canned data', offering({}, { isMocked: true }), /stands in/],
  ['an object with canned data', offering({ sdkIsMocked: () => true }), /stands in/],
  ['another version', offering({ waitForData: undefined }), /lacks waitForData/],
  ['something else', {}, /no "NativeSDK"/],
] as const)('%s', async ([, offered, problem]) => {
  const loaded = await loadSdk(async () => offered);
  if (problem) expect(loaded).toMatch(problem);
  else expect(loaded).toHaveProperty('waitForData');
});

test('a machine without the package', async () => {
  expect(await loadSdk(() => Promise.reject(new Error('not found')))).toMatch('not found');
});
