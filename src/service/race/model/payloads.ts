// What pages read of the race: one builder a topic.
import {
  type DirectorPayload,
  emptyLeagueHistory,
  type Topic,
  type TopicPayloads,
} from '#common/domain/live/payloads.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import { emptyRaceLists } from '#common/race/incidents/raceLists.ts';
import { shownRace } from '#common/race/shownRace.ts';
import { defaultHubMeta, type HubMeta } from '../hubMeta.ts';
import { type ChampionshipBuilder, championshipBuilder } from './championship.ts';
import { buildHistoryFrame } from './historyFrame.ts';
import { liveDataPayload } from './liveDataPayload.ts';
import { placedBlocks } from './resultRows.ts';
import { sessionPayload } from './sessionPayload.ts';

/**
 * Ties each topic to its own payload type, so a topic added to the union doesn't compile until it
 * has a builder here.
 */
type Builders = {
  [T in Topic]: (state: SimState, meta: HubMeta, championship: ChampionshipBuilder) => TopicPayloads[T];
};

/** For topics that have an owner of their own this is the empty form, until the owner has published. */
const builders: Builders = {
  director: directorPayload,
  liveData: liveDataPayload,
  // toSorted makes a new list; sorting in place would reorder the cars of the snapshot that other
  // builders read.
  standings: ({ cars }) => ({ cars: cars.toSorted((a, b) => a.position - b.position) }),
  session: sessionPayload,
  championship: (state, meta, championship) => championship(state, meta),
  results: ({ sessionResults }) => ({ sessionResults: placedBlocks(sessionResults) ?? [] }),
  customData: () => ({ revision: 0, collections: [] }),
  calculatedData: () => ({ definitionRevision: 0, values: {} }),
  showcaller: () => ({ v: 1, sessionKey: '', qualifying: null }),
  regions: () => ({ regions: {}, skips: [] }),
  // The snapshot holds stints but no list of laps or incidents for the chart, so this form carries
  // the stints alone.
  history: ({ subSessionId, sessionNum, stintHistory: stints }) =>
    buildHistoryFrame({ subSessionId, sessionNum, laps: [], stints, incidents: [] }),
  leagueHistory: emptyLeagueHistory,
  positionHistory: () => ({ sessionKey: '', history: null }),
  graphics: () => ({ graphics: [] }),
  tableDrafts: () => ({ revisions: {} }),
  // These two hand out the shared empty lists themselves, not copies, so a receiver must not
  // change them.
  incidents: () => emptyRaceLists.incidents,
  events: () => emptyRaceLists.events,
  showNotes: (_state, meta) => meta.showNotes,
  desk: (_state, meta) => meta.desk,
};

/**
 * One builder shared by all calls that bring none of their own.
 */
const plainChampionship = championshipBuilder();

/** The payload of one topic, without the cars that the operator hides. */
export function buildTopicPayload<T extends Topic>(
  topic: T,
  state: SimState,
  meta: HubMeta = defaultHubMeta,
  championship: ChampionshipBuilder = plainChampionship,
): TopicPayloads[T] {
  // Topics can arrive as plain text at run time. Object.hasOwn also turns down inherited names
  // such as "toString", which a plain lookup would find.
  if (!Object.hasOwn(builders, topic)) throw new Error(`Unknown topic: ${topic}`);
  // Points go by the places of the whole field.
  if (topic === 'championship') return builders[topic](state, meta, championship);
  // The other builders get the race with the hidden cars already taken out, so none of them has to
  // filter. A builder that needs the whole field must branch off before this, as the championship
  // does.
  const shown = shownRace(state, meta.sceneConfig.excludedEntities);
  return builders[topic](shown, meta, championship);
}

/**
 * An override that isn't set is sent as null, whereas autoShot and operatorCut have no key at all
 * when they are empty. Pages must therefore expect both forms.
 */
function directorPayload(state: SimState, meta: HubMeta): DirectorPayload {
  return {
    focusedCarIdx: state.focusedCarIdx,
    camGroupNumber: state.camGroupNumber,
    replay: state.replay,
    focusedCar: state.focusedCarTelemetry,
    externalOverrideUntil: meta.externalOverrideUntil ?? null,
    ...(meta.autoShot && { autoShot: meta.autoShot }),
    ...(meta.operatorCut && { operatorCut: meta.operatorCut }),
    camCameraState: state.camCameraState,
  };
}
