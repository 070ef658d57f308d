// Counts how a show is made: when it was on air, what simulator it had, how often people took the camera back.
import { CAMERA_CUT_ACTIONS } from '#common/domain/control/directorActions.ts';
import type { RuntimeUsage, UsageContext } from '../../runtime/contracts.ts';
import type { CloudErrorClass } from '../account/cloudErrors.ts';
import type { Usage } from './usage.ts';

export interface ShowUsage extends RuntimeUsage {
  /** `src` is who asked; `via` the link over which another machine did, which counts it itself. */
  noteDirectorRequest(action: string, src: string | undefined, via: string | undefined): void;
  /** How one attempt of a feature ended. */
  noteOutcome(area: OutcomeArea, outcome: CloudErrorClass): void;
  /** A service on the internet failed: "relay", "dataProxy". */
  noteServiceFailure(area: string): void;
  /** In this run, by area. */
  serviceFailures(): Readonly<Record<string, number>>;
  /** Sends what was counted in this run. */
  summarise(): void;
}

export type OutcomeArea =
  'sheets' | 'roster_import' | 'results_submit' | 'league_import' | 'yazrek' | 'livery';

const MINUTE_MS = 60_000;

/**
 * Keeps all counts in this closure, for one run. Broadcast events go out as they happen, the rest
 * only with `summarise`. The clock can be replaced, so that durations can be tested without
 * waiting.
 */
export function createShowUsage(
  { trackEvent, noteFeatureUsed }: Pick<Usage, 'trackEvent' | 'noteFeatureUsed'>,
  now: () => number = Date.now,
): ShowUsage {
  let readContext: (() => UsageContext) | null = null;
  let lastContext: UsageContext | null = null;
  // Null means off air; the time doubles as the state, which is why a start and an end are each
  // sent once per show.
  let onAirSince: number | null = null;
  let armedSince: number | null = null;
  const session = { simAttached: false, restarts: 0, staleSeconds: 0 };
  const director = { armedMs: 0, autoCuts: 0, overrides: 0 };
  const outcomes: Partial<Record<OutcomeArea, Partial<Record<CloudErrorClass, number>>>> = {};
  const failures: Record<string, number> = {};

  // A registered reader gives live values; after it is withdrawn its last reading serves, and
  // before any reader there is null, for which callers fill in defaults.
  const context = () => readContext?.() ?? lastContext;
  const minutesSince = (at: number) => Math.round((now() - at) / MINUTE_MS);

  function endBroadcast() {
    if (onAirSince === null) return;
    const { cars = 0, sessionKind = 'unknown' } = context() ?? {};
    trackEvent('broadcast_ended', {
      minutes: bucket(minutesSince(onAirSince), [5, 30, 60, 180]),
      cars: bucket(cars, [10, 20, 40]),
      session_type: sessionKind,
    });
    // Makes a second call return early, so `sources` with 0 followed by `ended` sends one event.
    onAirSince = null;
  }

  function arm(isArmed: boolean) {
    // Arming again keeps the first time, so repeated calls don't shorten the stretch; disarming
    // adds the stretch to the total.
    if (isArmed) armedSince ??= now();
    else if (armedSince !== null) {
      director.armedMs += now() - armedSince;
      armedSince = null;
    }
  }

  return {
    trackEvent,
    feature: noteFeatureUsed,
    sources({ program }) {
      if (program === 0) return endBroadcast();
      // Must be checked before the next line sets the time, or the start would never be sent. A
      // later change from 1 to 2 sends nothing.
      if (onAirSince === null) trackEvent('broadcast_started', { program });
      onAirSince ??= now();
    },
    ended: endBroadcast,
    noteSimAttached() {
      session.simAttached = true;
    },
    noteHealth(restarts, staleSeconds) {
      // Restarts replace the former figure, while stale seconds are added up: the caller passes a
      // total for the one and an increment for the other.
      session.restarts = restarts;
      session.staleSeconds += staleSeconds;
    },
    noteDirectorArmed: arm,
    noteDirectorRequest(action, src, via) {
      // Requests over the data link are counted by the machine that sent them; counting them here
      // too would double them.
      if (via === 'datalink' || !CAMERA_CUT_ACTIONS.has(action)) return;
      // Engine cuts count whether or not the director is armed. Others count as overrides only
      // while it is, and never for `operator-angle`.
      if (src === 'engine') director.autoCuts += 1;
      else if (src !== 'operator-angle' && armedSince !== null) director.overrides += 1;
    },
    registerContext(read) {
      readContext = read;
      return () => {
        // Read once more before the reader is dropped, so that a broadcast ending afterwards still
        // has its cars and session kind.
        lastContext = read();
        readContext = null;
      };
    },
    noteOutcome(area, outcome) {
      const counts = outcomes[area] ?? {};
      // Counts on from what is there: a second `ok` for `sheets` turns 1 into 2 and leaves
      // `network` alone.
      outcomes[area] = { ...counts, [outcome]: (counts[outcome] ?? 0) + 1 };
    },
    noteServiceFailure(area) {
      failures[area] = (failures[area] ?? 0) + 1;
    },
    serviceFailures: () => failures,
    summarise() {
      const { sim = 'other', dataLink = 'none', leagueLinked = false } = context() ?? {};
      const { simAttached, restarts, staleSeconds } = session;
      trackEvent('session_summary', {
        sim,
        data_link: dataLink,
        league_linked: leagueLinked,
        sim_attached: simAttached,
        restarts,
        stale_seconds: staleSeconds,
        outcomes,
        service_failures: failures,
      });
      // Adds a stretch that is still open to the total; it must come before `armedMs` is read
      // below. It also leaves the director disarmed.
      arm(false);
      const { armedMs, autoCuts, overrides } = director;
      // Without any armed time no director event is sent, even if cuts were counted.
      if (armedMs === 0) return;
      trackEvent('auto_director_session', {
        armed_min: Math.round(armedMs / MINUTE_MS),
        auto_cuts: autoCuts,
        overrides,
      });
    },
  };
}

/** "0-9", "10-19", "20+": exact figures would tell one show from another. */
function bucket(value: number, bounds: readonly number[]): string {
  // The first bound above the value closes its range. With 5, 30, 60, 180 a value of 45 finds 60
  // and gives "30-59"; a value equal to a bound belongs to the range that starts there.
  const next = bounds.findIndex((bound) => value < bound);
  // Below the first bound there is no earlier one, so the range starts at 0: 3 gives "0-4". Past
  // the last bound that bound is the start: 200 gives "180+".
  const from = (next === -1 ? bounds.at(-1) : bounds[next - 1]) ?? 0;
  return next === -1 ? `${from}+` : `${from}-${(bounds[next] ?? 0) - 1}`;
}
