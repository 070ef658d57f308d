/*
 * Puts up one of three charts of places: the official one of the whole field, or a live one of a
 * single driver or of several compared. The mode picks the page, and the page gathers its topics
 * and works out which cars belong on it. Each page sums up its subject in a key, or null for no
 * chart, and passes that to a common frame. When the key changes the old chart leaves before the
 * new one enters. A live chart may also go by itself after a set time, counted anew for each
 * subject.
 */
import './analysisTexts.ts';
import './positionChart.css';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion } from 'motion/react';
import { type ReactNode, useEffect, useMemo, useState } from 'react';
import type { LapChartDriver } from '#common/domain/lapChart.ts';
import type { StandingsCar, StandingsPayload } from '#common/domain/live/payloads.ts';
import { lapChartWithoutExcluded } from '#common/domain/scene/excludedHistory.ts';
import type { PositionChart as PositionChartSettings } from '#common/domain/scene/positionChart.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { lazyPage } from '../../../core/page/lazyPage.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { usePausableTimers } from '../../../core/timers/usePausableTimers.ts';
import { chartCars } from '../../../logic/chart/positionSeries.ts';
import { usePositionHistory } from '../../../logic/race/usePositionHistory.ts';
import { useEntrance } from '../../kit/entrance.ts';
import { useRaceFlag } from '../../kit/useRaceFlag.ts';
import { OfficialChart } from './OfficialChart.tsx';
import { useOfficialLapChart } from './useOfficialLapChart.ts';

/** How the places have changed: of the whole field after the race, or of some drivers during it. */
export function PositionChart() {
  useSceneClass();
  const settings = useSceneValue((config) => config.positionChart, equal);
  return settings.mode === 'official' ? <OfficialPage /> : <LivePage settings={settings} />;
}

/**
 * One shared array, so that cars keeps the same reference for as long as there are no standings.
 */
const noCars: readonly StandingsCar[] = [];
/**
 * The loaders stand outside the component, which hands lazyPage the same functions on each render.
 */
const singleChart = () => import('./SingleChart.tsx').then((m) => m.SingleChart);
const compareChart = () => import('./CompareChart.tsx').then((m) => m.CompareChart);

function OfficialPage() {
  const official = useOfficialLapChart();
  const entities = useSceneValue((config) => config.excludedEntities, equal);
  const focusedCarIdx = useTopic('director', (director) => director.focusedCarIdx);
  const cars = useTopic('standings', chartedCars, equal);
  // Memoised because OfficialChart is: its props are the fields of this object, and fresh arrays
  // and maps on each render would make it draw every time.
  const chart = useMemo(() => {
    // The official chart has the simulator's numbers, and one of those who shared a car.
    const byNumber = new Map(cars?.map((car) => [car.simNumber, car]));
    // Must come before the drivers, colours and followed driver are derived, so that an excluded
    // entry turns up in none of them.
    const shown = lapChartWithoutExcluded(official, entities, new Set(byNumber.keys()));
    // Undefined for a number that isn't in the standings. Such a driver keeps the number of the
    // official chart and gets an empty colour, which the chart draws without a class style.
    const carOf = ({ carNumber }: LapChartDriver) => byNumber.get(carNumber);
    return {
      drivers: shown.map((driver) => ({
        ...driver,
        carNumber: carOf(driver)?.carNumber ?? driver.carNumber,
      })),
      colours: new Map(shown.map((driver) => [driver.custId, carOf(driver)?.classColor ?? ''])),
      followedCustId: shown.find((driver) => carOf(driver)?.carIdx === focusedCarIdx)?.custId ?? null,
    };
  }, [official, entities, cars, focusedCarIdx]);
  return (
    <ChartPlace chartKey={chart.drivers.length > 0 ? 'official' : null}>
      <div className="air-card pch-board" data-mode="official" data-slot="board">
        <OfficialChart {...chart} />
      </div>
    </ChartPlace>
  );
}

/**
 * Keeps just the four fields the chart needs. Standings change all the time, but with these alone
 * the deep comparison finds most updates equal in content when no number, class colour or order of
 * cars has changed. A car without a number of the simulator's own is looked up by its shown one.
 */
const chartedCars = ({ cars }: StandingsPayload) =>
  cars.map(({ carIdx, carNumber, simCarNumber, classColor }) => ({
    ...{ carIdx, carNumber, classColor },
    simNumber: simCarNumber ?? carNumber,
  }));

function LivePage({ settings }: { settings: PositionChartSettings }) {
  const cars = useTopic('standings', (standings) => standings.cars) ?? noCars;
  // Wrapped in an object to tell two cases apart: no session yet, which shows nothing, and a
  // session without a pit log, which gets an empty list below.
  const session = useTopic('session', ({ pitLog }) => ({ pitLog }), equal);
  const focusedCarIdx = useTopic('director', (director) => director.focusedCarIdx);
  const history = usePositionHistory();
  const picked = chartCars(settings.drivers, cars);
  const isSingle = settings.mode === 'single';
  // A single chart takes the first picked driver and otherwise the car the director is focused on,
  // so with none picked it follows the focus.
  const subject = picked[0] ?? cars.find((car) => car.carIdx === focusedCarIdx);
  const shown = isSingle ? (subject ? [subject] : []) : picked;
  // Names mode and cars, for instance single:12. Another car or order restarts the hold and swaps
  // the chart; new laps of the same cars do neither.
  const key = `${settings.mode}:${shown.map((car) => car.carIdx).join()}`;
  const isUp = useHold(key, settings.holdSec);
  // One car with a history is enough, so a comparison comes up even if others have none yet.
  const hasLaps = shown.some((car) => history?.cars[car.carIdx]);
  // Stands after all hooks. It removes the frame itself, so no exit plays, unlike with a null key
  // further down.
  if (!session || !history) return null;
  const Single = lazyPage(singleChart);
  const Compare = lazyPage(compareChart);
  const input = {
    settings,
    history,
    cars,
    pitLog: session.pitLog ?? [],
  };
  return (
    <ChartPlace chartKey={isUp && hasLaps ? key : null}>
      {isSingle && subject ? <Single {...input} car={subject} /> : <Compare {...input} picked={picked} />}
    </ChartPlace>
  );
}

/** Whether the chart is still up: for so long after its subject has changed, always with 0. */
function useHold(key: string, holdSec: number): boolean {
  const timers = usePausableTimers();
  const [isOver, setOver] = useState(false);
  // A new key or hold time shows the chart again and starts a new count: with 20 it goes after
  // 20000 ms, as the pausable timers count them.
  useEffect(() => {
    setOver(false);
    if (holdSec <= 0) return;
    const timer = timers.setTimeout(() => setOver(true), holdSec * 1000);
    // Without this the timer of the former subject would go on and take the new one down too
    // early.
    return () => timers.clearTimeout(timer);
  }, [key, holdSec, timers]);
  return !isOver;
}

/** Another chart comes when the old one has gone. Null = none. */
function ChartPlace({ chartKey, children }: { chartKey: string | null; children: ReactNode }) {
  const entrance = useEntrance('board');
  const raceFlag = useRaceFlag();
  return (
    <AnimatePresence mode="wait">
      {chartKey !== null && (
        <motion.div key={chartKey} className="pch" data-race-flag={raceFlag} {...entrance}>
          <FrameCover overlay="position-chart" />
          {children}
        </motion.div>
      )}
    </AnimatePresence>
  );
}
