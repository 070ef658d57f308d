/*
 * Turns the live standings into the finished facts that the tiles draw. The cars are filtered by
 * the search, sorted, and given what the preferences allow; a pace car may be put in front.
 * Falling cars and places gained are worked out from the whole field before that, so a search
 * changes what is listed but not what is said of a car. Two things outlive a render: the tracker
 * with its samples, and the last list of tiles, against which the new one is compared.
 */
import { useMemo, useRef } from 'react';
import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import { sessionKey } from '#common/race/sessionKeys.ts';
import { BLANK_IMAGE, carAssetUrl } from '../../core/cars/carImage.ts';
import { useNameIn } from '../../core/drivers/useDriverCode.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { placesGainedUngated } from '../../logic/race/places.ts';
import { useCarsAreReplayed } from '../../logic/race/useCarsAreReplayed.ts';
import { useNumberArt } from '../../overlays/kit/useNumberArt.ts';
import type { TileFacts } from './DriverTile.tsx';
import type { DriverGridPrefs } from './driverGridPrefs.ts';
import { DropTracker } from './dropTracker.ts';
import { matchesGridSearch, sortDriverGrid } from './sortDriverGrid.ts';

/**
 * One shared list: a new `[]` at each render would count as changed cars and run the memos below
 * again.
 */
const noCars: readonly never[] = [];
/**
 * Shared for the same reason as the empty list.
 */
const none: ReadonlySet<number> = new Set();
/** As simulators number it. */
const PACE_CAR_NUMBER = '0';
const PACE_CAR_COLOUR = '#f7b332';

/** What each tile shows, in order; tiles that say the same stay the same objects. */
export function useDriverTiles(prefs: DriverGridPrefs, search: string): readonly TileFacts[] {
  const t = useTranslate();
  const cars = useTopic('standings', (standings) => standings.cars) ?? noCars;
  const focusedIdx = useTopic('director', (director) => director.focusedCarIdx) ?? null;
  const fastestIdx = useTopic('liveData', ({ fastestLap }) => fastestLap?.carIdx) ?? null;
  const isRace = useTopic('session', ({ sessionKind }) => sessionKind === 'race') ?? false;
  const session = useTopic('session', sessionKey) ?? null;
  const paceCarIdx = useTopic('session', (facts) => facts.paceCarIdx) ?? null;
  const carRenderOverrides = useSceneValue((config) => config.carRenderOverrides);
  // Called with either face, as a hook must be; `enabled` tells it whether its pictures are
  // wanted.
  const artOf = useNumberArt({ enabled: prefs.face === 'number' });
  const nameOf = useNameIn(prefs.nameStyle);
  // Outside a race null is passed, since a lower place in practice or qualifying isn't a car
  // falling back on the road.
  const dropping = useDroppingCars(cars, session, isRace && prefs.showDrop ? prefs.dropPlaces : null);
  const shown = useMemo(
    () =>
      sortDriverGrid(
        cars.filter((car) => matchesGridSearch(car, search)),
        prefs.sort,
      ),
    [cars, search, prefs.sort],
  );
  // Null outside races, which each tile then reads as 0 and so shows no badge.
  const gained = isRace && prefs.showDelta ? placesGainedUngated(cars, false) : null;

  // Null makes the tile fall back to the car's number. The blank image has to be turned into null,
  // or the tile would show an empty picture instead.
  const pictureOf = (car: StandingsCar) => {
    if (prefs.face === 'number') return artOf(car)[0] ?? null;
    const url = carAssetUrl({ carRenderOverrides }, car);
    return url === BLANK_IMAGE ? null : url;
  };
  const tiles = shown.map(
    (car): TileFacts => ({
      carIdx: car.carIdx,
      carNumber: car.carNumber,
      driverName: car.driverName,
      name: nameOf(car.driverName),
      place: prefs.showPosition && isPlaced(car.position) ? car.position : null,
      classColour: prefs.showClassColor ? car.classColor : null,
      picture: pictureOf(car),
      flag: prefs.showFlags ? car.carFlag : 'none',
      isFastest: prefs.showFastest && car.carIdx === fastestIdx,
      gained: gained?.get(car.carIdx) ?? 0,
      isOnAir: car.carIdx === focusedIdx,
      isDropping: dropping.has(car.carIdx),
    }),
  );
  const paceCar = t('control.driverGrid.paceCar');
  // The pace car has to pass the search too: '0' or part of its translated name finds it. While
  // there are no cars it stays away, so it never stands alone.
  const hasPaceCar =
    prefs.showPaceCar &&
    cars.length > 0 &&
    matchesGridSearch({ carNumber: PACE_CAR_NUMBER, driverName: paceCar, team: null, className: '' }, search);
  if (hasPaceCar) {
    // Added after the sorting, so it stands first in any order. Its index of -1 is no car's own;
    // it is on air only if the focused index is the pace car's and none of the listed cars has it.
    tiles.unshift({
      carIdx: -1,
      carNumber: PACE_CAR_NUMBER,
      driverName: paceCar,
      name: paceCar,
      place: null,
      classColour: prefs.showClassColor ? PACE_CAR_COLOUR : null,
      picture: null,
      flag: 'none',
      isFastest: false,
      gained: 0,
      isOnAir:
        paceCarIdx !== null && focusedIdx === paceCarIdx && !cars.some(({ carIdx }) => carIdx === focusedIdx),
      isDropping: false,
    });
  }
  const last = useRef<readonly TileFacts[]>([]);
  // Standings arrive often but change few tiles. Handing back the old objects is what lets the
  // memoised tiles skip their drawing.
  last.current = keepSame(last.current, tiles);
  return last.current;
}

/** `wanted`: places; null switches it off. */
function useDroppingCars(
  cars: readonly StandingsCar[],
  session: string | null,
  wanted: number | null,
): ReadonlySet<number> {
  // In a replay the places jump with the playback, so nothing is tracked there.
  const places = useCarsAreReplayed() ? null : wanted;
  const tracker = useRef<DropTracker>(undefined);
  // Made once and kept; as an argument of `useRef` a new tracker would be built at each render and
  // thrown away.
  tracker.current ??= new DropTracker();
  const { current } = tracker;
  // `update` takes samples, so it runs when the standings, session or threshold change and not at
  // each render. A mark therefore goes out with the first standings after its minute is over.
  return useMemo(() => {
    if (places !== null) return current.update(cars, session, places, Date.now());
    // Without this, places from before the pause would count as lost once tracking resumes.
    current.clear();
    return none;
  }, [current, cars, session, places]);
}
