/*
 * Runs `keptOff` on pairs of a covered overlay and the one over it, and checks whether the cover
 * is reported as a plain takeover or as one that passes.
 */
import { expect, test } from 'vitest';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { keptOff } from './keptOff.ts';

const keys = ['driver-card', 'sponsors', 'replay-badge', 'championship-hero', 'championship-titlefight'];
/**
 * `keptOff` gives null for what is off, so the covered keys are switched on first.
 */
const config = mergeSceneConfig(defaultSceneConfig, {
  features: Object.fromEntries(keys.map((key) => [key, true])),
});

test.each([
  ['replay-badge', 'bumper', 'takeover', 'under an advert'],
  ['driver-card', 'custom:strap', 'takeover', 'under an own graphic'],
  ['driver-card', 'sponsors', 'nextDriver', 'nobody cuts to another car: it may wait for long'],
  ['sponsors', 'driver-card', 'turns', 'the card leaves by itself'],
])('%s under %s: %s', (key, by, reason) => {
  // With no block, `keptOff` gets as far as `takeTurns`.
  const picture = { covered: { [key]: by } };
  expect(keptOff(key, { config, picture, blockOf: () => null })).toEqual({ reason, by });
});
