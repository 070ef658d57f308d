// Everything that the rows of the tower say of their cars beside what the cars carry themselves.
import equal from 'fast-deep-equal';
import type { CSSProperties } from 'react';
import { lookupByCar } from '#common/document/lookupByCar.ts';
import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { gapDecimals, lapTimeDecimals, towToDnfSeconds } from '#common/domain/scene/features.ts';
import type { Leaderboard } from '#common/domain/scene/leaderboard.ts';
import { hasClassView, towerColumns } from '#common/domain/themes/lookup.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { fastestCar, fastestCarsOfClasses } from '#common/race/carTables.ts';
import { freePassPick, isFreshFreePass, isFreshWaveAround, isPacingCaution } from '#common/race/freePass.ts';
import { lapsSincePit } from '#common/race/laps.ts';
import { pitsAreNews, pitTimingLive } from '#common/race/raceStates.ts';
import { inGapDecimals } from '#common/race/relativeGap.ts';
import type { RowGaps } from '#common/race/rowGaps.ts';
import { classSectorBests } from '#common/race/sectorBests.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { useFlagKnown, useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { placesGained } from '../../../logic/race/places.ts';
import { useStaleFreePassBits } from '../../../logic/race/useStaleFreePassBits.ts';
import { usePlacesInClass } from '../../../logic/tower/shownPlaces.ts';
import { sectorCount } from '../../../logic/tower/towerSectors.ts';
import { hasBestLap } from '../../../logic/tower/untimedCars.ts';
import { useClassStyle } from '../../kit/classStyle.ts';
import type { FreePassMark } from './contracts.ts';
import { listedRows } from './listedRows.ts';
import type { TowerRowProps } from './TowerRow.tsx';
import { usePitDisplay } from './usePitDisplay.ts';
import { usePositionChanges } from './usePositionChanges.ts';
import { useQualifyingSectors } from './useQualifyingSectors.ts';
import type { TowerField } from './useTowerField.ts';

/** One row's properties, without the ones that say where and how wide it stands. */
export type TowerRowFacts = Omit<
  TowerRowProps,
  | 'columns'
  | 'tracks'
  | 'nameRoom'
  | 'longest'
  | 'lettering'
  | 'capitals'
  | 'wide'
  | 'popCols'
  | 'rowKey'
  | 'battle'
>;

export interface TowerRowsLook {
  t: Translate;
  tower: Leaderboard;
  timeDecimals: number;
  gapIntDecimals: number;
  sectorCount: number;
  /** How far a car is behind, as its row tells it. */
  gapsOf: (car: StandingsCar) => RowGaps;
  /** The row of a car. */
  rowOf: (car: StandingsCar) => TowerRowFacts;
  name: (car: StandingsCar) => string;
  classStyleOf: (colour: string) => CSSProperties;
  fastestIdx: number | null;
  /** Car index → places won since the start, of those that the rows show. */
  gained: ReadonlyMap<number, number>;
  /** The rows show places in class. */
  classPosPrimary: boolean;
}

