// The one owner of the live race: takes every snapshot, derives what pages need and publishes it by topic.
import isEqual from 'fast-deep-equal';
import type { LiveCustomData } from '#common/document/data/types.ts';
import {
  type CautionCause,
  CONTRACT_VERSION,
  emptyLeagueHistory,
  type GraphicsPayload,
  type LeagueHistory,
  MIN_COMPAT,
  type PositionHistoryPayload,
  type RegionsPayload,
  sessionTopics,
  type TableDraftsPayload,
  type Topic,
  type TopicEnvelope,
  type TopicPayloads,
  topics,
} from '#common/domain/live/payloads.ts';
import type { PenaltyRecord, RaceControlBlock, ShowcallerSnapshot } from '#common/domain/live/raceRecords.ts';
import { emptySimState, type SimState } from '#common/domain/live/simState.ts';
import { historyWithoutExcluded } from '#common/domain/scene/excludedHistory.ts';
import type { ShowcallerSettings } from '#common/domain/scene/showcaller.ts';
import { effectiveShowcaller } from '#common/domain/scene/showcallerRules.ts';
import { withCountedResults } from '#common/league/points/countedResult.ts';
import { withDisqualifiedLast } from '#common/race/disqualified.ts';
import type { RaceLists } from '#common/race/incidents/raceLists.ts';
import { epochSessionKey } from '#common/race/sessionKeys.ts';
import { shownRace } from '#common/race/shownRace.ts';
import { createRunApart, type RunApart } from '../../lib/runApart.ts';
import type {
  CalculationEngine,
  IssuedPenalty,
  RaceModelOptions,
  Showcaller,
  ShowcallerBests,
} from '../contracts.ts';
import type { PenaltyChange } from '../control/raceControl.ts';
import { defaultHubMeta, type HubMeta } from '../hubMeta.ts';
import { RaceListDesk } from '../incidents/raceListDesk.ts';
import { pitCycleView, strategyCommand } from '../steppers/pitCycle.ts';
import { noteUnseenLap } from '../steppers/raceStats.ts';
import { type ChampionshipBuilder, championshipBuilder } from './championship.ts';
import { applyClassColors, applyClassNames } from './classLooks.ts';
import { completeRaceState } from './completeRaceState.ts';
import { REMEMBER_MS, topicRatesHz, type UpdateMode } from './constants.ts';
import { createLapHistory, resumeLapHistory, stepLapHistory } from './lapHistory.ts';
import { buildTopicPayload } from './payloads.ts';
import {
  createPositionHistoryWatch,
  positionHistoryNews,
  positionHistoryPayload,
} from './positionHistoryWatch.ts';
import { RaceControlDesk } from './raceControlDesk.ts';
import type { RememberedRace } from './raceMemory.ts';
import {
  cautionCountNow,
  countCautions,
  createRaceSteps,
  enrichState,
  ownCautionCount,
  stepRace,
} from './raceSteps.ts';
import { applyTestOverrides, noOverrides } from './testOverrides.ts';
import { TopicTimers } from './topicTimers.ts';
import { untilWatched } from './untilWatched.ts';

export class RaceModel {
  readonly #options: RaceModelOptions;
  readonly #now: () => number;
  /** On a receiver: the sender's clock. */
  #clockAheadMs = 0;
  readonly #runApart: RunApart;
  readonly #calculations: CalculationEngine | undefined;
  readonly #showcaller: Showcaller | undefined;
  readonly #championship: ChampionshipBuilder;

  #latest: SimState | null = null;
  /** The same, but for replays, and as the simulator places the cars: championships have rules for the disqualified. */
  #latestLive: SimState | null = null;
  #meta: HubMeta = defaultHubMeta;
  #steps = createRaceSteps();
  readonly #lapHistory = createLapHistory();
  readonly #positionsWatch = createPositionHistoryWatch();

  #customData: LiveCustomData = { revision: 0, collections: [] };
  #regions: RegionsPayload = { regions: {}, skips: [] };
  #leagueHistory: LeagueHistory = emptyLeagueHistory();
  #graphics: GraphicsPayload = { graphics: [] };
  #tableDrafts: TableDraftsPayload = { revisions: {} };

  readonly #raceControl: RaceControlDesk;
  readonly #raceLists: RaceListDesk;
  /** Number of the last look at what happens, by the session's clock. */
  #lookedAt = Number.NaN;
  #raceControlListener: ((block: RaceControlBlock) => void) | null = null;
  #raceListsListener: ((lists: RaceLists) => void) | null = null;
  #causeListener: ((cause: CautionCause | null) => void) | null = null;

