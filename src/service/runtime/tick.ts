// What happens with each state of the simulator before and after the pages see it.
import type { RacePhase } from '#common/domain/enums.ts';
import type { SimCar, SimState } from '#common/domain/live/simState.ts';
import { raceKeyOf } from '#common/league/points/countedResult.ts';
import type { OverlayHub } from '../hub/contracts.ts';
import type { LeagueServices, RacedField } from '../league/contracts.ts';
import type { Log } from '../lib/log.ts';
import { createRunApart } from '../lib/runApart.ts';
import { untilWatched } from '../race/model/untilWatched.ts';
import { detectShotMoments, firstShotMoments, type ShotMoment } from '../race/store/shotMoments.ts';
import type { SettingsStore } from '../settings/store.ts';
import type { MockField } from '../sim/types.ts';
import { PLACES_STAND_SEC } from './constants.ts';
import type { Enrichment } from './enrichState.ts';
import { type EntryList, followEntryList } from './entryList.ts';
import type { Liveries } from './liveries.ts';
import type { MockDrivers } from './mockDrivers.ts';
import { unseenFinish } from './unseenFinish.ts';

export interface TickOptions {
  hub: OverlayHub;
  settings: Pick<SettingsStore, 'getProfiles'>;
  league: LeagueServices;
  enrichment: Enrichment;
  liveries: Liveries;
  /** The simulated race has its own drivers, and no service outside knows them. */
  mockDrivers: MockDrivers | null;
  mockField: MockField | null;
  isReceiver: boolean;
  /** Take every state of the race. `simCars`, and the states of the laps, have the simulator's own identities. */
  captureReport(state: SimState, simCars: SimState['cars']): void;
  recordLaps(state: SimState): void;
  grabShot(moment: ShotMoment): void;
  refreshChampionship(): void;
  now: () => number;
  log: Pick<Log, 'info' | 'error'>;
}

export interface RuntimeTick {
  run(raw: SimState): void;
  lastField(): RacedField | null;
  simNameOf(custId: number): string | undefined;
  lastFinish(): RacedField | null;
  /** The latest state that was no replay; null before the first. */
  lastLive(): SimState | null;
  /** The next state asks for the split again. */
  forgetSplit(): void;
}

export function createRuntimeTick(options: TickOptions): RuntimeTick {
  const { hub, league, enrichment, liveries, isReceiver, now, log } = options;
  let shotMoments = firstShotMoments;
  let field: RacedField | null = null;
  let ended: RacedField | null = null;
  /** The race that runs, or was left before its end. */
  let raced: RacedField | null = null;
  let lastPhase: RacePhase | null = null;
  let lastPlaces = '';
  /** When they last changed after the race, in session time; null once they stand. */
  let placedAtSec: number | null = null;
  let identities = '';
  /** The latest that no replay showed. */
  let live: { state: SimState; simCars: SimState['cars'] } | null = null;
  let isHidden = false;
  const entriesOf = followEntryList();
  const followDrivers = createDriverFollower(options);
  const split = createSplitFollower(options);
  const runApart = createRunApart(log.error);

  function takeShots(state: SimState) {
    const { state: next, moments } = detectShotMoments(shotMoments, state);
    shotMoments = next;
    const { autoShots } = hub.meta.sceneConfig;
    const wanted = moments.find((moment) => autoShots[moment]);
    if (wanted) options.grabShot(wanted);
  }

  function followRace(state: SimState) {
    const { cars, subSessionId, sessionNum, sessionTime, trackId, racePhase, driverBests: drivers } = state;
    if (subSessionId <= 0) league.noteOfflineSession?.({ trackId, sessionNum, cars, now: now() });
    const label = state.roundLabel || state.trackName || 'Race';
    field = { cars, subSessionId, sessionNum, label, drivers };
    const isOver = state.sessionKind === 'race' && racePhase === 'cooldown';
    const isMetAgain = !raced || raceKeyOf(raced) !== raceKeyOf(field);
    if (state.sessionKind === 'race' && racePhase !== 'pre') raced = field;
    if (isOver) ended = field;
    const places = isOver ? cars.map(signPlace).join() : '';
    const hasEnded = isOver && lastPhase !== 'cooldown';
    const isCorrected = isOver && !hasEnded && places !== lastPlaces;
    if (racePhase === 'checkered' && lastPhase !== 'checkered' && state.sessionKind === 'race')
      league.noteFlag?.(field);
    if (hasEnded) league.captureFinish?.(field, { isMetAgain });
    if (isCorrected) league.followFinish?.(field);
    if (hasEnded || isCorrected) placedAtSec = sessionTime;
    else if (placedAtSec !== null && !(isOver && sessionTime - placedAtSec < PLACES_STAND_SEC)) {
      placedAtSec = null;
      league.settleFinish?.();
    }
    lastPlaces = places;
    lastPhase = racePhase;
  }

  /** Before anything of the next session is noted. */
  function catchUp(state: SimState) {
    const finish = isHidden && live && unseenFinish(live.state, state);
    if (!finish) return;
    live = { state: finish, simCars: live?.simCars ?? [] };
    const { simCars } = live;
    runApart('the finish report', () => options.captureReport(finish, simCars));
    runApart('the league', () => followRace(finish));
  }

  /** For trying out a league's graphics without a race of that league. */
  function nameMockField() {
    const entries = options.mockField ? league.scoring?.mockIdentities?.() : null;
    if (!entries?.length || JSON.stringify(entries) === identities) return;
    identities = JSON.stringify(entries);
    options.mockField?.setOverrides({ identities: entries });
    log.info(`[runtime] yazrek: mock field impersonating ${entries.length} league drivers (dev only)`);
  }

  return {
    lastField: () => field,
    simNameOf: (custId) => live?.simCars.find((car) => car.custId === custId)?.driverName,
    lastFinish: () => ended ?? raced,
    lastLive: () => live?.state ?? null,
    forgetSplit: split.forget,
    run(raw) {
      // The pages get their state whatever fails around it.
      const entries = entriesOf(raw.cars);
      let seen = { cleaned: raw, state: raw };
      runApart('naming the field', () => {
        league.observeGridInvert?.(raw.subSessionId, raw.roundLabel !== null);
        seen = enrichment.run(raw, entries);
      });
      const { cleaned, state } = seen;
      // A replay shows the places of another moment: nothing of them may be kept.
      const isLive = state.replay.state === 'live';
      isHidden ||= !isLive;
      if (!isReceiver) catchUp(state);
      if (isLive) {
        live = { state, simCars: cleaned.cars };
        isHidden = false;
      }
      if (isReceiver) {
        hub.pushState(state);
        liveries.follow(state, entries);
        return;
      }
      if (isLive) runApart('the finish report', () => options.captureReport(state, cleaned.cars));
      runApart('the lap log', () => options.recordLaps(cleaned));
      hub.pushState(state);
      runApart('the data link', () => {
        // Who joins during a replay would be told how the race has ended, before anybody here is.
        if (league.linkSender?.active)
          league.linkSender.pushState(untilWatched(state, hub.publisher.latestState(), true));
      });
      if (isLive) runApart('taking pictures', () => takeShots(state));
      runApart('the league', () => {
        if (isLive) followRace(state);
        const { scoring } = league;
        hub.setRuntimeMeta({
          yazrekActive: scoring?.isActive() ?? false,
          yazrekMeta: scoring?.meta() ?? null,
        });
        nameMockField();
        league.refreshSources?.();
      });
      runApart('the championship', options.refreshChampionship);
      runApart('looking up drivers', () => {
        followDrivers(state, entries);
        split.follow(state.subSessionId);
      });
      runApart('the pictures of the cars', () => liveries.follow(raw, entries));
    },
  };
}

