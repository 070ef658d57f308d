import equal from 'fast-deep-equal';
import type { ReactNode } from 'react';
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import type { DriverBest, DriverChange } from '#common/domain/live/simState.ts';
import { clockText, formatLapTime } from '#common/lib/timeText.ts';
import { fieldByPlace } from '#common/race/carTables.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneConfig.ts';
import { formatTemperature, wetnessKey } from '../../core/texts/units.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { positionText } from '../../logic/race/positionText.ts';
import './standingsTexts.ts';
import './standings.css';

const NONE = '—';

/** What matters over many hours: the state of the race, the weather, stints and drivers. */
export function EnduranceInfoPanel() {
  const t = useTranslate();
  return (
    <div className="ui-pane">
      <div className="ui-pane-body end-info">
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
      </div>
    </div>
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

function RaceStatus() {
  const t = useTranslate();
  const flag = useTopic('liveData', (live) => live.flag) ?? 'none';
  const cautions = useTopic('liveData', (live) => live.cautionCount) ?? 0;
  const phase = useTopic('session', (session) => session.racePhase) ?? 'unknown';
  const remaining = useTopic('session', remainingText) ?? NONE;
  return (
    <>
      <Fact label={t('control.endurance.flag')} className={`end-flag-${flag}`}>
        {flag === 'none' ? NONE : t(`overlay.enum.flag.${flag}`).toUpperCase()}
      </Fact>
      <Fact label={t('control.endurance.phase')}>
        {phase === 'unknown' ? NONE : t(`overlay.enum.racePhase.${phase}`).toUpperCase()}
      </Fact>
      <Fact label={t('control.endurance.remaining')}>{remaining}</Fact>
      <Fact label={t('control.endurance.cautions')}>{cautions}</Fact>
    </>
  );
}

type Remaining = Pick<
  SessionPayload,
  'isTimedSession' | 'sessionTimeRemainingSec' | 'sessionLapsRemaining' | 'sessionLapsTotal'
>;

/** "2:41:07", "12 / 40", or "12" without a total. */
export function remainingText(session: Remaining): string {
  const { sessionLapsRemaining: laps, sessionLapsTotal: total } = session;
  if (session.isTimedSession) return clockText(session.sessionTimeRemainingSec) || NONE;
  if (laps === null) return NONE;
  return total === null ? String(laps) : `${laps} / ${total}`;
}

function Conditions() {
  const t = useTranslate();
  const weather = useTopic(
    'session',
    ({ trackTempC, airTempC, trackWetness }) => ({ trackTempC, airTempC, trackWetness }),
    equal,
  );
  const isImperial = useSceneValue((config) => config.units === 'imperial');
  const temperature = (celsius: number | null | undefined) => {
    if (typeof celsius !== 'number' || !Number.isFinite(celsius)) return NONE;
    const { value, unit } = formatTemperature(celsius, isImperial);
    return `${value}\u202f${unit}`;
  };
  return (
    <>
      <Fact label={t('control.endurance.trackTemp')}>{temperature(weather?.trackTempC)}</Fact>
      <Fact label={t('control.endurance.airTemp')}>{temperature(weather?.airTempC)}</Fact>
      <Fact label={t('control.endurance.wetness')}>
        {t(wetnessKey(weather?.trackWetness) ?? 'control.endurance.dry')}
      </Fact>
    </>
  );
}

const noCars: readonly never[] = [];

function Stints() {
  const t = useTranslate();
  const cars = useTopic('standings', (standings) => stintRows(standings.cars), equal) ?? noCars;
  if (cars.length === 0) return <p className="ui-soft">{t('control.endurance.waiting')}</p>;
  return (
    <SmallTable
      heads={['pos', 'car', 'driver', 'stint', 'laps', 'time', 'stops']}
      rows={cars.map((car) => [car.carIdx, ...car.cells])}
      nameAt={2}
    />
  );
}

/** By place; cars without one stand last. */
export function stintRows(cars: readonly StandingsCar[]) {
  return fieldByPlace(cars).map((car) => ({
    carIdx: car.carIdx,
    cells: [
      positionText(car.position),
      `#${car.carNumber}`,
      car.driverName,
      car.stintCount ?? NONE,
      car.stintLap ?? NONE,
      clockText(car.stintTimeSec) || NONE,
      car.pitStopCount,
    ],
  }));
}

const noChanges: readonly DriverChange[] = [];

function DriverChanges() {
  const t = useTranslate();
  const changes = useTopic('session', (session) => session.driverChanges, equal) ?? noChanges;
  if (changes.length === 0) return <p className="ui-soft">{t('control.endurance.noChanges')}</p>;
  return (
    <SmallTable
      heads={['lap', 'car', 'change']}
      rows={changes.map(({ carIdx, carNumber, atLap, atSessionTimeSec, fromDriver, toDriver }) => [
        `${carIdx} ${atSessionTimeSec}`,
        atLap,
        `#${carNumber}`,
        `${fromDriver} → ${toDriver}`,
      ])}
      nameAt={2}
    />
  );
}

const noBests: readonly DriverBest[] = [];

function DriverBests() {
  const t = useTranslate();
  const bests = useTopic('session', (session) => session.driverBests, equal) ?? noBests;
  if (bests.length === 0) return <p className="ui-soft">{t('control.endurance.noBests')}</p>;
  return (
    <SmallTable
      heads={['car', 'driver', 'best']}
      rows={bests
        .toSorted((a, b) => a.bestLapSec - b.bestLapSec)
        .map(({ carIdx, carNumber, driverName, bestLapSec }) => [
          `${carIdx} ${driverName}`,
          `#${carNumber}`,
          driverName,
          formatLapTime(bestLapSec),
        ])}
      nameAt={1}
    />
  );
}

interface TableProps {
  heads: readonly string[];
  /** A key, then the cells. */
  rows: readonly (readonly [string | number, ...ReactNode[]])[];
  /** The column of names: it takes the room that is left. */
  nameAt: number;
}

function SmallTable({ heads, rows, nameAt }: TableProps) {
  const t = useTranslate();
  const look = (index: number) => (index === nameAt ? 'name' : 'r');
  return (
    <table className="ui-table">
      <thead>
        <tr>
          {heads.map((head, index) => (
            <th key={head} scope="col" className={index === nameAt ? '' : 'r'}>
              {t(`control.endurance.col.${head}`)}
            </th>
          ))}
        </tr>
      </thead>
      <tbody>
        {rows.map(([key, ...cells]) => (
          <tr key={key}>
            {heads.map((head, index) => (
              <td key={head} className={look(index)}>
                {cells[index]}
              </td>
            ))}
          </tr>
        ))}
      </tbody>
    </table>
  );
}
