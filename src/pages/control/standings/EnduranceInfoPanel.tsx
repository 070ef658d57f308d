/*
 * Draws a panel of five blocks, and each block reads its own part of the live topics, so the panel
 * itself holds no live data. Selectors pick or build what a block shows, and those that yield
 * objects or lists are compared by content. The two pure helpers, one for what is left of the
 * session and one for the stint rows, are exported so that they can be tested without rendering. A
 * value that isn't known becomes a dash, and a table without rows becomes a sentence.
 */
import '../../core/texts/enums/enumTexts.ts';
import equal from 'fast-deep-equal';
import { type ReactNode, useMemo } from 'react';
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import type { DriverBest, DriverChange } from '#common/domain/live/simState.ts';
import { clockText, formatLapTime } from '#common/lib/timeText.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { fieldByPlace } from '#common/race/carTables.ts';
import { endsByClock, isCautionTallyPartial, isNonRace } from '#common/race/raceStates.ts';
import { shownFlag } from '#common/race/shownFlag.ts';
import { stopCount } from '#common/race/stopCount.ts';
import { useIsNonRace } from '../../core/live/sessionHooks.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { sendDirectorCommand } from '../../core/server/sendDirectorCommand.ts';
import { formatTemperature, wetnessKey } from '../../core/texts/units.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Panel } from '../../core/ui/Panel.tsx';
import { PersonName } from '../../core/ui/PersonName.tsx';
import { type Column, Table } from '../../core/ui/Table.tsx';
import { positionText } from '../../logic/race/positionText.ts';
import { sessionWordKey } from '../../logic/race/statusReadout.ts';
import './standingsTexts.ts';
import './standings.css';

/**
 * Shown for whatever isn't known, so that a missing value can't be read as a zero. The tests
 * expect exactly this character.
 */
const NONE = '—';

/** What matters over many hours: the state of the race, the weather, stints and drivers. */
export function EnduranceInfoPanel() {
  const t = useTranslate();
  return (
    <Panel id="endurance" bodyClass="end-info">
      <Block title={t('control.endurance.raceStatus')}>
        <RaceStatus />
      </Block>
      <Block title={t('control.endurance.conditions')}>
        <Conditions />
      </Block>
      <Block title={t('control.endurance.stints')}>
        <Stints />
      </Block>
      <Block title={t('control.endurance.driverChanges')}>
        <DriverChanges />
      </Block>
      <Block title={t('control.endurance.driverBests')}>
        <DriverBests />
      </Block>
    </Panel>
  );
}

function Block({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className="end-block">
      <h3 className="ui-caption">{title}</h3>
      {children}
    </section>
  );
}

/**
 * One line with a label and its value. The class goes on the value alone, so a flag's look doesn't
 * reach the label.
 */
function Fact({
  label,
  children,
  className = '',
}: {
  label: string;
  children: ReactNode;
  className?: string;
}) {
  return (
    <div className="ui-line">
      <span className="ui-soft">{label}</span>
      <b className={className}>{children}</b>
    </div>
  );
}

/**
 * Each fact has its own fallback, because the two topics it reads, liveData and session, can
 * arrive at different times.
 */
function RaceStatus() {
  const t = useTranslate();
  const simFlag = useTopic('liveData', (live) => live.flag) ?? 'none';
  // The session can change which flag is shown. Until there is one, the simulator's own flag
  // stands, and 'none' before any live data.
  const flag = useTopic('session', (session) => shownFlag(session, simFlag)) ?? simFlag;
  const cautions = useTopic('liveData', (live) => live.cautionCount) ?? 0;
  // A partial tally is shown as a dash below, since a count that misses some cautions would look
  // like the full one.
  const isPartial = useTopic('session', isCautionTallyPartial) ?? false;
  // Only a race has phases of its own.
  const phase =
    useTopic('session', (session) =>
      session.sessionKind === 'race'
        ? `overlay.enum.racePhase.${session.racePhase}`
        : sessionWordKey(session),
    ) ?? 'unknown';
  const remaining = useTopic('session', remainingText) ?? NONE;
  // The check on the phase's ending catches both the bare fallback 'unknown' and a key such as
  // 'overlay.enum.racePhase.unknown', so neither is looked up as a text.
  return (
    <>
      <Fact label={t('control.endurance.flag')} className={`end-flag-${flag}`}>
        {flag === 'none' ? NONE : t(`overlay.enum.flag.${flag}`)}
      </Fact>
      <Fact label={t('control.endurance.phase')}>{phase.endsWith('unknown') ? NONE : t(phase)}</Fact>
      <Fact label={t('control.endurance.remaining')}>{remaining}</Fact>
      <Fact label={t('control.endurance.cautions')}>{isPartial ? NONE : cautions}</Fact>
    </>
  );
}

