/*
 * Checks how stored detection settings become the tuning of the detector, and what is taken over
 * from the storage of an older version. Both tables feed raw stored values in and compare the
 * whole result.
 */
import { expect, test } from 'vitest';
import { incidentDetection } from '../../domain/scene/incidentDetection.ts';
import { olderDetection } from '../../domain/scene/olderDetection.ts';
import { read } from '../../domain/scene/section.ts';
import { detectorSettings } from './detectorSettings.ts';
import { incidentPresets } from './incidentTuning.ts';

const { oval, road } = incidentPresets;

// Nothing stored gives the oval a stopKph and dnfHoldMs of its own, while an empty oval section
// gives the plain preset. A value of the wrong type is dropped without losing its neighbour.
test.each([
  ['at first', {}, 'Oval', { ...oval.cfg, stopKph: 32, dnfHoldMs: 12_000 }],
  ['at first', {}, 'Road', road.cfg],
  ['once the values are reset', { oval: {} }, 'Oval', oval.cfg],
  [
    'with a value of another kind',
    { road: { stopKph: true, movingKph: 90 } },
    'Road',
    { ...road.cfg, movingKph: 90 },
  ],
  ['with a profile of its own', { profile: 'road' }, 'Oval', road.cfg],
])('%s (%o) the detector is tuned for the track: %s', (_, stored, trackCategory, tuning) => {
  const settings = detectorSettings(read(incidentDetection, stored), { trackCategory });
  expect(settings.tuning).toEqual(tuning);
});

// Values equal to the starting ones give null. Of changed ones only the difference is kept, and a
// broken JSON text for the oval leaves its starting values.
test.each([
  ['nothing', {}, null],
  [
    'what every window began with',
    {
      qorIncidentMode: 'auto',
      'qorIncidentCfg:road': JSON.stringify(road.cfg),
      'qorIncidentCfg:oval': JSON.stringify({ ...oval.cfg, stopKph: 32, dnfHoldMs: 12_000 }),
    },
    null,
  ],
  [
    'what the operator has changed',
    {
      qorIncidentMode: 'predicted',
      'qorIncidentCfg:road': JSON.stringify({ ...road.cfg, movingKph: 50, decelKph: 'x' }),
      'qorIncidentCfg:oval': '{"stopKph":',
    },
    { mode: 'predicted', profile: 'auto', road: { movingKph: 50 }, oval: { stopKph: 32, dnfHoldMs: 12_000 } },
  ],
])('a window of an older version hands over %s', (_, stored, taken) => {
  expect(olderDetection(stored)).toEqual(taken);
});
