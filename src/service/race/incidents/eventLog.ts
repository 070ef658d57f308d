// Finds what an operator may want to show again: one step a look.
import { formatLapTime } from '#common/lib/timeText.ts';
import { describeEvent } from '#common/race/incidents/describeEvent.ts';
import type { IncidentRecord } from '#common/race/incidents/incidentRecords.ts';
import { createIncidentState, type IncidentState } from '#common/race/incidents/incidentState.ts';
import { type IncidentTrackType, incidentPresets } from '#common/race/incidents/incidentTuning.ts';
import type { IncidentMarker, IncidentRow, SessionEvent } from '#common/race/incidents/raceLists.ts';
import { type IncidentFrame, stepIncidents } from '#common/race/incidents/stepIncidents.ts';
import {
  type FastestLapEvent,
  type FastestLapState,
  freshFastestLapState,
  stepFastestLap,
} from '#common/race/stepFastestLap.ts';

export interface EventLog {
  /** The newest first; a new list with each change. */
  events: readonly SessionEvent[];
  /** Part of the events' ids: those from before a restart count from 1, too. */
  readonly startedAt: number;
  session: EventSession | null;
  incidents: IncidentState;
  laps: FastestLapState;
  /** The list of incidents as it was last seen. */
  rows: readonly IncidentRow[];
}

type EventSession = Pick<SessionEvent, 'sessionKey' | 'sessionKind' | 'simSessionNum'>;

interface Frame {
  /** As for the list of incidents: under yellow the whole field is slow, and nobody has spun. */
  readonly seen: IncidentFrame;
  /** A full-course caution that has just come out. */
  readonly caution?: IncidentMarker | undefined;
  /** What the list of incidents has just learnt: stops, flags and retirements are told there and here alike. */
  readonly told: readonly IncidentRecord[];
  /** The list of incidents: race control may correct the lap of a flag. */
  readonly rows: readonly IncidentRow[];
  /** Another record with every run. */
  readonly session: EventSession;
  readonly trackType: IncidentTrackType;
}

/** Of a long day. */
const MAX_EVENTS = 500;

export function createEventLog(startedAt: number): EventLog {
  return {
    events: [],
    startedAt,
    session: null,
    incidents: createIncidentState(),
    laps: freshFastestLapState(),
    rows: [],
  };
}

export function stepEventLog(log: EventLog, frame: Frame): void {
  const { seen, caution, told, rows, session, trackType } = frame;
  const { cars, sessionTime, wallTime } = seen;
  if (log.session !== session) {
    log.session = session;
    log.incidents = { ...createIncidentState(), seq: log.incidents.seq };
    log.laps = { ...freshFastestLapState(), seq: log.laps.seq };
  }
  const { added, upgrades } = stepIncidents(log.incidents, seen, 'predicted', incidentPresets[trackType].cfg);

  let { events } = log;
  const { sessionKey, sessionKind, simSessionNum } = session;
  for (const upgrade of upgrades) {
    const place = events.findIndex(({ id }) => id === `${log.startedAt}/${upgrade.id}`);
    const event = events[place];
    const better = event && describeEvent({ ...upgrade, lap: event.lap, source: 'predicted' });
    if (better) events = events.with(place, { ...event, ...better, srcKind: upgrade.kind });
  }
  const news = [
    ...added.filter(({ source }) => source !== 'event').map(incidentEvent),
    ...told.filter(({ source }) => source === 'event').map(toldEvent),
    caution ? cautionEvent(caution) : null,
    ...stepFastestLap(log.laps, cars, sessionTime, wallTime).map(lapEvent),
  ]
    .filter((event) => event !== null)
    .map((event) => ({
      ...event,
      sessionKey,
      sessionKind,
      simSessionNum,
      id: `${log.startedAt}/${event.id}`,
    }));
  if (news.length > 0) events = [...news.reverse(), ...events].slice(0, MAX_EVENTS);
  log.events = rows === log.rows ? events : withLapsOf(rows, events, log.startedAt);
  log.rows = rows;
}

function withLapsOf(
  rows: readonly IncidentRow[],
  events: readonly SessionEvent[],
  startedAt: number,
): readonly SessionEvent[] {
  const laps = new Map(rows.map(({ id, lap }) => [`${startedAt}/${toldId(id)}`, lap]));
  const isRight = ({ id, lap }: SessionEvent) => (laps.get(id) ?? lap) === lap;
  return events.every(isRight)
    ? events
    : events.map((event) => (isRight(event) ? event : { ...event, lap: laps.get(event.id) ?? event.lap }));
}

type EventNews = Omit<SessionEvent, keyof EventSession | 'id'> & { readonly id: number | string };

function incidentEvent(record: IncidentRecord): EventNews | null {
  const description = describeEvent(record);
  if (!description) return null;
  const { id, sessionTime, wallTime, carIdx, carNumber, driverName, lap, kind, source, leftWorldAt } = record;
  return {
    id,
    sessionTime,
    wallTime,
    carIdx,
    carNumber,
    driverName,
    lap,
    source,
    srcKind: kind,
    ...(leftWorldAt !== undefined && { leftWorldAt }),
    ...description,
  };
}

const toldId = (id: number) => `told${id}`;

function toldEvent(record: IncidentRecord): EventNews | null {
  const event = incidentEvent(record);
  return event && { ...event, id: toldId(record.id) };
}

/** It names nobody: who brought it out is found later, and stands among the incidents. */
function cautionEvent(marker: IncidentMarker): EventNews | null {
  const event = incidentEvent({ ...marker, kind: 'caution' });
  return event && { ...event, id: `caution${marker.id}`, driverName: '' };
}

function lapEvent(event: FastestLapEvent): EventNews {
  const { id, sessionTime, wallTime, carIdx, carNumber, driverName, lap, className, timeSec } = event;
  return {
    id: `lap${id}`,
    sessionTime,
    wallTime,
    carIdx,
    carNumber,
    driverName,
    lap,
    source: 'event',
    srcKind: 'fastestLap',
    kind: 'fastestLap',
    severity: 1,
    // Where all cars are of one class, it has no name.
    what: {
      key: className ? 'control.events.what.fastestLap' : 'control.events.what.fastestLap.oneClass',
      vars: { cls: className, time: formatLapTime(timeSec) },
    },
  };
}