function signPlace({ carIdx, position, carFlag, finish }: SimCar): string {
  return [carIdx, position, carFlag === 'dsq', finish?.status].join(':');
}

/** Lets the services look up who is driving. */
function createDriverFollower({ hub, league, settings, mockDrivers }: TickOptions) {
  let madeUpFor: EntryList | null = null;
  let wasOn: boolean | null = null;
  let profilesOf = -1;

  return ({ cars, focusedCarIdx, subSessionId }: SimState, entries: EntryList) => {
    if (mockDrivers) {
      if (entries === madeUpFor) return;
      madeUpFor = entries;
      hub.setRuntimeMeta({ driverContext: mockDrivers.context(entries.map(({ custId }) => custId)) });
      return;
    }
    const focused = cars.find((car) => car.carIdx === focusedCarIdx);
    league.driverContext?.noteField(cars, focused?.custId ?? 0);

    const { driverProfiles } = league;
    if (!driverProfiles) return;
    const isOn = settings.getProfiles().applyToBroadcast && driverProfiles.enabled;
    if (isOn !== wasOn) {
      wasOn = isOn;
      hub.setRuntimeMeta({ driverProfiles: isOn ? driverProfiles.snapshot() : {} });
    }
    if (subSessionId !== profilesOf) {
      profilesOf = subSessionId;
      driverProfiles.revalidate();
    }
    driverProfiles.noteField(cars);
  };
}

/** The service that knows may be out of reach for a while, or know the event only once it runs. */
const SPLIT_RETRY_MS = 60_000;
const SPLIT_TRIES = 10;

/** Which of an event's races this is. */
function createSplitFollower({ hub, league, now }: TickOptions) {
  let splitOf = -1;
  let askedAt = 0;
  let tries = 0;

  function publish(split: typeof hub.meta.split) {
    hub.setRuntimeMeta({ split });
    if (league.linkSender?.active) league.linkSender.pushSplit(split);
  }

  return {
    forget() {
      splitOf = -1;
    },
    follow(subSessionId: number) {
      const isNew = subSessionId !== splitOf;
      const isDue = !hub.meta.split && tries < SPLIT_TRIES && now() - askedAt >= SPLIT_RETRY_MS;
      if (!isNew && !isDue) return;
      splitOf = subSessionId;
      askedAt = now();
      tries = isNew ? 1 : tries + 1;
      if (isNew) publish(null);
      if (subSessionId <= 0) return;
      void league.getSplitInfo?.(subSessionId).then((split) => {
        if (split && splitOf === subSessionId) publish(split);
      });
    },
  };
}
