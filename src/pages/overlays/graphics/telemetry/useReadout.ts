import equal from 'fast-deep-equal';
import { useEffect } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { gapDecimals, lapTimeDecimals } from '#common/domain/scene/features.ts';
import type { Telemetry } from '#common/domain/scene/telemetry.ts';
import { lastToBestSec } from '#common/race/laps.ts';
import { type RowGaps, rowGaps } from '#common/race/rowGaps.ts';
import { sessionKey } from '#common/race/sessionKeys.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { formatSpeed, type Measure } from '../../../core/texts/units.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { placesGained } from '../../../logic/race/places.ts';
import { useOwnLaps } from '../../../logic/race/useOwnLaps.ts';
import type { Rpm } from '../../kit/rpm.ts';

/** What the instruments of the followed car say. */
export interface Readout {
  readonly car: StandingsCar;
  /** In the whole field, as its place. */
  readonly gaps: RowGaps;
  readonly isRace: boolean;
  /** Places since the start, in the whole field as the place; lost ones below 0, 0 where it means nothing. */
  readonly won: number;
  /** Of lap times; gaps have their own. */
  readonly decimals: number;
  readonly gapDecimals: number;
  /** Null, as the gear, where the simulator doesn't tell it, and of a car that isn't on the track. */
  readonly rpm: Rpm;
  /** The highest engine speed seen in this session, of whatever car. */
  readonly peakRpm: number;
  readonly gear: number | null;
  /** Null for a car that stands. */
  readonly speed: Measure | null;
  /** The last lap against the driver's best one. */
  readonly deltaSec: number | null;
  readonly show: Telemetry['show'];
}

/** Null while no car is followed. */
export function useReadout(): Readout | null {
  const t = useTranslate();
  const focusedIdx = useTopic('director', (director) => director.focusedCarIdx) ?? null;
  const withOwnLap = useOwnLaps();
  const focused = useTopic(
    'standings',
    ({ cars }) => cars.find(({ carIdx }) => carIdx === focusedIdx),
    equal,
  );
  const car = focused && withOwnLap(focused);
  const gaps = useTopic('standings', ({ cars }) => focused && rowGaps(focused, cars, 'field', false), equal);
  const isRace = useTopic('session', ({ sessionKind }) => sessionKind === 'race') ?? false;
  const phase = useTopic('session', ({ racePhase }) => racePhase) ?? 'unknown';
  const settings = useSceneValue(
    (config) => ({
      decimals: lapTimeDecimals(config),
      gapDecimals: gapDecimals(config),
      show: config.telemetry.show,
    }),
    equal,
  );
  const isImperial = useSceneValue(({ units }) => units === 'imperial');
  const isThere = car !== undefined && car.trackLoc !== 'not-in-world';
  const rpm = isThere ? car.rpm : null;
  const peakRpm = usePeak(rpm ?? 0);
  if (!car || !gaps) return null;

  const { speedKph } = car;
  return {
    ...settings,
    car,
    gaps,
    isRace,
    won: (isRace && placesGained([car], 'race', phase, false).get(car.carIdx)) || 0,
    rpm,
    peakRpm,
    gear: isThere ? car.gear : null,
    speed: speedKph && Math.round(speedKph) > 0 ? formatSpeed(speedKph, isImperial, t('units.kph')) : null,
    deltaSec: lastToBestSec(car),
  };
}

/** Nearly every engine turns faster. Without it, a car that idles as the page opens would stand in the red. */
const LEAST_PEAK_RPM = 6000;

/** Outlives the graphic, which comes and goes with replays and in the dock of a tower. */
let highest = { session: '', rpm: LEAST_PEAK_RPM };

function usePeak(value: number): number {
  const session = useTopic('session', sessionKey) ?? '';
  const known = highest.session === session ? highest.rpm : LEAST_PEAK_RPM;
  const peak = Math.max(known, value);
  useEffect(() => {
    highest = { session, rpm: peak };
  }, [session, peak]);
  return peak;
}
