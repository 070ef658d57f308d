/*
 * Renders the map on the oval with made-up cars and checks which of them appear, in what order,
 * with which marks and where. Overrides supply scene and live data, so the tests steer everything
 * through the cars and a few map settings. The last test checks the label's measures on their own.
 */
import { expect, test } from 'vitest';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { defaultSceneConfig, type SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { UnseenContext } from '../../../core/frame/frameContexts.ts';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { labelBox } from './labelBox.ts';
import { TrackMapOverlay } from './TrackMapOverlay.tsx';

/**
 * Car 0 is the followed one throughout, and track 0 is one without a drawing, so positions can be
 * checked against the oval.
 */
function onAir(cars: readonly StandingsCar[], trackMap: Partial<SceneConfig['trackMap']> = {}) {
  const { session, director } = demoTopicPayload;
  const config = { ...defaultSceneConfig, trackMap: { ...defaultSceneConfig.trackMap, ...trackMap } };
  return (
    <SceneConfigOverrideContext value={config}>
      <LiveDataOverrideContext
        value={{
          standings: { cars: [...cars] },
          session: { ...session, trackId: 0 },
          director: { ...director, focusedCarIdx: 0 },
        }}
      >
        <TrackMapOverlay />
      </LiveDataOverrideContext>
    </SceneConfigOverrideContext>
  );
}

test('without a drawn track the cars run round an oval; parked ones are not on it', () => {
  const cars = [
    simCar(0, { lapDistPct: 0.25, driverName: 'Jan van der Molen' }),
    simCar(1, { onPitRoad: true }),
    simCar(2, { trackLoc: 'not-in-world' }),
  ];
  const { host } = show(onAir(cars, { showFocusName: true }));
  const dots = [...host.querySelectorAll<SVGGElement>('.tmo-car')];
  // The followed car comes after the others although its index is lowest, and its label comes
  // last. Car 2 is missing because it isn't in the world.
  expect(dots.map((dot) => [dot.textContent, dot.getAttribute('class')])).toEqual([
    ['2', 'tmo-car pit'],
    ['1', 'tmo-car focused'],
    ['MOL', 'tmo-car tmo-label'],
  ]);
  // The oval is centred on (200, 145): a quarter of a lap is its right edge, the start its top.
  expect(dots.slice(0, 2).map(({ style }) => style.transform)).toEqual([
    'translate(200px, 35px)',
    'translate(365px, 145px)',
  ]);
});

test('in a replay the pits are those of the picture', () => {
  // Both cars are in their stalls live, so a map that went by this would mark both.
  const liveRoad = { lapDistPct: 0, trackLoc: 'in-pit-stall' } as const;
  // `onPitRoad` and `trackLoc` contradict each other on purpose. Only the second car is expected
  // in the pits, so in a replay `trackLoc` decides.
  const cars = [
    simCar(0, { onPitRoad: true, trackLoc: 'on-track', liveRoad }),
    simCar(1, { onPitRoad: false, trackLoc: 'in-pit-stall', liveRoad }),
  ];
  const { host } = show(onAir(cars, { showFocusName: false }));
  expect([...host.querySelectorAll('.pit text')].map((number) => number.textContent)).toEqual(['2']);
});

test('while nobody sees the map its cars stand; when it comes back they are where they are now', () => {
  const map = (lapDistPct: number, isUnseen: boolean) => (
    <UnseenContext value={isUnseen}>{onAir([simCar(0, { lapDistPct })])}</UnseenContext>
  );
  const { host, update } = show(map(0.25, false));
  const place = () => {
    const dot = host.querySelector('.tmo-car');
    // Reads the shift out of the computed transform; `e` and `f` are its x and y.
    const { e, f } = new DOMMatrix(dot ? getComputedStyle(dot).transform : '');
    return [Math.round(e), Math.round(f)];
  };
  // The car has moved on to half a lap, but the dot must stay at the quarter.
  update(map(0.5, true));
  expect(place()).toEqual([365, 145]);
  // Same position as before, now seen: the dot goes to the bottom of the oval at once.
  update(map(0.5, false));
  expect(place()).toEqual([200, 255]);
});

test('the name stands clear above its dot at every size', () => {
  // One em is 34 * 1.8 = 61.2. The height is 1.7 em, and the rise is 46 + 52.02 + 21.42, which
  // leaves 0.35 em free between ring and box.
  const { width, height, rise } = labelBox('MOL', { number: 34, ring: 46 }, 1.8);
  expect([width, height, rise].map((value) => value.toFixed(2))).toEqual(['187.27', '104.04', '119.44']);
});
