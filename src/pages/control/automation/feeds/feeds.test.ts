/*
 * Checks two promises of the feeds with plain function calls, without rendering: what relay guests
 * may learn about incidents, and which drivers count as shown with their sponsors.
 */
import { expect, test } from 'vitest';
import { onboardOnlyRule } from '#common/domain/scene/cameraRules.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import type { IncidentRow } from '#common/race/incidents/raceLists.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { featuredDrivers } from './PartnerImpressionWatcher.tsx';
import { relayIncidents, toRelayIncident } from './toRelayIncident.ts';

test('guests are told neither who may have brought a caution out nor of a penalty that was taken back', () => {
  // A complete row that names two cars and is marked as having caused a caution. The cases below
  // change single fields of it, so each difference in the result comes from that field.
  const row = {
    id: 4,
    kind: 'spin',
    source: 'predicted',
    sessionTime: 300,
    lap: 9,
    carIdx: 2,
    wallTime: 1,
    carNumber: '14',
    driverName: 'Ada Lind',
    otherCarNumber: '7',
    confidence: 1,
    evidence: [],
    sessionKey: '5:2',
    sessionKind: 'race',
    simSessionNum: 2,
    causedCaution: true,
  } as const satisfies IncidentRow;
  expect(toRelayIncident(row)).toMatchObject({ carNumber: '14', otherCarNumber: '7', sessionNum: 2 });
  // Only likelyCause is added, and it alone must replace the driver's name and empty the car
  // number.
  const likely = toRelayIncident({ ...row, likelyCause: true });
  expect(likely).toMatchObject({ carNumber: '', driverName: 'Full-course caution', causedCaution: true });
  // Searches the whole serialized entry, so a name or the other car's number would also be found
  // in a field that the line above doesn't list.
  expect(JSON.stringify(likely)).not.toMatch(/Lind|"7"/);
  // The withdrawn disqualification has id 5 and the untouched row id 4, so just 4 may be left.
  const ruled = [{ ...row, id: 5, kind: 'dsq', source: 'event', isWithdrawn: true } as const, row];
  expect(relayIncidents(ruled).map(({ id }) => id)).toEqual([4]);
});

test('partners count only where viewers see them', () => {
  const cars = [simCar(0), simCar(1)];
  const on = { 'driver-card': true, 'onboard-bug': true, 'ones-to-watch': true };
  // Car 0 is always the one in focus; the settings, the replay flag and the camera group vary.
  const seen = (patch: ScenePatch, replay = false, cameraGroup = 'Cockpit') => {
    const config = mergeSceneConfig(defaultSceneConfig, { features: on, ...patch });
    return featuredDrivers(config, cars, 0, { cameraGroup, replay });
  };
  const shown: ScenePatch = {
    driverCard: { sponsorLogos: 'footer' },
    onboardBug: { showSponsor: true },
    cameraRules: { 'onboard-bug': onboardOnlyRule },
    onesToWatch: {
      style: 'feature',
      manualCars: ['2'],
      feature: { ...defaultSceneConfig.onesToWatch.feature, subject: 'manual', blocks: ['sponsors'] },
    },
  };
  // Card and bug follow the focused car, customer 100, while the spotlight follows the car picked
  // by number '2', customer 101.
  expect(seen(shown)).toEqual([100, 101, 100]);
  // The camera rule allows the bug only onboard, so another camera group clears the third place
  // and leaves the first two.
  expect(seen(shown, false, 'TV1')).toEqual([100, 101, 0]);
  expect(seen({ ...shown, overlaysHidden: true })).toEqual([0, 0, 0]);
  // All three graphics are switched on here, yet with the default sponsor settings none of them
  // counts.
  expect(seen({})).toEqual([0, 0, 0]);
});
