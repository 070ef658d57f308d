/*
 * Checks which variables a released build ignores and how senseless values fall back, on made-up
 * records instead of the machine's own.
 */
import { expect, test } from 'vitest';
import { readEnvironment } from './environment.ts';

// "1, 2," gives two ids: the parts are trimmed and the empty last one is dropped.
test('a released build takes no credentials from the environment, except in mock mode', () => {
  const env = { QOR_AI_TOKEN: 'token', QOR_LOCALCAM_MAP: '1, 2,' };
  const developer = { editorToken: 'token', localCamMembers: ['1', '2'] };
  expect(readEnvironment(env, true)).toMatchObject({ editorToken: '', localCamMembers: [] });
  expect(readEnvironment(env, false)).toMatchObject(developer);
  expect(readEnvironment({ ...env, QOR_MOCK: '1' }, true)).toMatchObject(developer);
});

// "1e3" isn't all digits and reads as unset, while "99" is a number and is clamped to 64.
test('what makes no sense reads as unset', () => {
  const env = {
    QOR_SIM: 'pong',
    QOR_ORIGIN_GUARD: 'no',
    QOR_MOCK_CARS: '1e3',
    QOR_LOG_LEVEL: 'loud',
    QOR_BIND: ' ',
  };
  expect(readEnvironment(env, false)).toEqual(readEnvironment({}, false));
  expect(readEnvironment({ QOR_MOCK_CARS: '99' }, false).mockCars).toBe(64);
});
