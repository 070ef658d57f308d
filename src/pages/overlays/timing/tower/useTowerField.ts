// What every look of the tower asks of the broadcast: the session, the cars it shows, and how the operator wants them.
import equal from 'fast-deep-equal';
import { useState } from 'react';
import type { RacePhase, SessionKind, SimFlag } from '#common/domain/enums.ts';
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import type { Leaderboard } from '#common/domain/scene/leaderboard.ts';
import { isNonRace } from '#common/race/raceStates.ts';
import { useHideClass } from '../../../core/frame/useHideClass.ts';
import { useTopic, useTopicPayload } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { filterOverlayCars } from '../../../logic/director/filterOverlayCars.ts';
import { type RowSelection, selectRows } from './selectRows.ts';
import { useHeldClassId } from './useHeldClassId.ts';
import { useTowerPageRotation } from './useTowerPageRotation.ts';

export interface TowerField {
  session: SessionPayload | null;
  kind: SessionKind;
  phase: RacePhase;
  flag: SimFlag;
  isRace: boolean;
  isNonRace: boolean;
  /** All cars, by position. */
  field: readonly StandingsCar[];
  isMulticlass: boolean;
  focusedIdx: number | null;
  /** The rows, and how they turn. */
  rows: RowSelection;
}

const noCars: readonly StandingsCar[] = [];

/** `rowRules`: for looks that pick their rows in their own way. */
export function useTowerField(rowRules = (tower: Leaderboard) => tower): TowerField {
  const session = useTopicPayload('session');
  const all = useTopic('standings', (payload) => payload.cars) ?? noCars;
  const flag = useTopic('liveData', (live) => live.flag) ?? 'none';
  const followedIdx = useTopic('director', (director) => director.focusedCarIdx);
  const focusedIdx = followedIdx ?? null;
  // The cars wait for the camera, or the tower would begin with all classes and turn to the followed car's at once.
  const field = followedIdx === undefined ? noCars : all;
  const { tower, autoDirector } = useSceneValue(
    (config) => ({ tower: rowRules(config.leaderboard), autoDirector: config.autoDirector }),
    equal,
  );

  const kind = session?.sessionKind ?? 'unknown';
  const focusedClass = field.find((car) => car.carIdx === focusedIdx)?.classId ?? null;
  const followedClass = useHeldClassId(focusedClass, tower.classSwitchHoldMs, field);
  const [turning, setTurning] = useState({ pageCount: 1, homed: false });
  const page = useTowerPageRotation(turning.pageCount, tower.cyclePageMs, turning.homed);
  const cars = filterOverlayCars(field, autoDirector, focusedIdx);
  // In another class than the director's choice the followed car would stand alone.
  const hasMates = cars.some((car) => car.classId === followedClass && car.carIdx !== focusedIdx);
  const selected = selectRows(cars, tower, {
    focusedIdx,
    followedClass: cars === field || hasMates ? followedClass : null,
    page,
    isNonRace: isNonRace(kind),
    hidesClass: useHideClass(),
  });
  const isMulticlass = hasSeveralClasses(field);
  // The director's choice of cars can leave one class of several.
  const isOneOfThem = isMulticlass && !hasSeveralClasses(cars);
  const rows: RowSelection = isOneOfThem ? { ...selected, listedAs: 'class' } : selected;
  if (rows.pageCount !== turning.pageCount || rows.homed !== turning.homed)
    setTurning({ pageCount: rows.pageCount, homed: rows.homed });

  return {
    session,
    kind,
    phase: session?.racePhase ?? 'unknown',
    flag,
    isRace: kind === 'race',
    isNonRace: isNonRace(kind),
    field,
    isMulticlass,
    focusedIdx,
    rows,
  };
}

function hasSeveralClasses(cars: readonly StandingsCar[]): boolean {
  return cars.some((car) => car.classId !== cars[0]?.classId);
}