  readonly #seq = new Map<Topic, number>(topics.map((topic) => [topic, 0]));
  readonly #lastPayloads: Partial<TopicPayloads> = {};
  readonly #timers = new TopicTimers((due) => this.#publishRegularly(due));

  /** The race before this one; it goes on when the simulator was only away for a while. */
  #left: RememberedRace | null = null;
  /** `at`: wall clock, milliseconds. */
  #remembered: { at: number; leaderLap: number | null; said: number } = { at: 0, leaderLap: null, said: 0 };

  constructor(options: RaceModelOptions) {
    this.#options = options;
    this.#now = options.now ?? Date.now;
    this.#runApart = createRunApart((message, fields) => options.log('error', message, fields));
    this.#calculations = options.calculations?.(() => this.#publish('calculatedData'));
    this.#showcaller = options.showcaller?.(() => this.#publish('showcaller'));
    this.#championship = championshipBuilder(options.league, options.log, this.#now);
    this.#raceLists = new RaceListDesk({
      now: this.#now,
      memory: options.listMemory,
      saveCapture: options.saveIncidentCapture,
      onChange: (name) => {
        this.#publish(name);
        this.#raceListsListener?.(this.#raceLists.lists);
      },
      onCause: (cause) => this.#causeListener?.(cause),
      note: (line) => options.log('info', line),
    });
    this.#raceControl = new RaceControlDesk(this.#now, options.builtInCorners, (block) => {
      this.#restampRaceControl();
      this.#raceControlListener?.(block);
    });
  }

  /** The lists of what happened in the event, to clear them and to show those of another machine. */
  get raceLists(): RaceListDesk {
    return this.#raceLists;
  }

  setState(given: SimState): void {
    const state = completeRaceState(given);
    const live = state.replay.state === 'live';
    // A race that is run again has the same session numbers, but counts from nothing.
    const sessionKey = epochSessionKey(state);
    // The very first snapshot counts in a replay too: pages need something to start from.
    const isFirst = !this.#steps.stats;
    if ((live || isFirst) && sessionKey !== this.#steps.sessionKey)
      this.#beginRace(sessionKey, state.sessionTime, live);
    const counted = withDisqualifiedLast(state);
    const flag = this.#meta.tests.flag ?? state.flag;
    if (live || !this.#steps.stats) {
      const { log } = this.#options;
      this.#runApart('counting the race', () =>
        stepRace(this.#steps, { state: counted, live, flag, config: this.#meta.sceneConfig, log }),
      );
      this.#runApart('race control', () =>
        this.#raceControl.step(counted, flag, this.#meta.trackCorners[state.trackId]),
      );
    } else if (sessionKey === this.#steps.sessionKey) {
      countCautions(this.#steps, counted);
      this.#steps.unseenLaps = noteUnseenLap(this.#steps.unseenLaps, state);
      this.#runApart('race control', () => this.#raceControl.stepBehindReplay(state, flag));
    }
    const enriched = enrichState(this.#steps, state, live, this.raceControlBlock());
    const seen = withDisqualifiedLast(enriched);
    const latest = untilWatched(seen, this.#latest, sessionKey === this.#steps.sessionKey);
    const isNewSession = !this.#latest || epochSessionKey(this.#latest) !== sessionKey;
    this.#latest = latest;
    if (live) this.#latestLive = enriched;
    this.#runApart('the lap history', () => {
      const { rows } = this.#raceLists.lists.incidents;
      if (stepLapHistory(this.#lapHistory, latest, rows, live, this.#now())) this.#publish('history');
      const positions = positionHistoryNews(this.#positionsWatch, this.#steps.positions, this.#now());
      if (positions) this.#publish('positionHistory');
    });
    this.#runApart('calculated data', () => this.#calculations?.update(shownRace(latest)));
    this.#runApart('the show-caller', () => this.#stepShowcaller(counted, live));
    this.#runApart('the lists of what happens', () => this.#listWhatHappens(seen));
    this.#timers.setFieldSize(latest.cars.length);
    if (live) this.#runApart('remembering the race', () => this.#remember(state));
    // Pages put topics together: the last flag of one session says nothing of the next.
    if (isNewSession) this.#publishRegularly(sessionTopics);
    this.#timers.noteSnapshot();
  }

  /** The latest snapshot with all that was derived from it; null before the first one. */
  latestState(): SimState | null {
    return this.#latest;
  }

  /** The same, but never of a replay: that one may show another session. */
  liveState(): SimState | null {
    return this.#latestLive;
  }

  /** The same as the graphics show it, with tests on air and the operator's classes; hidden cars are still in it. */
  shownState(): SimState | null {
    return this.#latest && this.#asShown(this.#latest);
  }

  setMeta(meta: HubMeta): void {
    const before = this.#meta;
    this.#meta = meta;
    // Changed results keep their old table until the new one is made: values that read it stay on air.
    if (!meta.championship || meta.championshipId !== before.championshipId)
      this.#calculations?.setChampionship(null);
    if (meta.driverProfiles !== before.driverProfiles) this.#calculations?.setProfiles(meta.driverProfiles);
    this.#showcaller?.reconcile(this.#showcallerSettings());
    if (meta.showNotes !== before.showNotes) this.#publish('showNotes');
    if (meta.desk !== before.desk) this.#publish('desk');
    // The history is sent when it grows, not regularly.
    const { excludedEntities } = meta.sceneConfig;
    if (this.#latest && !isEqual(excludedEntities, before.sceneConfig.excludedEntities))
      this.#publish('positionHistory');
  }

  /**
   * The topic as it is now, `unicast` for one reader: the counter stays. Without a race all topics are empty: a page that
   * was open before this service started has another race in those that it isn't told of.
   */
  snapshot<T extends Topic>(topic: T, { unicast = false } = {}): TopicEnvelope<T> {
    // Every new reader begins with one.
    this.#timers.resume(topic);
    return this.#envelope(topic, this.#latest ?? blankState(), unicast);
  }

  /** The payload that readers of the topic have; null when nobody reads it or nothing was sent. */
  lastPayload<T extends Topic>(topic: T): TopicPayloads[T] | null {
    return this.#lastPayloads[topic] ?? null;
  }

  start(): void {
    this.#timers.start();
  }

  stop(): void {
    this.#timers.stop();
  }

  setMode(mode: UpdateMode): void {
    this.#timers.setMode(mode);
  }

  effectiveMode(): UpdateMode {
    return this.#timers.effectiveMode();
  }

  /** Only a newer revision counts. */
  setCustomData(data: LiveCustomData): void {
    if (data.revision <= this.#customData.revision) return;
    this.#customData = data;
    // Apart, calculated values would be gone for a moment: pages show only those that belong to the tables.
    this.#sendTogether(() => {
      this.#publish('customData');
      this.#calculations?.setDefinitions(data, this.#latest && shownRace(this.#latest));
    });
  }

  setRegions(regions: RegionsPayload): void {
    this.#regions = regions;
    this.#publish('regions');
  }

  setLeagueHistory(history: LeagueHistory): void {
    if (isEqual(history, this.#leagueHistory)) return;
    this.#leagueHistory = history;
    this.#publish('leagueHistory');
  }

  setGraphics(graphics: GraphicsPayload['graphics']): void {
    if (isEqual(graphics, this.#graphics.graphics)) return;
    this.#graphics = { graphics };
    this.#publish('graphics');
  }

  noteTableDraft(league: string, revision: number): void {
    this.#tableDrafts = { revisions: { ...this.#tableDrafts.revisions, [league]: revision } };
    this.#publish('tableDrafts');
  }

  positionHistoryPayload(): PositionHistoryPayload {
    return positionHistoryPayload(this.#steps.positions);
  }

  /** Cautions as counted here, with the operator's correction. */
  qorCautionCount(): number {
    return ownCautionCount(this.#steps);
  }

  /** Cautions as pages show them. */
  displayedCautionCount(): number {
    return cautionCountNow(this.#steps);
  }

  adjustCaution(delta: number): void {
    if (!Number.isFinite(delta)) return;
    const counted = this.#steps.cautions?.count ?? 0;
    this.#steps.cautionAdjust = Math.max(-counted, this.#steps.cautionAdjust + Math.trunc(delta));
    this.#steps.cautionsKnown = true;
    this.#patchLatest({ cautionCount: this.displayedCautionCount() });
  }

  strategyCommand(command: 'fireStayedOut' | 'cancelStayedOut'): void {
    if (!this.#steps.pitCycle) return;
    this.#steps.pitCycle = strategyCommand(this.#steps.pitCycle, command);
    this.#patchLatest({ pitCycle: pitCycleView(this.#steps.pitCycle) ?? undefined });
  }

  /** Called with every new block of one's own race control, never with a mirrored one. */
  onRaceControl(listener: ((block: RaceControlBlock) => void) | null): void {
    this.#raceControlListener = listener;
  }

  /** Called with every change of one's own lists. */
  onRaceLists(listener: ((lists: RaceLists) => void) | null): void {
    this.#raceListsListener = listener;
  }

  /** Called when the cause of a caution is found, or counts no more. */
  onCautionCause(listener: ((cause: CautionCause | null) => void) | null): void {
    this.#causeListener = listener;
  }

  raceControlBlock(): RaceControlBlock | null {
    return this.#raceControl.block();
  }

  setRaceControlMirror(on: boolean): void {
    this.#raceControl.setMirror(on);
    this.#restampRaceControl();
  }

  /** Pages reckon with this clock. */
  setClockAhead(ms: number): void {
    this.#clockAheadMs = ms;
  }

  mirrorRaceControl(block: RaceControlBlock | null): void {
    this.#raceControl.mirror(block);
    this.#restampRaceControl();
  }

  /** Null when the line gave no penalty, and on a receiver. */
  recordIssuedPenalty(penalty: IssuedPenalty): PenaltyRecord | null {
    return this.#raceControl.record(penalty);
  }

  annotatePenalty(change: PenaltyChange): boolean {
    return this.#raceControl.annotate(change);
  }

  takeBackPenalty(seq: number): void {
    this.#raceControl.takeBack(seq);
  }

  /** False when somebody else has answered them before. */
  settleOffers(offers: readonly string[]): boolean {
    return this.#raceControl.settleOffers(offers);
  }

  setShowcallerStore(store: ShowcallerBests | null): void {
    this.#showcaller?.setStore(store);
  }

  setShowcallerMirror(on: boolean): void {
    this.#showcaller?.setMirror(on);
  }

  mirrorShowcaller(payload: ShowcallerSnapshot | null): void {
    this.#showcaller?.mirror(payload);
  }

  /** What was counted along this race, for another machine that joins in the middle of it; null before there is one. */
  raceSoFar(): RememberedRace | null {
    return this.#latest && this.#raceSoFar(this.#latest.sessionTime);
  }

  /** Counts on from where another machine is. */
  takeOverRace({ steps, lapHistory }: RememberedRace): void {
    this.#steps = steps;
    resumeLapHistory(this.#lapHistory, lapHistory);
  }

  /** Each race counts from nothing, unless the service or the simulator was restarted in the middle of it. */
  #beginRace(sessionKey: string, sessionTime: number, live: boolean): void {
    const left = this.#left;
    if (this.#latest && isKnown(this.#latest)) this.#left = this.#raceSoFar(this.#latest.sessionTime);
    // What a replay begins with is forgotten when the live race comes.
    this.#steps = createRaceSteps(live ? sessionKey : '');
    this.#runApart('recalling the race', () => {
      const kept = left?.sessionKey === sessionKey ? left : this.#options.memory?.recall(sessionKey);
      if (!kept || kept.sessionTime > sessionTime) return;
      this.#steps = kept.steps;
      resumeLapHistory(this.#lapHistory, kept.lapHistory);
      this.#raceControl.resume(kept.raceControl);
    });
  }

  /** As often as pages see the cars: the detection is tuned for that. */
  #listWhatHappens(latest: SimState): void {
    const { standings: rateHz = 1 } = topicRatesHz[this.#timers.effectiveMode()];
    const look = Math.floor(latest.sessionTime * rateHz);
    if (look === this.#lookedAt) return;
    this.#lookedAt = look;
    const { sceneConfig } = this.#meta;
    // A flag that is only tried out on air was never shown to anybody.
    const shown = shownRace(this.#asShown(latest, noOverrides), sceneConfig.excludedEntities);
    this.#raceLists.look(shown, sceneConfig);
  }

  #remember(state: SimState): void {
    const { memory } = this.#options;
    if (!memory || !isKnown(state)) return;
    const at = this.#now();
    const leaderLap = this.#steps.gate?.lap ?? null;
    const said = this.raceControlBlock()?.lastSeq ?? 0;
    const before = this.#remembered;
    // Much is counted with each lap of the leader, and what race control has said must not be said again.
    const isDue =
      Math.abs(at - before.at) >= REMEMBER_MS || leaderLap !== before.leaderLap || said !== before.said;
    if (!isDue) return;
    this.#remembered = { at, leaderLap, said };
    memory.keep(this.#raceSoFar(state.sessionTime));
  }

  #raceSoFar(sessionTime: number): RememberedRace {
    return {
      sessionKey: this.#steps.sessionKey,
      sessionTime,
      steps: this.#steps,
      lapHistory: { ...this.#lapHistory, frame: null },
      raceControl: this.#raceControl.remember(),
    };
  }

  #publish<T extends Topic>(topic: T, payload?: TopicPayloads[T]): void {
    this.#options.sink(topic, this.#envelope(topic, this.#latest ?? blankState(), false, payload));
  }

  #publishRegularly(due: readonly Topic[]): void {
    const publish = () => {
      for (const topic of due) this.#runApart(`publishing ${topic}`, () => this.#publishIfRead(topic));
    };
    if (due.length > 1) this.#sendTogether(publish);
    else publish();
  }

  #sendTogether(publish: () => void): void {
    if (this.#options.together) this.#options.together(publish);
    else publish();
  }

  #publishIfRead(topic: Topic): void {
    // Calculated values read the championship, so it goes on without readers.
    if (topic !== 'championship' && !this.#options.hasReaders(topic)) {
      delete this.#lastPayloads[topic];
      this.#timers.pause(topic);
      return;
    }
    if (this.#latest || topic === 'championship') this.#publish(topic);
  }

  #envelope<T extends Topic>(
    topic: T,
    latest: SimState,
    unicast: boolean,
    given?: TopicPayloads[T],
  ): TopicEnvelope<T> {
    // A season is decided by the race, not by the places that a replay shows.
    const source = (topic === 'championship' && this.#latestLive) || latest;
    const state = this.#asShown(source);
    const payload = given ?? this.#payload(topic, state);
    this.#lastPayloads[topic] = payload;
    if (topic === 'championship') {
      this.#calculations?.setChampionship(this.#lastPayloads.championship?.standings ?? null);
      this.#calculations?.update(this.#latest && shownRace(this.#latest));
    }
    const seq = (this.#seq.get(topic) ?? 0) + (unicast ? 0 : 1);
    this.#seq.set(topic, seq);
    return {
      topic,
      contractVersion: CONTRACT_VERSION,
      minCompat: MIN_COMPAT,
      sessionTime: state.sessionTime,
      serviceTime: this.#now() + this.#clockAheadMs,
      seq,
      payload,
    };
  }

  #asShown(state: SimState, tests = this.#meta.tests): SimState {
    const { classNames, classColors } = this.#meta;
    const tested = applyTestOverrides(withCountedResults(state, this.#meta), tests);
    return applyClassColors(applyClassNames(tested, classNames), classColors);
  }

  /** What an owner of the topic has; else built from the state. */
  #payload<T extends Topic>(topic: T, state: SimState): TopicPayloads[T] {
    const owned: { [K in Topic]?: () => TopicPayloads[K] | null | undefined } = {
      history: () => this.#lapHistory.frame,
      positionHistory: () => {
        const { sessionKey, history } = this.positionHistoryPayload();
        const { excludedEntities } = this.#meta.sceneConfig;
        return { sessionKey, history: historyWithoutExcluded(history, state.cars, excludedEntities) };
      },
      regions: () => this.#regions,
      leagueHistory: () => this.#leagueHistory,
      calculatedData: () => this.#calculations?.snapshot(),
      customData: () => this.#customData,
      showcaller: () => this.#showcaller?.snapshot(),
      graphics: () => this.#graphics,
      tableDrafts: () => this.#tableDrafts,
      incidents: () => this.#raceLists.lists.incidents,
      events: () => this.#raceLists.lists.events,
    };
    return owned[topic]?.() ?? buildTopicPayload(topic, state, this.#meta, this.#championship);
  }

  #restampRaceControl(): void {
    this.#patchLatest({ raceControl: this.raceControlBlock() ?? undefined });
  }

  #patchLatest(patch: Partial<SimState>): void {
    if (this.#latest) this.#latest = { ...this.#latest, ...patch };
  }

  #showcallerSettings(): ShowcallerSettings {
    return effectiveShowcaller(this.#meta.sceneConfig.showcaller, this.#meta.theme.themeId);
  }

  #stepShowcaller(state: SimState, live: boolean): void {
    const showcaller = this.#showcaller;
    if (!showcaller) return;
    const settings = this.#showcallerSettings();
    const powerSaver = this.#timers.mode === 'power-saver';
    if (!showcaller.mayStep(settings)) {
      showcaller.step({ state, live, settings, powerSaver, rostered: null });
      return;
    }
    const shown = shownRace(state, this.#meta.sceneConfig.excludedEntities);
    const rostered = new Set(shown.cars.map((car) => car.carIdx));
    const driven = this.#lapHistory.laps;
    showcaller.step({ state: shown, live, settings, powerSaver, rostered, driven });
  }
}

/** Offline every race has the same number, so none can be known again. */
function isKnown({ subSessionId }: SimState): boolean {
  return subSessionId > 0;
}

/** A snapshot without a session, and without the empty records that stand for what the model adds. */
function blankState(): SimState {
  const {
    pitCycle: _pitCycle,
    pitLog: _pitLog,
    stageBoundariesFrozen: _boundaries,
    ...state
  } = emptySimState();
  return state;
}
