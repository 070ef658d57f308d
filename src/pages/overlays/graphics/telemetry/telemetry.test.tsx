/*
 * Tests the telemetry graphics by rendering them with made-up cars and reading the text and data
 * attributes that come out. onAir wraps a graphic in overrides for the scene and the live data,
 * and show mounts it; update renders the next moment into the same host. The peak engine speed
 * sits in a module variable of useReadout, so it carries over between tests for as long as the
 * session key stays the same.
 */
import type { ReactNode } from 'react';
import { expect, test } from 'vitest';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { defaultSceneConfig, type SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { litSegments, placeSuffix } from './segments.ts';
import { TelemetryDocked } from './TelemetryDocked.tsx';
import { TelemetryReadout } from './TelemetryReadout.tsx';

interface Moment {
  focused?: number;
  kind?: 'race' | 'practice';
  /**
   * Merged over the default scene one level deep: a section given here replaces the whole default
   * one, so it has to be complete.
   */
  config?: Partial<SceneConfig>;
  subsession?: number;
}

function onAir(
  graphic: ReactNode,
  cars: readonly StandingsCar[],
  { focused = 0, kind = 'race', config, subsession = 1 }: Moment = {},
) {
  const { session, director } = demoTopicPayload;
  // Track 7 is fixed here, and the fuel test keys its laps per tank by the same number.
  const payloads = {
    standings: { cars: [...cars] },
    director: { ...director, focusedCarIdx: focused },
    session: { ...session, trackId: 7, sessionKind: kind, subSessionId: subsession },
  };
  return (
    <SceneConfigOverrideContext value={{ ...defaultSceneConfig, ...config }}>
      <LiveDataOverrideContext value={payloads}>{graphic}</LiveDataOverrideContext>
    </SceneConfigOverrideContext>
  );
}

const telemetry = (style: SceneConfig['telemetry']['style']) => ({
  telemetry: { ...defaultSceneConfig.telemetry, style },
});
/**
 * Gives undefined where the slot isn't drawn, so a missing part fails a comparison with a text.
 */
const slot = (host: HTMLElement, name: string) => host.querySelector(`[data-slot="${name}"]`)?.textContent;

test('the instruments show the followed car and measure it by the highest engine speed so far', () => {
  const fast = simCar(0, { rpm: 9000, gear: 5, speedKph: 200 });
  const slow = simCar(1, { rpm: 4500, gear: -1, speedKph: 0.4 });
  const hud = { config: telemetry('hud') };
  const { host, update } = show(onAir(<TelemetryReadout />, [fast, slow], hud));
  // Counted afresh at each call, since update changes the drawing.
  const lit = () => host.querySelectorAll('.tele-lamps > [data-on]').length;
  expect([slot(host, 'speed'), slot(host, 'gear'), lit()]).toEqual(['200', '5', 12]);
  update(onAir(<TelemetryReadout />, [fast, slow], { ...hud, focused: 1 }));
  // The second car turns at 4500 against a peak of 9000 set by the first, so half as many lamps
  // are lit: 6 instead of 12. Its speed of 0.4 rounds to 0 and counts as standing.
  expect([slot(host, 'speed'), slot(host, 'gear'), lit()]).toEqual(['—', 'R', 6]);
});

// The peak never starts below 6000, so 1000 is a sixth of the scale at most. Measured by itself it
// would fill the scale.
test('an engine that idles as the page opens is not in the red', () => {
  const { host } = show(onAir(<TelemetryReadout />, [simCar(0, { rpm: 1000 })]));
  expect(slot(host, 'gauge')).toContain('1,000');
  expect(host.querySelector('[data-redline]')).toBeNull();
});

// The towed car has a gear of -1, which would read "R" on the track; being out of the world, it
// gets null for gear and engine speed instead.
test.each<[string, Partial<StandingsCar>]>([
  ['a simulator that tells only the speed', { speedKph: 200 }],
  ['a car that was towed', { trackLoc: 'not-in-world', gear: -1, rpm: -1 }],
])('of %s there is neither a gear nor an engine speed', (_, car) => {
  const { host } = show(onAir(<TelemetryReadout />, [simCar(0, car)], { config: telemetry('hud') }));
  expect(slot(host, 'gear')).toBe('—');
  expect(host.querySelector('.tele-figures')?.textContent).toMatch(/—rpm$/i);
});

// An equal time makes a delta of 0, which already counts as the best lap.
test.each([
  [92.08, 'BEST'],
  [92.1, '+0.020'],
  [92.5, '+0.420'],
])('a last lap of %f against a best of 92.08 reads %s', (lastLapTimeSec, text) => {
  const car = simCar(0, { lastLapTimeSec, bestLapTimeSec: 92.08 });
  const { host } = show(onAir(<TelemetryReadout />, [car]));
  expect(host.querySelector('.tele-cell > i')?.textContent).toBe(text);
});

test('gaps and places won belong to races', () => {
  const car = simCar(2, { startPosition: 5, gapToLeaderSec: 3, intervalSec: 1 });
  const { host, update } = show(onAir(<TelemetryReadout />, [car], { focused: 2 }));
  // The pattern also fixes the order: places won, then the gap, then the interval.
  expect(host.textContent).toMatch(/▲ 2.*GAP\+3\.0INT\+1\.0/);
  update(onAir(<TelemetryReadout />, [car], { focused: 2, kind: 'practice' }));
  expect(host.textContent).not.toMatch(/▲|GAP/);
});

// After 28 laps 2 of 30 are left, which is 1.33 of 20 cells and rounds to 1; after 29 it is 0.67,
// which also rounds to 1.
test.each([
  [0, '30 laps left', 20, 'ok'],
  [28, '2 laps left', 1, 'critical'],
  [29, '1 lap left', 1, 'critical'],
])('after %i of 30 laps on a tank there are %s', (stintLap, text, lit, band) => {
  const { strategy, ovalPylon } = defaultSceneConfig;
  // The tall layout is needed because the wide one draws a bar instead of cells.
  const config = {
    strategy: { ...strategy, fuel: { ...strategy.fuel, byTrack: { 7: { lapsPerTank: 30 } } } },
    ovalPylon: { ...ovalPylon, dock: { ...ovalPylon.dock, telemetryLayout: 'tall' as const } },
  };
  const { host } = show(onAir(<TelemetryDocked />, [simCar(0, { stintLap })], { config }));
  expect(host.querySelector('.tdk-left')?.textContent).toBe(text);
  expect(host.querySelectorAll('.tdk-cells > [data-on]')).toHaveLength(lit);
  expect(host.querySelector('.tdk-fuel')?.getAttribute('data-band')).toBe(band);
});

test('lamps and the endings of places', () => {
  // 0.01 of 30 lamps would round to 0 but is raised to 1, and 1.2 is clamped to the full 30.
  expect([0, 0.01, 0.5, 1.2].map((fraction) => litSegments(fraction))).toEqual([0, 1, 15, 30]);
  expect(['en-GB', 'de-DE', 'es-ES'].map((locale) => placeSuffix(2, locale))).toEqual(['nd', '.', 'º']);
});
