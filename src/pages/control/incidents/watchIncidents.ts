/*
 * Follows the hub's live payloads and keeps the list of incidents up to date from them. The first
 * session payload starts the reading of stored rows; after that session payloads move the watch
 * along, and each usable standings payload is a frame for the detection. All closures share the
 * one `watch`, which is replaced when the stored rows have come. New rows go to `show` and, for a
 * speaking watch, to storage as well.
 */
import { isCautionFlag } from '#common/domain/enums.ts';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { captureUploadPath } from '#common/domain/localPaths.ts';
import { historySessionKey, sessionKey } from '#common/race/sessionKeys.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { accessKeyHeader } from '../../core/server/accessKey.ts';
import { overlayBaseUrl } from '../../core/server/serverAddress.ts';
import type { IncidentStep } from '../../logic/incidents/incidentRecords.ts';
import { eventNameOf } from '../events/eventName.ts';
import { storedRows } from '../events/storedRows.ts';
import { readDetectorSettings } from './detectorSettings.ts';
import type { IncidentLog, IncidentRow } from './incidentTimeline.ts';
import { createIncidentWatch, type WatchFrame, watchSession, watchStandings } from './incidentWatch.ts';
import { predictionAccuracy } from './predictionAccuracy.ts';
import { sessionSummary } from './sessionSummary.ts';
import { type RecorderCapture, TickRecorder, tickCar } from './tickRecorder.ts';

export interface IncidentWatching {
  clear(): void;
  /** Keeps the next moments for the developers of the detection. */
  capture(): void;
  end(): void;
}

const stored = storedRows<IncidentRow>('incidents');

/**
 * Follows the live race. `speaks`: tells the graphics on air what it finds, and keeps it for the time after a reload and
 * for other windows; a single one may do that.
 */
export function watchIncidents(
  show: (log: IncidentLog) => void,
  { speaks }: { speaks: boolean },
): IncidentWatching {
  const client = getOverlayHubClient();
  let watch = createIncidentWatch();
  const recorder = new TickRecorder();
  let isCaptureAsked = false;
  // The array shown last, compared by identity: a change made inside the same array would not be
  // noticed.
  let published: unknown = null;
  // Session payloads that come while the stored rows are being read are passed over; `begin`
  // catches up with the newest afterwards.
  let stage: 'new' | 'reading' | 'watching' = 'new';

  const sessionRows = () => watch.rows.filter((row) => row.sessionKey === watch.session?.row.sessionKey);
  const accuracyNow = () => predictionAccuracy(sessionRows(), watch.detector.realTotals);

  function publish(mode: 'live' | 'predicted') {
    show({ rows: watch.rows, accuracy: accuracyNow(), mode });
    published = watch.rows;
    if (speaks && watch.session) stored.write(watch.session.event, watch.rows);
  }

  /** Its first rows are those that other windows have found. */
  async function begin(payload: SessionPayload) {
    // Set before the first wait, so a second session payload can't start another read.
    stage = 'reading';
    const { sessionTime } = payload;
    const key = sessionKey(payload) ?? historySessionKey(payload);
    watch = createIncidentWatch(
      await stored.read({ event: eventNameOf(payload), sessionKey: key, sessionTime }),
    );
    stage = 'watching';
    // The session may have moved on during the read, so the last payload counts, not the one that
    // began it.
    follow(client.lastPayload('session') ?? payload);
  }

  function follow(payload: SessionPayload) {
    if (stage === 'new') void begin(payload);
    if (stage !== 'watching') return;
    const before = watch.session;
    // Has to be worked out before `watchSession`, since the rows and the accuracy are taken from
    // the session the watch is in at that moment.
    const summary = before && sessionSummary(before.kind, sessionRows(), accuracyNow());
    watchSession(watch, payload);
    if (summary && watch.session !== before) console.info(`[QOR] ${summary}`);
  }

  function keepMoment(frame: WatchFrame, step: IncidentStep, mode: 'live' | 'predicted') {
    const { cars, sessionTime, wallTime, flag, settings } = frame;
    const { profile, trackType, tuning: config } = settings;
    // A prediction goes before a real incident, and that before a request by hand. A request that
    // meets one of the others stays open for a later frame.
    const seen = step.added.find(({ source }) => source === 'predicted');
    let reason = '';
    if (seen) reason = `predicted-${seen.kind}-${seen.carNumber}`;
    else if (step.realChanged) reason = 'real-incident';
    else if (isCaptureAsked) reason = 'manual';
    if (reason === 'manual') isCaptureAsked = false;
    if (reason) recorder.note(reason, { profile, trackType, config }, wallTime);
    const underCaution = isCautionFlag(flag) || flag === 'yellow';
    // Every frame is recorded, with a reason or without, and a reason is noted before its own
    // frame. Something is sent only when the recorder hands back a capture.
    const capture = recorder.record({ sessionTime, wallTime, mode, underCaution, cars: cars.map(tickCar) });
    if (capture) void sendCapture(capture);
  }

  const leaves = [
    // Only read, but nobody sends what nobody wants.
    client.on('liveData', () => {}),
    client.on('director', () => {}),
    client.on('session', follow),
    client.on('standings', ({ cars }, { sessionTime }) => {
      const session = client.lastPayload('session');
      const flag = client.lastPayload('liveData')?.flag;
      const replay = client.lastPayload('director')?.replay;
      // Without a session, a flag and the replay state there is no full frame, so these standings
      // are skipped.
      if (!session || !flag || !replay) return;
      const settings = readDetectorSettings(session);
      const isReplay = replay.state !== 'live';
      const frame = { cars, sessionTime, wallTime: Date.now(), flag, isReplay, settings };
      const { cause, notes, step, mode } = watchStandings(watch, frame);
      // Only `undefined` means that there is nothing to tell.
      if (speaks && cause !== undefined) client.setCautionCause(cause);
      for (const note of notes) console.info(`[QOR] ${note}`);
      if (speaks && step && session.sceneConfig?.devAdjustments) keepMoment(frame, step, mode);
      // The accuracy also rests on the real totals, so a change of those is published even if the
      // rows are the same.
      if (watch.rows !== published || step?.realChanged) publish(mode);
    }),
  ];
  return {
    clear() {
      // Publishing the empty list also overwrites the stored one, if the watch speaks and knows
      // its session; otherwise the old rows would come back after a reload.
      watch.rows = [];
      publish('predicted');
    },
    capture() {
      isCaptureAsked = true;
    },
    end() {
      for (const leave of leaves) leave();
    },
  };
}

async function sendCapture(capture: RecorderCapture): Promise<void> {
  // Colons and dots of the time become dashes to suit a file name: "12:30:05.250Z" turns into
  // "12-30-05-250Z".
  const name = `${new Date(capture.triggeredAtMs).toISOString().replace(/[:.]/g, '-')}-${capture.reason}.json`;
  try {
    const answer = await fetch(overlayBaseUrl() + captureUploadPath(name), {
      method: 'POST',
      headers: accessKeyHeader(),
      body: JSON.stringify(capture),
    });
    // `fetch` doesn't reject on an HTTP error, so it is thrown here to end in the same warning.
    // The capture isn't sent again.
    if (!answer.ok) throw new Error(`HTTP ${answer.status}`);
  } catch (error) {
    console.warn('[QOR] the record of an incident was not stored:', error);
  }
}