/**
 * Just the fields the text depends on, so a test can pass a small plain object instead of a whole
 * session.
 */
type Remaining = Pick<
  SessionPayload,
  | 'sessionKind'
  | 'countdownBinding'
  | 'isTimedSession'
  | 'sessionTimeRemainingSec'
  | 'sessionLapsRemaining'
  | 'sessionLapsTotal'
>;

/** "2:41:07", "12 / 40", or "12" without a total. */
export function remainingText(session: Remaining): string {
  const { sessionLapsRemaining: laps, sessionLapsTotal: total, sessionTimeRemainingSec: sec } = session;
  // The laps of a qualifying are everybody's own.
  const isByClock = endsByClock(session) || (isNonRace(session.sessionKind) && sec !== null);
  // With 90 s and 12 of 40 laps left, a race not bound to the clock skips this and gives "12 /
  // 40", while a qualifying gives "1:30". A race that ends by the clock but has no time yet gives
  // a dash here and doesn't fall back to its laps.
  if (isByClock) return clockText(sec) || NONE;
  if (laps === null) return NONE;
  // Only null counts as missing, so the last stretch still reads "0 / 40".
  return total === null ? String(laps) : `${laps} / ${total}`;
}

function Conditions() {
  const t = useTranslate();
  // The selector builds a new object on each call. Without the comparison by content, every
  // session message would look like a change of weather.
  const weather = useTopic(
    'session',
    ({ trackTempC, airTempC, trackWetness }) => ({ trackTempC, airTempC, trackWetness }),
    equal,
  );
  const isImperial = useSceneValue((config) => config.units === 'imperial');
  const temperature = (celsius: number | null | undefined) => {
    // Turns away null, undefined and NaN before the conversion. Zero degrees is a real reading and
    // passes.
    if (typeof celsius !== 'number' || !Number.isFinite(celsius)) return NONE;
    const { value, unit } = formatTemperature(celsius, isImperial);
    // The narrow no-break space keeps the number and its unit on one line.
    return `${value}\u202f${unit}`;
  };
  // The wetness is undefined until a session has come. Without a key for it the line shows a dash.
  const surface = wetnessKey(weather?.trackWetness);
  return (
    <>
      <Fact label={t('control.endurance.trackTemp')}>{temperature(weather?.trackTempC)}</Fact>
      <Fact label={t('control.endurance.airTemp')}>{temperature(weather?.airTempC)}</Fact>
      <Fact label={t('control.endurance.wetness')}>{surface ? t(surface) : NONE}</Fact>
    </>
  );
}

/**
 * One shared empty list, so the fallback is the same array on every render.
 */
const noCars: readonly never[] = [];

function Stints() {
  const t = useTranslate();
  const isNonRace = useIsNonRace();
  // The rows are built inside the selector, so the comparison covers only what the table shows. A
  // change in a field of the car that no row carries doesn't count as a new list.
  const cars = useTopic('standings', (standings) => stintRows(standings.cars, isNonRace), equal) ?? noCars;
  // Null while the director has told nothing, which matches no car, so no row is marked as on air.
  const onAir = useTopic('director', (director) => director.focusedCarIdx) ?? null;
  const columns = useMemo(() => stintColumns(t), [t]);
  if (cars.length === 0) return <p className="ui-soft">{t('control.endurance.waiting')}</p>;
  return (
    <Table
      label={t('control.endurance.stints')}
      columns={columns}
      rows={cars}
      keyOf={({ carIdx }) => carIdx}
      nameOf={({ driverName }) => driverName}
      lookOf={({ carIdx }) => (carIdx === onAir ? 'air' : '')}
      railOf={({ classColor }) => classColor}
      isCurrent={({ carIdx }) => carIdx === onAir}
      onOpen={({ carNumber: n, carIdx: ci }) => sendDirectorCommand('cam-number', { n, ci, group: 0 })}
    />
  );
}

/**
 * Taken from the function's result, so a field added to the rows is at once known to the columns.
 */
type StintRow = ReturnType<typeof stintRows>[number];

/** By place; cars without one stand last. */
export function stintRows(cars: readonly StandingsCar[], isNonRace: boolean) {
  // Positions 0, 2, 999 and 1 come out as 1, 2, — and —. The counts use ?? so that a true 0 stays,
  // while the stint time uses || because an empty text also has to become a dash.
  return fieldByPlace(cars).map((car) => ({
    carIdx: car.carIdx,
    carNumber: car.carNumber,
    driverName: car.driverName,
    classColor: car.classColor,
    place: positionText(car.position),
    stint: car.stintCount ?? NONE,
    laps: car.stintLap ?? NONE,
    time: clockText(car.stintTimeSec) || NONE,
    stops: stopCount(car, isNonRace) ?? NONE,
  }));
}

