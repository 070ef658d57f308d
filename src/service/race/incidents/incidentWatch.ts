// Watches the whole race: finds incidents, puts cautions and finishes among them, and names who brought the caution out.
// One step a look; the clock stands outside.
import { isCautionFlag, type SessionKind, type SimFlag } from '#common/domain/enums.ts';
import type { CautionCause, SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import { STAGE_YELLOW_SEC } from '#common/race/incidents/caution/cautionTuning.ts';
import { followPaces, type PaceTracks } from '#common/race/incidents/caution/paceTracks.ts';
import type { DetectorSettings } from '#common/race/incidents/detectorSettings.ts';
import type { IncidentRecord, IncidentStep } from '#common/race/incidents/incidentRecords.ts';
import { createIncidentState, type IncidentState } from '#common/race/incidents/incidentState.ts';
import { incidentMode } from '#common/race/incidents/incidentTuning.ts';
import { isOrBringsCaution, isStandingRuling } from '#common/race/incidents/raceControlRows.ts';
import type { IncidentMarker, IncidentRow } from '#common/race/incidents/raceLists.ts';
import { type IncidentFrame, stepIncidents } from '#common/race/incidents/stepIncidents.ts';
import { lapOf } from '#common/race/laps.ts';
import { epochSessionKey, historySessionKey, sessionKey } from '#common/race/sessionKeys.ts';
import { eventNameOf } from './eventName.ts';
import { predictionAccuracy } from './predictionAccuracy.ts';
import {
  beginCaution,
  type CautionNews,
  closingNotes,
  followCaution,
  type WatchedCaution,
} from './watchedCaution.ts';

type WatchedSession = Pick<
  SessionPayload,
  | 'subSessionId'
  | 'sessionNum'
  | 'sessionKind'
  | 'eventEpoch'
  | 'seriesId'
  | 'trackId'
  | 'trackName'
  | 'trackCategory'
>;

interface Session {
  /** Changes with every run, also when the same session is run again. */
  readonly run: string;
  readonly event: string;
  readonly kind: SessionKind;
  readonly row: Pick<IncidentRow, 'sessionKey' | 'sessionKind' | 'simSessionNum'>;
}

export interface IncidentWatch {
  /** The newest first; a new list with each change. */
  rows: readonly IncidentRow[];
  detector: IncidentState;
  session: Session | null;
  /** Null until the first frame: what is out already isn't news. */
  flag: SimFlag | null;
  caution: WatchedCaution | null;
  /** Those that have ended; null until the first frame. */
  stages: number | null;
  /** Session seconds. */
  stageEndedAt: number;
  tracks: PaceTracks;
  /** The wall clock, ms; 0 = not yet. */
  raceStartedAt: number;
  fieldRunsSince: number;
  /** Car index → points that belong to rows that were cleared. */
  clearedPoints: Map<number, number>;
  /** Since when the simulator is known to count points; the wall clock, ms. */
  countsSince: number | null;
}

export interface WatchFrame {
  readonly cars: readonly StandingsCar[];
  /** Seconds. */
  readonly sessionTime: number;
  /** The wall clock, ms. */
  readonly wallTime: number;
  readonly flag: SimFlag;
  /** How many stages of the race have ended. */
  readonly stages: number;
  readonly settings: DetectorSettings;
}

export interface WatchNews {
  /** For the graphics on air; absent when nothing changes there. */
  readonly cause?: CautionCause | null;
  /** For the log. */
  readonly notes: readonly string[];
  /** It has just come out. */
  readonly caution?: IncidentMarker;
  /** What the detector was given. */
  readonly seen: IncidentFrame | null;
  readonly step: IncidentStep | null;
  readonly mode: 'live' | 'predicted';
}

/** Rows of a long day. */
const MAX_ROWS = 500;
/** The field must run for so long before that counts as the start, ms. */
const START_HOLD_MS = 3000;
const START_SPEED = 1.3;
const START_SHARE = 0.6;
const START_CARS = 3;
const MODE_CHANGE_MS = 10_000;
/** Two reports of the same cars within so many seconds are one. */
const SAME_INCIDENT_SEC = 3;

export function createIncidentWatch(): IncidentWatch {
  return { rows: [], session: null, ...emptySession(0) };
}

/** With the rows from before a restart. */
export function goOnWith(watch: IncidentWatch, rows: readonly IncidentRow[]): void {
  watch.rows = rows;
  watch.detector.seq = Math.max(watch.detector.seq, ...rows.map(({ id }) => id));
}

function emptySession(seq: number): Omit<IncidentWatch, 'rows' | 'session'> {
  return {
    detector: { ...createIncidentState(), seq },
    flag: null,
    caution: null,
    stages: null,
    stageEndedAt: Number.NEGATIVE_INFINITY,
    tracks: new Map(),
    raceStartedAt: 0,
    fieldRunsSince: 0,
    clearedPoints: new Map(),
    countsSince: null,
  };
}

export function clearRows(watch: IncidentWatch): void {
  const { realTotals } = watch.detector;
  watch.rows = [];
  for (const [carIdx, { total }] of realTotals) watch.clearedPoints.set(carIdx, total);
  realTotals.clear();
}

/** What was found in the session that runs, and how well. */
export function judgeSession({
  rows,
  session,
  detector,
  clearedPoints,
}: Pick<IncidentWatch, 'rows' | 'session' | 'detector' | 'clearedPoints'>) {
  const found = rows.filter(({ sessionKey }) => sessionKey === session?.row.sessionKey);
  return { found, accuracy: predictionAccuracy(found, detector.realTotals, clearedPoints) };
}

/** Rows of earlier sessions stay, those of another event go. Answers the same record until another session runs. */
export function watchSession(watch: IncidentWatch, payload: WatchedSession): Session {
  const { sessionKind, sessionNum } = payload;
  const key = sessionKey(payload) ?? historySessionKey(payload);
  const run = `${epochSessionKey(payload)}|${key}|${sessionKind}`;
  const event = eventNameOf(payload);
  // The simulator may name the series only after the track.
  const isKnownEvent = watch.session?.event === event || !payload.seriesId;
  if (watch.session?.run === run && isKnownEvent) return watch.session;
  const isOtherEvent = watch.session !== null && watch.session.event !== event;
  const row = { sessionKey: key, sessionKind, simSessionNum: sessionNum };
  const session = { run, event, kind: sessionKind, row };
  // What is told of a list is about the session that runs: it changes, too.
  const rows = isOtherEvent ? [] : [...watch.rows];
  Object.assign(watch, emptySession(watch.detector.seq), { session, rows });
  return session;
}

/** A few times a second. */
export function watchStandings(watch: IncidentWatch, frame: WatchFrame): WatchNews {
  const { cars, sessionTime, wallTime, flag, stages, settings } = frame;
  const mode = modeOf(watch, frame);
  const { session } = watch;
  if (!session) return { notes: [], seen: null, step: null, mode };
  const notes: string[] = [];
  let cause: CautionCause | null | undefined;
  const take = (news: CautionNews) => {
    watch.caution = news.caution;
    watch.rows = news.rows;
    if (news.cause !== undefined) cause = news.cause;
    notes.push(...news.notes);
  };

  const closeCaution = () => {
    if (watch.caution) notes.push(...closingNotes(watch.caution, watch.tracks, sessionTime));
    watch.caution = null;
  };

  const before = watch.flag;
  watch.flag = flag;
  if (watch.stages !== null && stages > watch.stages) watch.stageEndedAt = sessionTime;
  watch.stages = stages;
  const isFullCaution = isCautionFlag(flag);
  const isYellow = isFullCaution || flag === 'yellow';
  // A cause that is left from an earlier caution must not come back with the next one.
  if (before === null && !isFullCaution) cause = null;
  if (before !== null && before !== flag) {
    if (flag === 'green') {
      watch.raceStartedAt = wallTime;
      cause = null;
      closeCaution();
    }
    if (flag === 'checkered') addFinish(watch, session, frame);
  }
  followStart(watch, frame, isYellow);
  followPaces(watch.tracks, { cars, sessionTime, green: !isYellow });

  const isRace = session.kind === 'race';
  const sinceStart = wallTime - watch.raceStartedAt;
  const isStarting = isRace && watch.raceStartedAt > 0 && sinceStart < settings.tuning.startGraceSec * 1000;
  const seen: IncidentFrame = {
    cars,
    sessionTime,
    wallTime,
    suppress: isYellow || isStarting,
    beforeStart: isRace && watch.raceStartedAt === 0,
  };
  const step = stepIncidents(watch.detector, seen, mode, settings.tuning);
  mergeStep(watch, session, step, isRace ? leaderLapIn(cars) : undefined);

  const moment = { rows: watch.rows, tracks: watch.tracks, sessionTime };
  const caution =
    isFullCaution && before !== null && !isCautionFlag(before)
      ? markerOf(watch, session, frame, 'caution')
      : undefined;
  if (caution) {
    closeCaution();
    // That of an earlier one may still be on air: not every caution ends with a green flag that is seen.
    cause = null;
    if (sessionTime - watch.stageEndedAt <= STAGE_YELLOW_SEC) watch.rows = [caution, ...watch.rows];
    else take(beginCaution(moment, caution));
  } else if (watch.caution) take(followCaution(watch.caution, moment));
  if (watch.rows.length > MAX_ROWS) watch.rows = latestRows(watch.rows);
  return { ...(cause !== undefined && { cause }), ...(caution && { caution }), notes, seen, step, mode };
}

/** What race control did goes last: reports tell all of it, also after a long race. */
function latestRows(rows: readonly IncidentRow[]): readonly IncidentRow[] {
  const others = rows.filter((row) => !isStandingRuling(row) && !isOrBringsCaution(row));
  const gone = new Set(others.slice(MAX_ROWS - rows.length));
  return rows.filter((row) => !gone.has(row)).slice(0, MAX_ROWS);
}

/** The crash that proves that points are counted is still read from how the cars move. */
function modeOf(watch: IncidentWatch, { settings, wallTime }: WatchFrame): 'live' | 'predicted' {
  const { liveCarsSeen } = watch.detector;
  if (liveCarsSeen.size >= 2) watch.countsSince ??= wallTime;
  const isProved = watch.countsSince !== null && wallTime - watch.countsSince > MODE_CHANGE_MS;
  return incidentMode(settings.mode, isProved ? liveCarsSeen.size : 0);
}

/** After a start in the middle of a race the green flag is seen in how the field runs. */
function followStart(
  watch: IncidentWatch,
  { cars, wallTime, settings }: WatchFrame,
  isYellow: boolean,
): void {
  if (watch.session?.kind !== 'race' || watch.raceStartedAt > 0) return;
  const fast = cars.filter(({ speedKph }) => (speedKph ?? 0) >= START_SPEED * settings.tuning.movingKph);
  const isRunning =
    !isYellow && cars.length >= START_CARS && fast.length >= Math.ceil(START_SHARE * cars.length);
  if (!isRunning) watch.fieldRunsSince = 0;
  else if (watch.fieldRunsSince === 0) watch.fieldRunsSince = wallTime;
  else if (wallTime - watch.fieldRunsSince >= START_HOLD_MS) watch.raceStartedAt = watch.fieldRunsSince;
}

function addFinish(watch: IncidentWatch, session: Session, frame: WatchFrame): void {
  const { row } = session;
  const isKnown = watch.rows.some(
    ({ kind, sessionKey: key }) => kind === 'checkered' && key === row.sessionKey,
  );
  if (!isKnown) watch.rows = [markerOf(watch, session, frame, 'checkered'), ...watch.rows];
}

function markerOf(
  watch: IncidentWatch,
  { row, kind: sessionKind }: Session,
  { cars, sessionTime, wallTime }: WatchFrame,
  kind: IncidentMarker['kind'],
): IncidentMarker & IncidentRow {
  // The flag falls as the leader ends the last lap: he has begun none since.
  const isRaceEnd = kind === 'checkered' && sessionKind === 'race';
  const laps = cars.map(({ lap, lapsCompleted }) => (isRaceEnd ? lapsCompleted : lap) ?? 0);
  const leaderLap = kind === 'caution' ? leaderLapIn(cars) : undefined;
  return {
    ...row,
    id: ++watch.detector.seq,
    source: 'event',
    kind,
    sessionTime,
    wallTime,
    carIdx: -1,
    carNumber: '',
    driverName: kind === 'caution' ? 'Full-course caution' : finishNames[sessionKind],
    lap: leaderLap ?? Math.max(0, ...laps),
    confidence: 1,
    evidence: [],
  };
}

function leaderLapIn(cars: WatchFrame['cars']): number | undefined {
  const leader = cars.find(({ position }) => position === 1);
  return leader && lapOf(leader);
}

/** What race control does counts by the leader's lap in a race, also for cars that are laps down. */
const shownFlags: ReadonlySet<IncidentRow['kind']> = new Set(['penalty', 'warning', 'meatball', 'dsq']);

const finishNames: Readonly<Record<SessionKind, string>> = {
  practice: 'End of practice',
  qualifying: 'End of qualifying',
  race: 'Chequered flag',
  unknown: 'Chequered flag',
};

function mergeStep(
  watch: IncidentWatch,
  { row: context }: Session,
  { added, upgrades, realChanged }: IncidentStep,
  leaderLap: number | undefined,
): void {
  if (added.length === 0 && upgrades.length === 0 && !realChanged) return;
  const better = new Map(upgrades.map((upgrade) => [upgrade.id, upgrade]));
  const { realTotals } = watch.detector;
  let rows = watch.rows.map((row) => {
    const upgrade = better.get(row.id);
    const realTotal =
      realChanged && row.source === 'predicted' && row.sessionKey === context.sessionKey
        ? realTotals.get(row.carIdx)?.total
        : row.realTotal;
    return upgrade || realTotal !== row.realTotal ? { ...row, ...upgrade, realTotal } : row;
  });
  for (const record of added) {
    const known = rows.find((row) => row.sessionKey === context.sessionKey && isSameIncident(row, record));
    const lap = (shownFlags.has(record.kind) && leaderLap) || record.lap;
    if (!known) rows = [{ ...record, ...context, lap }, ...rows];
    else if ((record.delta ?? 0) > (known.delta ?? 0)) {
      const { kind, evidence, confidence, delta, otherCarIdx, otherCarNumber, otherCustId } = record;
      const other = { otherCarIdx, otherCarNumber, otherCustId };
      const graver = { ...known, kind, evidence, confidence, delta, ...other };
      rows = rows.map((row) => (row === known ? (graver as IncidentRow) : row));
    }
  }
  watch.rows = rows;
}

/** Each of two cars that met may be reported. */
function isSameIncident(row: IncidentRow, record: IncidentRecord): boolean {
  const meets = (kind: string) => kind === 'contact' || kind === 'multi';
  return (
    row.source === 'predicted' &&
    record.source === 'predicted' &&
    meets(row.kind) &&
    meets(record.kind) &&
    Math.abs(row.sessionTime - record.sessionTime) <= SAME_INCIDENT_SEC &&
    (row.carIdx === record.otherCarIdx || row.otherCarIdx === record.carIdx)
  );
}
