/*
 * Shows the classification of one session, chosen from a list or else the current one. For a race
 * still being run, the recorded result is only the base: live places, laps down on the road and
 * who is out are laid over it from the standings. Once the race is over the places and laps come
 * from the result alone, while lost cars are still marked. The panel picks the session and works
 * out these two states; `ResultTable` does the merging and keeps unchanged rows the same objects.
 */
import equal from 'fast-deep-equal';
import { useMemo, useRef, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { SessionResult } from '#common/domain/live/raceRecords.ts';
import { towToDnfSeconds } from '#common/domain/scene/features.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { isBeforeStart, isCooldown, isLost, isNonRace, isNotRunning } from '#common/race/raceStates.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Badge } from '../../core/ui/Badge.tsx';
import { Empty } from '../../core/ui/Empty.tsx';
import { Panel } from '../../core/ui/Panel.tsx';
import { PersonName } from '../../core/ui/PersonName.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { type Column, Table } from '../../core/ui/Table.tsx';
import { lapsDownOnRoad, resultRows, type ShownResult, withLivePlaces } from './resultRows.ts';
import './eventTexts.ts';
import './events.css';

/**
 * Shared, so that missing results are the same empty list at each render.
 */
const none: readonly never[] = [];

/** The classification of any session of the event. */
export function ResultsPanel() {
  const t = useTranslate();
  const results = useTopic('results', ({ sessionResults }) => sessionResults) ?? none;
  const event = useTopic('session', ({ subSessionId }) => subSessionId);
  const isOver = useTopic('session', ({ racePhase }) => isCooldown(racePhase)) ?? false;
  // The event is kept with the number because session numbers repeat from one event to the next.
  const [picked, pick] = useState<{ readonly event?: number; readonly sessionNum: number } | null>(null);
  // A choice made in another event is ignored, not erased.
  const choice = picked?.event === event ? picked?.sessionNum : undefined;
  // The operator's choice comes first, then the running session, then the last one. A choice that
  // isn't among the results falls through in the same way.
  const shown =
    results.find(({ sessionNum }) => sessionNum === choice) ??
    results.find(({ current }) => current) ??
    results.at(-1);
  if (!shown) {
    return (
      <Panel id="results">
        <Empty icon="trophy" fact={t('control.results.empty')} />
      </Panel>
    );
  }
  // The suffix goes away once the race is over, though the session is still the current one.
  const labelOf = ({ label, current }: SessionResult) =>
    current && !isOver ? `${label} ${t('control.results.currentSuffix')}` : label;
  return (
    <Panel
      id="results"
      head={
        <div className="ui-bar res-bar">
          <Select
            label={t('control.results.selectLabel')}
            value={String(shown.sessionNum)}
            options={results.map((result) => ({ value: String(result.sessionNum), label: labelOf(result) }))}
            onChange={(value) => pick({ ...(event !== undefined && { event }), sessionNum: Number(value) })}
          />
        </div>
      }
    >
      <ResultTable result={shown} isLive={shown.current && !isNonRace(shown.kind)} isOver={isOver} />
    </Panel>
  );
}

interface ResultTableProps {
  result: SessionResult;
  /** Of the race whose cars are still there. */
  isLive: boolean;
  /**
   * Ends the live places and laps, but not the marking of lost cars.
   */
  isOver: boolean;
}

function ResultTable({ result, isLive, isOver }: ResultTableProps) {
  const t = useTranslate();
  // Until all are home the simulator has lapped cars that finished before others that still race.
  const places = useTopic(
    'standings',
    ({ cars }) => Object.fromEntries(cars.map(({ carIdx, position }) => [carIdx, position])),
    equal,
    isLive && !isOver,
  );
  // The selector builds a new object at each update, so `equal` compares the contents; otherwise
  // each message would draw the table again. The last argument switches the subscription off when
  // live values aren't wanted.
  const lapsDown = useTopic('standings', ({ cars }) => lapsDownOnRoad(cars), equal, isLive && !isOver);
  // Who isn't on the grid yet has given up nothing.
  const isForming = useTopic('session', (now) => isBeforeStart(now.sessionKind, now.racePhase)) ?? false;
  const towToDnfSec = useSceneValue(towToDnfSeconds);
  const lost = useTopic(
    'standings',
    ({ cars }) => {
      // All three must hold: the race is past its forming, the car isn't running, and it has been
      // gone for longer than the setting allows.
      const isOut = (car: StandingsCar) => !isForming && isNotRunning(car, false) && isLost(car, towToDnfSec);
      return Object.fromEntries(cars.map((car) => [car.carIdx, isOut(car)]));
    },
    equal,
    isLive,
  );
  // True for practice and qualifying, where the last column is headed as a gap; in a race it is
  // headed as laps.
  const isRanked = isNonRace(result.kind);
  // Rebuilt only for another language or kind of session, so the table gets the same columns
  // otherwise.
  const columns = useMemo(() => resultColumns(t, isRanked), [t, isRanked]);
  const last = useRef<readonly ShownResult[]>([]);
  // Until the first standings arrive `places` is empty and the result is shown as recorded.
  const placed = isLive && !isOver && places ? withLivePlaces(result, places) : result;
  // The overlays are left out by passing undefined, so an older session isn't touched by the cars
  // now on track.
  last.current = keepSame(
    last.current,
    resultRows(placed, t, isLive ? lost : undefined, isLive && !isOver ? lapsDown : undefined),
  );
  return (
    <Table
      label={result.label}
      columns={columns}
      rows={last.current}
      keyOf={({ carIdx }) => carIdx}
      railOf={({ classColour }) => classColour}
    />
  );
}

/**
 * The cells only place what `resultRows` has worked out; texts such as a status or a gap arrive
 * ready to show.
 */
function resultColumns(t: Translate, isRanked: boolean): readonly Column<ShownResult>[] {
  return [
    {
      key: 'pos',
      head: t('control.results.col.pos'),
      align: 'r',
      // The place may hold a status such as DNF instead of a number, which gets a look of its own.
      look: ({ isStatus }) => (isStatus ? 'pos res-status' : 'pos'),
      cell: ({ place }) => place,
    },
    {
      key: 'num',
      head: '#',
      align: 'r',
      cell: ({ carNumber }) => (
        <>
          <i className="ui-hash">#</i>
          {carNumber}
        </>
      ),
    },
    {
      key: 'name',
      head: t('control.results.col.driver'),
      look: 'name',
      cell: ({ driverName }) => <PersonName name={driverName} />,
    },
    {
      key: 'class',
      head: '',
      from: 320,
      // A car without a class name gets no badge rather than an empty one.
      cell: ({ className }) => className && <Badge>{className}</Badge>,
    },
    { key: 'best', head: t('control.results.col.best'), align: 'r', from: 280, cell: ({ best }) => best },
    {
      key: 'behind',
      head: t(isRanked ? 'control.results.col.gap' : 'control.results.col.laps'),
      align: 'r',
      cell: ({ behind }) => behind,
    },
  ];
}
