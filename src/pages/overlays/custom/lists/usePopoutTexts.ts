/*
 * Gives, for one statistic, a function that turns a car into the text shown for it. The hook reads
 * the cars, the session and the scene's settings, and gathers from them one context of gaps,
 * places gained and fuel. The returned function closes over that context, so it speaks of the
 * render in which it was made.
 */
import equal from 'fast-deep-equal';
import type { PopoutStat } from '#common/domain/columns/surfaces.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { gapDecimals } from '#common/domain/scene/features.ts';
import { isNonRace } from '#common/race/raceStates.ts';
import { inGapDecimals } from '#common/race/relativeGap.ts';
import { rowGaps } from '#common/race/rowGaps.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { placesGained } from '../../../logic/race/places.ts';
import { lapsPerTank } from '../../../logic/tower/fuel.ts';
import { popoutCellText } from '../../../logic/tower/popoutCell.ts';
import { usePlacesInClass } from '../../../logic/tower/shownPlaces.ts';

/**
 * One shared array, so that cars keeps the same reference between renders while there are no
 * standings.
 */
const noCars: readonly StandingsCar[] = [];

/** What a statistic says of each car, as beside the timing tower. */
export function usePopoutTexts(stat: PopoutStat): (car: StandingsCar) => string {
  const cars = useTopic('standings', (standings) => standings.cars) ?? noCars;
  // The selector builds a new object on each call, so results are compared by content, not by
  // reference.
  const session = useTopic(
    'session',
    ({ sessionKind, racePhase, trackId }) => ({ sessionKind, racePhase, trackId }),
    equal,
  );
  const { fuel, decimals } = useSceneValue(
    (config) => ({ fuel: config.strategy.fuel, decimals: gapDecimals(config) }),
    equal,
  );
  const inClass = usePlacesInClass();
  const kind = session?.sessionKind ?? 'unknown';
  const context = {
    isNonRace: isNonRace(kind),
    inClass,
    // A function, as the gaps of a car are worked out against all cars only when asked for.
    gapsOf: (car: StandingsCar) => rowGaps(car, cars, 'classes', isNonRace(kind)),
    gapDecimals: inGapDecimals(isNonRace(kind), decimals),
    gained: placesGained(cars, kind, session?.racePhase ?? 'unknown', inClass),
    fuel: { ...fuel, lapsPerTank: lapsPerTank(fuel, session?.trackId) },
  };
  return (car) => popoutCellText(car, stat, context);
}