/**
 * The cells only place what the rows already hold as finished values. The translated heads are the
 * one thing that varies, which is why the caller rebuilds the columns only for a new t.
 */
function stintColumns(t: Translate): readonly Column<StintRow>[] {
  const head = (key: string) => t(`control.endurance.col.${key}`);
  return [
    { key: 'pos', align: 'r', look: 'pos', head: head('pos'), cell: ({ place }) => place },
    { key: 'car', align: 'r', head: head('car'), cell: ({ carNumber }) => carNumber },
    {
      key: 'driver',
      look: 'name',
      head: head('driver'),
      cell: ({ driverName }) => <PersonName name={driverName} />,
    },
    { key: 'stint', align: 'r', from: 320, head: head('stint'), cell: ({ stint }) => stint },
    { key: 'laps', align: 'r', from: 280, head: head('laps'), cell: ({ laps }) => laps },
    { key: 'time', align: 'r', head: head('time'), cell: ({ time }) => time },
    { key: 'stops', align: 'r', from: 360, head: head('stops'), cell: ({ stops }) => stops },
  ];
}

/**
 * Shared for the same reason as the empty list of cars.
 */
const noChanges: readonly DriverChange[] = [];

function DriverChanges() {
  const t = useTranslate();
  // Compared by content, so a session message that brings the same changes in a new array isn't
  // taken as news.
  const changes = useTopic('session', (session) => session.driverChanges, equal) ?? noChanges;
  const columns = useMemo(
    (): readonly Column<DriverChange>[] => [
      {
        key: 'lap',
        align: 'r',
        head: t('control.endurance.col.lap'),
        cell: ({ atLap }) => atLap,
      },
      {
        key: 'car',
        align: 'r',
        head: t('control.endurance.col.car'),
        cell: ({ carNumber }) => carNumber,
      },
      {
        key: 'change',
        look: 'name',
        head: t('control.endurance.col.change'),
        cell: ({ fromDriver, toDriver }) => (
          <span className="ui-table-name">
            <PersonName name={fromDriver} /> → <PersonName name={toDriver} />
          </span>
        ),
      },
    ],
    [t],
  );
  if (changes.length === 0) return <p className="ui-soft">{t('control.endurance.noChanges')}</p>;
  // A car can change drivers many times in a long race, so its index alone would repeat as a key.
  // With the session time added, car 7 at 3600 s becomes "7 3600".
  return (
    <Table
      label={t('control.endurance.driverChanges')}
      columns={columns}
      rows={changes}
      keyOf={({ carIdx, atSessionTimeSec }) => `${carIdx} ${atSessionTimeSec}`}
      nameOf={({ fromDriver, toDriver }) => `${fromDriver} → ${toDriver}`}
    />
  );
}

/**
 * Stands in until the session has brought a list of bests.
 */
const noBests: readonly DriverBest[] = [];

function DriverBests() {
  const t = useTranslate();
  const bests = useTopic('session', (session) => session.driverBests, equal) ?? noBests;
  const columns = useMemo(
    (): readonly Column<DriverBest>[] => [
      {
        key: 'car',
        align: 'r',
        head: t('control.endurance.col.car'),
        cell: ({ carNumber }) => carNumber,
      },
      {
        key: 'driver',
        look: 'name',
        head: t('control.endurance.col.driver'),
        cell: ({ driverName }) => <PersonName name={driverName} />,
      },
      {
        key: 'best',
        align: 'r',
        head: t('control.endurance.col.best'),
        cell: ({ bestLapSec }) => formatLapTime(bestLapSec),
      },
    ],
    [t],
  );
  if (bests.length === 0) return <p className="ui-soft">{t('control.endurance.noBests')}</p>;
  // The fastest comes first, so 91.2 stands above 92.5. toSorted returns a copy, which matters
  // because the list belongs to the topic and sorting it in place would change it for other
  // readers. Drivers share a car, so the key needs the name as well as the index.
  return (
    <Table
      label={t('control.endurance.driverBests')}
      columns={columns}
      rows={bests.toSorted((a, b) => a.bestLapSec - b.bestLapSec)}
      keyOf={({ carIdx, driverName }) => `${carIdx} ${driverName}`}
      nameOf={({ driverName }) => driverName}
    />
  );
}