export function useTowerRows(view: TowerField): TowerRowsLook {
  const { session, kind, phase, field, isNonRace, isMulticlass } = view;
  const isQuali = kind === 'qualifying';
  const t = useTranslate();
  const name = useOverlayName('leaderboard');
  const classStyleOf = useClassStyle();
  const settings = useSceneValue(
    (config) => ({
      tower: config.leaderboard,
      timeDecimals: lapTimeDecimals(config),
      gapIntDecimals: gapDecimals(config),
      towToDnfSec: towToDnfSeconds(config),
      manualStatus: config.manualStatus,
    }),
    equal,
  );
  const { tower, manualStatus } = settings;
  const fastestIdx = useTopic('liveData', (live) => live.fastestLap?.carIdx) ?? null;

  const pitLive = pitTimingLive(kind, phase);
  const pitSlots = usePitDisplay(field, pitLive);
  const inClass = usePlacesInClass();
  const themeId = useOverlayThemeId('leaderboard');
  const { listedAs } = view.rows;
  const listed = listedAs === 'field' && hasClassView(themeId) ? 'classes' : listedAs;
  // All cars in one order have the places of that order, whatever class the tower was to show.
  const classPosPrimary = inClass && isMulticlass && listed !== 'field';
  const { isAfterGap, gapsOf } = listedRows(view.rows.cars, field, listed, isNonRace);
  const changes = usePositionChanges(field, tower.flashMs, isNonRace, classPosPrimary);
  const freePassOf = useFreePass(view);
  const ownColumns = towerColumns(themeId);
  const addsSectors = useQualifyingSectors(kind);
  const hasSectors =
    addsSectors || [tower.columns, ownColumns].some((columns) => columns?.includes('sectors'));
  const sectorBests =
    useTopic('standings', ({ cars }) => classSectorBests(cars), equal, hasSectors) ?? noBests;
  const gained = placesGained(field, kind, phase, isMulticlass ? classPosPrimary : inClass);
  // "POLE" beside P5 would be none.
  const poleOf = ({ classId }: StandingsCar) =>
    listed === 'field' ? fastestCar(field) : (fastestCarsOfClasses(field).get(classId) ?? null);
  const preGreen = !pitLive;
  const followedIdx = tower.followHighlight === 'off' ? null : view.focusedIdx;
  const sectors = sectorCount(field);

  function rowOf(car: StandingsCar): TowerRowFacts {
    const { carIdx } = car;
    const freePass = freePassOf(car);
    const gaps = gapsOf(car);
    const pitSlot = (pitsAreNews(car, kind, phase) && pitSlots.get(carIdx)) || null;
    return {
      car,
      ...gaps,
      // Before the start many drivers aren't in their cars yet.
      notRunning: gaps.notRunning && !preGreen,
      ...(listed === 'class' && { leaderText: '' }),
      ...settings,
      gapIntDecimals: inGapDecimals(isNonRace, settings.gapIntDecimals),
      t,
      name,
      classStyle: classStyleOf(car.classColor),
      teamColor: lookupByCar(session?.theme?.teamTable, car)?.color ?? null,
      opStatus: manualStatus.find(({ custId }) => custId === car.custId)?.status ?? null,
      isLeader: car.classPosition === 1,
      isFastest: carIdx === fastestIdx,
      change: changes.get(carIdx) ?? null,
      isFollowed: carIdx === followedIdx,
      followStyle: tower.followHighlight,
      isQuali,
      isNonRace,
      posPending: isNonRace && !hasBestLap(car),
      classPosPrimary,
      isAfterGap: isAfterGap(car),
      pole: poleOf(car),
      pitSlot: pitSlot?.kind === 'in' && !tower.pitTimer ? pitWord : pitSlot,
      gained: gained.get(carIdx) ?? null,
      freePass,
      freePassPulse: freePass !== null && freePass !== 'wave' && view.flag === 'caution',
      pitCycle: pitCycleOf(car, classPosPrimary),
      stintLaps: lapsSincePit(car),
      preGreen,
      swapGapInt: tower.swapGapInt,
      sectorBests,
      sectorCount: sectors,
    };
  }
  return {
    ...settings,
    t,
    gapsOf,
    rowOf,
    name,
    classStyleOf,
    fastestIdx,
    gained,
    classPosPrimary,
    sectorCount: sectors,
  };
}

const noBests = {};
const pitWord = { kind: 'in', showTime: false } as const;

/** Laps after which a stop is no longer part of a round of stops. */
const PIT_CYCLE_LAPS = 5;

/** `inClass`: of the places that the rows show. */
export function pitCycleOf(car: StandingsCar, inClass: boolean): number | null {
  const { pitCycleDelta, pitFrom, classPosition } = car;
  // By its own laps: the leader may be many ahead.
  const laps = lapsSincePit(car);
  if (laps === null || laps > PIT_CYCLE_LAPS) return null;
  if (!inClass) return pitCycleDelta;
  const isKnown = isPlaced(pitFrom?.classPosition) && isPlaced(classPosition);
  return isKnown && pitFrom ? pitFrom.classPosition - classPosition : null;
}

/** Who gets a lap back, or is waved around; nobody outside of races and once the field runs free. */
function useFreePass({
  session,
  field,
  flag,
  isRace,
}: TowerField): (car: StandingsCar) => FreePassMark | null {
  // A flag that isn't known yet is no green one: the marks of a caution that runs would look old.
  const isFlagKnown = useFlagKnown();
  const stale = useStaleFreePassBits(session && isFlagKnown ? flag : null, field);
  const underCaution = session !== null && isPacingCaution(flag, session.paceMode, session.racePhase);
  if (!isRace || !underCaution) return () => null;
  const pick = freePassPick(field, {
    staleFreePass: stale.freePass,
    showProjection: true,
    underCaution,
    ovalTrack: /oval|speedway/i.test(`${session.trackCategory} ${session.trackType}`),
    latchedCarIdx: session.projectedFreePassCarIdx,
  });
  return (car) => {
    if (isFreshFreePass(car, stale.freePass)) return 'official';
    if (pick?.car.carIdx === car.carIdx) return 'projected';
    return isFreshWaveAround(car, stale.waveAround) ? 'wave' : null;
  };
}
